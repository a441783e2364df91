#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/features/collections/previews/RenderedViews.h"

namespace kivo {

class AudioClip;
class DialogManager;
class IFrameRateControl;

// The part "TrophyStill".
class TrophyRenderSingleFrameUI : public StillView {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { c(trophyRenderManager); }
    void SetTrophy(std::string trophyId);
    void ShowLock();
    bool ShowReward(const DataMainServer::ClaimableReward::Reward& reward) override;

private:
    void Order(int width, int height, StillRenderer::OnRenderDoneHandler onDone) override;

    Ref<TrophyRenderManager> trophyRenderManager;
    Ref<SceneObject> _lockObj;
    std::string shownId;
};

// Turns a trophy by itself, or after a finger. It stands on the turntable of the trophies' studio.
class TrophyRotator : public Component {
public:
    void Describe(Fields& f) override { f("IdleRotateSpeed", IdleRotateSpeed)("RotationMaxDelta", RotationMaxDelta); }
    void RotateStart() { idle = false; }
    void RotateEnd() { idle = true; }
    void Rotate(float yRotDelta) { yRotTarget += yRotDelta; }
    void Step(float seconds);

private:
    float IdleRotateSpeed = 40, RotationMaxDelta = 720; // degrees a second
    float yRot = 0, yRotTarget = 0;
    bool idle = true;
};

// The part "TrophyLive".
class TrophyRenderUI : public LiveView {
public:
    void SetTrophyId(const std::string& trophyId);
    const Ref<TrophyRotator>& Rotator() const { return rotator; } // none before the first trophy

private:
    void Move() override { rotator->Step(Time::Delta()); }

    Ref<TrophyRotator> rotator;
};

class TrophyRotatorUI : public Component, public PointerDownHandler, public PointerUpHandler, public DragHandler {
public:
    void Describe(Fields& f) override { f("mouseRotationSpeed", mouseRotationSpeed); }
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;

private:
    Ref<TrophyRotator> Rotator() const { return GetComponent<TrophyRenderUI>()->Rotator(); }

    float mouseRotationSpeed = -0.6f; // degrees a pixel
};

// The part "TrophyButton": a press shows the trophy large, or says how it is won. Its picture is set by itself.
class TrophyPreviewButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;

    void SetTrophy(const std::string& id, int quantity);
    void ShowNotificationOnClick(std::string locKey) { _notificationLocKey = std::move(locKey); }
    void ChangeText(const std::string& text);

private:
    void Preview();

    Ref<DialogManager> dialogManager;
    Ref<Text> quantityText;
    std::string trophyId, _notificationLocKey;
};

class TrophyPreviewDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/TrophyPreviewDialog";
    void Describe(Fields& f) override;
    void SetRing(const std::string& trophyId);

private:
    Ref<TrophyRenderUI> trophyRenderUI;
    Ref<Text> trophyNameText;
};

// One trophy on its way to the collections.
class TrophyEarning : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Show(const std::string& trophyId, Vec3 sourceScreenPos, Vec3 targetScreenPos, bool fast, Callback<> onDone);

private:
    Routine Fly(Vec2 source, Vec2 target, float seconds, Callback<> onDone);

    IFrameRateControl* frameRateControl = nullptr;
    Ref<CanvasGroup> trophyImageGroup;
    Ref<TrophyRenderUI> trophyRenderUI;
    std::shared_ptr<AudioClip> fadeInClip, fadeOutClip;
};

// In every scene. Trophies fly to the button of the collections; without one, to the upper left corner.
class TrophyEarningAnimator : public ITrophyEarningAnimator {
public:
    void Inject(Container& c) { scene = &c; }
    void EarnedTrophy(const std::string& trophyId, Vec3 sourceScreenPosition, Callback<> onDone) override;

private:
    Container* scene = nullptr;
};

}
