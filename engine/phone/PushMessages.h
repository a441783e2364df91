#pragma once
#include "engine/core/Callback.h"

#include <map>
#include <string>

namespace kivo {

// Messages that the server sends through the phone's maker, also while the program isn't running.
class PushMessages : public Mortal {
public:
    struct Message {
        std::map<std::string, std::string> data;
        bool wasOpened = false; // the player tapped its notification
    };
    Event<const Message&> OnMessage;

    // This device's address for such messages, the same in every run; or an empty one and why. It is a secret.
    void RequestToken(Callback<const std::string&, const std::string&> onDone);

    // Steering.
    void Deliver(Message message);
    std::string tokenProblem;
};

}
