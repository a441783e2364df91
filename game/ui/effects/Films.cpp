/*
 * Components that sit beside a VideoPlayer and steer it: one picks its speed, one gives it a
 * texture to draw into, one pauses it under dialogs. They share no state with each other and find
 * the player on their own object.
 */
#include "game/ui/effects/Films.h"
#include "engine/core/Random.h"
#include "engine/draw/Pictures.h"
#include "engine/ui/Image.h"

namespace kivo {

KIVO_COMPONENT(RandomizeVideoPlaySpeed)
KIVO_COMPONENT(TextureVideoPlayer)
KIVO_COMPONENT(StopVideoPlaybackIfADialogIsOpen)

void RandomizeVideoPlaySpeed::Awake() {
    GetComponent<VideoPlayer>()->LoopPointReached.Subscribe(this, &RandomizeVideoPlaySpeed::ChangePlaybackSpeed);
    // The event comes only at the end of a pass, so the first pass gets its speed here.
    ChangePlaybackSpeed();
}

void RandomizeVideoPlaySpeed::ChangePlaybackSpeed() {
    // An empty list leaves the player's speed as it is. The last speed isn't excluded, so the same
    // one can be drawn twice in a row.
    if (!SpeedOptions.empty())
        GetComponent<VideoPlayer>()->speed =
            SpeedOptions[static_cast<std::size_t>(Random::Shared().Below(static_cast<int>(SpeedOptions.size())))];
}

void TextureVideoPlayer::Describe(Fields& f) {
    f("RTWidth", RTWidth)("RTHeight", RTHeight)("FirstFrameTexture", FirstFrameTexture);
}

void TextureVideoPlayer::Awake() {
    // One texture links both sides: the player draws into it and the image shows it. OnEnable
    // copies the still into it, so it has to exist by then.
    rt = Texture::CreateTarget(RTWidth, RTHeight);
    GetComponent<RawImage>()->SetTexture(rt);
    GetComponent<VideoPlayer>()->target = rt;
}

void TextureVideoPlayer::OnEnable() {
    if (FirstFrameTexture.empty())
        return;
    const std::string file = PictureFile(FirstFrameTexture);
    // A name without a file and a file that gives no texture both end in the warning below, and
    // the target keeps its contents.
    const auto still = file.empty() ? nullptr : Texture::FromFileBytes(Content::ReadText(file));
    if (!still)
        return Log::Warning("There is no picture " + FirstFrameTexture);
    still->CopyTo(*rt);
}

void TextureVideoPlayer::OnDestroy() {
    rt.reset();
}

void StopVideoPlaybackIfADialogIsOpen::Update() {
    const int count = dialogManager->ShownDialogCount(), before = std::exchange(lastShownDialogCount, count);
    // Only the step between no dialog and some matters: from 0 to 1 pauses, from 1 to 2 does
    // nothing, from 1 to 0 may resume.
    if ((count > 0) == (before > 0))
        return;
    const Ref<VideoPlayer> player = GetComponent<VideoPlayer>();
    if (count > 0) {
        wasPlaying = player->IsPlaying();
        // A film that wasn't playing when the dialog came isn't started when it closes, nor is one
        // that is no longer paused by then.
        if (wasPlaying)
            player->Pause();
    } else if (wasPlaying && player->IsPaused())
        player->Play();
}

}
