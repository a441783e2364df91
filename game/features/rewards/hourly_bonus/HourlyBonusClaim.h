#pragma once
#include "engine/core/Container.h"
#include "engine/core/DateTime.h"
#include "game/features/rewards/shared/StoredChoices.h"
#include "protocol/records/HourlyBonusService.h"

namespace kivo {

class ChargesManager;
class MainServerConnection;

// Where the player stands in the chain of timed bonuses, whose last stage is a wheel.
class BonusInfoRepresentation {
public:
    using Info = DataMainServer::HourlyBonus::HourlyBonusInfo;
    static constexpr double DEFAULT_BONUS_MULTIPLIER_AD = 2;

    Shared<Info> HourlyBonusInfo; // none before the first log-in
    Event<> OnInfoChanged;

    void SetHourlyBonusInfo(const Shared<Info>& info);
    static double BonusMultiplier(); // for watching an advert

    TimeSpan TimeUntilReward() const; // zero once it can be claimed
    bool IsReady() const { return HourlyBonusInfo && TimeUntilReward() == TimeSpan(); }
    bool IsAtWheel() const { return HourlyBonusInfo && HourlyBonusInfo->CurrentStage >= HourlyBonusInfo->FinalStageId; }
};

class HourlyBonusClaim {
public:
    using Answer = DataMainServer::HourlyBonus::ClaimBonusRes;
    void Inject(Container& c);

    const AdvertTickets Tickets{"HOURLY_BONUS_TICKETS_KEY"}; // multiplied claims that are owed

    void ClaimBonus(bool multiplyReward, Callback<const Answer&> onComplete, Callback<> onFail);

private:
    MainServerConnection* mainServer = nullptr;
    BonusInfoRepresentation* bonus = nullptr;
    ChargesManager* charges = nullptr;
};

}
