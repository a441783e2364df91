/*
 * Carries a wheel from its entrance to the payout. Start announces the wheel and waits for the
 * entrance, after which OnShown lets a subclass offer its spin. BeginSpin lets one spin through,
 * and SpinTo then turns the server's prize into a field and starts Turn, which plays the
 * animations and flies the coins. While the wheel stands idle, Update reloads prizes that are
 * outdated.
 */
#include "game/features/rewards/wheels/GenericRewardWheel.h"
#include "game/features/rewards/frenzy/SpinningFrenzyEvent.h"
#include "game/features/rewards/wheels/state/SpinTheWheelManager.h"
#include "game/foundation/helpers/Numbers.h"

namespace kivo {

void GenericRewardWheel::Describe(Fields& f) {
    RewardGame::Describe(f);
    f("wheelSpinner", wheelSpinner).Required()("rewardText", rewardText).Required();
    f("coinParticlesSource", coinParticlesSource).Required()("rewardCheerSound", rewardCheerSound).Required();
    f("coinTransforms", coinTransforms)("coinsFlyingDelay", coinsFlyingDelay);
}

void GenericRewardWheel::Inject(Container& c) {
    RewardGame::Inject(c);
    c(manager, frenzy, visibleWheel);
}

void GenericRewardWheel::Start() {
    visibleWheel->Set(this);
    for (const Ref<Transform>& coins : coinTransforms)
        Tween::ShakePosition(coins, 3, 10, {.vibrato = 3, .fadeOut = false}).Loops(-1);
    StartRoutine(Enter());
}

void GenericRewardWheel::Update() {
    if (Time::Frame() % 30 != 0 || spinning || !IsIdle() || !IsOutdated())
        return;
    LoadPrizes();
    // Setting the same wheel again raises OnWheelChanged, so listeners learn of the new prizes.
    visibleWheel->Set(this);
}

// Nobody buys a spin for points that the frenzy no longer counts.
bool GenericRewardWheel::IsOutdated() const {
    return CarriesFrenzyPoints() && !frenzy->IsEventActive();
}

bool GenericRewardWheel::CarriesFrenzyPoints() const {
    return std::ranges::any_of(wheelSpinner->Prizes(),
                               [](const WheelPrize& prize) { return prize.SpinningFrenzyPoints > 0; });
}

Routine GenericRewardWheel::Enter() {
    co_await StateEnded("FadeIn");
    // A spin that began during the entrance has no more use for the offer.
    if (!spinning)
        OnShown();
}

void GenericRewardWheel::OnDestroy() {
    RewardGame::OnDestroy();
    if (visibleWheel->Get().Raw() == this) // else the next one has come already
        visibleWheel->Set(nullptr);
}

bool GenericRewardWheel::SetPrizes(const std::vector<WheelPrize>& prizes, bool animated) {
    // An empty list leaves the present fields in place, and the caller learns of it by the false.
    if (prizes.empty())
        Log::Warning("The server's prizes make no wheel.");
    else if (animated)
        wheelSpinner->UpdateAndAnimatePrizes(prizes);
    else
        wheelSpinner->SetPrizes(prizes);
    return !prizes.empty();
}

bool GenericRewardWheel::BeginSpin() {
    // Sets the flag and tests its old value in one step, so a second call gets false.
    if (std::exchange(spinning, true))
        return false;
    Begin();
    return true;
}

void GenericRewardWheel::SpinTo(std::int64_t prize, std::int64_t claimed) {
    Started.Raise();
    // The wheel needs a field to stop at even if none matches the prize exactly. Frenzy points are
    // added just for an exact match.
    const int index = SpinTheWheelUtils::IndexOfNearest(wheelSpinner->Prizes(), prize);
    const WheelPrize& field = wheelSpinner->Prizes()[index];
    if (field.Coins == prize)
        frenzy->AddPoints(field.SpinningFrenzyPoints);
    else
        Log::Warning(Format("No field of the wheel holds {0} coins.", prize));
    // A claimed amount above the prize means that it was doubled.
    StartRoutine(Turn(index, claimed, claimed > prize));
}

Routine GenericRewardWheel::Turn(int index, std::int64_t claimed, bool doubled) {
    // A ticket can start the spin while the wheel still fades in, so Turn waits for that too.
    co_await StateEnded("FadeIn");
    animator->Play("Warmup");
    co_await StateEnded("Warmup");

    // The flag is shared with the callback, so it stays valid even if the routine ends before the
    // wheel stops.
    const auto stopped = std::make_shared<bool>(false);
    wheelSpinner->Spin(index, [stopped] { *stopped = true; });
    co_await Until([&] { return *stopped; });

    rewardText->SetText(GameUtil::FormatWithCommas(claimed));
    animator->Play("Win");
    OnRewardsShown.RaiseGuarded("a wheel's reward");
    co_await Seconds(coinsFlyingDelay);

    rewardCheerSound->Play();
    const Vec2 from = RewardFlights::PointOf(*coinParticlesSource);
    const std::int64_t later = doubled ? claimed / 2 : 0; // what the advert added
    // The two flights add up to the claimed amount, even an odd one: of 1,001 coins, 501 fly first
    // and 500 a second later.
    flights.FlyCoins(from, {.count = claimed - later, .isLast = !doubled});
    if (doubled) {
        co_await Seconds(1);
        flights.FlyCoins(from, {.count = later});
    }
    // Complete waits for the end of the win animation, however long the coins took.
    co_await Until([this] { return animator->NormalizedTime() >= 1; });
    Complete.Raise();
}

}
