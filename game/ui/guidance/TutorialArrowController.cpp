/*
 * Bounces an arrow between a resting place and a target point until it is stopped. Play only
 * schedules Begin for the end of the frame; Begin converts the point, turns the arrow, fades it in
 * and starts the looping seq. Stop cancels a start that still waits, ends the loop and fades the
 * arrow out. Shown follows seq, so it gives nothing until Begin has run.
 */
#include "game/ui/guidance/TutorialArrowController.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

KIVO_COMPONENT(TutorialArrowController)

void TutorialArrowController::Describe(Fields& f) {
    f("arrowImage", arrowImage).Required()("arrowTransform", arrowTransform).Required()("moveOffset", moveOffset);
}

void TutorialArrowController::Awake() {
    arrowImage->SetActive(false);
}

void TutorialArrowController::Play(Vec3 source, TutorialArrowDirection direction, float delay) {
    // Of several calls in one frame only the last one begins.
    starting.Stop();
    starting = RunAtFrameEnd(Callback<>(this, [=, this] { Begin(Vec2(source), direction, delay); }));
}

void TutorialArrowController::Begin(Vec2 screen, TutorialArrowDirection direction, float delay) {
    struct Pose {
        float turn;
        Vec2 away; // where it rests, seen from the target
    };
    // In the order of TutorialArrowDirection, whose value is the index; a new direction needs its
    // row here. The picture points down when not turned. For UP with an offset of 60, a target at
    // (100, 200) gives a turn of 180 and a rest at (100, 140).
    static constexpr Pose poses[] = {{180, {0, -1}}, {0, {0, 1}}, {-90, {1, 0}}, {90, {-1, 0}}};
    const Pose& pose = poses[static_cast<std::size_t>(direction)];

    const auto& parent = dynamic_cast<const RectTransform&>(*arrowTransform->Parent());
    target = screen;
    const Vec3 place(RectTransformUtils::ScreenPointToLocalPointInRectangle(parent, screen), 0);
    const Vec3 rest = place + Vec3(pose.away * moveOffset, 0);

    seq.Kill();
    arrowTransform->SetLocalEuler({0, 0, pose.turn});
    arrowTransform->SetLocalPosition(rest);
    // Also ends a fade-out begun by Stop, which would otherwise switch the arrow off again when
    // complete.
    Tween::Kill(arrowImage);
    arrowImage->SetColor(Color(1, 1, 1, 0));
    Tween::Fade(arrowImage, 1, 0.25f).OnStart(this, [this] { arrowImage->SetActive(true); });

    seq = Tween::Sequence()
              .Append(Tween::LocalMove(arrowTransform, place, 0.3f).Ease(Ease::OutSine))
              .Append(Tween::LocalMove(arrowTransform, rest, 0.4f).Ease(Ease::OutSine));
    seq.Delay(delay).Loops(-1);
    seq.LinkTo(this);
}

void TutorialArrowController::Stop() {
    starting.Stop();
    seq.Kill();
    Tween::Kill(arrowImage);
    Tween::Fade(arrowImage, 0, 0.125f).OnComplete(this, [this] { arrowImage->SetActive(false); });
}

}
