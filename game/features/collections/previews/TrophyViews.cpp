/*
 * Shows trophies in three ways: as still pictures on buttons, as a model that can be turned in the
 * preview dialog, and as a flight across the screen when one is earned. A TrophyPreviewButton
 * passes its id to the still view beside it and, on a click, opens the dialog or shows a banner if
 * it was given a text key. The dialog and the earning animation both use TrophyRenderUI, which
 * places the model in a studio and finds its rotator. TrophyEarningAnimator works out where the
 * flight ends and starts it.
 */
#include "game/features/collections/previews/TrophyViews.h"

#include "engine/draw/Screen.h"
#include "engine/motion/Tween.h"
#include "game/features/collections/previews/TrophyUtil.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/foundation/device/FrameRateControl.h"
#include "game/localization/Translator.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

KIVO_COMPONENT(TrophyRenderSingleFrameUI)
KIVO_COMPONENT(TrophyRotator)
KIVO_COMPONENT(TrophyRenderUI)
KIVO_COMPONENT(TrophyRotatorUI)
KIVO_COMPONENT(TrophyPreviewButton)
KIVO_COMPONENT(TrophyPreviewDialog)
KIVO_COMPONENT(TrophyEarning)

void TrophyRenderSingleFrameUI::Describe(Fields& f) {
    StillView::Describe(f);
    f("_lockObj", _lockObj);
}

void TrophyRenderSingleFrameUI::SetTrophy(std::string trophyId) {
    shownId = std::move(trophyId);
    Renew();
}

void TrophyRenderSingleFrameUI::ShowLock() {
    if (_lockObj)
        _lockObj->SetActive(true);
    // Only the tint of the image changes; the picture itself can be shared with other views and
    // stays as it is.
    GetComponentInChildren<RawImage>(true)->SetTint(Color{0.45f, 0.42f, 0.42f, 0.8f});
}

bool TrophyRenderSingleFrameUI::ShowReward(const DataMainServer::ClaimableReward::Reward& reward) {
    SetTrophy(reward.Trophy);
    // There is a picture for any id, since one without a model gets the plain ring.
    return true;
}

void TrophyRenderSingleFrameUI::Order(int width, int height, StillRenderer::OnRenderDoneHandler onDone) {
    // This runs after SetTrophy has written the count, so for an id without a model the text
    // replaces the count. The plain ring is still ordered below.
    if (const auto button = GetComponent<TrophyPreviewButton>(); button && !TrophyRenderManager::FindModel(shownId))
        button->ChangeText(Translator::T("UNKNOWN_TROPHY"));
    trophyRenderManager->RenderTrophy(shownId, width, height, std::move(onDone));
}

// --- turning

void TrophyRotator::Step(float seconds) {
    // Only the target turns while idle; the trophy follows it in the next line.
    if (idle)
        yRotTarget += IdleRotateSpeed * seconds;
    // The trophy closes in on its target by a limited angle per step, in either direction. If
    // RotationMaxDelta were 90, a step of 0.1 seconds would cover at most 9, so a target 30 away
    // would take four steps.
    yRot += std::clamp(yRotTarget - yRot, -RotationMaxDelta * seconds, RotationMaxDelta * seconds);
    GetTransform().SetLocalEuler({0, yRot, 0});
}

void TrophyRenderUI::SetTrophyId(const std::string& trophyId) {
    auto& studio = dynamic_cast<TrophyRenderRoot&>(Studio(TrophyRenderRoot::resource));
    studio.SetTrophyId(trophyId);
    // Fetched anew after each change of trophy, because the model before has been destroyed.
    rotator = studio.GetComponentInChildren<TrophyRotator>(true);
}

void TrophyRotatorUI::OnPointerDown(PointerEvent&) {
    // As long as there is no rotator, touches do nothing.
    if (Rotator())
        Rotator()->RotateStart();
}
void TrophyRotatorUI::OnPointerUp(PointerEvent&) {
    if (Rotator())
        Rotator()->RotateEnd();
}
void TrophyRotatorUI::OnDrag(PointerEvent& event) {
    if (Rotator())
        Rotator()->Rotate(event.delta.x * mouseRotationSpeed);
}

// --- a closer look

void TrophyPreviewButton::Describe(Fields& f) {
    f("quantityText", quantityText);
}

void TrophyPreviewButton::Inject(Container& c) {
    c(dialogManager);
}

void TrophyPreviewButton::Awake() {
    GetComponent<Button>()->OnClick(this, &TrophyPreviewButton::Preview);
}

void TrophyPreviewButton::SetTrophy(const std::string& id, int quantity) {
    trophyId = id;
    // A count shows from two upwards: 3 gives "x3", while 0 and 1 leave the text empty.
    ChangeText(quantity < 2 ? "" : Format("x{0}", quantity));
    if (const auto picture = GetComponent<TrophyRenderSingleFrameUI>())
        picture->SetTrophy(id);
}

void TrophyPreviewButton::ChangeText(const std::string& text) {
    if (quantityText)
        quantityText->SetText(text);
}

void TrophyPreviewButton::Preview() {
    // The key is empty unless ShowNotificationOnClick was used, so trophies that are not locked
    // open the dialog.
    if (_notificationLocKey.empty())
        dialogManager->CreateDialog<TrophyPreviewDialog>()->SetRing(trophyId);
    else
        Banners::DisplayNotification(Translator::T(_notificationLocKey), {.autoHideAll = true});
}

void TrophyPreviewDialog::Describe(Fields& f) {
    f("trophyRenderUI", trophyRenderUI).Required()("trophyNameText", trophyNameText).Required();
}

void TrophyPreviewDialog::SetRing(const std::string& trophyId) {
    trophyRenderUI->SetTrophyId(trophyId);
    trophyNameText->SetText(TrophyUtil::GetTrophyName(trophyId));
}

// --- earning one

void TrophyEarning::Describe(Fields& f) {
    f("trophyImageGroup", trophyImageGroup).Required()("trophyRenderUI", trophyRenderUI).Required();
    f("fadeInClip", fadeInClip)("fadeOutClip", fadeOutClip);
}

void TrophyEarning::Inject(Container& c) {
    c(frameRateControl);
}

void TrophyEarning::Show(const std::string& trophyId, Vec3 source, Vec3 target, bool fast, Callback<> onDone) {
    // Invisible at first, since Fly puts the trophy in its place only two frames later and it
    // would otherwise flash up elsewhere.
    trophyImageGroup->alpha = 0;
    trophyRenderUI->SetTrophyId(trophyId);
    StartRoutine(Fly(Vec2(source), Vec2(target), fast ? 0.5f : 1, std::move(onDone)));
}

Routine TrophyEarning::Fly(Vec2 source, Vec2 target, float d, Callback<> onDone) {
    co_await Frames(2); // the canvas has its size
    // Screen points become points within this object's rectangle, which is why the size must be
    // known before the first use.
    const auto here = [this](Vec2 screen) {
        return Vec3(RectTransformUtils::ScreenPointToLocalPointInRectangle(GetRect(), screen), 0);
    };
    const Ref<Transform> trophy(&trophyImageGroup->GetTransform());
    // Read before the tweens start, as both sizes are reckoned from it: the trophy grows to twice
    // its scale and then shrinks to half of it.
    const Vec3 scale = trophy->LocalScale();
    trophy->SetLocalPosition(here(source));
    // Covers the whole animation: growing takes d, the flight 2 d and the fading d / 4, which
    // makes 3.25 d. With d = 1 that is 3.25 seconds of the 3.5.
    frameRateControl->BurstToHighFPS(3.5f * d);
    SoundManager2D::playOneShotSound(fadeInClip);
    Tween::Sequence()
        .Append(Tween::Fade(trophyImageGroup, 1, d / 2).Ease(Ease::InSine))
        .Join(Tween::Scale(trophy, scale * 2.f, d).Ease(Ease::InOutSine))
        .Append(Tween::Scale(trophy, scale / 2.f, 2 * d).Ease(Ease::InOutCubic))
        .Join(Tween::LocalMove(trophy, here(target), 2 * d).Ease(Ease::InOutCubic))
        .Call(this, [this] { SoundManager2D::playOneShotSound(fadeOutClip); })
        .Append(Tween::Fade(trophyImageGroup, 0, d / 4).Ease(Ease::OutSine))
        .LinkTo(*this)
        .OnComplete(this, [this, onDone] {
            Owner().Destroy();
            onDone();
        });
}

void TrophyEarningAnimator::EarnedTrophy(const std::string& trophyId, Vec3 sourceScreenPosition, Callback<> onDone) {
    const auto height = static_cast<float>(Screen::Height());
    const Transform* goal = scene->TryGet<Transform>("DiceButton");
    // Without the button, the flight ends at a point reckoned from the height alone: on a screen
    // 1000 high that is (80, 920), however wide it is.
    const Vec2 target = goal ? RectTransformUtils::GetRectAnchorScreenPosition(*goal) : Vec2(0.08f, 0.92f) * height;
    scene->Instantiate<TrophyEarning>("UI/Collections/TrophyEarning")
        ->Show(trophyId, sourceScreenPosition, Vec3(target, 0), false, std::move(onDone));
}

}
