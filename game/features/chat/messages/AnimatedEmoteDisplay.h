#pragma once
#include "engine/core/Container.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/player/contacts/ChatMessageJson.h"

namespace kivo {

class IFrameRateControl;
class Image;

// An emote inside a message. While a moving one can be seen, the game draws at its high rate.
class AnimatedEmoteDisplay : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Update() override;

    bool Set(const AnimatedEmoteData& data); // false for an emote that this version doesn't know

private:
    bool IsInView() const;

    Ref<Image> still;
    Ref<Transform> movingRoot;
    Container* container = nullptr;
    IFrameRateControl* frameRateControl = nullptr;
};

}
