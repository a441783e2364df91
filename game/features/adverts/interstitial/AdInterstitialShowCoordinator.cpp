/*
 * Keeps a credit in the local stats that rations interstitials. A started game adds the amount set
 * for the player's level, a credit of 1 or more allows an advert as long as nothing was bought,
 * and a shown advert takes the whole part away again. The amounts come from a remotely configured
 * list, read once on first use, with a built-in list to fall back on. The game handler ties this
 * to the table by counting the round and then asking for a load.
 */
#include "game/features/adverts/interstitial/AdInterstitialShowCoordinator.h"
#include "game/features/adverts/interstitial/AdInterstitialHelper.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/purchases/IAPStore.h"
#include "game/table/game/GameController.h"

#include <nlohmann/json.hpp>

namespace kivo {

using AdAccLevelStep = AdInterstitialShowCoordinator::AdAccLevelStep;

// Expects text such as {"steps":[{"level":10,"acc":0.2,"accMin":0}]}. One missing key or wrong
// type throws, and then the whole list is dropped for the built-in one, never half of it kept. A
// valid but empty list is returned as it is, and then no level earns credit.
std::vector<AdAccLevelStep> AdInterstitialShowCoordinator::ReadSteps(const std::string& json) {
    try {
        if (!json.empty()) {
            std::vector<AdAccLevelStep> steps;
            for (const auto& step : nlohmann::json::parse(json).at("steps").get<std::vector<nlohmann::json>>())
                steps.push_back(
                    {step.at("level").get<int>(), step.at("acc").get<float>(), step.at("accMin").get<float>()});
            return steps;
        }
    } catch (const std::exception& problem) {
        LogUtil::LogException(problem);
    }
    // Starting from no credit, level 10 gets an advert after five rounds, level 20 after four and
    // level 30 after two. From level 40 the minimum of 1 allows one before the first round. Below
    // level 10 there is no step and so no credit.
    return {{10, 0.2f, 0}, {20, 0.25f, 0}, {30, 0.5f, 0.4f}, {40, 1, 1}};
}

// The list need not be sorted: level 25 gets the step for 20 wherever it stands. Of two steps with
// the same level the earlier one wins.
std::optional<AdAccLevelStep> AdInterstitialShowCoordinator::StepFor(const std::vector<AdAccLevelStep>& steps,
                                                                     int level) {
    std::optional<AdAccLevelStep> highest;
    for (const AdAccLevelStep& step : steps)
        if (step.Level <= level && (!highest || step.Level > highest->Level))
            highest = step;
    return highest;
}

void AdInterstitialShowCoordinator::Inject(Container& c) {
    c(_iapStore, _localStatsService, _mainServerConnection, _userRepStorage);
}

void AdInterstitialShowCoordinator::Initialize() {
    // The step depends on the player's level, so the minimum is applied after authentication and
    // not at once.
    _mainServerConnection->RunAfterAuthentication({this, [this] {
                                                       const auto step = GetCurrentAdAccLevelStep();
                                                       if (!step)
                                                           return;
                                                       // Only ever raises the credit: with a minimum of
                                                       // 0.4, a stored 0.1 becomes 0.4 and 0.7 stays.
                                                       _localStatsService->Modify([&](LocalStats& stats) {
                                                           stats.ShowAdEventAcc =
                                                               std::max<double>(stats.ShowAdEventAcc, step->AccMin);
                                                       });
                                                       if (Device::Current().isDebugBuild)
                                                           LogUtil::Log("AccMin set to: {0}", step->AccMin);
                                                   }});
}

std::optional<AdAccLevelStep> AdInterstitialShowCoordinator::GetCurrentAdAccLevelStep() {
    if (!adAccLevelSteps)
        adAccLevelSteps = ReadSteps(FirebaseRemote::String(FirebaseRemoteKeys::AdInterstitialConfig, ""));
    // Without user data there is no step, and both callers then leave the credit as it is.
    const auto& user = _userRepStorage->UserRepData();
    return user ? StepFor(*adAccLevelSteps, user->Level) : std::nullopt;
}

void AdInterstitialShowCoordinator::HandleNewGameStarted() {
    if (const auto step = GetCurrentAdAccLevelStep())
        _localStatsService->Modify([&](LocalStats& stats) { stats.ShowAdEventAcc += step->AdAcc; });
}

bool AdInterstitialShowCoordinator::ShouldShow() const {
    return _iapStore->TotalIAPCount() <= 0 && _localStatsService->Stats().ShowAdEventAcc >= 1.0;
}

void AdInterstitialShowCoordinator::HandleAdShown() {
    // Keeps the fraction, so 1.25 becomes 0.25. A credit of 2.5 becomes 0.5, so rounds saved up do
    // not bring several adverts in a row.
    _localStatsService->Modify(
        [](LocalStats& stats) { stats.ShowAdEventAcc = std::fmod(static_cast<double>(stats.ShowAdEventAcc), 1.0); });
}

void AdInterstitialGameHandler::Initialize() {
    scene->Get<GameController>()->OnGameStarted.Subscribe(this, [this] {
        // The round is counted before TryLoadAd, which asks the show predicate first; the other
        // way round, the round that completes the credit would not start a load.
        scene->Get<AdInterstitialShowCoordinator>()->HandleNewGameStarted();
        scene->Get<AdInterstitialHelper>()->TryLoadAd();
    });
}

}
