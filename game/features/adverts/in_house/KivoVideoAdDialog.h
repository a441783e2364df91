/*
 * Declares the dialog that plays an in-house advert, and the interface through which a game can
 * open an advert's link itself. A caller creates the dialog and calls Set once with the film, the
 * advert and two callbacks; the dialog then runs on its own until it reports one of them.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/features/adverts/in_house/KivoAdDataFetcher.h"

namespace kivo {

class Animator;
class DialogManager;
class FadeInOutBase;
class IDialog;
class IWebContentLoaderDisk;
class KivoFillableImage;
class VideoPlayer;

// May take an advert's link that leads to a place of the game itself.
class IKivoInGameFeatureAdHandler {
public:
    virtual ~IKivoInGameFeatureAdHandler() = default;
    // Asked first: a link that is refused here is opened outside the game.
    virtual bool CanHandle(const std::string& url) const = 0;
    // The dialog closes only if this returns true.
    virtual bool TryHandle(const std::string& url) = 0;
};

// Plays one of the maker's own adverts: the film, then an end screen that can be closed after a countdown. Exactly one
// outcome is reported.
class KivoVideoAdDialog : public KivoBehaviour {
public:
    enum class AdType { Interstitial, Rewarded };
    static constexpr char DIALOG_RESOURCE_PATH[] = "UI/KivoVideoAdDialog";
    // The length of the end screen's countdown, in seconds.
    static constexpr float RequiredSecondsAfterPostScreen = 4;

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;
    void OnDestroy() override { Stop(); }

    void Set(AdType adType, const std::string& videoFilePath, const KivoAdDataFetcher::AdData& adData,
             Callback<> onWatchedTillTheEnd, Callback<> onCancelledBeforeWatchingTillTheEnd);
    // Reports the advert as watched, however much of it has played. Giving up goes through End
    // with the other callback instead.
    void Close() { End(_onWatchedTillTheEnd); }

private:
    float VideoWatchProgress() const;
    // Slightly below 1, as the last frame's number can be less than the frame count: frame 298 of
    // 300 gives 0.993 and is enough.
    bool WatchedAllAd() const { return VideoWatchProgress() > 0.99f; }
    void Prepared();
    void Play(Vec2 shown);
    void Stop();
    void AwaitFilm();
    void ShowControls();
    void TryAnimateAdEndScreen();
    void CloseClicked();
    void ClickAd();
    void SkipAsTester(const Ref<Button>& button, bool wholly);
    void End(Callback<> outcome);

    DialogManager* _dialogManager = nullptr;
    Ref<IDialog> _dialog;
    // Stays null in a game that opens all links outside.
    IKivoInGameFeatureAdHandler* _kivoInGameFeatureAdHandler = nullptr;
    IWebContentLoaderDisk* _iconLoader = nullptr;

    Ref<RectTransform> _resizeAfterVideoPrepared;
    Ref<FadeInOutBase> _fade, _rewardEarnedFade;
    Ref<RawImage> _rawImage;
    Ref<VideoPlayer> _videoPlayer;
    std::shared_ptr<Texture> _createdTexture; // outlives the player as the dialog ends
    Ref<Button> _closeButton, _fastForward, _clickAdButton, _editorSkip95Button, _editorFullSkipButton;
    Ref<KivoFillableImage> _adWatchProgressFill;
    Ref<Image> _closeLoadingImg, _advertisedGameIcon;
    Ref<Animator> _animator;
    Ref<Text> _title, _subTitle, _buttonText;

    AdType _adType = AdType::Interstitial;
    std::string link;
    Callback<> _onWatchedTillTheEnd, _onCancelledBeforeWatchingTillTheEnd;
    // isAsking is true while the question about giving up is open over a prepared film.
    bool _didStartPlayingVideo = false, _didAnimateToPostVideoScreen = false, isAsking = false;
    float _secondsWithoutFilm = 0;
    float _secondsAfterAnimatingToPostVideoScreen = 0;
};

}
