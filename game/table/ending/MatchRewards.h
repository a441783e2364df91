#pragma once
#include "engine/core/Container.h"
#include "engine/motion/Animator.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/table/ending/WinScreenParts.h"
#include "game/table/interfaces/AfterTheGame.h"
#include "game/table/interfaces/PlayerServices.h"
#include "game/ui/earning/EarningTarget.h"
#include "protocol/records/GameService.h"

namespace DataMainServer::User {
struct CoinsChangedEvt;
}

namespace kivo {

class CoinAudioResources;
class GameController;
class GameLaunchSettings;
class MainServerConnection;
class NetworkGameDataProvider;
class UserWinCountTracker;

// What the player had before the match's result, so that the rewards can be counted on top of it.
class GameKnownRewardsStorage : public Mortal, public Initializable {
public:
    void Inject(Container& c);
    void Initialize() override;

    std::int64_t Coins = 0;
    int WinPoints = 0;

private:
    void StoreCurrentData();
    void OnCoinsChanged(const DataMainServer::User::CoinsChangedEvt& event);

    bool betIsTaken = false;
    GameController* game = nullptr;
    MainServerConnection* connection = nullptr; // this and the following may be none
    UserRepStorage* localUser = nullptr;
    IWinPoints* winPoints = nullptr;
};

// The player's coins on a dialog, where what the match has earned arrives.
class PlayerCoinsCounter : public EarningTarget {
public:
    void Inject(Container& c) override;
    void Awake() override;
    kivo::EarningKind* EarningKind() const override { return &kinds->Coins; }

private:
    EarningKinds* kinds = nullptr;
    UserRepStorage* localUser = nullptr; // may be none
};

// Replays what the match has earned: coins fly to the player's counter, and win tokens drop into their row.
class MatchWinRewardsDisplay : public KivoBehaviour {
public:
    static constexpr float DELAY = 1.6f; // seconds

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void OnDestroy() override;

    void AnimateEarnedCoins(const Ref<Transform>& source);
    void AnimateCoinsToActualValue(const Ref<Transform>& source);

private:
    void ShowTokens(int earnings);
    void DropToken(int index);
    void FlyCoins(const Ref<Transform>& source, std::function<std::int64_t()> goal);

    Ref<SceneObject> sourceCoinsContainer, sourceXpContainer;
    Ref<Text> sourceCoinsText, sourceXpText;
    Ref<Transform> coinParticlesSource;
    Ref<EarningTarget> userCoinText; // may be none
    std::vector<Ref<SceneObject>> winTokens;
    Ref<MatchWinSounds> matchWinSounds; // may be none
    TemplatePath coinParticles;

    std::int64_t coinsTarget = 0;
    Container* instantiator = nullptr;
    GameController* game = nullptr;
    GameLaunchSettings* settings = nullptr;
    GameKnownRewardsStorage* known = nullptr;
    CoinAudioResources* sounds = nullptr;
    UserRepStorage* localUser = nullptr; // this and the following may be none
    IWinPoints* winPoints = nullptr;
};

// Shows a new level that the match has brought. The clip of its content calls the sounds.
class GameEndLevelUp : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { c.Optional(level); }
    void Start() override;
    void PlayLevelUpSound() { SoundManager2D::playOneShotSound(successSound); }
    void PlayLightningSound() { SoundManager2D::playOneShotSound(lightningSound); }

private:
    void ShowIfNew();

    Ref<SceneObject> content;
    Ref<Animator> animator;
    Ref<Text> levelText;
    float delay = 4; // seconds
    std::shared_ptr<AudioClip> successSound, lightningSound;
    UserExpRepresentation* level = nullptr; // may be none
};

// Both players, and how many games each has won in this series.
class MatchPlayersDisplay : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void UI_ShowOpponent();
    void UI_ShowMe();

private:
    Ref<Text> myName, opponentName, myWinCountText, opponentWinCountText;
    Ref<Image> myAvatar, opponentAvatar;
    NetworkGameDataProvider* network = nullptr;
    class DialogManager* dialogManager = nullptr;
    UserWinCountTracker* winCounts = nullptr; // this and the following may be none
    UserRepStorage* localUser = nullptr;
    IPlayerPictures* pictures = nullptr;
};

}
