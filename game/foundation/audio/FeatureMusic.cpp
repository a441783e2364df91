/*
 * Plays looping music for menu panels and dialogs and quiets the mixer for voice recording. Each
 * loop has its own mixer group, and what is heard is governed by a snapshot held through
 * GameAudioMixerGroupsData. Starting plays the source and takes a hold; ending gives up the hold
 * first and silences the source only after the fade. Awake has to come before any start, as it
 * creates the sources and finds the snapshots.
 */
#include "game/foundation/audio/FeatureMusic.h"
#include "engine/core/Container.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

KIVO_COMPONENT(MenuMusicManager)
KIVO_COMPONENT(SpinTheWheelMusic)
KIVO_COMPONENT(ClubClashMusic)
KIVO_COMPONENT(RecordingAudioTransition)

namespace {

// The fades and the delayed pauses share this length; a shorter delay would cut the music off
// while it is still fading.
constexpr float transitionTime = GameAudioMixerGroupsData::TransitionTime;

Ref<AudioSource> AddLoop(SceneObject& object, const std::shared_ptr<AudioClip>& clip, const AudioMixerGroup& group) {
    const Ref<AudioSource> source = object.AddComponent<AudioSource>();
    source->clip = clip;
    source->loop = true;
    source->output = group;
    return source;
}

}

void MenuMusicManager::Describe(Fields& f) {
    f("arenaMusic", arenaMusic).Required()("tournamentMusic", tournamentMusic).Required();
    f("giftboxMusic", giftboxMusic).Required()("audioMixer", audioMixer).Required();
}
void MenuMusicManager::Inject(Container& c) {
    c(groupsData);
}

void MenuMusicManager::Awake() {
    arenaSnapshot = audioMixer->FindSnapshot("ArenaMusic");
    tournamentSnapshot = audioMixer->FindSnapshot("TournamentMusic");
    giftboxSnapshot = audioMixer->FindSnapshot("GiftboxMusic");
    arenaMusicSource = AddLoop(Owner(), arenaMusic, groupsData->Arena);
    tournamentMusicSource = AddLoop(Owner(), tournamentMusic, groupsData->Tournament);
    giftboxMusicSource = AddLoop(Owner(), giftboxMusic, groupsData->Giftbox);
}

void MenuMusicManager::ChangeToMenuMusic() {
    mood.Stop();
    pauseRoutine.Stop();
    pauseRoutine = RunAfter(transitionTime, [this] {
        for (const Ref<AudioSource>& source : {arenaMusicSource, tournamentMusicSource, giftboxMusicSource})
            source->Pause();
    });
}

void MenuMusicManager::ChangeTo(const Ref<AudioSource>& source, const AudioMixerSnapshot& snapshot) {
    // A pause still pending from ChangeToMenuMusic would otherwise silence the source that starts
    // here.
    pauseRoutine.Stop();
    source->Play();
    // The right side runs first, so the new hold is listed before the old mood is replaced, and
    // the mixer needn't pass through the menu's own sound in between.
    mood = groupsData->Hold(snapshot, transitionTime);
}

void FeatureMusic::Inject(Container& c) {
    c(groupsData);
}

void FeatureMusic::Begin() {
    pauseRoutine.Stop();
    audioSource->Play();
    mood = groupsData->Hold(thisSnapshot, transitionTime);
}

void FeatureMusic::End() {
    mood.Stop();
    pauseRoutine.Stop();
    pauseRoutine = RunAfter(transitionTime, [this] { audioSource->Stop(); });
}

void SpinTheWheelMusic::Awake() {
    thisSnapshot = audioMixer->FindSnapshot("SpinTheWheelMusic");
    audioSource = AddLoop(Owner(), arenaMusic, groupsData->SpinTheWheel);
}

void ClubClashMusic::Describe(Fields& f) {
    f("music", music).Required()("audioMixer", audioMixer).Required()("snapshotName", snapshotName).Required();
}
void ClubClashMusic::Inject(Container& c) {
    // The base class fetches groupsData, which Awake needs for the mixer group.
    FeatureMusic::Inject(c);
    c(_clubClashMediumInfoRepStorage);
}

void ClubClashMusic::Awake() {
    thisSnapshot = audioMixer->FindSnapshot(snapshotName);
    if (!thisSnapshot)
        LogUtil::LogError("Tried to find snapshot by name(" + snapshotName + "), it is null.");
    audioSource = AddLoop(Owner(), music, groupsData->ClubClash);
}

void ClubClashMusic::Play() {
    // With the feature off on the server, a call to Play ends music that is still running.
    if (!_clubClashMediumInfoRepStorage->ClashFeatureEnabledServerSide())
        Stop();
    else if (!audioSource->IsPlaying())
        Begin();
}

void ClubClashMusic::Stop() {
    if (audioSource && audioSource->IsPlaying())
        End();
}

void RecordingAudioTransition::Inject(Container& c) {
    c(_groupsData);
}

void RecordingAudioTransition::Awake() {
    _audioRecordingSnapshot = audioMixer->FindSnapshot("AudioRecording");
}

AudioRecordingLock RecordingAudioTransition::TransitionToAudioRecordingSnapshot(float maxSeconds) {
    // Counting starts at 1, which keeps 0 free to mean no hold. Recordings may overlap: when lock
    // 1 ends, lock 2 still holds the snapshot.
    const AudioRecordingLock lock = ++lastLock;
    moods[lock] = _groupsData->Hold(_audioRecordingSnapshot, transitionTime);
    // The timer isn't cancelled by an earlier release. It then erases a number that is no longer
    // there, which does nothing, and as numbers aren't reused it can't end a later hold.
    RunAfter(maxSeconds, [this, lock] { TransitionBackToNormalSnapshot(lock); });
    return lock;
}

}
