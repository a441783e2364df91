#pragma once
#include "game/net/rpc/RpcCall.h"

namespace kivo {

// What a call that spends, pays or claims needs beside its request. Such a call has three ends: the server has done it,
// has refused it, or nobody knows, since the answer is late or lost. Sent again then, it might be done twice;
// forgotten, the player would see what isn't so. MainServerConnection::SendChange leaves no outcome open:
//
// - Nobody is told of a failure while the answer may still come, or the log-in after a lost connection tell: not for
//   twenty seconds after the call, and for ten after the loss.
// - A late answer is taken all the same.
// - After a lost connection the next log-in tells: what was done is answered from the player's records, and what wasn't
//   is sent again.
// - A connection that still owes the answer long after the time-out is opened anew.
//
//     mainServer->SendChange(mainServer->QuestsService->RenewSlot(request),
//                            {.take = {this, [this](const RenewSlotRes& answer) { … }}, .recall = …,
//                             .onComplete = onComplete, .onFail = onFail});
template <class Answer> struct ServerChange {
    Callback<const Answer&> take = {};           // keeps the records: every answer, whenever it comes
    std::function<Shared<Answer>()> recall = {}; // the lost answer, as the new records tell it; none: nothing was done
    Callback<const Answer&> onComplete = {};     // who waits for it hears one of these two, once
    Callback<> onFail = {};
    Callback<const Answer&> onUnseen = {}; // instead, when that one has failed or gone before the answer came
    bool isInLogin = true; // false: its records are asked for by a call of their own, and then it is to be settled
};

// One that was sent. It ends with its answer, a refusal or the log-in after a lost connection.
class OpenChange {
public:
    bool IsOpen() const { return isOpen; }
    // New records have come. By itself this happens at the end of every log-in; a store that can't wait for the others
    // does it earlier.
    void Settle();

private:
    friend class ServerChanges;
    void Failed();
    void Close();
    bool IsUndecided() const;
    void TellFailure(); // to who waits, unless that has happened

    std::shared_ptr<RpcScheduledCall> call;
    std::string description;
    std::function<bool()> recall; // false: it wasn't done
    Callback<> onFail;
    double age = 0, lostFor = 0; // seconds since the call, and since its connection was lost
    bool isInLogin = true, isOpen = true, isTold = false;
};

// All open ones of a connection.
class ServerChanges {
public:
    ~ServerChanges();

    template <class Answer>
    std::shared_ptr<OpenChange> Send(const RpcCall<Answer>& call, ServerChange<Answer> change,
                                     std::source_location where) {
        const auto open = std::make_shared<OpenChange>();
        const auto answered = [open, change](const Answer& answer) {
            open->Close();
            const bool isAwaited = !std::exchange(open->isTold, true);
            if (!Guard("answer to a change", [&] { change.take(answer); }))
                return isAwaited ? change.onFail() : void();
            if (isAwaited && change.onComplete.IsAlive())
                change.onComplete(answer);
            else if (change.onComplete)
                change.onUnseen(answer);
        };
        open->call = call.Scheduled();
        open->description = call.GetDebugString();
        open->onFail = change.onFail;
        open->isInLogin = change.isInLogin;
        if (change.recall) {
            if (change.isInLogin)
                call.RetryUponLoss();
            open->recall = [recall = change.recall, answered] {
                const Shared<Answer> answer = recall();
                if (answer)
                    answered(*answer);
                return static_cast<bool>(answer);
            };
        }
        call.NotSettingTargetOnPurpose()
            .DelayUntilAuthenticated()
            .TakeLateAnswer()
            .OnComplete(Callback<const Answer&>(answered, where))
            .OnFailed([open] { open->Failed(); });
        all.push_back(open);
        return open;
    }

    void Settle();                               // after a log-in
    void Abandon();                              // another player comes
    [[nodiscard]] bool Update(double deltaTime); // false when the connection doesn't answer any more

private:
    std::vector<std::shared_ptr<OpenChange>> all;
};

}
