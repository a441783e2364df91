#pragma once
#include "engine/sound/AudioSource.h"
#include "game/foundation/audio/GameAudioMixerGroupsData.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

#include <map>

namespace kivo {

// Music of the menu's panels: each mood turns the menu's own music down and its own up.
class MenuMusicManager : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    void OnDestroy() override { mood.Stop(); } // a panel that is left for a game takes its mood with it

    void ChangeToMenuMusic();
    void ChangeToArenaMusic() { ChangeTo(arenaMusicSource, arenaSnapshot); }
    void ChangeToTournamentMusic() { ChangeTo(tournamentMusicSource, tournamentSnapshot); }
    void ChangeToGiftboxMusic() { ChangeTo(giftboxMusicSource, giftboxSnapshot); }

private:
    void ChangeTo(const Ref<AudioSource>& source, const AudioMixerSnapshot& snapshot);

    std::shared_ptr<AudioClip> arenaMusic, tournamentMusic, giftboxMusic;
    AssetRef<AudioMixer> audioMixer;
    AudioMixerSnapshot arenaSnapshot, tournamentSnapshot, giftboxSnapshot;
    MixerMood mood;
    Ref<AudioSource> arenaMusicSource, tournamentMusicSource, giftboxMusicSource;
    GameAudioMixerGroupsData* groupsData = nullptr;
    DelayedCall pauseRoutine;
};

// Music of one dialog: the mixer goes to its snapshot, and afterwards back to where it was.
class FeatureMusic : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void OnDestroy() override { mood.Stop(); }

protected:
    void Begin();
    void End(); // the sound stops when it has faded

    AssetRef<AudioMixer> audioMixer;
    AudioMixerSnapshot thisSnapshot;
    MixerMood mood;
    GameAudioMixerGroupsData* groupsData = nullptr;
    Ref<AudioSource> audioSource;
    DelayedCall pauseRoutine;
};

class SpinTheWheelMusic : public FeatureMusic {
public:
    void Describe(Fields& f) override { f("arenaMusic", arenaMusic).Required()("audioMixer", audioMixer).Required(); }
    void Awake() override;
    void Play() { Begin(); }
    void Stop() { End(); }

private:
    std::shared_ptr<AudioClip> arenaMusic; // the wheel's
};

// Whether the server offers the club clash; its store of server state implements this.
struct IClubClashFeature {
    virtual ~IClubClashFeature() = default;
    virtual bool ClashFeatureEnabledServerSide() const = 0;
};

class ClubClashMusic : public FeatureMusic {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    void Play();
    void Stop();
    bool IsPlaying() const { return !pauseRoutine.IsPending() && audioSource && audioSource->IsPlaying(); }

private:
    IClubClashFeature* _clubClashMediumInfoRepStorage = nullptr;
    std::shared_ptr<AudioClip> music;
    std::string snapshotName;
};

// A hold on the quiet mood in which voice messages are recorded and played; 0 is none.
using AudioRecordingLock = std::uint64_t;

class RecordingAudioTransition : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("audioMixer", audioMixer).Required(); }
    void Inject(Container& c) override;
    void Awake() override;
    void OnDestroy() override { TransitionBackToNormalSnapshot_Force(); }

    // The mood ends with the last hold; each ends by itself after its time.
    AudioRecordingLock TransitionToAudioRecordingSnapshot(float maxSeconds);
    void TransitionBackToNormalSnapshot(AudioRecordingLock lock) { moods.erase(lock); }
    void TransitionBackToNormalSnapshot_Force() { moods.clear(); }

private:
    AssetRef<AudioMixer> audioMixer;
    AudioMixerSnapshot _audioRecordingSnapshot;
    GameAudioMixerGroupsData* _groupsData = nullptr;
    std::map<AudioRecordingLock, MixerMood> moods;
    AudioRecordingLock lastLock = 0;
};

}
