/*
 * Moves a table button between inactive, offered and leaving. Appear offers it, Withdraw and
 * ShowTaken send it into Leave, and the end of that tween switches it off, whereupon OnDisable
 * clears leaving. IsOffered turns false as soon as the button starts to leave, though it can still
 * be seen shrinking.
 */
#include "game/table/controls/TableButton.h"
#include "engine/motion/Tween.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(TableButton)
KIVO_COMPONENT(KnockGinButtonDownSoundPlayer)

static constexpr float appearDelay = 0.2f, appearSeconds = 0.4f, leaveSeconds = 0.4f;

void TableButton::Describe(Fields& f) {
    f("button", button).Required()("effects", effects)("appearSound", appearSound);
}

void TableButton::Inject(Container& c) {
    c(dialogs);
}

bool TableButton::IsHit(Vec2, const Camera*) const {
    return !dialogs->HasOneJustGone();
}

void TableButton::Appear() {
    Transform& place = GetTransform();
    // A button that is still shrinking counts as gone and starts again from zero with its sound;
    // one already offered keeps its size.
    if (!IsOffered()) {
        place.SetLocalScale(Vec3(0));
        if (appearSound)
            appearSound->Play();
    }
    leaving = false;
    button->SetInteractable(true);
    SetActive(true);
    ShowEffects(true);
    // This also drops a running Leave, whose end would switch the button off again.
    Tween::Kill(place);
    Tween::Scale(place, 1, appearSeconds).Ease(Ease::OutBack).Delay(appearDelay);
}

void TableButton::Withdraw() {
    if (IsOffered())
        Leave(leaveSeconds, Ease::InBack);
}

void TableButton::HideAtOnce() {
    Tween::Kill(GetTransform());
    SetActive(false);
}

void TableButton::ShowTaken() {
    button->SetInteractable(false);
    Leave(leaveSeconds, Ease::InBack);
}

void TableButton::Leave(float seconds, Ease ease) {
    leaving = true;
    ShowEffects(false);
    Tween::Kill(GetTransform());
    Tween::Scale(GetTransform(), 0, seconds).Ease(ease).OnComplete(this, [this] { SetActive(false); });
}

void TableButton::ShowEffects(bool visible) {
    if (effects)
        effects->SetActive(visible);
}

}
