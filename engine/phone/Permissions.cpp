/*
 * Keeps each permission's answer in a map that is read from the "permissions" records on
 * construction and written back whenever it changes. Request either posts an answer that already
 * stands or asks through the base class; the choice then goes through Set, which stores it and
 * raises OnChanged before the asker's own callback runs.
 */
#include "engine/phone/Permissions.h"
#include "engine/core/MainThread.h"
#include "engine/phone/Records.h"

namespace kivo {

static std::string QuestionFor(const std::string& permission) {
    constexpr std::pair<std::string_view, const char*> wishes[] = {
        {Permissions::notifications, "send you notifications"},
        {Permissions::microphone, "record audio"},
        {Permissions::tracking, "follow what you do in other apps"},
    };
    for (const auto& [name, wish] : wishes)
        if (name == permission)
            return std::string("Allow this game to ") + wish + "?";
    return "Allow " + permission + "?";
}

Permissions::Permissions() {
    // With several records in the file the last one wins; with none the map stays empty.
    for (const Record& stored : LoadRecords("permissions"))
        answers = stored;
}

bool Permissions::IsGranted(const std::string& permission) const {
    const auto found = answers.find(permission);
    return found != answers.end() && found->second == "granted";
}

void Permissions::Request(const std::string& permission, Callback<bool> onAnswer) {
    // A grant holds across runs, a refusal only within the run in which it was given, because
    // answeredInThisRun is never saved.
    if (IsGranted(permission) || answeredInThisRun.contains(permission)) {
        MainThread::Post([onAnswer, isGranted = IsGranted(permission)] { onAnswer(isGranted); });
        return;
    }
    Ask({"Permission", QuestionFor(permission), {"Allow", "Don't allow"}}, [this, permission, onAnswer](int choice) {
        Set(permission, choice == 0);
        onAnswer(choice == 0);
    });
}

void Permissions::Set(const std::string& permission, bool isGranted) {
    answeredInThisRun.insert(permission);
    // Only the exact text "granted" counts as a grant in IsGranted, so any other stored text acts
    // as a refusal.
    answers[permission] = isGranted ? "granted" : "refused";
    SaveRecords("permissions", {answers});
    OnChanged.RaiseGuarded("permission changed", permission);
}

void Permissions::Forget() {
    answers.clear();
    answeredInThisRun.clear();
    SaveRecords("permissions", {});
}

}
