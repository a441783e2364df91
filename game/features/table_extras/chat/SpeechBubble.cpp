/*
 * Shows one piece of content at a time in a bubble that grows, stays a while and shrinks away. The
 * Show methods share one path: Open clears what was there and activates the new content, PopIn
 * scales the bubble up, and PopOut waits, scales it down and clears it again. A legendary emote
 * additionally runs a leap along a curve, timed by events in its own clip and ended by a
 * vibration. The small components at the end sit on the emotes and control when they move and
 * where their clips mark the leap.
 */
#include "game/features/table_extras/chat/SpeechBubble.h"

#include "engine/draw/Material.h"
#include "engine/motion/Animator.h"
#include "game/features/collections/tiles/CollectableMenuItem.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/configuration/KivoDebugCheck.h"
#include "game/foundation/device/Haptics.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/Translator.h"

namespace kivo {

KIVO_COMPONENT(SpeechBubble)
KIVO_COMPONENT(AnimatedEmoji)
KIVO_COMPONENT(EmoteJumpRequester)

void SpeechBubble::Describe(Fields& f) {
    f("speechText", speechText).Required()("emoteImage", emoteImage).Required()("_bubbleImg", _bubbleImg).Required();
    f("animatedEmoteRoot", animatedEmoteRoot).Required()("animatedEmoteRootTier3", animatedEmoteRootTier3).Required();
    f("_tableRoot", _tableRoot)
        .Required()("_tableItem", _tableItem)
        .Required()("_boardRawImg", _boardRawImg)
        .Required();
    f("_t3BezierPos", _t3BezierPos).Required()("_t3AnimFade", _t3AnimFade).Required();
}

void SpeechBubble::Inject(Container& c) {
    container = &c;
    c(haptics);
}

void SpeechBubble::ShowBubbleWithText(const std::string& message) {
    Open(*speechText);
    speechText->SetText(Translator::TranslateIfKey(message));
    // With the shared timing the bubble grows for 0.2 seconds, holds for 2 and shrinks for 0.2, so
    // it is gone after about 2.4 seconds.
    PopIn(disableEmoteTimeInSeconds);
}

void SpeechBubble::ShowBubbleWithEmote(const std::shared_ptr<Sprite>& sprite) {
    Open(*emoteImage);
    emoteImage->SetSprite(sprite);
    PopIn(disableEmoteTimeInSeconds);
}

void SpeechBubble::ShowBoard(const Material& material) {
    Open(*_boardRawImg);
    _boardRawImg->SetTexture(material.GetTexture("_MainTex"));
    PopIn(disableEmoteTimeInSeconds);
}

void SpeechBubble::ShowTable(const CollectablePtr& table) {
    // Leaving before Open keeps whatever the bubble is showing now.
    if (!table || !table->IsKnownToClient())
        return;
    Open(*_tableRoot);
    _tableItem->Set(table, 0);
    PopIn(disableEmoteTimeInSeconds);
}

// A leaping emote stands outside the frame, whose own place for one keeps it at its size.
void SpeechBubble::ShowBubbleWithAnimatedEmote(const CollectableEmote& emote, bool soundsAllowed) {
    const bool leaps = emote.Tier == SelectableItemTier::Legendary;
    Open(*animatedEmoteRoot);
    animatedEmoteRootTier3->SetActive(leaps);
    // The emote hangs from the first child of the chosen root, so that child has to exist in both
    // places.
    Transform& stage = (leaps ? animatedEmoteRootTier3 : animatedEmoteRoot)->Child(0);
    currentAnimatedEmoticon = container->Instantiate(emote.SingleUseEmoteTemplate.Path(), &stage);
    for (const Ref<AudioSource>& sound : currentAnimatedEmoticon->GetComponentsInChildren<AudioSource>(true)) {
        if (sound->playOnAwake && KivoDebugCheck::IsDebugWeakCheck())
            LogUtil::LogError("Emote {0} has audio sources with PlayOnAwake=true. Fix it, they should be started "
                              "exclusively from code so that we can block these sounds for players that disabled emote "
                              "sounds.",
                              emote.Id);
        // The flag is overwritten on inactive sources too, so that one which the emote activates
        // later follows the player's sound setting as well.
        sound->playOnAwake = soundsAllowed;
        soundsAllowed && sound->Owner().IsActive() ? sound->Play() : sound->Stop();
    }
    if (leaps)
        StartTier3EmoteAnim();

    const Ref<AnimatedEmoji> emoji = currentAnimatedEmoticon->GetComponent<AnimatedEmoji>();
    // The emote's own duration takes precedence. Play is handed over as the callback, so an emote
    // that does not play on start begins to move only once the bubble has its full size.
    if (emoji)
        return PopIn(emoji->Dutration(), {emoji.Get(), &AnimatedEmoji::Play});
    const Ref<Animator> animator = currentAnimatedEmoticon->GetComponentInChildren<Animator>();
    // Without that component the bubble stays for the length of the current clip, or for the usual
    // two seconds if there is no clip.
    PopIn(animator && animator->CurrentClip() ? animator->CurrentClip()->Length() : disableEmoteTimeInSeconds);
}

void SpeechBubble::Open(const Component& content) {
    ClearPrevious();
    // Only a hidden bubble starts from a tiny size. One that is still up keeps its scale, so new
    // content replaces the old without a second pop.
    if (!Owner().IsActiveSelf())
        GetTransform().SetLocalScale(Vec3(0.01f));
    SetActive(true);
    content.SetActive(true);
}

// Returns the bubble to a neutral state, both before new content and after the bubble has shrunk.
void SpeechBubble::ClearPrevious() {
    // A leap still under way has to stop first, or it would go on moving its root and vibrate for
    // an emote that is gone. The frame's own tween goes too, as it would shrink the frame again
    // after the reset below.
    jump.Kill();
    Tween::Kill(_bubbleImg);
    _t3AnimFade->FadeOut(0.25f);
    _t3BezierPos->SetProgress(0);
    _bubbleImg->SetLocalScale(Vec3(1));
    for (const Ref<Component>& content : std::initializer_list<Ref<Component>>{
             speechText, emoteImage, animatedEmoteRoot, animatedEmoteRootTier3, _boardRawImg, _tableRoot})
        content->SetActive(false);
    if (currentAnimatedEmoticon)
        currentAnimatedEmoticon->Destroy();
}

// The hold time counts from the end of the growth. The callback runs after PopOut has been
// scheduled.
void SpeechBubble::PopIn(float holdSeconds, Callback<> onShown) {
    Tween::Kill(&GetTransform());
    Tween::Scale(GetTransform(), 1, hideAndShowSpeed).OnComplete(this, [this, holdSeconds, onShown] {
        PopOut(holdSeconds);
        onShown();
    });
}

void SpeechBubble::PopOut(float afterSeconds) {
    // Drops the pending growth or the waiting departure, so a touch, which calls this with 0,
    // closes the bubble right away instead of after the hold.
    Tween::Kill(&GetTransform());
    Tween::Scale(GetTransform(), 0.01f, hideAndShowSpeed).Delay(afterSeconds).OnComplete(this, [this] {
        ClearPrevious();
        SetActive(false);
    });
}

// Times the leap by the clip's two events, in seconds from now. Without a clip it runs from 0.5 to
// 0.8 seconds.
void SpeechBubble::StartTier3EmoteAnim() {
    float start = 0.5f, end = 0.8f;
    const Ref<Animator> animator = currentAnimatedEmoticon->GetComponentInChildren<Animator>();
    if (const auto clip = animator ? animator->CurrentClip() : nullptr) {
        const AnimationEvent *leaves = clip->FindEvent("RequestJumpStart"), *lands = clip->FindEvent("RequestJumpEnd");
        if (leaves && lands) {
            start = leaves->time;
            end = lands->time;
        } else
            LogUtil::LogError("Missing jumpStart/jumpEnd. Will use default values.");
    }
    // The duration must be positive. Events at 1.2 and 1.0 seconds, for instance, give a leap from
    // 1.2 to 1.5.
    if (end <= start) {
        LogUtil::LogError("Incorrect jumpStart/jumpEnd.");
        end = start + 0.3f;
    }
    const auto move = [this](float progress) {
        _t3BezierPos->SetProgress(progress);
        // The emote grows as it travels, from its normal size to double at the end of the curve.
        animatedEmoteRootTier3->SetLocalScale(Vec3(1 + progress));
    };
    // Puts the emote at the start of the curve during the delay and undoes the double size left by
    // an earlier leap.
    move(0);
    jump = Tween::Progress(move, end - start, this)
               .Delay(start)
               .OnStart(this, [this] { Tween::Scale(_bubbleImg, 0.01f, hideAndShowSpeed); })
               .OnComplete(this, &SpeechBubble::Land);
    _t3AnimFade->FadeIn(0.25f);
}

void SpeechBubble::Land() {
    constexpr ImpactFeedbackStyle styles[] = {ImpactFeedbackStyle::Light, ImpactFeedbackStyle::Medium,
                                              ImpactFeedbackStyle::Heavy};
    // Versions 1 to 3 select light, medium and heavy, so the default of 2 gives index 1, medium.
    // Other values turn the vibration off.
    const int version = FirebaseRemote::Int(FirebaseRemoteKeys::AnimatedEmoteT3HapticVersion, 2);
    if (version >= 1 && version <= 3)
        haptics->Vibrate(styles[version - 1]);
    else
        LogUtil::Log("Not playing haptics because disabled in firebase");
}

// --- on the emotes

void AnimatedEmoji::Describe(Fields& f) {
    f("duration", duration)("playOnStart", playOnStart);
}

// A speed of 0 freezes the animator at its current frame, and 1 lets it go on from there. An emote
// without an animator is left alone.
void AnimatedEmoji::SetMoving(bool moving) {
    if (const Ref<Animator> animator = GetComponentInChildren<Animator>())
        animator->speed = moving ? 1 : 0;
}

void EmoteJumpRequester::Describe(Fields& f) {
    // These names have to match those that StartTier3EmoteAnim looks up in the clip. The handler
    // itself has nothing to do, as only the times of the events count.
    f("RequestJumpStart", &EmoteJumpRequester::Mark)("RequestJumpEnd", &EmoteJumpRequester::Mark);
}

}
