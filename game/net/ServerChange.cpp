#include "game/net/ServerChange.h"

namespace kivo {

// Seconds. A connection that has died is noticed after fifteen.
static constexpr double patience = 20;         // of whoever waits for an answer
static constexpr double patienceForLogin = 10; // after a lost connection
static constexpr double longestDebt = 20;      // of a connection that owes an answer after the time-out

void OpenChange::Close() {
    isOpen = false;
    recall = nullptr; // it holds this
}

// The answer may still come, or the next log-in tell.
bool OpenChange::IsUndecided() const {
    return call->IsInDoubt() ? recall && isInLogin && lostFor < patienceForLogin : call->IsAwaited() && age < patience;
}

void OpenChange::TellFailure() {
    if (std::exchange(isTold, true))
        return;
    Log::Info("Failed: " + description);
    onFail.Run("a failed change");
}

void OpenChange::Failed() {
    const bool canBeTold = call->IsInDoubt() && recall;
    if (!canBeTold && !call->IsAwaited())
        Close();
    if (!IsUndecided()) // else soon, unless the time runs out first
        TellFailure();
}

void OpenChange::Settle() {
    if (!isOpen || !(call->IsAwaited() || call->IsInDoubt()))
        return;
    bool isDone = false;
    const auto ask = recall;
    const bool isKnown = !ask || Guard("the outcome of a change", [&] { isDone = ask(); });
    if (!isKnown && isOpen) {
        Close();
        TellFailure();
    }
    if (isDone || !isKnown)
        call->Cancel(); // neither sent again nor answered twice
    else if (call->IsInDoubt()) {
        call->EndDoubt();
        if (!call->IsDone())
            return; // it is sent again
        Close();
        TellFailure();
    }
}

ServerChanges::~ServerChanges() {
    for (const auto& change : all)
        change->Close();
}

void ServerChanges::Settle() {
    const auto snapshot = all;
    for (const auto& change : snapshot)
        if (change->isInLogin)
            change->Settle();
}

void ServerChanges::Abandon() {
    for (const auto& change : std::exchange(all, {}))
        if (change->isOpen) {
            change->call->Cancel();
            change->Close();
            change->TellFailure();
        }
}

bool ServerChanges::Update(double deltaTime) {
    bool isAnswered = true;
    const auto snapshot = all;
    for (const auto& change : snapshot) {
        change->age += deltaTime;
        change->lostFor = change->call->IsInDoubt() ? change->lostFor + deltaTime : 0;
        const double overdue = change->age - change->call->TimeoutSeconds;
        if (overdue > 0 && !change->IsUndecided())
            change->TellFailure();
        isAnswered = isAnswered && (overdue < longestDebt || !change->call->IsAwaited());
    }
    std::erase_if(all, [](const auto& change) { return !change->isOpen; });
    return isAnswered;
}

}
