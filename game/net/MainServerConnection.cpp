/*
 * Keeps the game joined to the main server, from choosing an address to running what waited for
 * the log-in. Awake builds the address list and the socket, Start makes the first attempt, and
 * from then on the socket's state changes drive everything. A connect leads through
 * HandleConnected to the log-in and on to HandleAuthenticated. A loss or failed attempt leads to
 * ConnectAgain, which picks address and delay and comes back to TryConnect. Update, called
 * steadily, moves the socket along and ages the open changes.
 */
#include "game/net/MainServerConnection.h"

#include "engine/app/Arguments.h"
#include "engine/core/Container.h"
#include "engine/core/Format.h"
#include "engine/core/Input.h"
#include "engine/core/Random.h"
#include "engine/core/World.h"
#include "engine/net/Address.h"
#include "engine/phone/Device.h"
#include "game/foundation/configuration/KivoDebugCheck.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/time/TimeGetter.h"
#include "protocol/clients/SystemService.h"

namespace kivo {

KIVO_COMPONENT(MainServerConnection)

namespace {

constexpr const char* serverKindKey = "SERVERKIND"; // without the prefix that the kind itself decides
constexpr double restartNoticeMinutes = 5;
constexpr int attemptsUntilNormalDelay = 5;

}

ServerKind MainServerConnection::TargetServerKind() {
    // Counts only while no choice is stored, since it is passed as the default.
    const ServerKind usual = Device::Current().isDebugBuild ? ServerKind::STAGING : ServerKind::PRODUCTION;
    const int stored = Preferences::Program().GetInt(serverKindKey, static_cast<int>(usual));
    // A stored number other than STAGING's means production, so an unknown value never leads to
    // the staging servers.
    return stored == static_cast<int>(ServerKind::STAGING) ? ServerKind::STAGING : ServerKind::PRODUCTION;
}

void MainServerConnection::SetTargetServerKind(ServerKind kind) {
    Preferences::Program().SetInt(serverKindKey, static_cast<int>(kind));
    // Both stores are saved before the quit is requested, because the choice is only read again
    // from there at the next start.
    Preferences::Program().Save();
    KivoPlayerPrefs::Save();
    if (World::Exists())
        World::Current().RequestQuit();
}

void MainServerConnection::Inject(Container& c) {
    c(socketConnectionFactory, authenticationManager, debugConsole, analytics, arguments);
}

void MainServerConnection::Awake() {
    // Has to come before Start, which takes the first entry of the list.
    DetermineURLToConnectTo();
    upcomingRestartEvtReceiveTime = TimeGetter::UtcNow();
    connection = socketConnectionFactory->CreateSocketConnection(callManager);
    connection->OnStateChanged.Subscribe(this, &MainServerConnection::HandleStateChange);
    SystemService->OnServerUpcomingRestart.Subscribe(
        this, [this](const DataMainServer::System::ServerUpcomingRestartEvt& notice) {
            restartWaitDelay = notice.WaitDelay;
            upcomingRestartConnectAttempts = 0;
            upcomingRestartEvtReceiveTime = TimeGetter::UtcNow();
            Log::Warning("Received ServerUpcomingRestart: " + notice.ToString());
        });
    // Changes still open belong to the old player. Abandon cancels them and tells their failure,
    // so that the next log-in doesn't settle them against another account.
    authenticationManager->OnAccountChanging.Subscribe(this, [this] { changes.Abandon(); });
    // The hook isn't a member and can outlive this component, so it holds a Ref and tests it
    // before each use.
    RpcCallExtensions::IsAuthenticated = [self = Ref<MainServerConnection>(this)] {
        return self && self->IsAuthenticated();
    };
    KivoDebugCheck::SetProductionCheck([] {
        const ServerKind target = TargetServerKind();
        Log::Info(Format("targetServerKindValue: {0}, productionEnumValue: {1}", EnumName(target),
                         EnumName(ServerKind::PRODUCTION)));
        return target == ServerKind::PRODUCTION;
    });
    if (TargetServerKind() == ServerKind::STAGING)
        debugConsole->WARNING_InitializeDebugConsole();
}

// The order of the list is the order of the attempts. Start and ConnectAgain both need at least
// one entry: one takes the front, the other divides by the size.
void MainServerConnection::DetermineURLToConnectTo() {
    Urls.clear();
    const std::string wanted = arguments->Get("server");
    if (Endpoints::IsSafe(wanted))
        return Urls.push_back(wanted); // and no other: its tokens mean nothing elsewhere
    // A refused address is only logged; the usual list below is used instead.
    if (!wanted.empty())
        Log::Error("--server wants an address that begins with wss://, or ws:// for this machine");
    const Device& device = Device::Current();
    // On a desktop debug build the local server is tried first, and the servers of the chosen kind
    // follow when it doesn't answer.
    if (device.isDebugBuild && !device.IsMobilePlatform())
        Urls.emplace_back(Endpoints::LocalServer);
    for (std::string& url : Endpoints::Of(TargetServerKind()))
        Urls.push_back(std::move(url));
}

void MainServerConnection::KeepWithout(std::string_view part) {
    // Starts from the full list again, so that ForceMS2 after ForceMS1 still finds the addresses
    // that the first call took out. If nothing would remain, the full list stays.
    DetermineURLToConnectTo();
    std::vector<std::string> others = Urls;
    std::erase_if(others, [part](const std::string& url) { return url.find(part) != std::string::npos; });
    if (!others.empty())
        Urls = std::move(others);
}

void MainServerConnection::Start() {
    TryConnect(Urls.front());
}

void MainServerConnection::TryConnect(const std::string& url) {
    if (KivoDebugCheck::IsDebugWeakCheck() && Input::IsKeyDown(FunctionKey(8))) {
        Log::Warning("Not reconnecting to MS because F8 is pressed! (DEBUG OPTION)");
        // Asks again frame by frame while the key is held. The url is captured as a copy, because
        // the parameter may refer to an entry of Urls, which KeepWithout can replace before the
        // next frame.
        RunNextFrame([this, url] { TryConnect(url); });
        return;
    }
    Log::Warning("Connecting to: " + Address::ForLog(url));
    currentUrl = url;
    // Set anew by each attempt, so the reported ConnectionTime covers only the one that succeeded.
    connectionAttemptStartTime = Time::RealSinceStart();
    connection->Connect(url);
}

void MainServerConnection::Update() {
    ConnectionServices::Update();
    // The changes' Update stands first because it also ages them, which must go on without a
    // connection. It returns false once an awaited call is 20 seconds past its own time-out: with
    // a time-out of 10, at the age of 30.
    if (!changes.Update(Time::Delta()) && IsConnected() && Time::RealSinceStart() >= mayReopenAt) {
        mayReopenAt = Time::RealSinceStart() + 300; // a server that never answers one call isn't left again and again
        Log::Warning("The main server owes an answer for too long. Connecting anew.");
        connection->Disconnect();
    }
    connection->Update();
}

void MainServerConnection::OnDestroy() {
    // Dispose rather than Disconnect: a reported state change would schedule another attempt for a
    // component that is going away.
    if (connection)
        connection->Dispose();
}

void MainServerConnection::Disconnect() {
    if (IsConnected())
        connection->Disconnect();
}

void MainServerConnection::HandleStateChange(KivoRpcSocketState newState, KivoRpcSocketState prevState) {
    Log::Warning(Format("MAIN SERVER {0} -> {1}", prevState, newState));
    if (newState == KivoRpcSocketState::CONNECTED)
        return HandleConnected();
    if (newState != KivoRpcSocketState::DISCONNECTED)
        return;
    // CONNECTED to DISCONNECTED is a loss and keeps the address; CONNECTING to DISCONNECTED is a
    // failed attempt and moves on to the next.
    const bool wasConnected = prevState == KivoRpcSocketState::CONNECTED;
    if (wasConnected)
        OnUnexpectedDisconnection.RaiseGuarded("unexpected disconnection");
    // Raised after failed attempts too, so listeners can hear false several times in a row.
    OnConnectionStateChanged.RaiseGuarded("connection state", false);
    ConnectAgain(!wasConnected);
}

void MainServerConnection::HandleConnected() {
    analytics->Event("MainServerConnectSuccess",
                     {{"ConnectionTime", Time::RealSinceStart() - connectionAttemptStartTime}});
    // The announced restart is over; a later loss is treated as usual again.
    restartWaitDelay.reset();
    upcomingRestartConnectAttempts = 0;
    OnConnectionStateChanged.RaiseGuarded("connection state", true);
    AuthenticateConnection();
}

void MainServerConnection::AuthenticateConnection() {
    authenticationManager->TryToAuthenticate({this, &MainServerConnection::HandleAuthenticated});
}

void MainServerConnection::ConnectAgain(bool attemptFailed) {
    float delay = 0;
    if (attemptFailed) {
        // Never reset, so a lost connection returns to the address that last worked. With three
        // addresses, the first two failures move on without a delay; the third makes the index 3,
        // and 3 % 3 == 0 brings a pause before the first address is tried again.
        ++UrlsIndex;
        if (UrlsIndex % std::ssize(Urls) == 0) // nobody on the whole list has answered
            delay = Random::Shared().Range(1.5f, 3.0f);
    }
    delay = DelayAfterRestartNotice(delay);
    if (delay > 0)
        Log::Warning(Format("Server reconnect delayed by {0} secs", delay));
    // The address is looked up when the delay has passed, so a list changed meanwhile by
    // KeepWithout counts, and the remainder keeps the index inside a shorter one.
    RunAfter(delay, [this] { TryConnect(Urls[static_cast<std::size_t>(UrlsIndex % std::ssize(Urls))]); });
}

// The first attempt after a notice waits as long as the server asked; the next ones approach the usual delay.
float MainServerConnection::DelayAfterRestartNotice(float delay) {
    if (!restartWaitDelay ||
        DateTimeReadabilityHelperExtensions::OccuredMoreThanXAgo(upcomingRestartEvtReceiveTime,
                                                                 TimeSpan::FromMinutes(restartNoticeMinutes)))
        return delay;
    // Counts from 0 to 1 in fifths. Asked for 60 seconds with a usual delay of 0, the waits are
    // 60, 48, 36, 24, 12 and then 1, the lower limit.
    const float progress =
        std::min(1.0f, static_cast<float>(upcomingRestartConnectAttempts) / attemptsUntilNormalDelay);
    ++upcomingRestartConnectAttempts;
    // Renewed by each attempt, so the five minutes run from the latest one and the notice doesn't
    // lapse in the middle of a series.
    upcomingRestartEvtReceiveTime = TimeGetter::UtcNow();
    const float asked = static_cast<float>(*restartWaitDelay);
    const float blended = asked + (delay - asked) * progress;
    // Between 1 and 120 seconds: a notice that asks for 600 gives a first wait of 120.
    return blended >= 1 ? std::min(blended, 120.0f) : 1.0f; // also for what is no number
}

bool MainServerConnection::IsAuthenticated() const {
    return IsConnected() && authenticationManager->AuthenticationState() == AuthenticationState::AUTHENTICATED;
}

void MainServerConnection::RunAfterAuthentication(Callback<> action) {
    if (IsAuthenticated())
        action();
    else
        scheduledAuthenticatedCalls.push_back(std::move(action));
}

void MainServerConnection::HandleAuthenticated(bool success) {
    // Comes before the listeners and the waiting actions, so that changes left in doubt by a lost
    // connection are decided, or sent again, by the time these run.
    if (success)
        changes.Settle();
    OnAuthenticated.RaiseGuarded("authenticated", success);
    // After a failed log-in the waiting actions stay in the list for the next one that succeeds.
    if (!success)
        return;
    // The list is emptied before the first action runs, so an action that schedules another adds
    // to the new list and not to the one being walked.
    for (const Callback<>& action : std::exchange(scheduledAuthenticatedCalls, {}))
        action.Run("after authentication");
}

}
