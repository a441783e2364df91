/*
 * Shows sample rewards and sends earnings flying between points of the page. Start fills the views
 * and, if asked by the argument "play", starts one flight shortly afterwards. Play turns a name
 * into a flight, mostly through Claim, which raises the counter's currency itself and then has the
 * EarningAnimatorManager play the earning. ShowroomCounter is a target for such flights, for coins
 * or for charges.
 */
#include "tests/play/catalogue/pages/RewardsShowroom.h"
#include "engine/app/Arguments.h"
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/ui/earning/EarningAnimations.h"
#include "game/ui/earning/ImageBasedEarning.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

KIVO_COMPONENT(RewardsShowroom)
KIVO_COMPONENT(ShowroomCounter)

void RewardsShowroom::Describe(Fields& f) {
    f("button", button)("panel", panel)("circle", circle)("price", price)("rewards", rewards)("claimable", claimable);
    f("checkbox", checkbox)("Play", &RewardsShowroom::Play);
}

void RewardsShowroom::Inject(Container& c) {
    container = &c;
    c(arguments, earnings, flights, kinds);
}

// Builds one new Reward per sample, so that nothing set for one shows up in another. The last but
// one combines coins with a ticket, the others set a single field each.
static std::vector<Shared<RewardView::Reward>> Samples() {
    using Reward = RewardView::Reward;
    std::vector<Shared<Reward>> samples;
    const auto add = [&](const std::function<void(Reward&)>& fill) {
        fill(*samples.emplace_back(Shared<Reward>::New()));
    };
    add([](Reward& r) { r.CoinReward.Edit().CoinAmount = 12500; });
    add([](Reward& r) { r.CoinReward.Edit().CoinAmount = 1; });
    add([](Reward& r) { r.Charges = 15; });
    add([](Reward& r) { r.GiftboxTier3TicketsReward = 2; });
    add([](Reward& r) { r.BaseSpinTheWheelSpinTickets = 3; });
    add([](Reward& r) { r.ScratchcardTicketsByTiers[2] = 4; });
    add([](Reward& r) {
        r.CoinReward.Edit().CoinAmount = 500;
        r.GiftboxTier1TicketsReward = 1;
    });
    add([](Reward& r) { r.HasWildCard = true; });
    return samples;
}

void RewardsShowroom::Start() {
    const auto samples = Samples();
    // Stops at the shorter of the two lists: spare views stay as they are, and spare samples
    // aren't shown.
    for (std::size_t i = 0; i < rewards.size() && i < samples.size(); ++i)
        rewards[i]->Set(samples[i]);
    if (claimable)
        claimable->SetClaimable({this, [this] { claimable->SetClaimed(); }});
    if (checkbox)
        checkbox->Set(true, Color::FromHex("#FFB931"));
    // The short delay lets Start finish everywhere on the page before something flies.
    if (arguments->Has("play"))
        RunAfter(0.2f, [this] { Play(arguments->Get("play")); });
}

// Keeps an order: pause the kind, raise the counter, then fly. The flight carries
// unpauseAfterAnim, which ends the pause made here.
void RewardsShowroom::Claim(EarningKind& kind, int count, Ref<IEarningAnimation> flight,
                            const Ref<RectTransform>& from) {
    earnings->TogglePause(&kind, true);
    // The cast gives null if there is no current target or it is of another type; then the flight
    // is played without a change of currency. A counter at 10 that claims 8 charges holds 18
    // before the flight begins.
    if (const auto counter = dynamic_cast<EarningTarget*>(earnings->GetCurrentTargetForEarning(&kind).Get()))
        counter->SetCurrency(counter->Currency() + count); // as the server's answer does
    earnings->PlayEarning({.earningKind = &kind,
                           .count = count,
                           .sourceScreenPosition = RectTransformUtils::GetRectCenterScreenPosition(*from),
                           .animationToUse = std::move(flight),
                           .unpauseAfterAnim = true});
}

// Names that match no branch do nothing. "coins" and "charges" pass an empty flight, while
// "panel", "button" and "circle" each choose an animation by its shape and size.
void RewardsShowroom::Play(std::string what) {
    if (what == "coins")
        Claim(kinds->Coins, 2500, {}, button);
    else if (what == "charges")
        Claim(kinds->Charges, 8, {}, button);
    else if (what == "panel")
        Claim(kinds->Coins, 40000, flights->LargeRectCoinsAnimation(), panel);
    else if (what == "button")
        Claim(kinds->Coins, 300, flights->SmallCircleCoinsAnimation(), button);
    else if (what == "circle")
        Claim(kinds->Coins, 75000, flights->LargeCircleCoinsAnimation(), circle);
    else if (what == "spend") {
        earnings->TogglePause(&kinds->Coins, true);
        earnings->PlaySpending({.earningKind = &kinds->Coins,
                                .count = 1000,
                                .targetScreenPosition = RectTransformUtils::GetRectCenterScreenPosition(*price)});
    } else if (what == "item") {
        // This one goes from the circle to the price by itself, without the manager, so no counter
        // is involved.
        const auto item = container->Instantiate<ImageBasedEarning>("UI/Earning/Item");
        item->SetImgSprite(Sprite::Load("Icons/Gem"));
        item->Show(Vec3(RectTransformUtils::GetRectCenterScreenPosition(*circle), 0),
                   Vec3(RectTransformUtils::GetRectCenterScreenPosition(*price), 0));
    }
}

void ShowroomCounter::Describe(Fields& f) {
    EarningTarget::Describe(f);
    f("amount", amount)("ofCharges", ofCharges);
}

void ShowroomCounter::Inject(Container& c) {
    // The base class takes what it needs from the container first; this class then adds its own
    // two.
    EarningTarget::Inject(c);
    c(kinds, sounds);
}

void ShowroomCounter::OnAnimationStart(bool playSounds) {
    // A counter of charges stays silent here and in OnTargetScaled, because both sounds belong to
    // coins.
    if (playSounds && !ofCharges)
        sounds->AudioCoinSpawn()->Play();
}
void ShowroomCounter::OnTargetScaled(bool playSounds) {
    if (playSounds && !ofCharges)
        sounds->AudioCoinHitBar()->Play();
}

}
