#pragma once
#include "engine/core/Container.h"

namespace kivo {

class IAPStore;
class LocalStatsService;
class MainServerConnection;
class UserRepStorage;

class IAdInterstitialShowPredicate {
public:
    virtual ~IAdInterstitialShowPredicate() = default;
    virtual bool ShouldShow() const = 0;
    virtual void HandleAdShown() = 0;
};

// How often those who never paid see an advert: every round adds to a credit, by the player's level, and a whole one
// allows an advert.
class AdInterstitialShowCoordinator : public IAdInterstitialShowPredicate, public Initializable, public Mortal {
public:
    struct AdAccLevelStep {
        int Level;    // from which it applies
        float AdAcc;  // added each round
        float AccMin; // the credit with which a run of the program begins, at least
    };
    static std::vector<AdAccLevelStep> ReadSteps(const std::string& json); // the usual ones where it says nothing
    static std::optional<AdAccLevelStep> StepFor(const std::vector<AdAccLevelStep>& steps, int level);

    void Inject(Container& c);
    void Initialize() override;

    void HandleNewGameStarted();
    bool ShouldShow() const override;
    void HandleAdShown() override;

private:
    std::optional<AdAccLevelStep> GetCurrentAdAccLevelStep();

    IAPStore* _iapStore = nullptr;
    LocalStatsService* _localStatsService = nullptr;
    MainServerConnection* _mainServerConnection = nullptr;
    UserRepStorage* _userRepStorage = nullptr;
    std::optional<std::vector<AdAccLevelStep>> adAccLevelSteps;
};

// At the table: counts the rounds, so that an advert is ready when the player is back in the menu.
class AdInterstitialGameHandler : public Initializable, public Mortal {
public:
    void Inject(Container& c) { scene = &c; }
    void Initialize() override;

private:
    Container* scene = nullptr;
};

}
