/*
 * Reports zero unread private conversations at each log-in; the number is fixed and nothing is
 * looked up.
 */
#include "protocol/server/PrivateChatService.h"

#include "devserver/Service.h"

namespace kivo::devserver {

namespace {

class PrivateChat : public Service<DevServer::MainServer::PrivateChatServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        answer.PrivateChatInfo.Edit().UnreadConversationCount = 0;
    }
};

const MainService<PrivateChat> privateChat;

}

}
