#pragma once
#include "engine/core/Callback.h"

#include <deque>
#include <string>
#include <vector>

namespace kivo {

// Something the phone asks its owner: to confirm a purchase, to grant a permission, to choose a picture.
struct PhoneQuestion {
    std::string title, text;
    std::vector<std::string> choices; // the first is taken where nobody can be asked
    int refusal = -1;                 // the choice that the back key makes; the last one unless it is said

    int Refusal() const { return refusal < 0 ? static_cast<int>(choices.size()) - 1 : refusal; }
};

// Whoever can show the phone's questions and notices to a person. There is at most one; it takes its place when it is
// made and leaves it when it goes.
class PhonePanel {
public:
    PhonePanel();
    virtual ~PhonePanel();
    static PhonePanel* Current();

    virtual void Ask(const PhoneQuestion& question, Callback<int> onAnswer) = 0; // the number of the choice
    virtual void Notice(const std::string& title, const std::string& text) = 0;

    static void Show(const std::string& title, const std::string& text); // a line in the log without a panel
};

// Base of the services that ask. Answers come from the script first, then from the panel, and else are the first
// choice; they always arrive in a later frame.
class AskingService : public Mortal {
public:
    // The next answers, by the text of the choice; a text that is no choice of its question throws.
    void Script(std::initializer_list<std::string> answers) { script.insert(script.end(), answers); }

protected:
    void Ask(const PhoneQuestion& question, std::function<void(int choice)> onAnswer);

private:
    std::deque<std::string> script;
};

}
