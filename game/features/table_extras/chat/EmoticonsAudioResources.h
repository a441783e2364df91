#pragma once
#include "game/foundation/audio/AudioUnit.h"

namespace kivo {

// How the talk at the table sounds, besides the emotes, which bring their own sounds.
class EmoticonsAudioResources : public Asset {
public:
    static constexpr char resource[] = "Audio/EmoticonsAudioResources";

    void Describe(Fields& f) override;
    AssetRef<AudioUnit> TextEmote;
};

}
