#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Events.h"
#include "game/player/inventory/items/Collectable.h"
#include "game/ui/motion/BezierCurve.h"
#include "game/ui/motion/FadeInOut.h"

namespace kivo {

class CollectableMenuItem;
class HapticFeedbackUniversal;
class Image;
class Material;
class RawImage;
class Text;

// Pops up beside a seat with one thing at a time, and goes after a while or at a touch. A legendary emote leaps out of
// it onto the table.
class SpeechBubble : public KivoBehaviour, public PointerDownHandler {
public:
    static constexpr float disableEmoteTimeInSeconds = 2, hideAndShowSpeed = 0.2f;

    void Describe(Fields& f) override;
    void Inject(Container& c) override;

    void ShowBubbleWithText(const std::string& message); // a text key, or as it stands
    void ShowBubbleWithEmote(const std::shared_ptr<Sprite>& sprite);
    void ShowBubbleWithAnimatedEmote(const CollectableEmote& emote, bool soundsAllowed);
    void ShowBoard(const Material& material);
    void ShowTable(const CollectablePtr& table);
    void OnPointerDown(PointerEvent&) override { PopOut(0); }

private:
    void Open(const Component& content);
    void ClearPrevious();
    void PopIn(float holdSeconds, Callback<> onShown = {});
    void PopOut(float afterSeconds);
    void StartTier3EmoteAnim();
    void Land();

    Ref<Text> speechText;
    Ref<Image> emoteImage;
    Ref<RawImage> _boardRawImg;
    Ref<Transform> animatedEmoteRoot, animatedEmoteRootTier3, _tableRoot, _bubbleImg;
    Ref<CollectableMenuItem> _tableItem;
    Ref<MoveOnBezierCurve_Animation> _t3BezierPos;
    Ref<FadeInOut> _t3AnimFade;

    Ref<SceneObject> currentAnimatedEmoticon;
    Tween jump;
    Container* container = nullptr;
    HapticFeedbackUniversal* haptics = nullptr;
};

// On a moving emote: how long a bubble shows it, and whether it waits for that bubble before it moves.
class AnimatedEmoji : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Start() override { SetMoving(playOnStart); }
    void Play() { SetMoving(true); }
    float Dutration() const { return duration; }

private:
    void SetMoving(bool moving);
    float duration = 2;
    bool playOnStart = true;
};

// Lets an emote's clip mark its leap with two events; the bubble reads their times.
class EmoteJumpRequester : public KivoBehaviour {
public:
    void Describe(Fields& f) override;

private:
    void Mark() {}
};

}
