#pragma once
#include "engine/core/Callback.h"
#include "protocol/records/shared/EmailLogin.h"

namespace kivo {

// Whether the account can be reached through an e-mail address, and which.
class EmailLoginInfoForAuthRepStorage {
public:
    using Record = DataMainServer::AuthEmail::EmailLoginInfoForAuth;

    const Shared<Record>& Info() const { return info; } // none before the first log-in
    bool IsLinked() const { return info && info->UserAlreadyLoggedInWithEmail; }

    void Set(Shared<Record> newInfo) {
        info = std::move(newInfo);
        OnUpdate.Raise();
    }
    void MarkAsUsing(const std::string& email) {
        if (!info)
            return;
        info->UserAlreadyLoggedInWithEmail = true;
        info->LinkedEmail = email;
        OnUpdate.Raise();
    }

    Event<> OnUpdate;

private:
    Shared<Record> info;
};

}
