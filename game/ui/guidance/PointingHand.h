#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Two points of the screen, in pixels: a card is dragged from the first to the second. Depths don't matter.
using ScreenDrag = std::pair<Vec3, Vec3>;

// A drawn hand that shows over and over what the player should do: tap here, drag this there.
class PointingHand : public KivoBehaviour {
public:
    void Describe(Fields& f) override;

    // What it shows now, on the screen; a tap begins and ends at one point. None while it rests.
    std::optional<ScreenDrag> Shown() const { return seq.IsActive() ? shown : std::nullopt; }

protected:
    struct TapTimes { // seconds
        float pause;  // between two cycles
    };
    struct DragTimes {
        float down, move, up, leave, end; // counted from the cycle's start
    };

    void StartTap(Vec2 start, Vec2 target, float delay, TapTimes times);
    void StartDrag(std::vector<ScreenDrag> drags, DragTimes times);
    void EndSequence();
    void Prepare(); // resting, invisible, ready to appear
    virtual void PlayRings() = 0;
    virtual void Join(const TweenSequence&, float /*seconds*/, bool /*appears*/) {} // something that fades along
    virtual void OnMoved() {}
    // A ring that grows out of the finger tip and fades.
    void PlayRing(const Ref<Image>& ring, float size, float seconds, float fadeSeconds, float fadeDelay);

    Vec2 LocalPoint(Vec2 screen) const; // in the rectangle in which the hand moves

    std::shared_ptr<Sprite> handUp, handDown;
    Ref<Image> handImage;
    Ref<RectTransform> handTransform;
    TweenSequence seq;

private:
    std::optional<ScreenDrag> shown;
    void Show(const std::shared_ptr<Sprite>& sprite) { handImage->SetSprite(sprite); }
    void PlaceAt(Vec2 point);
    void Leave(const TweenSequence& s, float at, bool grows);
};

}
