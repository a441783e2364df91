#include "game/foundation/audio/FeatureMusic.h"
#include "engine/core/Container.h"
#include "game/foundation/audio/GameAudioMixerGroupsData.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

KIVO_COMPONENT(MenuMusicManager)
KIVO_COMPONENT(SpinTheWheelMusic)
KIVO_COMPONENT(ClubClashMusic)
KIVO_COMPONENT(RecordingAudioTransition)

namespace {

constexpr float transitionTime = GameAudioMixerGroupsData::TransitionTime;
constexpr char menuMood[] = "Default";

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
    starting = audioMixer->FindSnapshot(menuMood);
    arenaSnapshot = audioMixer->FindSnapshot("ArenaMusic");
    tournamentSnapshot = audioMixer->FindSnapshot("TournamentMusic");
    giftboxSnapshot = audioMixer->FindSnapshot("GiftboxMusic");
    arenaMusicSource = AddLoop(Owner(), arenaMusic, groupsData->Arena);
    tournamentMusicSource = AddLoop(Owner(), tournamentMusic, groupsData->Tournament);
    giftboxMusicSource = AddLoop(Owner(), giftboxMusic, groupsData->Giftbox);
    // A panel that was left for a game took its music with it, but not its mood.
    if (groupsData->LastMusicSnapshot && groupsData->LastMusicSnapshot.Name() != menuMood)
        groupsData->Transition(starting, transitionTime);
}

void MenuMusicManager::ChangeToMenuMusic() {
    groupsData->Transition(starting, transitionTime);
    pauseRoutine.Stop();
    pauseRoutine = RunAfter(transitionTime, [this] {
        for (const Ref<AudioSource>& source : {arenaMusicSource, tournamentMusicSource, giftboxMusicSource})
            source->Pause();
    });
}

void MenuMusicManager::ChangeTo(const Ref<AudioSource>& source, const AudioMixerSnapshot& snapshot) {
    pauseRoutine.Stop();
    source->Play();
    groupsData->Transition(snapshot, transitionTime);
}

void FeatureMusic::Inject(Container& c) {
    c(groupsData);
}

void FeatureMusic::Begin() {
    pauseRoutine.Stop();
    audioSource->Play();
    // Without any mood before, or begun twice, it goes back to the menu's.
    lastSnapshot = groupsData->LastMusicSnapshot;
    if (!lastSnapshot || lastSnapshot == thisSnapshot)
        lastSnapshot = audioMixer->FindSnapshot(menuMood);
    groupsData->Transition(thisSnapshot, transitionTime);
}

void FeatureMusic::End() {
    if (lastSnapshot)
        groupsData->Transition(lastSnapshot, transitionTime);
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
    _normalRecordingSnapshot = audioMixer->FindSnapshot("Normal");
}

AudioRecordingLock RecordingAudioTransition::TransitionToAudioRecordingSnapshot(float maxSeconds) {
    const AudioRecordingLock lock = ++lastLock;
    _locks.push_back(lock);
    _isTransitionedToAudioRecordingSnapshot = true;
    _groupsData->Transition(_audioRecordingSnapshot, transitionTime);
    RunAfter(maxSeconds, [this, lock] { TransitionBackToNormalSnapshot(lock); });
    return lock;
}

void RecordingAudioTransition::TransitionBackToNormalSnapshot(AudioRecordingLock lock) {
    std::erase(_locks, lock);
    if (_locks.empty() && std::exchange(_isTransitionedToAudioRecordingSnapshot, false))
        _groupsData->Transition(_normalRecordingSnapshot, transitionTime);
}

void RecordingAudioTransition::TransitionBackToNormalSnapshot_Force() {
    _locks.clear();
    TransitionBackToNormalSnapshot(0);
}

}
