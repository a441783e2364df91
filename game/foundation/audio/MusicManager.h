#pragma once
#include "engine/sound/AudioSource.h"
#include "game/foundation/behaviours/Singletons.h"

namespace kivo {

class GameAudioMixerGroupsData;

// The background music, on two sources that fade into each other. When a track nears its end, whoever has set
// OnRequestClip names the next one.
class MusicManager : public KivoBehaviourSingleton<MusicManager> {
public:
    using Clip = std::shared_ptr<AudioClip>;
    static constexpr float defaultSwitchTime = 2, defaultStopTime = 1; // seconds

    void Awake() override;

    void PlayMusic(const Clip& clip, bool loop) { PlayMusic(clip, defaultSwitchTime, loop); }
    void PlayMusic(const Clip& clip, float crossfadeTime, bool loop);
    void StopMusic(); // the track runs on in silence
    Clip GetCurrentClip() const;
    bool IsPlaying() const { return playing; }

    std::function<Clip(bool& loop)> OnRequestClip;

private:
    struct Transition {
        float SwitchTime;
        kivo::MusicManager::Clip Clip;
        bool InternalCall, Loop;
    };
    void playClip(const Clip& clip, bool internalCall, float switchTime, bool loop);
    void switchClip(const Transition& transition);
    void waitForTrackEndAndSwitch(const Clip& clip, float switchTime, bool loop);
    void FadeMixer(float decibels);

    Ref<AudioSource> source1, source2, currentSource;
    bool switchingClip = false, forceClipSwitch = false, playing = false;
    std::optional<Transition> nextTransition; // the latest request that had to cross-fade
    DelayedCall internalSwitchRoutine;
    GameAudioMixerGroupsData* groupsData = nullptr;
};

// Plays a list of tracks in turn.
class MusicManagerDJBasic {
public:
    void Describe(Fields& f) { f("Musics", Musics).Required()("RandomizeFirstClip", RandomizeFirstClip); }

    MusicManager::Clip getNextClip(bool& loop);
    bool shouldLoop() const { return Musics.size() == 1; }
    void Activate(bool playAfterActivate = false); // must live until Deactivate
    void Deactivate();

    std::vector<MusicManager::Clip> Musics;
    bool RandomizeFirstClip = false;
    int NextMusic = 0;
};

// Its tracks are the background music while it lives.
class MusicPlayerDJ : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("MusicDJ", MusicDJ)("playAfterActivate", playAfterActivate); }
    void Awake() override { MusicDJ.Activate(playAfterActivate); }
    void OnDestroy() override { MusicDJ.Deactivate(); }

    MusicManagerDJBasic MusicDJ;
    bool playAfterActivate = true;
};

}
