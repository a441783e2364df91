/*
 * Shows the points of the spinning frenzy beside the wheels and plays what a spin has added. The
 * bar fetches the event's data if needed, then starts the earning view, which follows the visible
 * wheel. Claims are only noted when they arrive; the wheel's OnRewardsShown sets off the flight of
 * points and the prize. A change of wheel puts the dice back and takes a new baseline of points.
 */
#include "game/features/rewards/frenzy/SpinningFrenzyViews.h"
#include "game/features/collections/unlocked/NewCollectableUnlockedDialog.h"
#include "game/features/rewards/frenzy/SpinningFrenzyEvent.h"
#include "game/features/rewards/wheels/GenericRewardWheel.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/player/inventory/items/CollectableManager.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/earning/ParticleFlight.h"
#include "game/ui/motion/KivoFillableImage.h"

namespace kivo {

KIVO_COMPONENT(SpinningFrenzyPointsDisplay)
KIVO_COMPONENT(SpinningFrenzyPointsEarning)
KIVO_COMPONENT(SpinningFrenzyDiceUnlockedShower)
KIVO_COMPONENT(SpinningFrenzyPromise)

void SpinningFrenzyPointsDisplay::Describe(Fields& f) {
    f("_pointsText", _pointsText)("_pointsFillableImage", _pointsFillableImage)("_fade", _fade);
    f("_spinningFrenzyPointsEarning", _spinningFrenzyPointsEarning);
}

void SpinningFrenzyPointsDisplay::Inject(Container& c) {
    c(frenzy);
}

// The bar stays hidden while the event is off. Data that is already there is shown at once, else
// it is fetched and the bar fades in.
void SpinningFrenzyPointsDisplay::Start() {
    _fade->SetActive(false);
    if (!frenzy->IsEventActive())
        return;
    if (frenzy->IsEventSet())
        return Initialize();
    frenzy->GetEventInfo({this, [this] {
                              Initialize();
                              Tween::Fade(_fade, 1, 0.2f).From(0.0f).Ease(Ease::OutSine);
                          }});
}

void SpinningFrenzyPointsDisplay::Initialize() {
    if (!frenzy->IsEventSet())
        return;
    _fade->SetActive(true);
    // SetPoints does nothing before this is set, and the earning view's Initialize can already
    // reach it through Follow and BringDiceBack.
    _isInitialized = true;
    _pointsFillableImage->Set(0, 0);
    _spinningFrenzyPointsEarning->Initialize();
    SetPoints(frenzy->UserState->Points);
}

void SpinningFrenzyPointsDisplay::SetPoints(int points) {
    if (!_isInitialized)
        return;
    const int most = frenzy->EventInfo->MaxPoints;
    _pointsText->SetText(Format("{0}/{1}", points, most));
    // 30 of 120 points fill 0.25 of the bar. Without the cast the division would drop the
    // fraction, and a maximum of 0 must not be divided by.
    _pointsFillableImage->Set(most > 0 ? static_cast<float>(points) / most : 0, 0.35f);
}

void SpinningFrenzyPointsEarning::Describe(Fields& f) {
    f("pointsBar", pointsBar)("particlesTarget", particlesTarget)("particles", particles)("dicePicture", dicePicture);
    f("movableDice", movableDice)("earnedTarget", earnedTarget)("fireworks", fireworks)("coinsReward", coinsReward);
    f("coinsText", coinsText)("glow", glow);
}

void SpinningFrenzyPointsEarning::Inject(Container& c) {
    instantiator = &c;
    c(visibleWheel, frenzy).WithId(dice, CollectionIds::Dice).WithId(diceList, CollectionIds::Dice);
    flights.Inject(c);
}

void SpinningFrenzyPointsEarning::Initialize() {
    // A claim is only stored here; RewardsShown plays it once the wheel has presented its result.
    frenzy->OnDiceClaimed.Subscribe(this, [this](int id) { _unlockedDiceId = id; });
    frenzy->OnCoinsClaimed.Subscribe(this, [this](std::int64_t coins) { _earnedCoins = coins; });
    visibleWheel->OnWheelChanged.Subscribe(this, &SpinningFrenzyPointsEarning::Follow);
    // Picture and place must be read before ShowPrize first changes them, because BringDiceBack
    // restores both.
    defaultPicture = dicePicture->GetSprite();
    home = movableDice->AnchoredPosition();
    coinsText->SetText(GameUtil::FormatChips(frenzy->EventInfo->CoinsIfAllDiceUnlocked));
    _lastKnownPoints = frenzy->UserState->Points;
    ChooseDiceOrCoins();
    Follow(visibleWheel->Get());
}

void SpinningFrenzyPointsEarning::ChooseDiceOrCoins() {
    const bool anyLocked = dice->TryFindFirstLockedId_PreferLowTier().has_value();
    movableDice->SetActive(anyLocked);
    coinsReward->SetActive(!anyLocked);
}

void SpinningFrenzyPointsEarning::Follow(const Ref<GenericRewardWheel>& newWheel) {
    if (!newWheel)
        return;
    // The old wheel is let go first, so that a single wheel can start flights. Without a new wheel
    // the old one stays subscribed.
    if (wheel)
        wheel->OnRewardsShown.Unsubscribe(this, &SpinningFrenzyPointsEarning::RewardsShown);
    wheel = newWheel;
    wheel->OnRewardsShown.Subscribe(this, &SpinningFrenzyPointsEarning::RewardsShown);
    pointsBar->SetActive(wheel->CarriesFrenzyPoints()); // a spin that was won elsewhere brings none
    BringDiceBack();
    ChooseDiceOrCoins();
}

void SpinningFrenzyPointsEarning::RewardsShown() {
    const bool filled = _unlockedDiceId > 0 || _earnedCoins > 0;
    const int points = frenzy->UserState->Points;
    // The exchange runs in either case, so the next spin is measured from here. Equal points mean
    // nothing was earned, unless a bar was filled and its claim left the same number.
    if (std::exchange(_lastKnownPoints, points) == points && !filled)
        return;
    if (filled)
        RunAfter(0.4f, {this, &SpinningFrenzyPointsEarning::ShowPrize});
    const auto flight = instantiator->Instantiate<ShakeOnParticleHit>(particles.Path());
    // With a maximum of 100, a filled bar shows 100 and not the points left after the claim;
    // BringDiceBack puts in the real number later.
    const int shown = filled ? static_cast<int>(frenzy->EventInfo->MaxPoints) : points;
    flight->OnFirstParticleHit.Subscribe(this, [this, shown] { pointsBar->SetPoints(shown); });
    flight->Set(wheel->SpinningFrenzySource(), *particlesTarget, particlesTarget);
}

void SpinningFrenzyPointsEarning::ShowPrize() {
    // Both values are reset as they are read, so a claim is played once. Coins return early and
    // leave diceMoved unset, as the dice stays in its place.
    const int diceId = std::exchange(_unlockedDiceId, 0);
    if (const std::int64_t coins = std::exchange(_earnedCoins, 0); coins > 0)
        return flights.FlyCoins(RewardFlights::PointOf(coinsReward->GetTransform()), {.count = coins});
    diceMoved = true;
    fireworks->SetActive(true);
    Tween::Kill(movableDice);
    // The picture changes at scale 0, where the swap can't be seen. Joined tweens share their
    // time, so the whole takes 0.2 + 0.2 + 0.4 + 0.3 + 0.35 = 1.45.
    Tween::Sequence()
        .Append(Tween::Scale(movableDice, 0, 0.2f).Ease(Ease::OutSine))
        .Call(this, [this, diceId] { dicePicture->SetSprite(diceList->GetItemById(diceId)->Icon()); })
        .Append(Tween::Scale(movableDice, 1, 0.2f).Ease(Ease::InSine))
        .Interval(0.4f)
        .Append(Tween::Move(movableDice, earnedTarget->Position(), 0.3f).Ease(Ease::OutSine))
        .Join(Tween::Scale(movableDice, 2.7f, 0.3f).Ease(Ease::OutSine))
        .Append(Tween::Fade(glow, 1, 0.35f).Ease(Ease::OutSine))
        .LinkTo(movableDice);
}

void SpinningFrenzyPointsEarning::BringDiceBack() {
    _lastKnownPoints = frenzy->UserState->Points;
    pointsBar->SetPoints(_lastKnownPoints);
    if (!std::exchange(diceMoved, false))
        return;
    fireworks->SetActive(false);
    Tween::Kill(movableDice);
    const Vec2 aside{750, 0};
    // The dice slides off to one side, is reset, and comes home from that side: with home at x 100
    // it reappears at 850.
    const auto changeBack = [this, aside] {
        dicePicture->SetSprite(defaultPicture);
        movableDice->SetLocalScale(Vec3(1));
        movableDice->SetAnchoredPosition(home + aside);
    };
    Tween::Sequence()
        .Append(
            Tween::AnchoredPosition(movableDice, earnedTarget->AnchoredPosition() + aside, 0.35f).Ease(Ease::OutSine))
        .Join(Tween::Fade(glow, 0, 0.35f).Ease(Ease::OutSine))
        .Call(this, changeBack)
        .Append(Tween::AnchoredPosition(movableDice, home, 0.35f).Ease(Ease::OutSine))
        .LinkTo(movableDice);
}

void SpinningFrenzyPromise::Inject(Container& c) {
    c.WithId(dice, CollectionIds::Dice);
}

void SpinningFrenzyPromise::Start() {
    if (!dice->TryFindFirstLockedId_PreferLowTier())
        promise->SetText(Translator::T("WIN_HOTTEST_PRIZES"));
}

void SpinningFrenzyDiceUnlockedShower::Inject(Container& c) {
    c(frenzy, dialogManager).Optional(startSequence); // only the menu has one
}

void SpinningFrenzyDiceUnlockedShower::OnDestroy() {
    if (!startSequence || frenzy->UnlockedUnshownDiceIds.empty())
        return;
    // This component is being destroyed, so the lambda holds copies of the two members instead of
    // this. The ids go to the dialog before MarkDiceAsShowed empties the list.
    startSequence->InsertDialog(0, [frenzy = frenzy, dialogs = dialogManager] {
        const Ref<IDialog> dialog = dialogs->CreateDialog("UI/DiceDialogs/NewCollectablesUnlockedDialog");
        dialog->GetComponent<NewCollectableUnlockedDialog>()->Set(CollectionIds::Dice, frenzy->UnlockedUnshownDiceIds);
        frenzy->MarkDiceAsShowed();
        return dialog;
    });
}

}
