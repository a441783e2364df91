/*
 * Moves the boxes, their lids and the clover through the scenes of the shell game. The places are
 * fixed points taken from the layout, while the list of boxes is reordered after each swap, so
 * that an index means the box now standing there. Awake has to record the points before any scene
 * uses them. The routines share the same objects and are meant to be awaited one after another;
 * Stand restores the resting state after a scene that was cut off.
 */
#include "game/features/rewards/lucky_box/LuckyBoxStage.h"
#include "engine/motion/Tween.h"

#include <numbers>

namespace kivo {

KIVO_COMPONENT(BoxImages)
KIVO_ASSET(LuckyBoxAssets)
KIVO_COMPONENT(LuckyBoxStage)

namespace {

// The first two are heights of the clover within its box; the third is added to a box's place to
// start its fall.
constexpr float cloverInside = -10, cloverAbove = 190, aboveStage = 760;

}

void BoxImages::Describe(Fields& f) {
    f("Lid", Lid)("BottomPart", BottomPart)("UpperPart", UpperPart);
}

void LuckyBoxAssets::BoxTierAssets::Describe(Fields& f) {
    f("Lid", Lid)("BottomPart", BottomPart)("UpperPart", UpperPart);
}

void LuckyBoxAssets::Describe(Fields& f) {
    f("_tierAssets", _tierAssets).Required();
}

// Falls back to the nearest look: with three looks, tier 5 uses index 2 and tier -1 uses index 0,
// each with a warning. An empty list makes at() throw.
void LuckyBoxAssets::ApplyAssetsForTier(int tier, const BoxImages& images) const {
    const int index = std::max(0, std::min(tier, static_cast<int>(_tierAssets.size()) - 1));
    if (index != tier)
        Log::Warning(Format("No assets for box tier {0}. Using best available assets instead.", tier));
    const BoxTierAssets& look = _tierAssets.at(index);
    if (images.Lid)
        images.Lid->SetSprite(look.Lid);
    if (images.BottomPart)
        images.BottomPart->SetSprite(look.BottomPart);
    if (images.UpperPart)
        images.UpperPart->SetSprite(look.UpperPart);
}

void LuckyBoxStage::Describe(Fields& f) {
    f("boxes", boxes).Required()("clover", clover).Required()("landSound", landSound)("swapSound", swapSound);
    f("openSound", openSound)("cloverSound", cloverSound);
}

// The layout positions must be read before anything moves. The first box's lid gives the resting
// place for all lids, so the boxes need the same build, and there must be at least one.
void LuckyBoxStage::Awake() {
    for (const Ref<BoxImages>& box : boxes) {
        places.push_back(box->GetRect().AnchoredPosition());
        box->SetActive(false);
    }
    lidPlace = boxes.at(0)->Lid->GetRect().AnchoredPosition();
}

void LuckyBoxStage::Dress(const LuckyBoxAssets& assets, int tier) const {
    for (const Ref<BoxImages>& box : boxes)
        assets.ApplyAssetsForTier(tier, *box);
}

// Tweens are killed before positions are set, or they would go on and overwrite them. A swap cut
// off midway hasn't reordered the list yet, so its boxes return to where they stood before it.
void LuckyBoxStage::Stand() {
    Tween::Kill(clover);
    clover->SetActive(false);
    for (int place = 0; place < BoxCount(); ++place) {
        RectTransform &box = boxes[place]->GetRect(), &lid = boxes[place]->Lid->GetRect();
        Tween::Kill(&box);
        Tween::Kill(&lid);
        box.SetActive(true);
        box.SetAnchoredPosition(places[place]);
        box.SetLocalScale(Vec3(1));
        box.SetLocalEuler(Vec3(0));
        lid.SetAnchoredPosition(lidPlace);
        lid.SetLocalEuler(Vec3(0));
    }
}

Routine LuckyBoxStage::Enter() {
    Stand();
    for (int place = 0; place < BoxCount(); ++place) {
        RectTransform* box = &boxes[place]->GetRect();
        box->SetAnchoredPosition(places[place] + Vec2(0, aboveStage));
        Tween::AnchoredY(box, places[place].y, 0.32f)
            .Delay(0.14f * place)
            .Ease(Ease::InQuad)
            .OnComplete(this, [this, box] {
                landSound->Play();
                Tween::PunchScale(box, {0.14f, -0.16f, 0}, 0.3f, 6, 0.5f);
            });
    }
    // Long enough for three boxes: the last starts after 0.28 s, lands at 0.60 s and finishes its
    // bounce at 0.90 s.
    co_await Seconds(0.95f);
}

// Starts the motion and returns at once; callers wait the 0.3 s themselves where it matters.
// Targets are reckoned from the resting place, so repeated calls don't add up.
void LuckyBoxStage::LiftLid(int place, bool lifted) const {
    RectTransform* lid = &boxes[place]->Lid->GetRect();
    const Ease ease = lifted ? Ease::OutBack : Ease::InQuad;
    Tween::AnchoredPosition(lid, lifted ? lidPlace + Vec2(-165, 36) : lidPlace, 0.3f).Ease(ease);
    Tween::LocalRotate(lid, Vec3(0, 0, lifted ? 56 : 0), 0.3f).Ease(ease);
}

// Between the box's inside and its front.
void LuckyBoxStage::PutCloverIn(int place) {
    // The box becomes the parent first, because the sibling index counts among that box's
    // children.
    clover->SetParent(&boxes[place]->GetTransform(), false);
    clover->SetSiblingIndex(boxes[place]->UpperPart->GetTransform().SiblingIndex() + 1);
    clover->SetActive(true);
}

void LuckyBoxStage::RaiseClover(int place) {
    PutCloverIn(place);
    // Starts hidden in the box at -10 and rises to 190 above it.
    clover->SetAnchoredPosition({0, cloverInside});
    Tween::AnchoredY(clover, cloverAbove, 0.45f).Ease(Ease::OutBack);
}

Routine LuckyBoxStage::HideClover(int place) {
    LiftLid(place, true);
    PutCloverIn(place);
    // Appears at 190 + 40 = 230, hangs there for a moment and then drops to -10.
    clover->SetAnchoredPosition({0, cloverAbove + 40});
    cloverSound->Play();
    co_await Tween::Scale(clover, 1, 0.45f).From(Vec3(0)).Ease(Ease::OutBack).Ended();
    co_await Seconds(0.55f);
    co_await Tween::AnchoredY(clover, cloverInside, 0.35f).Ease(Ease::InBack).Ended();
    LiftLid(place, false);
    // As long as the lid takes to close. Switching the clover off sooner would let the player see
    // it vanish.
    co_await Seconds(0.3f);
    clover->SetActive(false);
    landSound->Play();
    co_await Seconds(0.35f);
}

// One passes in front and seems larger, the other behind.
Routine LuckyBoxStage::Swap(LuckyBoxShuffle::Move move, float seconds) {
    const int a = move.FirstPosition, b = move.SecondPosition;
    const Ref<BoxImages> front = boxes.at(a), back = boxes.at(b);
    // Sibling order decides what is drawn on top, so it is set before the boxes cross.
    front->GetTransform().SetAsLastSibling();
    back->GetTransform().SetAsFirstSibling();
    swapSound->Play();
    // The bow is 0 at both ends and 1 halfway. There the front box is 70 lower at scale 1.14 and
    // the back one 60 higher at 0.82, and both arrive at scale 1.
    const auto pass = [=, this](float t) {
        const float bow = std::sin(t * std::numbers::pi_v<float>);
        front->GetRect().SetAnchoredPosition(glm::mix(places[a], places[b], t) - Vec2(0, 70 * bow));
        front->GetRect().SetLocalScale(Vec3(1 + 0.14f * bow));
        back->GetRect().SetAnchoredPosition(glm::mix(places[b], places[a], t) + Vec2(0, 60 * bow));
        back->GetRect().SetLocalScale(Vec3(1 - 0.18f * bow));
    };
    const Tween passing = Tween::Progress(pass, seconds, this).Ease(Ease::InOutSine);
    co_await passing.Ended();
    // Done after the motion, so that the index matches the place again for the next swap, for Open
    // and for the clover.
    std::swap(boxes[a], boxes[b]);
}

Routine LuckyBoxStage::Open(int place, bool holdsClover) {
    RectTransform* box = &boxes.at(place)->GetRect();
    box->SetAsLastSibling();
    // Not awaited: the growth takes 0.8 s and ends within the 0.9 s of rattling, before the lid
    // lifts.
    Tween::Scale(box, 1.12f, 0.8f);
    const Tween rattling = Tween::ShakeRotation(box, 7.0f, 0.9f, {.vibrato = 16, .fadeOut = false});
    co_await rattling.Ended();
    openSound->Play();
    LiftLid(place, true);
    if (holdsClover) {
        RaiseClover(place);
        cloverSound->Play();
    }
    // Covers the lid's 0.3 s and the clover's 0.45 s and leaves the open box in view for a while.
    co_await Seconds(0.9f);
}

// There is a single clover object, which moves to this box. LuckyBoxDialog therefore calls this
// when the opened box wasn't the one with the clover.
Routine LuckyBoxStage::ShowWhereCloverWas(int place) {
    LiftLid(place, true);
    RaiseClover(place);
    co_await Seconds(0.9f);
}

// Leaves the boxes at scale 0; Stand, called by Enter and before a result, brings them back to 1.
// The wait is slightly longer than the 0.3 s of shrinking.
Routine LuckyBoxStage::Leave() {
    for (const Ref<BoxImages>& box : boxes)
        Tween::Scale(&box->GetRect(), 0, 0.3f).Ease(Ease::InBack);
    co_await Seconds(0.35f);
}

}
