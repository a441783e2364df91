#include "game/net/rpc/RpcCall.h"

namespace kivo {

void RpcScheduledCall::SetTimeout(double seconds) {
    TimeoutSeconds = seconds;
    if (earliestExpiry)
        *earliestExpiry = std::min(*earliestExpiry, CallStartTime + seconds);
}

void RpcScheduledCall::TriggerError() {
    if (!IsDone && OnError)
        OnError();
    Finish();
}

void RpcScheduledCall::TriggerResponse(ByteView bytes) {
    if (!IsDone && OnResponse)
        OnResponse(bytes);
    Finish();
}

// The callbacks hold the caller's state, which holds this call.
void RpcScheduledCall::Finish() {
    IsDone = true;
    OnError = nullptr;
    OnResponse = nullptr;
}

std::string RpcCallState::GetDebugString() const {
    std::string path = CallerFilePath;
    for (const char* folder : {"\\Assets\\", "/Assets/"})
        if (const auto place = path.rfind(folder); place != path.npos)
            path = path.substr(place + 8);
    if (path.empty())
        path = "??";
    return MessageName() + " (id " + std::to_string(MessageId()) + ") event. Caller " + CallerMemberName + " - " +
        path + " at line " + std::to_string(CallerLineNumber);
}

void RpcCallState::TriggerOnFailed() {
    if (OnFailed)
        Guarded("OnFailed", [this] { OnFailed(); });
    else
        Log::Error("RpcCall " + MessageName() + " failed");
}

void RpcCallState::Guarded(const char* callback, const std::function<void()>& action) const {
    try {
        action();
    } catch (const std::exception& problem) {
        Log::Exception(problem,
                       std::string("Exception occured when handling ") + callback + " callback. " + GetDebugString());
    }
}

void RpcCallState::SetCaller(const std::source_location& where) {
    // "void kivo::Shop::Buy(int)::<lambda…>" and "void kivo::Shop::Buy(int)" are both Buy.
    std::string_view name = where.function_name();
    name = name.substr(0, name.find('('));
    CallerMemberName = name.substr(name.find_last_of(": ") + 1);
    CallerFilePath = where.file_name();
    CallerLineNumber = static_cast<int>(where.line());
}

void RpcCallState::WarnOfOverriding(bool isSet, const char* callback) const {
    if (isSet)
        Log::Error(std::string(callback) + " callback was already set on this RPC call, previous one is overriden.");
}

static const char* const bothTargetSettings = "NotSettingTargetOnPurpose and SetTarget cannot be used together.";

void RpcCallState::SetTarget(std::weak_ptr<void> life, bool lives) {
    if (RpcCall->CancellationObjectIsNotSetPurposefully)
        Log::Error(bothTargetSettings);
    RpcCall->CancellationObject = std::move(life);
    RpcCall->CancellationObjectSet = lives; // plain objects live as long as their container
    RpcCall->HasTarget = true;
}

void RpcCallState::NotSettingTargetOnPurpose() {
    if (RpcCall->HasTarget)
        Log::Error(bothTargetSettings);
    RpcCall->CancellationObjectIsNotSetPurposefully = true;
}

}
