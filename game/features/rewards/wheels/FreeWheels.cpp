/*
 * Runs the wheels that are spun for free, or for double after an advert. The base class handles
 * buttons, tickets and the 2x mark, while each subclass makes its own claim and passes the answer
 * to SpinTo or Fail. A double ticket starts the spin by itself, whether it was there when the
 * wheel appeared or is earned while it waits.
 */
#include "game/features/rewards/wheels/FreeWheels.h"
#include "game/features/adverts/rewarded/WaitForAdManager.h"
#include "game/features/rewards/frenzy/SpinningFrenzyEvent.h"
#include "game/services/analytics/Analytics.h"

namespace kivo {

KIVO_COMPONENT(BasicRewardWheel)
KIVO_COMPONENT(BasicNonHourlyRewardWheel)

void FreeRewardWheel::Describe(Fields& f) {
    GenericRewardWheel::Describe(f);
    f("normalSpinButton", normalSpinButton).Required()("doubleSpinButton", doubleSpinButton).Required();
}

void FreeRewardWheel::Inject(Container& c) {
    GenericRewardWheel::Inject(c);
    c(waitForAdManager);
}

void FreeRewardWheel::Start() {
    // The buttons stay off during the entrance; OnShown turns them on if no ticket is waiting.
    EnableButtons(false);
    normalSpinButton->OnClick(this, &FreeRewardWheel::Spin);
    doubleSpinButton->OnClick(this, &FreeRewardWheel::WatchAdvert);
    Doubling().AddHandler(this, 2);
    GenericRewardWheel::Start();
}

void FreeRewardWheel::OnDestroy() {
    GenericRewardWheel::OnDestroy();
    Doubling().RemoveHandler(this);
}

bool FreeRewardWheel::LoadPrizes() {
    auto prizes = SpinTheWheelUtils::LayOut(manager->GetFreePrizesList(), [this](int slot) { return PointsOf(slot); });
    // The mark goes on every field, since the ticket doubles whichever prize is drawn.
    if (Doubling().DoubleRewardTickets() > 0)
        for (WheelPrize& prize : prizes)
            prize.CoinsPrefix = PREFIX_2X_REWARD;
    return SetPrizes(prizes);
}

void FreeRewardWheel::OnShown() {
    if (Doubling().DoubleRewardTickets() > 0)
        Spin();
    else
        EnableButtons(true);
}

bool FreeRewardWheel::OnTicketEarned() {
    // The spin under way can't be doubled any more, so the ticket is reported as not handled.
    if (spinning)
        return false;
    // Loaded again before the spin, so that the fields carry the 2x mark.
    LoadPrizes();
    Spin();
    return true;
}

void FreeRewardWheel::Spin() {
    // Stops a second claim when a button press and a ticket both ask for a spin.
    if (!BeginSpin())
        return;
    Requested.Raise();
    EnableButtons(false);
    Claim();
}

void FreeRewardWheel::WatchAdvert() {
    EnableButtons(false);
    Analytics::Event("WatchAdDoubleSpinButton");
    waitForAdManager->Show(
        AdvertLocation(), [this] { Doubling().IncrementDoubleRewardTickets(); }, [this] { EnableButtons(!spinning); },
        &Owner());
}

void FreeRewardWheel::EnableButtons(bool enabled) {
    normalSpinButton->SetInteractable(enabled);
    doubleSpinButton->SetInteractable(enabled && waitForAdManager->IsSupported());
}

void BasicRewardWheel::Inject(Container& c) {
    FreeRewardWheel::Inject(c);
    c(claim);
}

int BasicRewardWheel::PointsOf(int slot) const {
    return frenzy->GetBasicWheelPoints(slot);
}

void BasicRewardWheel::Claim() {
    const auto answered = [this](const SpinTheWheelClaim::Answer& answer) {
        if (answer.Result == DataMainServer::HourlyBonus::ClaimBonusResult::SUCCESS && answer.ClaimedRewardCoins > 0)
            SpinTo(answer.ChosenBaseRewardCoins, answer.ClaimedRewardCoins);
        else
            Fail();
    };
    // Whether to double is decided by the tickets held at this moment.
    claim->ClaimSpin(claim->DoubleRewardTickets() > 0, {this, answered}, {this, [this] { Fail(); }});
}

void BasicNonHourlyRewardWheel::Inject(Container& c) {
    FreeRewardWheel::Inject(c);
    c(claim);
}

void BasicNonHourlyRewardWheel::Claim() {
    const auto answered = [this](const ClaimWheelRes& answer) {
        // The base reward picks the field and the claimed one is paid out. With 500 and 1,000 the
        // wheel stops at 500 and pays 1,000.
        if (answer.ChosedBaseReward && answer.ClaimedReward)
            SpinTo(answer.ChosedBaseReward->Coins, answer.ClaimedReward->Coins);
        else
            Fail();
    };
    claim->ClaimSpin({this, answered}, {this, [this] { Fail(); }});
}

}
