#pragma once
#include "engine/phone/PhonePanel.h"

#include <map>
#include <set>

namespace kivo {

// What the player allows the program to use. Answers are remembered from run to run, as a phone does.
class Permissions : public AskingService {
public:
    static constexpr const char* notifications = "android.permission.POST_NOTIFICATIONS";
    static constexpr const char* microphone = "android.permission.RECORD_AUDIO";
    static constexpr const char* tracking = "tracking";

    Permissions();
    bool IsGranted(const std::string& permission) const;
    bool WasAsked(const std::string& permission) const { return answers.contains(permission); }
    // What was refused isn't asked for again in this run: the answer is no at once, in the next frame. The next run
    // asks again, since there are no settings in which the player could change his mind.
    void Request(const std::string& permission, Callback<bool> onAnswer = {});
    Event<const std::string&> OnChanged;

    // Steering. The question is answered "Allow" or "Don't allow".
    void Set(const std::string& permission, bool isGranted);
    void Forget();

private:
    std::map<std::string, std::string> answers;
    std::set<std::string> answeredInThisRun;
};

}
