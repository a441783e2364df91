#pragma once
#include "engine/core/DateTime.h"
#include "engine/core/SceneObject.h"
#include "game/net/NetworkGameData.h"
#include "game/services/account/UserExpRepresentation.h"

// What the dialogs at the end of a network game ask of other features. All are optional.
namespace kivo {

class SequenceRunner;

// What the opponent has said about a rematch since the game began.
class IOpponentRematchTracker {
public:
    virtual ~IOpponentRematchTracker() = default;
    virtual bool DidDeclared() const = 0;
    virtual bool WantRematch() const = 0;
    Event<bool> OnOpponentIntentChanged;
};

class IGameLauncher {
public:
    virtual ~IGameLauncher() = default;
    virtual void JoinNetworkGame(const Shared<NetworkGameData::JoinData>& gameJoinData,
                                 const Shared<NetworkGameData::UserRep>& opponent, const MatchData& matchData,
                                 Callback<> onFail) = 0;
};

// The next main menu looks for another opponent at once.
class IMainMenuStartMatchMaking {
public:
    virtual ~IMainMenuStartMatchMaking() = default;
    virtual void RequestMatchMaking(const MatchData& matchData) = 0;
};

// The way to the next giftbox.
class IWinPoints {
public:
    virtual ~IWinPoints() = default;
    virtual int WinPoints() const = 0;
    virtual int MaxWinPoints() const = 0;
};

class ICoinStoreOpener {
public:
    virtual ~ICoinStoreOpener() = default;
    virtual void OpenCoinStore(const std::string& origin) = 0;
};

class IInterstitialAdverts {
public:
    virtual ~IInterstitialAdverts() = default;
    virtual void AddTryShowAdToSequence(const std::string& location, SequenceRunner& sequence) = 0;
};

// Offers the player's own table for the next game.
class IBoardSwitchEnablerPopup {
public:
    virtual ~IBoardSwitchEnablerPopup() = default;
    virtual void Show(const Ref<SceneObject>& dialog, const Ref<Transform>& root) = 0;
    virtual void Hide() = 0;
};

}
