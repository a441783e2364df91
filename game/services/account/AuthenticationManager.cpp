/*
 * Runs the log-in as a chain of asynchronous calls. Stored tokens go to the server through
 * Authenticate; if the device has none, or the server knows none of them, CreateNewGuestAccount
 * obtains one and feeds it into the same Authenticate. HandleAnswer then sorts the result into
 * success, a new guest, a return to the stored account or a delayed retry. The request, its
 * callbacks and the retry share the state, the kept completion and latestCall, which lets an
 * outcome count only if no newer request has been started since.
 */
#include "game/services/account/AuthenticationManager.h"
#include "engine/phone/Phone.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Files.h"
#include "game/foundation/behaviours/Run.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/FeatureAuthStateRepStorage.h"
#include "game/localization/Translator.h"
#include "game/net/LoginSteps.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/AuthTokenStorage.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/device/social/FacebookManager.h"
#include "protocol/clients/AuthService.h"

namespace kivo {

namespace auth = DataMainServer::Auth;

namespace {

constexpr double loginTimeout = 60;
constexpr float loginRetryDelay = 3;

auth::AuthenticateReq LoginRequest(const std::vector<std::string>& tokens) {
    auth::AuthenticateReq request;
    request.ClientPlatform = AuthenticationManager::DetermineClientPlatform();
    request.ClientVersion = Device::Current().applicationVersion;
    request.SetUserLanguageCode = Translator::Instance().CurrentLanguage();
    request.AuthTokenList = tokens;
    auto& capabilities = request.ClientCapabilities.Edit();
    capabilities.CanViewJsonPrivateChatMessages = true;
    capabilities.CanHandlePiggyCoinLimit = true;
    capabilities.HighestQuestTypeIntClientCanHandle = EnumHelper::GetMaxEnumValue<DataMainServer::Quests::QuestType>();
    // Without a current social token the field stays unset, and the log-in rests on the token list
    // alone.
    if (const auto social = Phone::Current().socialNetwork.CurrentToken())
        request.ActiveFacebookAccessToken = social->text;
    return request;
}

}

void AuthenticationManager::Inject(Container& c) {
    container = &c;
    c(connection, tokenStorage, facebookManager);
}

void AuthenticationManager::Initialize() {
    connection->OnConnectionStateChanged.Subscribe(this, [this](bool connected) {
        // The token and user id of the last log-in are kept here, so that HandleSuccess can tell a
        // mere reconnect from a change of account.
        if (!connected)
            SetState(State::NOT_AUTHENTICATED);
    });
    connection->AuthService->OnAuthenticatedFromAnotherDevice.Subscribe(this, [this] {
        SetState(State::AUTHENTICATED_FROM_ANOTHER_DEVICE);
        Analytics::Event("AuthenticatedFromAnotherDevice");
    });
}

auth::ClientPlatform AuthenticationManager::DetermineClientPlatform() {
    // Comes before the switch, so that an editor reports EDITOR whatever platform it runs on or
    // imitates.
    if (Device::Current().isEditor)
        return auth::ClientPlatform::EDITOR;
    switch (Device::Current().platform) {
    case Platform::Android:
        return auth::ClientPlatform::ANDROID;
    case Platform::iOS:
        return auth::ClientPlatform::IOS;
    case Platform::Browser:
        return auth::ClientPlatform::WEBGL;
    case Platform::Windows:
    case Platform::MacOS:
        return auth::ClientPlatform::PC_WINDOWS;
    default:
        return auth::ClientPlatform::UNKNOWN;
    }
}

void AuthenticationManager::SetState(State newState) {
    // The new state is stored before the event goes out, so a listener that asks for the state
    // already gets the new one. Setting the same state again raises nothing: TryToAuthenticate and
    // Authenticate both set INPROGRESS_AUTHENTICATING, yet listeners hear of it once.
    const State oldState = std::exchange(state, newState);
    if (oldState == newState)
        return;
    LogUtil::LogWarning_OnlyDebugBuilds("AuthenticationStateChanged {0} -> {1}", oldState, newState);
    OnAuthenticationStateChanged.RaiseGuarded("a change of the log-in", newState, oldState);
}

void AuthenticationManager::TryToAuthenticate(Callback<bool> onComplete) {
    // A call in one of these states is dropped together with its callback; the completion kept
    // from before stays in place. AUTHENTICATED_FROM_ANOTHER_DEVICE isn't among them, so an
    // explicit call from that state does log in again.
    if (IsAuthenticated() || state == State::INPROGRESS_CREATING_NEW_USER || state == State::INPROGRESS_AUTHENTICATING)
        return;
    SetState(State::INPROGRESS_AUTHENTICATING);
    completion = std::move(onComplete);
    AuthenticateWithStoredTokens();
}

void AuthenticationManager::AuthenticateUser(const std::string& authToken) {
    // Goes past the state check of TryToAuthenticate, because a switch normally starts while
    // somebody is logged in. The flag makes a failure raise OnSwitchFailed, and keeps an unknown
    // token from leading straight to a new guest.
    Authenticate({.tokens = {authToken}, .isSwitch = true});
}

void AuthenticationManager::AuthenticateUserAndAddAsPrimaryTokenUponSuccess(const std::string& authToken) {
    Authenticate({.tokens = {authToken}, .isSwitch = true, .asPrimary = true});
}

void AuthenticationManager::RevertToLastGuestAccount() {
    LogUtil::Log("Reverting to last stored guest account.");
    // Has to come first: the tokens for the next log-in are collected right afterwards and must no
    // longer include this one.
    tokenStorage->ClearFacebookAuthToken();
    AuthenticateWithStoredTokens();
}

bool AuthenticationManager::HasFacebookToken() const {
    return tokenStorage->HasFacebookToken();
}

void AuthenticationManager::SetFacebookAuthToken(const std::string& authToken) {
    tokenStorage->SetFacebookAuthToken(authToken);
}

// Of two programs that were started on a fresh device at once, the second waits for the first one's guest.
void AuthenticationManager::AuthenticateWithStoredTokens() {
    if (!tokenStorage->HasAnyAuthToken()) {
        // The lock is held until Authenticate or HandleAuthFailure lets go of it. By the time
        // Authenticate does so, the new guest's token has been added to the storage, where the
        // other program finds it. The program that doesn't get the lock goes through the ordinary
        // failure path and looks again after the retry delay.
        firstGuest = TryLock(DataFolder::Persistent());
        if (!firstGuest)
            return HandleAuthFailure(State::NOT_AUTHENTICATED, false);
        // The other program may have stored its guest between the first check and the lock.
        // Without reading again, this one would make a second account.
        tokenStorage->Refresh();
    }
    if (tokenStorage->HasAnyAuthToken())
        Authenticate({.tokens = tokenStorage->GetTokensForAuthentication()});
    else
        CreateNewGuestAccount(false);
}

void AuthenticationManager::CreateNewGuestAccount(bool asPrimary) {
    SetState(State::INPROGRESS_CREATING_NEW_USER);
    // Guest creation and authentication draw from the same counter. If request 4 is still open
    // when a switch starts request 5, the answer to 4 finds latestCall at 5 and is ignored.
    const int call = ++latestCall;
    connection->AuthService->NewGuest(auth::NewGuestReq())
        .SetTimeout(loginTimeout)
        .NotSettingTargetOnPurpose()
        .OnComplete([this, call, asPrimary](const auth::NewGuestRes& answer) {
            if (call != latestCall)
                return;
            LogUtil::Log("Created new guest account.");
            if (tokenStorage->HasFacebookToken())
                tokenStorage->ClearFacebookAuthToken();
            // Stored before the log-in is even tried: should that fail, the retry finds this token
            // and doesn't create yet another guest.
            tokenStorage->AddToken(answer.AuthToken);
            Authenticate({.tokens = {answer.AuthToken}, .asPrimary = asPrimary});
        })
        .OnFailed([this, call] {
            if (call != latestCall)
                return;
            LogUtil::LogError("Failed to create new guest account.");
            HandleAuthFailure(State::NOT_AUTHENTICATED, false);
        });
}

void AuthenticationManager::Authenticate(const Attempt& attempt) {
    firstGuest.reset();
    SetState(State::INPROGRESS_AUTHENTICATING);
    const int call = ++latestCall;
    connection->AuthService->Authenticate(LoginRequest(attempt.tokens))
        .SetTimeout(loginTimeout)
        .NotSettingTargetOnPurpose()
        .OnComplete([this, call, attempt](const auth::AuthenticateRes& answer) {
            // The attempt was captured by copy, since the caller's object is usually a temporary
            // that is long gone when the answer arrives.
            if (call != latestCall)
                return;
            HandleAnswer(attempt, answer);
            // Sent for every answer that counts, also for one that refuses the log-in; the Result
            // value tells them apart. AuthenticationFail stands for a call that brought no answer.
            Analytics::Event("AuthenticationSuccess",
                             {{"Result", static_cast<int>(auth::AuthenticationResult(answer.Result))}});
        })
        .OnFailed([this, call, isSwitch = attempt.isSwitch] {
            if (call != latestCall)
                return;
            Analytics::Event("AuthenticationFail");
            LogUtil::LogError("Failed to authenticate.");
            HandleAuthFailure(State::AUTHENTICATION_FAILED, isSwitch);
        });
}

void AuthenticationManager::HandleAnswer(const Attempt& attempt, const auth::AuthenticateRes& answer) {
    if (answer.Result == auth::AuthenticationResult::SUCCESS && answer.UserRep)
        return HandleSuccess(attempt, answer);
    // A SUCCESS without a user record ends up here as well and is treated as a failure. Only a
    // clear NOT_FOUND_IN_DB may lead to a new guest; a server in trouble must not cost the player
    // the account.
    if (answer.Result != auth::AuthenticationResult::NOT_FOUND_IN_DB) {
        LogUtil::LogError("Failed to authenticate due to problems with database or server");
        return HandleAuthFailure(State::AUTHENTICATION_FAILED, attempt.isSwitch);
    }
    LogUtil::LogError("The user was not found in the database.");
    if (!attempt.isSwitch)
        return CreateNewGuestAccount(false);
    AuthenticateWithStoredTokens();
    OnSwitchFailed.RaiseGuarded("a failed switch of account");
}

void AuthenticationManager::HandleSuccess(const Attempt& attempt, const auth::AuthenticateRes& answer) {
    // Raised while the stores still hold the previous player's data, as HandOut replaces it only
    // afterwards. The first log-in of a run and a reconnect to the same account don't raise it.
    if (!authenticatedUserId.empty() && authenticatedUserId != answer.UserRep->UserId)
        OnAccountChanging.RaiseGuarded("a change of account");
    HandOut(answer);

    // The server chose another token than the Facebook one, so the session belongs to that other
    // token and the Facebook link is dropped on both sides.
    if (tokenStorage->HasFacebookToken() && tokenStorage->FacebookToken() != answer.AuthTokenUsed) {
        tokenStorage->ClearFacebookAuthToken();
        facebookManager->LogOut();
    }
    tokenStorage->OnSuccessfulAuthentication(answer.AuthTokenUsed, DateTime::UtcNow());
    authenticatedToken = answer.AuthTokenUsed;
    authenticatedUserId = answer.UserRep->UserId;
    // Comes after HandOut, the storage and the ids, so whoever reacts to AUTHENTICATED finds the
    // new player's data in place.
    SetState(State::AUTHENTICATED);
    completion.Run("the log-in's completion", true);
    if (attempt.asPrimary) {
        tokenStorage->AddToken(attempt.tokens.front());
        tokenStorage->PromoteToPrimary(attempt.tokens.front());
    }
}

// A store that stumbles over its share keeps nobody from playing.
void AuthenticationManager::HandOut(const auth::AuthenticateRes& answer) {
    for (ISettableFromAuthRes* store : container->GetAll<ISettableFromAuthRes>())
        Guard("a feature's log-in data", [&] { store->Set(answer.AuthFeatureStructs); });
    LogUtil::Log("Authentication success.");
    std::vector<LoginStep*> steps = container->GetAll<LoginStep>();
    // Steps run by ascending number, 1 before 3 before 35; those with equal numbers keep the
    // container's order.
    std::ranges::stable_sort(steps, {}, &LoginStep::number);
    for (const LoginStep* step : steps)
        Guard(Format("step {0} of the log-in", step->number), [&] { step->take(answer); });
}

void AuthenticationManager::HandleAuthFailure(State failedState, bool wasSwitch) {
    // Released before the wait, or another program on this device would be kept from making the
    // first account meanwhile.
    firstGuest.reset();
    SetState(failedState);
    if (wasSwitch)
        OnSwitchFailed.RaiseGuarded("a failed switch of account");
    // The retry goes through TryToAuthenticate and thus uses the stored tokens, not the one a
    // failed switch had tried. If another log-in has begun or succeeded by then, that method
    // ignores the call.
    Run::After(loginRetryDelay, Callback<>(this, [this] {
                   // The next connect logs in by itself, and only the player takes the account from another device.
                   if (connection->IsConnected() && state != State::AUTHENTICATED_FROM_ANOTHER_DEVICE)
                       TryToAuthenticate(completion);
               }));
}

}
