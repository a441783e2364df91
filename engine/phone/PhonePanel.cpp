/*
 * Keeps the panel that shows questions in one file-wide pointer, which Show and Ask look up at
 * each call, so a panel may come or go between two questions.
 */
#include "engine/phone/PhonePanel.h"
#include "engine/core/MainThread.h"

#include <stdexcept>

namespace kivo {

static PhonePanel* shownPanel = nullptr;

PhonePanel::PhonePanel() {
    shownPanel = this;
}
PhonePanel::~PhonePanel() {
    // A newer panel may have taken the place already, and the end of an older one must not clear
    // it.
    if (shownPanel == this)
        shownPanel = nullptr;
}
PhonePanel* PhonePanel::Current() {
    return shownPanel;
}

void PhonePanel::Show(const std::string& title, const std::string& text) {
    if (shownPanel)
        shownPanel->Notice(title, text);
    else
        Log::Info("Phone: " + title + ": " + text);
}

void AskingService::Ask(const PhoneQuestion& question, std::function<void(int)> onAnswer) {
    int choice = 0;
    if (!script.empty()) {
        const std::string wanted = std::move(script.front());
        script.pop_front();
        const auto found = std::find(question.choices.begin(), question.choices.end(), wanted);
        if (found == question.choices.end())
            throw std::logic_error("\"" + question.title + "\" has no choice " + wanted);
        // The choice is the position in the list: for "Allow", "Don't allow" a scripted "Don't
        // allow" gives 1.
        choice = static_cast<int>(found - question.choices.begin());
    } else if (shownPanel) {
        shownPanel->Ask(question, Callback<int>(this, std::move(onAnswer)));
        return;
    }
    // Posted rather than called, so that the asker has returned from its own call before the
    // answer comes.
    MainThread::Post([answer = Callback<int>(this, std::move(onAnswer)), choice] { answer(choice); });
}

}
