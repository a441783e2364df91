#pragma once
#include "engine/core/Container.h"

namespace kivo {

// What the report below needs of the main server; the connection offers it.
class UserLanguageServer {
public:
    virtual ~UserLanguageServer() = default;
    virtual bool IsReady() const = 0; // connected and logged in
    virtual void SetUserLanguage(const std::string& languageCode, Callback<> completed, Callback<> failed) = 0;
};

// Tells the main server which language the player reads, so that its messages come in that language. Before log-in
// there is nothing to tell: the log-in request carries the language itself.
class SetUserLanguageCodeToServer : public Initializable {
public:
    using Implements = Interfaces<Initializable>;
    void Inject(Container& c) { c(mainServer); }
    void Initialize() override;

private:
    void Instance_OnLanguageChanged();
    UserLanguageServer* mainServer = nullptr;
};

}
