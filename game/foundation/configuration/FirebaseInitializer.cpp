/*
 * Brings up crash reporting and remote values and lets other code wait for them. The constructor
 * connects the log to the crash report and asks whether the services are available; OnChecked then
 * either stops there or runs the waiting calls and starts the fetch, and OnFetched runs those that
 * wait for fresh values. Progress records how far this has come and decides whether a new call
 * runs at once or is queued.
 */
#include "game/foundation/configuration/FirebaseInitializer.h"
#include "engine/core/Format.h"
#include "engine/core/Time.h"
#include "engine/phone/Device.h"
#include "engine/phone/Phone.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/logging/CrashReport.h"

#include <cmath>

namespace kivo {

static void InfoInDebugBuilds(const std::string& text) {
    if (Device::Current().isDebugBuild)
        Log::Info(text);
}

FirebaseInitializer::FirebaseInitializer() {
    instance = this;
    InfoInDebugBuilds("FIREBASE INIT STARTED");
    startTime = Time::RealSinceStart();
    Phone& phone = Phone::Current();
    phone.crashLog.isCollecting = true;
    CrashReport::SetSink([&phone](const std::string& text) { phone.crashLog.Write(text); });
    // The subscription lasts as long as this handle, which the destructor resets before it removes
    // the sink.
    logSubscription = Log::Subscribe([](const LogLine& line) {
        CrashReport::Log(std::string(Log::TypeName(line.type)) + " - " + Log::WithoutColors(line.text) + " --- " +
                         line.stack);
    });
    phone.remoteConfiguration.CheckAvailable(Callback<bool>(this, &FirebaseInitializer::OnChecked));
}

FirebaseInitializer::~FirebaseInitializer() {
    logSubscription.reset();
    CrashReport::SetSink({});
    // A newer instance may have taken the place already; it stays.
    if (instance == this)
        instance = nullptr;
}

void FirebaseInitializer::OnChecked(bool available) {
    InfoInDebugBuilds(Format("FIREBASE INIT time {0} ms", std::lround((Time::RealSinceStart() - startTime) * 1000)));
    // Taken out before the check, so where the services can't be reached the waiting calls are
    // dropped unrun.
    const std::vector<Callback<>> waiting = std::exchange(initializeWaitingCalls, {});
    // Set before the calls run: one that asks RunAfterInitialized again is then run at once and
    // not queued in a list nobody reads any more.
    progress = available ? Progress::Running : Progress::Unreachable;
    if (!available)
        return Log::Warning("Remote settings can't be reached: the last known ones count.");
    for (const Callback<>& call : waiting)
        call.Run("waiting for the publisher's services");
    FirebaseRemote::UpdateFromFirebase(); // what an earlier run activated answers from now on
    // The result is ignored on purpose of the contract: a failed fetch also leads to OnFetched,
    // and the values known before go on answering.
    Phone::Current().remoteConfiguration.FetchAndActivate(Callback<bool>(this, [this] { OnFetched(); }));
}

void FirebaseInitializer::OnFetched() {
    InfoInDebugBuilds("Fetched firebase remote config");
    progress = Progress::Fetched;
    FirebaseRemote::UpdateFromFirebase();
    // The list is emptied before the first call, and each call is run by itself through TryRun.
    for (const Callback<>& call : std::exchange(remoteConfigFetchedWaitingCalls, {}))
        KivoRun::TryRun("FirebaseInitializer.RunAfterRemoteConfigFetched callback after fetch", [&] { call(); });
}

void FirebaseInitializer::RunAfterInitialized(Callback<> action) {
    // The comparison relies on the order of the enum: Starting and Unreachable come before
    // Running, Fetched after it. In the Unreachable state the action is dropped.
    if (progress >= Progress::Running)
        action();
    else if (progress == Progress::Starting)
        initializeWaitingCalls.push_back(std::move(action));
}

bool FirebaseInitializer::RunIfInitialized(const Callback<>& action) {
    if (progress < Progress::Running)
        return false;
    action();
    return true;
}

void FirebaseInitializer::RunAfterRemoteConfigFetched(Callback<> action) {
    if (progress == Progress::Fetched)
        KivoRun::TryRun("FirebaseInitializer.RunAfterRemoteConfigFetched instant", [&] { action(); });
    else
        remoteConfigFetchedWaitingCalls.push_back(std::move(action));
}

void FirebaseInitializer::RemoveRunAfterRemoteConfigFetched(const Callback<>& action) {
    // Removes every entry that equals the action, so one registered twice is gone after one call.
    std::erase_if(remoteConfigFetchedWaitingCalls, [&](const Callback<>& call) { return call.SameAs(action); });
}

}
