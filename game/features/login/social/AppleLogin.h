#pragma once
#include "engine/core/Callback.h"

#include <string>

namespace kivo {

class IAppleLoginManager {
public:
    virtual ~IAppleLoginManager() = default;
    virtual bool Supported() const = 0;
    virtual bool LoggedIn() const = 0;
    virtual std::string LoggedInUserId() const = 0;
    virtual void Login() = 0;

    Event<> OnLoginStateChanged;
};

// No system on which the game runs offers this log-in, so its buttons stay hidden.
class AppleLoginManagerDummy : public IAppleLoginManager {
public:
    bool Supported() const override { return false; }
    bool LoggedIn() const override { return false; }
    std::string LoggedInUserId() const override { return {}; }
    void Login() override {}
};

}
