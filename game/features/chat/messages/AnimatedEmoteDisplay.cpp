/*
 * Shows an emote either as a still picture or as a moving template put under movingRoot. Set
 * decides which, and Update later tells a moving one by movingRoot having a child.
 */
#include "game/features/chat/messages/AnimatedEmoteDisplay.h"

#include "game/features/table_extras/chat/CollectableEmoteChatHelper.h"
#include "game/foundation/device/FrameRateControl.h"

namespace kivo {

KIVO_COMPONENT(AnimatedEmoteDisplay)

void AnimatedEmoteDisplay::Describe(Fields& f) {
    f("still", still).Required()("movingRoot", movingRoot).Required();
}

void AnimatedEmoteDisplay::Inject(Container& c) {
    container = &c;
    c(frameRateControl);
}

bool AnimatedEmoteDisplay::Set(const AnimatedEmoteData& data) {
    const auto emote =
        CollectableEmoteChatHelper::TryParseEmotePrivateChat(data.EmoteName, *container->Get<CollectableProvider>());
    if (!emote) {
        LogUtil::LogError(
            "Tried to play chat emote of emote {0}. Emote not found - this might be expected if you're on "
            "an older version and got an emote from someone on higher version",
            data.EmoteName);
        return false;
    }
    if (emote->HasLoopedEmoteTemplate())
        container->Instantiate(emote->LoopedEmoteTemplate.Path(), movingRoot.Get());
    else
        still->SetSprite(emote->Icon());
    return true;
}

void AnimatedEmoteDisplay::Update() {
    // A burst lasts 0.2 seconds and is renewed once 0.05 or less is left, so it needn't be
    // requested in each frame. IsInView comes last, so the corners are worked out only when a
    // burst is due.
    if (movingRoot->ChildCount() > 0 && frameRateControl->HighFpsTimeLeft() <= 0.05f && IsInView())
        frameRateControl->BurstToHighFPS(0.2f);
}

bool AnimatedEmoteDisplay::IsInView() const {
    const RectTransform& window = GetComponentInParent<ScrollView>()->Viewport();
    const auto corners = GetRect().WorldCorners();
    // Corner 1 is an upper and corner 0 a lower one, so an emote that is partly inside the
    // window's height counts as seen.
    return window.InverseTransformPoint(corners[1]).y > window.GetRect().min.y &&
        window.InverseTransformPoint(corners[0]).y < window.GetRect().Max().y;
}

}
