#pragma once
#include "game/foundation/audio/AudioUnit.h"

namespace kivo {

// How the talk at the table sounds. A phrase plays TextEmote; the emotes of a collection bring their own sounds, and
// those here are for whoever shows one of the oldest without its collection.
class EmoticonsAudioResources : public Asset {
public:
    static constexpr char resource[] = "Audio/EmoticonsAudioResources";

    void Describe(Fields& f) override;
    AssetRef<AudioUnit> TextEmote, Angry1Emote, Angry2Emote, Cryint1Emote, Happy1Emote, Happy2Emote, InLove1Emote,
        Rich1Emote, Shocked1Emote, Sleeping1Emote, Cool1Emote, AnimatedAngry1Emote, AnimatedShocked1Emote,
        AnimatedLaughting1Emote, AnimatedSleeping1Emote, AnimatedCrying1Emote, AnimatedLove1Emote;
};

}
