#pragma once
#include "engine/core/Container.h"
#include "engine/ui/Canvas.h"
#include "game/table/ending/WinScreenParts.h"
#include "protocol/records/GameService.h"

namespace kivo {

class CoinAudioResources;
class EarningTarget;
class ShakeOnParticleHit;
class UserXpBar;

// What the player had before the match's result, so that the rewards can be counted on top of it.
class GameKnownRewardsStorage : public Mortal, public Initializable {
public:
    void Inject(Container& c) { container = &c; }
    void Initialize() override;

    std::int64_t Coins = 0;
    int Xp = 0, XpToLevelUp = 0, Level = 0, WinPoints = 0;

private:
    void StoreCurrentData();

    bool isPaidOut = false; // the main server may tell of it before the table does
    Container* container = nullptr;
};

// Replays what the match has earned: coins, experience and the piggy bank's share fly to where they are kept, and win
// tokens drop into their row.
class MatchWinRewardsDisplay : public KivoBehaviour {
public:
    static constexpr float DELAY = 1.6f; // seconds

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void OnDestroy() override;

    void AnimateEarnedCoins(const Ref<Transform>& source);
    void AnimateCoinsToActualValue(const Ref<Transform>& source); // for what other features add

private:
    Ref<ShakeOnParticleHit> Fly(const TemplatePath& pieces, const Ref<Transform>& source, const Ref<Transform>& target);
    void FlyCoins(const Ref<Transform>& source, std::function<std::int64_t()> goal);
    void FlyExperience(bool withSound);
    void FlyToPiggyBank();
    void ShowPiggyBank();
    void ShowTokens(int earnings);
    void DropToken(int index);

    Ref<SceneObject> sourceCoinsContainer, sourceXpContainer;
    Ref<Text> sourceCoinsText, sourceXpText;
    TemplatePath coinParticles, piggyBankCoinParticles, xpParticles;
    Ref<EarningTarget> userCoinText;
    Ref<UserXpBar> userXpBar;
    Ref<Transform> xpParticlesTarget, piggyBankButton;
    Ref<Text> _piggyFullText, _piggyCoinsText;
    Ref<CanvasGroup> _piggyGlow;
    Ref<SceneObject> _piggyCoinsGo; // its first child slides away
    std::vector<Ref<SceneObject>> winTokens;
    Ref<MatchWinSounds> matchWinSounds;

    std::int64_t coinsTarget = 0;
    bool hasShownPiggyBank = false;
    Container* container = nullptr;
    GameKnownRewardsStorage* known = nullptr;
    CoinAudioResources* sounds = nullptr;
};

}
