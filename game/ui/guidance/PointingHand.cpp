/*
 * Builds the endless cycles in which a drawn hand taps a point or drags from one point to another.
 * StartTap and StartDrag call Prepare to end what ran before, then fill seq with fades, moves and
 * timed calls, which loop until EndSequence kills them. Derived classes join in through PlayRings
 * at each tap, Join when the hand appears or leaves, and OnMoved when PlaceAt or a drag moves it.
 * Shown also goes by seq, so a running cycle has to be kept there.
 */
#include "game/ui/guidance/PointingHand.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

void PointingHand::Describe(Fields& f) {
    f("handUp", handUp).Required()("handDown", handDown).Required();
    f("handImage", handImage).Required()("handTransform", handTransform).Required();
}

Vec2 PointingHand::LocalPoint(Vec2 screen) const {
    // The hand must lie directly under a RectTransform; the cast to a reference throws otherwise.
    const auto& parent = dynamic_cast<const RectTransform&>(*handTransform->Parent());
    return RectTransformUtils::ScreenPointToLocalPointInRectangle(parent, screen);
}

void PointingHand::Prepare() {
    EndSequence();
    // Moves, scales and fades can run outside seq, such as the move that StartDrag starts from a
    // call, so killing seq alone would leave them pulling at the hand.
    Tween::Kill(handTransform);
    Tween::Kill(handImage);
    Show(handUp);
    handImage->SetEnabled(true);
    handImage->SetColor(Color(1, 1, 1, 0));
    handTransform->SetLocalScale(Vec3(1));
}

void PointingHand::EndSequence() {
    seq.Kill();
    seq = {};
}

void PointingHand::PlaceAt(Vec2 point) {
    handTransform->SetLocalPosition(Vec3(point, 0));
    handTransform->SetLocalScale(Vec3(1));
    OnMoved();
}

// Fades the hand out within 0.1 s. The growth to 1.2 is undone by PlaceAt, which sets the scale
// back to 1 when the next cycle starts.
void PointingHand::Leave(const TweenSequence& s, float at, bool grows) {
    constexpr float leaving = 0.1f;
    s.Insert(at, Tween::Fade(handImage, 0, leaving));
    if (grows)
        s.Insert(at, Tween::Scale(handTransform, 1.2f, leaving));
    Join(s, at, false);
}

void PointingHand::StartTap(Vec2 startOnScreen, Vec2 targetOnScreen, float delay, TapTimes times) {
    shown = {Vec3(targetOnScreen, 0), Vec3(targetOnScreen, 0)};
    // Converted once, so each cycle uses the canvas as it stands now; StartDrag converts anew in
    // each cycle.
    const Vec2 start = LocalPoint(startOnScreen), target = LocalPoint(targetOnScreen);
    Prepare();
    PlaceAt(start);
    constexpr float arrival = 0.01f, approach = 0.4f, leaves = 2.31f;
    seq = Tween::Sequence();
    seq.InsertCall(0, this, [this, start] { PlaceAt(start); });
    seq.Insert(arrival, Tween::Fade(handImage, 1, approach));
    seq.Insert(arrival, Tween::LocalMove(handTransform, Vec3(target, 0), approach));
    Join(seq, arrival, true);
    // The approach ends at 0.01 + 0.4 = 0.41 s, before the first tap at 0.51. Each press lasts
    // 0.15 s, so the hand is up again at 0.66 and 1.81, well before it leaves at 2.31.
    for (const float tap : {0.51f, 1.66f}) {
        seq.InsertCall(tap, this, [this] {
            Show(handDown);
            PlayRings();
        });
        seq.InsertCall(tap + 0.15f, this, [this] { Show(handUp); });
    }
    Leave(seq, leaves, true);
    seq.Interval(times.pause);
    seq.Delay(delay).Loops(-1);
    seq.LinkTo(this);
}

// Needs at least one drag, as front() and the modulo below fail on an empty list; the public
// callers check for that.
void PointingHand::StartDrag(std::vector<ScreenDrag> drags, DragTimes times) {
    shown = drags.front();
    Prepare();
    // The counter and the list are shared because every copy of current, held by different calls,
    // has to see the same turn.
    const auto turn = std::make_shared<std::size_t>(0);
    const auto all = std::make_shared<std::vector<ScreenDrag>>(std::move(drags));
    const auto current = [turn, all]() -> const ScreenDrag& { return (*all)[*turn % all->size()]; };

    seq = Tween::Sequence();
    seq.InsertCall(0, this, [this, current] { PlaceAt(LocalPoint(Vec2(current().first))); });
    seq.Insert(0, Tween::Fade(handImage, 1, 0.1f));
    Join(seq, 0, true);
    seq.InsertCall(times.down, this, [this] { Show(handDown); });
    // The move is created when its moment comes, not inserted beforehand, since its goal changes
    // with the turn. It takes 0.4 s, so times.up should come at least that long after times.move.
    seq.InsertCall(times.move, this, [this, current] {
        Tween::LocalMove(handTransform, Vec3(LocalPoint(Vec2(current().second)), 0), 0.4f).OnUpdate(this, [this] {
            OnMoved();
        });
    });
    seq.InsertCall(times.up, this, [this] { Show(handUp); });
    Leave(seq, times.leave, false);
    // Advances after the last step, so the next cycle's call at 0 already reads the new drag. With
    // two drags the turns 0, 1, 2 give the indices 0, 1, 0.
    seq.InsertCall(times.end, this, [turn] { ++*turn; });
    seq.Loops(-1);
    seq.LinkTo(this);
}

void PointingHand::PlayRing(const Ref<Image>& ring, float size, float seconds, float fadeSeconds, float fadeDelay) {
    // The fade runs on the image and the growth on its transform, so both are killed before the
    // ring is used again.
    Tween::Kill(ring);
    Tween::Kill(ring->GetTransform());
    ring->SetEnabled(true);
    ring->GetTransform().SetPosition(handTransform->Position());
    ring->SetColor(Color(1, 1, 1, 1));
    ring->GetTransform().SetLocalScale(Vec3(0));
    Tween::Scale(ring->GetTransform(), size, seconds).Ease(Ease::Linear).OnComplete(this, [ring] {
        ring->SetEnabled(false);
    });
    // Fade delay plus fade time should not exceed seconds, because the ring is switched off once
    // its growth is complete.
    Tween::Fade(ring, 0, fadeSeconds).Delay(fadeDelay);
}

}
