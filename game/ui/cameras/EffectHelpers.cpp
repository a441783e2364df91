/*
 * Looks after effects, a bent mesh and films in the interface. EffectEnd polls at intervals and
 * destroys its owner as soon as the subclass's IsOver agrees. BendMesh passes its fields on to the
 * material when they change. The film components steer the VideoPlayer beside them: one draws a
 * speed for each pass, one gives it a texture to draw into, and one pauses it while dialogs are
 * shown.
 */
#include "game/ui/cameras/EffectHelpers.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/draw/Pictures.h"
#include "engine/ui/Image.h"

namespace kivo {

KIVO_COMPONENT(SetParticlesCustomSimSpaceToUiCamera)
KIVO_COMPONENT(KillWhenDead)
KIVO_COMPONENT(KillWhenParticleCountIsZero)
KIVO_COMPONENT(BendMesh)
KIVO_COMPONENT(RandomizeVideoPlaySpeed)
KIVO_COMPONENT(TextureVideoPlayer)
KIVO_COMPONENT(StopVideoPlaybackIfADialogIsOpen)

// --- particles

void SetParticlesCustomSimSpaceToUiCamera::Start() {
    const Ref<ParticleSystem> system = GetComponent<ParticleSystem>();
    system->space = ParticleSpace::Custom;
    system->customSpace = &camera->GetTransform();
}

static constexpr int framesBetweenChecks = 60;

void EffectEnd::Start() {
    system = GetComponent<ParticleSystem>();
    // The value lies between 0 and 59, like the remainder it is compared with. An effect that drew
    // 17 is checked in frames 17, 77, 137 and so on, so it may outlive its end by up to 59 frames.
    checkTime = Random::Shared().Below(framesBetweenChecks);
}

// After the particles have moved: a new effect has its first ones by now.
void EffectEnd::LateUpdate() {
    if (Time::Frame() % framesBetweenChecks == checkTime && IsOver())
        Owner().Destroy();
}

void KillWhenDead::Start() {
    // The base fetches the particle system and draws the check frame, both of which the polling
    // needs. The sounds are collected once, so sources added below later are not waited for.
    EffectEnd::Start();
    audioSources = GetComponentsInChildren<AudioSource>();
}

bool KillWhenDead::IsOver() const {
    // An object with neither particles nor sounds is kept, since there is nothing whose end could
    // be seen. Sources that no longer exist count as silent below.
    if ((!system && audioSources.empty()) || (system && system->IsAlive()))
        return false;
    return std::none_of(audioSources.begin(), audioSources.end(),
                        [](const Ref<AudioSource>& source) { return source && source->IsPlaying(); });
}

// --- meshes

void BendMesh::LateUpdate() {
    const Vec3 wanted(amplitude, frequency, offsetSin);
    if (wanted == applied)
        return;
    // Stored before the shader is checked, so a wrong material is reported once per change of the
    // values and not in every frame. As it starts at zero, a mesh whose fields stay zero never
    // gets a material of its own here.
    applied = wanted;
    const Ref<MeshRenderer> renderer = GetComponent<MeshRenderer>();
    if (!renderer->SharedMaterial() || renderer->SharedMaterial()->Shader() != "Custom/BendMesh")
        return Log::Error("BendMesh component is attached to MeshRenderer with material not using BendMesh shader - "
                          "change the used material or shader used in this material.");
    Material& own = renderer->OwnMaterial(); // things that share the material bend by themselves
    own.SetFloat("_Amplitude", amplitude);
    own.SetFloat("_Frequency", frequency);
    own.SetFloat("_OffsetSin", offsetSin);
}

// --- films

void RandomizeVideoPlaySpeed::Awake() {
    GetComponent<VideoPlayer>()->LoopPointReached.Subscribe(this, &RandomizeVideoPlaySpeed::ChangePlaybackSpeed);
    // The event comes only at the end of a pass, so the first pass needs its speed from here.
    ChangePlaybackSpeed();
}

void RandomizeVideoPlaySpeed::ChangePlaybackSpeed() {
    // An empty list leaves the player's speed as it is. Draws are independent, so a speed may come
    // twice in a row.
    if (!SpeedOptions.empty())
        GetComponent<VideoPlayer>()->speed =
            SpeedOptions[static_cast<std::size_t>(Random::Shared().Below(static_cast<int>(SpeedOptions.size())))];
}

void TextureVideoPlayer::Describe(Fields& f) {
    f("RTWidth", RTWidth)("RTHeight", RTHeight)("FirstFrameTexture", FirstFrameTexture);
}

void TextureVideoPlayer::Awake() {
    // The player draws into the same texture that the image shows. It has to exist before
    // OnEnable, which copies the still into it.
    rt = Texture::CreateTarget(RTWidth, RTHeight);
    GetComponent<RawImage>()->SetTexture(rt);
    GetComponent<VideoPlayer>()->target = rt;
}

void TextureVideoPlayer::OnEnable() {
    if (FirstFrameTexture.empty())
        return;
    const std::string file = PictureFile(FirstFrameTexture);
    const auto still = file.empty() ? nullptr : Texture::FromFileBytes(Content::ReadText(file));
    if (!still)
        return Log::Warning("There is no picture " + FirstFrameTexture);
    // Done each time the object is enabled, so the still replaces whatever frame was left from the
    // last showing.
    still->CopyTo(*rt);
}

void TextureVideoPlayer::OnDestroy() {
    rt.reset();
}

void StopVideoPlaybackIfADialogIsOpen::Update() {
    const int count = dialogManager->ShownDialogCount(), before = std::exchange(lastShownDialogCount, count);
    // Only the step between none and some counts: 0 to 1 pauses, 1 to 2 does nothing, 2 to 0
    // resumes. Awake stores the first count, so dialogs already shown then cause no pause.
    if ((count > 0) == (before > 0))
        return;
    const Ref<VideoPlayer> player = GetComponent<VideoPlayer>();
    if (count > 0) {
        // Remembered so that closing the dialogs does not start a film that stood still before.
        // The check for IsPaused below also leaves alone a film that is no longer paused by then.
        wasPlaying = player->IsPlaying();
        if (wasPlaying)
            player->Pause();
    } else if (wasPlaying && player->IsPaused())
        player->Play();
}

}
