#include "game/net/ServerChange.h"

namespace kivo {

static constexpr double patience = 20; // seconds for an answer after the time-out

bool OpenChange::End() {
    isOpen = false;
    recall = nullptr; // it holds this
    return !std::exchange(isTold, true);
}

void OpenChange::TellFailure() {
    if (!std::exchange(isTold, true))
        onFail.Run("a failed change");
}

void OpenChange::Refuse() {
    if (End())
        onFail.Run("a refused change");
}

void OpenChange::Failed() {
    if (!isOpen)
        return;
    if (call->Answer == RpcAnswer::AWAITED)
        TellFailure();
    else if (call->Answer == RpcAnswer::NOT_DUE || !recall)
        Refuse();
}

void OpenChange::Settle() {
    if (!isOpen || call->Answer != RpcAnswer::LOST)
        return;
    call->Answer = RpcAnswer::NOT_DUE;
    bool isDone = false;
    if (const auto ask = recall)
        Guard("the outcome of a change", [&] { isDone = ask(); });
    if (isDone)
        call->Cancelled = true; // it isn't sent again
    else if (call->IsDone)
        Refuse();
}

ServerChanges::~ServerChanges() {
    for (const auto& change : all)
        change->End();
}

void ServerChanges::Settle() {
    const auto snapshot = all;
    for (const auto& change : snapshot)
        change->Settle();
}

void ServerChanges::Abandon() {
    for (const auto& change : std::exchange(all, {}))
        if (change->isOpen) {
            change->call->Cancelled = true;
            change->Refuse();
        }
}

bool ServerChanges::Update(double deltaTime) {
    bool isAnswered = true;
    const auto snapshot = all;
    for (const auto& change : snapshot) {
        change->age += deltaTime;
        const double overdue = change->age - change->call->TimeoutSeconds;
        if (overdue > 0)
            change->TellFailure();
        isAnswered = isAnswered && (overdue < patience || change->call->Answer != RpcAnswer::AWAITED);
    }
    std::erase_if(all, [](const auto& change) { return !change->isOpen; });
    return isAnswered;
}

}
