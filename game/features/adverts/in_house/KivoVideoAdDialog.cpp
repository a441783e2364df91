/*
 * Plays an in-house film in a dialog and leads to an end screen with a countdown. Set fills in the
 * texts and starts preparing the film; Prepared fits it to the screen and starts it. From then on
 * Update drives everything by polling the film's progress: the bar, the buttons, the end screen
 * and the limit on waiting for a film that doesn't begin. The ways out go through End, with either
 * the watched or the cancelled callback.
 */
#include "game/features/adverts/in_house/KivoVideoAdDialog.h"
#include "engine/core/World.h"
#include "engine/motion/Animator.h"
#include "engine/sound/VideoPlayer.h"
#include "game/features/adverts/AdNames.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/KivoDebugCheck.h"
#include "game/foundation/content/Images.h"
#include "game/foundation/content/WebContentLoaderDisk.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/localization/LocText.h"
#include "game/services/device/system/KivoUrlOpener.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/motion/KivoFillableImage.h"
#include "game/ui/motion/ShowHide.h"

namespace kivo {

KIVO_COMPONENT(KivoVideoAdDialog)

void KivoVideoAdDialog::Describe(Fields& f) {
    f("_resizeAfterVideoPrepared", _resizeAfterVideoPrepared)("_fade", _fade)("_rawImage", _rawImage);
    f("_videoPlayer", _videoPlayer)("_closeButton", _closeButton)("_fastForward", _fastForward);
    f("_adWatchProgressFill", _adWatchProgressFill)("_clickAdButton", _clickAdButton);
    f("_closeLoadingImg", _closeLoadingImg)("_animator", _animator)("_title", _title)("_subTitle", _subTitle);
    f("_buttonText", _buttonText)("_rewardEarnedFade", _rewardEarnedFade)("_advertisedGameIcon", _advertisedGameIcon);
    f("_editorSkip95Button", _editorSkip95Button)("_editorFullSkipButton", _editorFullSkipButton);
    f("CloseClicked", &KivoVideoAdDialog::CloseClicked);
}

void KivoVideoAdDialog::Inject(Container& c) {
    c(_dialogManager, _dialog).Optional(_kivoInGameFeatureAdHandler); // this game opens all links outside
    c.WithId(_iconLoader, AdInjectIds::KivoAdIconLoader);
}

void KivoVideoAdDialog::Set(AdType adType, const std::string& videoFilePath, const KivoAdDataFetcher::AdData& adData,
                            Callback<> onWatchedTillTheEnd, Callback<> onCancelledBeforeWatchingTillTheEnd) {
    _adType = adType;
    // Copied, as the advert belongs to the fetcher and isn't kept here.
    link = adData.Link();
    _onWatchedTillTheEnd = std::move(onWatchedTillTheEnd);
    _onCancelledBeforeWatchingTillTheEnd = std::move(onCancelledBeforeWatchingTillTheEnd);
    _title->SetText(ArabicSupportUtils::FixIfRtl(adData.title));
    _subTitle->SetText(ArabicSupportUtils::FixIfRtl(adData.subtitle));
    _buttonText->SetText(ArabicSupportUtils::FixIfRtl(adData.button_text));
    if (Device::Current().isDebugBuild)
        LogUtil::Log("Setting ad texts: titleText:{0}; subtitleText:{1}; buttonText:{2}", adData.title, adData.subtitle,
                     adData.button_text);

    // Hidden until its picture arrives, and left hidden if the load brings nothing.
    _advertisedGameIcon->SetActive(false);
    const auto showIcon = [this](const ContentBytes& bytes) {
        if (!bytes)
            return;
        _advertisedGameIcon->SetSprite(Texture2dExtensions::ToSprite(ByteArrayExtensions::ToTexture2d(bytes)));
        _advertisedGameIcon->SetActive(true);
    };
    _iconLoader->LoadContent(adData.IconUrl(), {this, showIcon}, 20, true);

    _videoPlayer->SetUrl(videoFilePath);
    // Subscribed before Prepare, so that a film that is ready at once isn't missed.
    _videoPlayer->PrepareCompleted.Subscribe(this, &KivoVideoAdDialog::Prepared);
    _videoPlayer->Prepare();
}

void KivoVideoAdDialog::Start() {
    _closeButton->OnClick(this, &KivoVideoAdDialog::CloseClicked);
    _fastForward->OnClick(this, &KivoVideoAdDialog::TryAnimateAdEndScreen);
    _clickAdButton->OnClick(this, &KivoVideoAdDialog::ClickAd);
    _editorSkip95Button->OnClick(this, [this] { SkipAsTester(_editorSkip95Button, false); });
    _editorFullSkipButton->OnClick(this, [this] { SkipAsTester(_editorFullSkipButton, true); });
    _adWatchProgressFill->Set(0, 0);
}

void KivoVideoAdDialog::Prepared() {
    _videoPlayer->PrepareCompleted.Unsubscribe(this, &KivoVideoAdDialog::Prepared);
    LogUtil::Log("video prepared");
    const Vec2 film(_videoPlayer->Width(), _videoPlayer->Height());
    // A film without a size would divide by zero below. One refused here is never played, so
    // AwaitFilm closes the dialog when its five seconds are up.
    if (film.x < 1 || film.y < 1 || std::max(film.x, film.y) > 4096)
        return;
    const Vec2 room = _resizeAfterVideoPrepared->GetRect().size;
    // The smaller ratio fits the whole film in without distorting it. A film of 1920x1080 in a
    // room of 1080x1920 has the ratios 0.5625 and 1.78 and is shown at 1080x607.5.
    const Vec2 shown = film * std::min(room.x / film.x, room.y / film.y);
    LogUtil::Log("old aspect: {0}", room.x / room.y);
    LogUtil::Log("target aspect: {0}", film.x / film.y);
    LogUtil::Log("resizing: {0}x{1} =====> {2}x{3}", room.x, room.y, shown.x, shown.y);
    _resizeAfterVideoPrepared->SetSizeDelta(shown);
    _fade->FadeIn(0.25f, {}, true);
    _editorSkip95Button->SetActive(KivoDebugCheck::IsDebugWeakCheck());
    _editorFullSkipButton->SetActive(KivoDebugCheck::IsDebugWeakCheck());
    Play(shown);
}

void KivoVideoAdDialog::Play(Vec2 shown) {
    Stop();
    LogUtil::Log("Playing");
    const float longest = FirebaseRemote::Float(FirebaseRemoteKeysExternal::VideoAdMaxSize, 1920);
    // Limits the longer side of the texture, not the size on the screen. With a limit of 1920,
    // 2560x1440 is scaled by 0.75 to 1920x1080; smaller films aren't enlarged. Each side keeps at
    // least one pixel, as a texture can't have none.
    const Vec2 pixels = glm::max(shown * std::min(1.0f, longest / std::max(shown.x, shown.y)), Vec2(1));
    if (pixels != shown)
        LogUtil::Log("Had to scale down the video: {0}x{1} => {2}x{3}", shown.x, shown.y, pixels.x, pixels.y);
    _createdTexture = Texture::CreateTarget(static_cast<int>(pixels.x), static_cast<int>(pixels.y));
    _videoPlayer->target = _createdTexture;
    _rawImage->SetTexture(_createdTexture);
    _videoPlayer->Play();
}

void KivoVideoAdDialog::Stop() {
    LogUtil::Log("Stopping");
    // Also called from OnDestroy, when the player may already be gone. The player lets go of the
    // texture before the dialog does.
    if (_videoPlayer) {
        _videoPlayer->Stop();
        _videoPlayer->target = nullptr;
    }
    if (std::exchange(_createdTexture, nullptr))
        LogUtil::Log("Destroying precreated texture");
}

// Runs from 0 to 1 and stays 0 until the film is prepared and its frame count known, which also
// avoids a division by zero.
float KivoVideoAdDialog::VideoWatchProgress() const {
    if (!_videoPlayer->IsPrepared() || _videoPlayer->FrameCount() <= 0)
        return 0;
    return static_cast<float>(_videoPlayer->Frame()) / static_cast<float>(_videoPlayer->FrameCount());
}

// A film stands still while the window is away, and so does the patience with one that doesn't begin.
void KivoVideoAdDialog::AwaitFilm() {
    // Once the film has moved it counts as begun for good, so a later stall doesn't close the
    // dialog.
    _didStartPlayingVideo |= VideoWatchProgress() > 0;
    // The last condition makes the limit act once: after the time has run out, later frames return
    // here and don't close again.
    if (_didStartPlayingVideo || isAsking || World::Current().IsPaused() || _secondsWithoutFilm > 5)
        return;
    _secondsWithoutFilm += Time::Delta();
    if (_secondsWithoutFilm <= 5)
        return;
    LogUtil::LogError("Video didnt start after 5s, closing to not keep user waiting forever. Shouldnt occur normally.");
    // Reports the advert as watched, so a player whose film never began still gets the reward.
    Close();
}

void KivoVideoAdDialog::Update() {
    AwaitFilm();
    _adWatchProgressFill->Set(VideoWatchProgress(), 0);
    ShowControls();
    // True on each frame after the film's end, which is harmless as the end screen's animation
    // starts only once.
    if (WatchedAllAd())
        TryAnimateAdEndScreen();
    if (_didAnimateToPostVideoScreen)
        _secondsAfterAnimatingToPostVideoScreen += Time::Delta();
}

// A rewarded advert can be given up while its film runs; an interstitial can only be wound to its end.
void KivoVideoAdDialog::ShowControls() {
    const bool isRewarded = _adType == AdType::Rewarded, atEnd = _didAnimateToPostVideoScreen;
    // Runs from 0 to 1 over the countdown: one second after the end screen appears it is 0.25,
    // after four seconds it stays at 1.
    const float waited = std::min(_secondsAfterAnimatingToPostVideoScreen / RequiredSecondsAfterPostScreen, 1.0f);
    _fastForward->SetActive(!isRewarded && !atEnd && VideoWatchProgress() > 0.2f);
    _closeButton->SetActive(isRewarded || atEnd);
    // While the film runs, a rewarded advert's button can be pressed to give up. On the end screen
    // it is locked until the countdown is over.
    _closeButton->SetInteractable(!atEnd || waited >= 1);
    _closeLoadingImg->SetActive(atEnd && waited < 1);
    _closeLoadingImg->SetFillAmount(waited);
    if (isRewarded && waited >= 1)
        _rewardEarnedFade->FadeIn(0.25f);
}

void KivoVideoAdDialog::TryAnimateAdEndScreen() {
    if (!std::exchange(_didAnimateToPostVideoScreen, true))
        _animator->Play("AfterKivoAdLayoutChange");
}

void KivoVideoAdDialog::CloseClicked() {
    // An interstitial shows its close button on the end screen only, so it needs no question. A
    // rewarded advert past the countdown has earned its reward and closes as watched.
    if (_adType == AdType::Interstitial || _secondsAfterAnimatingToPostVideoScreen >= RequiredSecondsAfterPostScreen)
        return Close();
    // While the question is open, a prepared film isn't timed by AwaitFilm. One that isn't
    // prepared goes on being timed, so the dialog can still close by itself.
    isAsking = _videoPlayer->IsPrepared();
    _videoPlayer->Pause();
    const Callback<> resume(this, [this] {
        isAsking = false;
        // A film that has already reached its end isn't started again.
        if (!WatchedAllAd())
            _videoPlayer->Play();
    });
    _dialogManager->CreateDialog<ConfirmationDialog>()->Set(
        LocText::CONFIRM_AREYOUSURE(), LocText::CONFIRM_KIVO_REWARDED_AD_QUIT(), resume, LocText::RESUME_BUTTON(),
        Callback<>(this, [this] { End(_onCancelledBeforeWatchingTillTheEnd); }), LocText::CLOSE_BUTTON(), true, resume);
}

void KivoVideoAdDialog::ClickAd() {
    if (link.empty())
        return;
    if (!_kivoInGameFeatureAdHandler || !_kivoInGameFeatureAdHandler->CanHandle(link))
        return KivoUrlOpener::Open(link);
    // A link into the game closes the dialog as watched, so it must not cut a film short. A
    // rewarded advert has to reach its end screen; an interstitial may leave as soon as it can be
    // wound forward. Before that the tap does nothing.
    const bool mayLeave = _didAnimateToPostVideoScreen || _fastForward->Owner().IsActive();
    if (mayLeave && _kivoInGameFeatureAdHandler->TryHandle(link))
        Close();
}

void KivoVideoAdDialog::SkipAsTester(const Ref<Button>& button, bool wholly) {
    if (!KivoDebugCheck::IsDebugWeakCheck())
        return LogUtil::LogError("IsDebugWeakCheck required");
    button->SetActive(false);
    // Counts as watched, so a rewarded advert pays out here too.
    if (wholly)
        return Close();
    // Multiplied before dividing, so that whole numbers don't round to zero: 300 frames give 285.
    // That is short of the end, so the last part still plays and the end screen comes in the usual
    // way.
    _videoPlayer->SetFrame(_videoPlayer->FrameCount() * 95 / 100);
    _videoPlayer->Play();
}

// Takes its callback by value, because the callers pass one of the two fields cleared here; a
// reference would be empty by the time it runs. With both cleared, a later call has no second
// outcome to report.
void KivoVideoAdDialog::End(Callback<> outcome) {
    _onWatchedTillTheEnd = _onCancelledBeforeWatchingTillTheEnd = nullptr;
    _dialog->CloseDialog();
    outcome();
}

}
