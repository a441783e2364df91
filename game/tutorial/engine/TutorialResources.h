#pragma once
#include "engine/core/Templates.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioMixer.h"

namespace kivo {

// What the tutorials play and draw with: content/ui/tutorial/TutorialResources.xml.
class TutorialResources : public Asset {
public:
    static constexpr char resource[] = "UI/Tutorial/TutorialResources";
    void Describe(Fields& f) override;

    using Clip = std::shared_ptr<AudioClip>; // the hostess's voice
    Clip clip_hey, clip_ok1, clip_ok2, clip_ok4, clip_aha1, clip_aha2, clip_aha3, clip_alright1, clip_alright2;
    Clip clip_hmhm1, clip_hmhm2, clip_hmhm3;
    TemplatePath tutorialMusicDJ;
    AudioMixerSnapshot tutorialLowMusic, standardMusic; // standardMusic: how loud it is outside of tutorials
    std::string scanlinesShader;
};

}
