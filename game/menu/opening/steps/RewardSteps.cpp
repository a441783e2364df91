#include "game/features/rewards/hourly_bonus/HourlyBonusInfoUI.h"
#include "game/features/rewards/lucky_box/LuckyBoxDialog.h"
#include "game/features/rewards/scratch_cards/ScratchCardClaim.h"
#include "game/features/rewards/scratch_cards/ScratchCardContainerDialog.h"
#include "game/features/rewards/welcome_bonus/WelcomeBonusManager.h"
#include "game/features/rewards/wheels/SpinTheWheelContainerDialog.h"
#include "game/features/rewards/wheels/state/DeluxeSpinOffer.h"
#include "game/features/rewards/wheels/state/FreeSpinClaims.h"
#include "game/menu/opening/steps/Steps.h"

namespace kivo {

// A multiplied hourly bonus whose advert was watched.
void opening::HourlyBonusTicket(MenuOpening& o) {
    const auto* bonus = o.Get<BonusInfoRepresentation>();
    if (o.Get<HourlyBonusClaim>()->Tickets.Count() <= 0 || !bonus->IsReady() || bonus->IsAtWheel())
        return;
    o.queue->AddAction([] { World::Current().Find<HourlyBonusInfoUI>()->ClaimHourlyReward(true); });
    o.queue->AddDelay(1.5f);
}

// A free spin, unless the pass has just claimed them all.
void opening::FreeWheel(MenuOpening& o) {
    const int tickets = o.Get<SpinTheWheelBasicNonHourlyClaim>()->Tickets();
    if (o.hasUncollectedPassRewards || tickets <= 0)
        return;
    Log::Info("StartSequence handled basic non hourly spin. Tickets: " + std::to_string(tickets));
    o.queue->AddDialog(
        [dialogs = o.dialogs] { return SpinTheWheelContainerDialog::Open(*dialogs)->ShowBasicNonHourlyWheel(); });
}

// The hourly wheel with a doubled prize.
void opening::DoubledWheel(MenuOpening& o) {
    const auto* bonus = o.Get<BonusInfoRepresentation>();
    const int tickets = o.Get<SpinTheWheelClaim>()->DoubleRewardTickets();
    if (tickets <= 0 || !bonus->IsReady() || !bonus->IsAtWheel())
        return;
    Log::Info("StartSequence handled double reward spin ticket. Tickets: " + std::to_string(tickets));
    o.queue->AddDialog([dialogs = o.dialogs] { return SpinTheWheelContainerDialog::Open(*dialogs)->ShowBasicWheel(); });
}

// A spin that was bought and never turned, unless the pass has just claimed them all.
void opening::BoughtWheel(MenuOpening& o) {
    const auto* wheels = o.Get<SpinTheWheelManager>();
    if (o.hasUncollectedPassRewards || !wheels->HasUnclaimedTicket())
        return;
    o.queue->AddDialog([dialogs = o.dialogs, wheels, claim = o.Get<SpinTheWheelDeluxeClaim>()]() -> Ref<IDialog> {
        const std::optional<int> tier = wheels->HasUnclaimedTicket(); // a wheel before this one may have turned it
        return tier ? SpinTheWheelContainerDialog::Open(*dialogs)->ShowPremiumWheel(*tier, "StartSequence",
                                                                                    claim->Origin(), true)
                    : nullptr;
    });
}

// A scratch card, unless the pass has just claimed them all. Further tickets wait for the next visit.
void opening::ScratchCard(MenuOpening& o) {
    if (o.hasUncollectedPassRewards)
        return;
    const auto* cards = o.Get<ScratchCardClaim>();
    const std::optional<int> tier = cards->TierToOpen();
    if (!tier)
        return;
    o.queue->AddDialog([dialogs = o.dialogs, cards, tier]() -> Ref<IDialog> {
        return ScratchCardContainerDialog::Open(*dialogs)->ShowScratchCard(*tier, "StartSequence", cards->Origin());
    });
}

// A lucky box that was bought and never opened.
void opening::LuckyBox(MenuOpening& o) {
    if (FirstTierWithTickets(o.Get<LuckyBoxRepresentation>()->Tickets()))
        o.queue->AddDialog(LuckyBoxDialog::resource);
}

// Today's welcome bonus.
void opening::WelcomeBonus(MenuOpening& o) {
    const auto isDue = [week = o.Get<WelcomeBonusManager>()] { return week->CanClaimNext(); };
    if (isDue())
        o.Limiter().AddDialog(o.FlyingDialog("UI/WelcomeBonusDialog", o.Get<RectTransform>("WelcomeBonusButton")),
                              {WhenToShow::OnFreshLaunch_OrUntilFirstShowInAppSession, "WelcomeBonus", isDue, false});
}

}
