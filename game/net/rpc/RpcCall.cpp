/*
 * Keeps the settings and callbacks that are chained to a call, and runs the callbacks when its
 * outcome is known. Chaining a callback makes a target necessary; SetTarget or
 * NotSettingTargetOnPurpose meets that, before or after it. The place where OnComplete was chained
 * is remembered, so that log lines can name the caller.
 */
#include "game/net/rpc/RpcCall.h"

namespace kivo {

std::function<bool()> RpcCallExtensions::IsAuthenticated;

std::string RpcCallInternals::GetDebugString() const {
    std::string path = CallerFilePath;
    // Cuts the path behind the last such folder; both names are 8 characters long.
    // "/work/Assets/game/Shop.cpp" becomes "game/Shop.cpp", and a path without the folder stays
    // whole.
    for (const char* folder : {"\\Assets\\", "/Assets/"})
        if (const auto place = path.rfind(folder); place != path.npos)
            path = path.substr(place + 8);
    if (path.empty())
        path = "??";
    return MessageName() + " (id " + std::to_string(MessageId()) + ") event. Caller " + CallerMemberName + " - " +
        path + " at line " + std::to_string(CallerLineNumber);
}

// An exception in a callback ends here, logged with the caller's place, so it can't stop the
// manager's work on other calls.
template <class Action> static void Guarded(const RpcCallInternals& call, const char* callback, Action action) {
    try {
        action();
    } catch (const std::exception& problem) {
        Log::Exception(problem,
                       std::string("Exception occured when handling ") + callback + " callback. " +
                           call.GetDebugString());
    }
}

void RpcCallInternals::TriggerOnComplete(const wire::Record& response) {
    if (OnComplete)
        Guarded(*this, "OnComplete", [&] { OnComplete(response); });
}

void RpcCallInternals::TriggerOnFailed() {
    if (OnFailed)
        Guarded(*this, "OnFailed", [&] { OnFailed(); });
    else
        Log::Error("RpcCall " + MessageName() + " failed");
}

static void WarnOfOverriding(bool isSet, const char* callback) {
    if (isSet)
        Log::Error(std::string(callback) + " callback was already set on this RPC call, previous one is overriden.");
}

void RpcCallInternals::SetOnComplete(Callback<const wire::Record&> callback) {
    WarnOfOverriding(static_cast<bool>(OnComplete), "OnComplete");
    // "void kivo::Shop::Buy(int)::<lambda…>" and "void kivo::Shop::Buy(int)" are both Buy.
    std::string_view name = callback.Place().function_name();
    // Cut at the first bracket, then behind the last colon or space: "void kivo::Shop::Buy" gives
    // "Buy". If neither occurs, npos + 1 is 0 and the whole name stays.
    name = name.substr(0, name.find('('));
    CallerMemberName = name.substr(name.find_last_of(": ") + 1);
    CallerFilePath = callback.Place().file_name();
    CallerLineNumber = static_cast<int>(callback.Place().line());
    OnComplete = std::move(callback);
    NeedTarget();
}

void RpcCallInternals::SetOnFailed(Callback<> callback) {
    WarnOfOverriding(static_cast<bool>(OnFailed), "OnFailed");
    OnFailed = std::move(callback);
    NeedTarget();
}

// Changes nothing but the initial state, so a target set before the callbacks isn't forgotten.
// What is still MISSING when the request leaves is warned of there.
void RpcCallInternals::NeedTarget() {
    if (RpcCall->Target == RpcTarget::NOT_NEEDED)
        RpcCall->Target = RpcTarget::MISSING;
}

void RpcCallInternals::SetDelayUntil(std::function<bool()> predicate) {
    WarnOfOverriding(static_cast<bool>(RpcCall->DelayUntilTrue), "DelayUntil");
    RpcCall->DelayUntilTrue = std::move(predicate);
}

static const char* const bothTargetSettings = "NotSettingTargetOnPurpose and SetTarget cannot be used together.";

void RpcCallInternals::SetTarget(std::weak_ptr<void> life, bool lives) {
    if (RpcCall->Target == RpcTarget::NONE_ON_PURPOSE)
        Log::Error(bothTargetSettings);
    RpcCall->Target = RpcTarget::GIVEN;
    // A second SetTarget replaces the first, even when the new target has no lifetime to watch.
    RpcCall->CancellationObject.reset();
    if (lives) // plain objects live as long as their container
        RpcCall->CancellationObject = std::move(life);
}

void RpcCallInternals::NotSettingTargetOnPurpose() {
    if (RpcCall->Target == RpcTarget::GIVEN)
        Log::Error(bothTargetSettings);
    RpcCall->Target = RpcTarget::NONE_ON_PURPOSE;
    RpcCall->CancellationObject.reset();
}

}
