/*
 * Puts the sounds into the project's container and, at start, routes effects to the game's mixer
 * group, creates the music manager and loads the shared click.
 */
#include "engine/sound/AudioVoices.h"
#include "game/foundation/audio/GameAudioMixerGroupsData.h"
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/foundation/audio/InterfaceSounds.h"
#include "game/foundation/audio/MusicManager.h"
#include "game/foundation/audio/SoundManager2D.h"

namespace kivo {

namespace {

class SoundStart : public Initializable {
public:
    // Must have run before Initialize, which uses groups without a check.
    void Inject(Container& c) { c(groups); }
    void Initialize() override {
        // This first use of SoundManager2D also builds its sources.
        SoundManager2D::SetMixerGroup(groups->GroupGame);
        AudioVoices::Current().defaultOutput = groups->GroupGame; // the player's switch reaches every effect
        MusicManager::InitializeInstance();
        // Loaded now, so that the first click need not wait for it.
        PlayButtonSoundOnClick::Preload();
    }

private:
    GameAudioMixerGroupsData* groups = nullptr;
};

}

namespace install {

void Sounds(Container& project) {
    project.Bind<CoinAudioResources>().From(Asset::Load<CoinAudioResources>(CoinAudioResources::resource));
    project.Bind<SoundStart>();
}

}

}
