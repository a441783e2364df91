/*
 * Adds to the log-in answer that the player hasn't logged in with an email, whoever the player is.
 */
#include "protocol/server/AuthEmailService.h"

#include "devserver/Service.h"

namespace kivo::devserver {

namespace {

class AuthEmail : public Service<DevServer::MainServer::AuthEmailServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        answer.EmailLoginInfoForAuth.Edit().UserAlreadyLoggedInWithEmail = false;
    }
};

const MainService<AuthEmail> authEmail;

}

}
