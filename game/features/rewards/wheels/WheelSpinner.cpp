/*
 * Lays out prizes as fields of a wheel, builds the pieces, and turns the wheel to a chosen field.
 * LayOut puts the highest amount at index 0; SetPrizes then places a field, a spoke and an item
 * for each prize. Spin doesn't choose the winner: the caller passes the index, and the angle is
 * computed from it. During the turn TurnTo moves the wheel and tells the pointer how many fields
 * have passed, which makes it tick. The size of the prize list sets the field angle that these
 * steps share.
 */
#include "game/features/rewards/wheels/WheelSpinner.h"
#include "engine/core/Random.h"
#include "engine/motion/Tween.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/services/calendar/GameEventsManager.h"

namespace kivo {

KIVO_COMPONENT(WheelPrizeItem)
KIVO_COMPONENT(PrizeIndicatorAnim)
KIVO_COMPONENT(WheelSpinner)
KIVO_COMPONENT(LightningEffect)

std::vector<WheelPrize> SpinTheWheelUtils::LayOut(const std::vector<std::int64_t>& amounts,
                                                  const std::function<int(int)>& pointsOf) {
    constexpr int shownTwice = 5, mostThatFit = 64;
    const int count = static_cast<int>(amounts.size());
    if (count < shownTwice || count > mostThatFit)
        return {};
    std::vector<WheelPrize> prizes;
    // The modulo starts the list again after its end: six amounts give eleven fields, from slots 0
    // to 5 and then 0 to 4. Points are asked for by the original slot, so both copies of an amount
    // carry the same points.
    for (int i = 0; i < count + shownTwice; ++i)
        prizes.push_back({.Coins = amounts[i % count], .SpinningFrenzyPoints = pointsOf(i % count)});
    RotateHighestRewardFirst(prizes);
    return prizes;
}

void SpinTheWheelUtils::RotateHighestRewardFirst(std::vector<WheelPrize>& prizes) {
    // Keeps the circular order and changes just the starting point: 10, 50, 20 becomes 50, 20, 10.
    // Among equal highest amounts the first one found goes to the front.
    std::ranges::rotate(prizes, std::ranges::max_element(prizes, {}, &WheelPrize::Coins));
}

int SpinTheWheelUtils::IndexOfNearest(const std::vector<WheelPrize>& prizes, std::int64_t coins) {
    const auto distance = [coins](const WheelPrize& prize) {
        // Subtracting as double avoids the overflow that two far-apart 64-bit amounts could cause.
        // Very large amounts lose their last digits, which matters little for a nearest match.
        return std::abs(static_cast<double>(prize.Coins) - coins);
    };
    // On a tie the lower index wins. An empty list gives 0, which is then no valid index, so
    // callers need at least one prize.
    return static_cast<int>(std::ranges::min_element(prizes, {}, distance) - prizes.begin());
}

void WheelPrizeItem::Describe(Fields& f) {
    f("coinsText", coinsText)("mysteryMark", mysteryMark);
    f("spinomaniaPointsText", spinomaniaPointsText)("spinomaniaPointsRoot", spinomaniaPointsRoot);
}

void WheelPrizeItem::Set(const WheelPrize& prize, int index, bool mystery) {
    // Hides indexes 1, 3, 5 and so on. Index 0, where LayOut puts the highest prize, stays
    // readable.
    const bool hidden = mystery && index % 2 == 1;
    mysteryMark->SetActive(hidden);
    coinsText->SetActive(!hidden && prize.Coins > 0);
    coinsText->SetText(prize.CoinsPrefix + CoinFormats::ShortRoundingDown(prize.Coins));
    spinomaniaPointsRoot->SetActive(prize.SpinningFrenzyPoints > 0);
    spinomaniaPointsText->SetText(GameUtil::FormatWithCommas(prize.SpinningFrenzyPoints));
}

void PrizeIndicatorAnim::Describe(Fields& f) {
    f("hitSound", hitSound).Required();
}

void PrizeIndicatorAnim::FollowPegs(float fieldsTurned) {
    // Fields are centred on whole numbers, so the pegs between them lie at the halves: 2.4 gives 2
    // and 2.5 gives 3.
    const int peg = static_cast<int>(std::floor(fieldsTurned + 0.5f));
    // The first call has no earlier peg to compare with and stays silent. A step across several
    // pegs still makes a single hit.
    if (std::exchange(lastPeg, peg).value_or(peg) != peg)
        Hit();
}

void PrizeIndicatorAnim::Hit() {
    constexpr float aside = -65, speed = 250; // degrees, and degrees a second
    const auto turn = [this](float from, float to) {
        const auto show = [this](float degrees) { GetTransform().SetLocalEuler({0, 0, angle = degrees}); };
        // The time follows from the distance, so the speed is constant: a full push from 0 to -65
        // takes 65 / 250 = 0.26 seconds.
        return Tween::To([this] { return angle; }, show, to, std::abs(to - from) / speed, this).Ease(Ease::Linear);
    };
    // A new peg may come before the pointer is back. Ending the running motion first lets the next
    // one start from the present angle instead of two tweens pulling at it.
    Tween::Kill(this);
    hitSound->Play();
    Tween::Sequence().Append(turn(angle, aside)).Append(turn(aside, 0)).LinkTo(this);
}

void WheelSpinner::Describe(Fields& f) {
    f("fieldTemplate", fieldTemplate).Required()("spokeTemplate", spokeTemplate).Required();
    f("prizeItemTemplate", prizeItemTemplate).Required()("winnerLight", winnerLight).Required();
    f("rotatingWheel", rotatingWheel).Required()("pointer", pointer).Required();
    f("fieldColors", fieldColors)("highestColor", highestColor)("rollSound", rollSound);
    f("rotationTime", rotationTime)("rotationSpinCount", rotationSpinCount)("spinEase", spinEase);
}

void WheelSpinner::Inject(Container& c) {
    instantiator = &c;
    c(calendar);
}

// Templates point to the right from the wheel's middle; the pointer is at the top.
Ref<SceneObject> WheelSpinner::Place(const Ref<SceneObject>& original, float degrees) {
    const Ref<SceneObject> piece = instantiator->Instantiate(original, original->GetTransform().Parent());
    // A quarter turn brings a template that points right up to the pointer, so 0 degrees means the
    // top.
    piece->GetTransform().SetLocalEuler({0, 0, 90 + degrees});
    piece->SetActive(true);
    return pieces.emplace_back(piece);
}

void WheelSpinner::SetPrizes(const std::vector<WheelPrize>& newPrizes) {
    prizes = newPrizes;
    // The old pieces are taken out of the list before the new ones are added, so just the former
    // set is destroyed.
    for (const Ref<SceneObject>& old : std::exchange(pieces, {}))
        old->Destroy();
    prizeItems.clear();
    const bool mystery = calendar->IsEventActive(GameEventId::SPIN_MYSTERY);
    for (int i = 0; i < std::ssize(prizes); ++i) {
        // The item stands in the middle of its field, while field and spoke start half a field
        // earlier. With 8 prizes a field is 45 degrees, so index 2 has its middle at 90 and its
        // edge at 67.5.
        const float middle = FieldAngle() * i, edge = middle - FieldAngle() / 2;
        const Ref<Image> field = Place(fieldTemplate, edge)->GetComponent<Image>();
        field->SetFillAmount(1.0f / prizes.size());
        field->SetColor(i == 0 || fieldColors.empty() ? highestColor : fieldColors[i % fieldColors.size()]);
        Place(spokeTemplate, edge);
        prizeItems.push_back(Place(prizeItemTemplate, middle)->GetComponent<WheelPrizeItem>());
        prizeItems.back()->Set(prizes[i], i, mystery);
    }
}

void WheelSpinner::UpdateAndAnimatePrizes(const std::vector<WheelPrize>& newPrizes) {
    // There are no items to animate before the first layout, so the wheel is built at once.
    if (prizes.empty())
        return SetPrizes(newPrizes);
    if (prizes.size() != newPrizes.size())
        throw std::invalid_argument("Count of old and new prize names must be the same.");
    // Prizes() gives the new amounts from here on, while the fields show the old ones until they
    // have shrunk, 1.75 seconds later.
    prizes = newPrizes;
    const bool mystery = calendar->IsEventActive(GameEventId::SPIN_MYSTERY);
    for (int i = 0; i < std::ssize(prizes); ++i) {
        const Ref<WheelPrizeItem> item = prizeItems[i];
        Tween::Sequence()
            .Interval(1.5f)
            .Append(Tween::Scale(&item->GetTransform(), 0.25f, 0.25f).Ease(Ease::OutSine))
            .Call(item.Get(), [item, prize = prizes[i], i, mystery] { item->Set(prize, i, mystery); })
            .Append(Tween::Scale(&item->GetTransform(), 1, 0.25f).Ease(Ease::OutBack));
    }
}

void WheelSpinner::TurnTo(float degrees) {
    angle = degrees;
    rotatingWheel->SetLocalEuler({0, 0, angle});
    pointer->FollowPegs(angle / FieldAngle());
}

void WheelSpinner::Spin(int targetIndex, Callback<> onComplete) {
    // A call during a spin is dropped together with its onComplete, which is then not called.
    if (std::exchange(isSpinning, true))
        return;
    if (rollSound)
        rollSound->Play();
    // With 8 prizes and index 3 the wheel jumps to 360 - 135 = 225 degrees, and ten turns take it
    // to 3825.
    TurnTo(GetTargetAngle(targetIndex)); // whole turns bring it back there
    const float rest = angle + 360.0f * rotationSpinCount;
    // Stopped runs a quarter of a second before onComplete, so the winner's light is on by the
    // time the caller goes on.
    Tween::Sequence()
        .Append(
            Tween::To([this] { return angle; }, [this](float degrees) { TurnTo(degrees); }, rest, rotationTime, this)
                .Ease(spinEase))
        .Call(this, [this, targetIndex] { Stopped(targetIndex); })
        .Interval(0.25f)
        .LinkTo(this)
        .OnComplete(std::move(onComplete));
}

void WheelSpinner::Stopped(int index) {
    isSpinning = false;
    winnerLight->SetFillAmount(1.0f / prizes.size());
    // Same angle as the edge of that field in SetPrizes: index 3 of 8 gives 90 + 45 * 2.5 = 202.5.
    winnerLight->GetTransform().SetLocalEuler({0, 0, 90 + FieldAngle() * (index - 0.5f)});
    winnerLight->SetActive(true);
}

int WheelSpinner::IndexUnderPointer() const {
    const int count = static_cast<int>(prizes.size());
    // Reverses GetTargetAngle after any number of turns. At 3825 degrees with 8 fields, -3825 / 45
    // is -85, the remainder is -5, and adding 8 gives index 3. The addition is needed because %
    // keeps the minus sign.
    return (static_cast<int>(std::lround(-angle / FieldAngle())) % count + count) % count;
}

void LightningEffect::Describe(Fields& f) {
    f("lightningEffectImages", lightningEffectImages)("lightningAnimFrameTime", lightningAnimFrameTime);
    f("lightningAnimWaitTime", lightningAnimWaitTime)("lightningAnimInitialWaitTime", lightningAnimInitialWaitTime);
}

Routine LightningEffect::Flash() {
    Random& chance = Random::Shared();
    // Has no end of its own; OnDisable stops it. The initial wait is used for the first burst and
    // the other wait for those after it.
    for (float pause = lightningAnimInitialWaitTime;; pause = lightningAnimWaitTime) {
        for (const Ref<SceneObject>& image : lightningEffectImages)
            image->SetActive(false);
        co_await Seconds(pause);
        // Each picture goes in at a random place, which shuffles the burst while it is being
        // filled.
        std::vector<Ref<SceneObject>> burst;
        for (int pass = 0; pass < chance.Range(1, 4); ++pass)
            for (const Ref<SceneObject>& image : lightningEffectImages)
                burst.insert(burst.begin() + chance.Below(static_cast<int>(burst.size()) + 1), image);
        for (std::size_t i = 0; i < burst.size(); ++i) {
            if (i >= 2) // the first stays lit
                burst[i - 1]->SetActive(false);
            burst[i]->SetActive(true);
            co_await Seconds(lightningAnimFrameTime);
        }
    }
}

}
