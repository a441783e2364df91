#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/features/competition/ResumeDialogs.h"
#include "game/services/notifications/PersistentNotificationsManager.h"
#include "game/ui/dialogs/KeyInputHandler.h"

namespace kivo {

class DialogManager;
class MainServerConnection;
class MenuMusicManager;
class StartSequence;
class TrophyRenderUI;
class TutorialState;
struct Entrances;

// What the screens of the tournament and of the arena have in common: they ask the server each time they open, tell
// how the last match ended, and hand out the prize.
class CompetitionPanel : public KivoBehaviour, public IKeyInputHandler {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    bool KeyDown(Key keycode) override;

    bool IsEnabled() const { return Owner().IsActive(); }
    bool AllowClose = true;
    Event<bool> OnEnabledChange;
    Ref<CanvasGroup> TrophyHighlight;

protected:
    CompetitionPanel(const char* tutorialKey, PersistentNotificationType prizeType)
        : tutorialKey(tutorialKey)
        , prizeType(prizeType) {}

    virtual void Open() = 0;          // takes the last match's result over
    virtual void Ask(int number) = 0; // an answer counts while IsAwaited(number), and ends in Loaded or LoadFailed
    virtual void StartTutorial() = 0;
    virtual void OfferResult() = 0;     // by QueueResult
    virtual bool IsResumed() const = 0; // as just loaded, the loss that was offered is undone
    virtual void ForgetResult() = 0;    // which stays on offer until the player has answered
    virtual std::string PrizeText(const PersistentNotification& prize) const = 0;
    // Counts a granted claim; it may be called when the panel has gone.
    virtual Callback<> CountingClaim(const Shared<PersistentNotification>& prize) const = 0;

    void Load();
    void LoadOnceLoggedIn(); // after a failure: the server may have done it, and only the answer is lost
    bool IsAwaited(int number) const { return number == loadNumber && IsEnabled(); }
    void ShowContent(const std::string& trophyId);
    void Loaded();
    void LoadFailed();
    void QueueResult(const char* resource, const ResumeBaseDialog::Result& result, std::optional<int> resumePrice);
    static std::int64_t CoinsOf(const PersistentNotification& prize) {
        return prize.ClaimableReward ? +prize.ClaimableReward->Coins : 0;
    }

    bool isLoaded = false, hasLastMatchResult = false, lastMatchWon = false;
    int lastGameIndex = 0; // points or wins before the last match

    Container* scene = nullptr;
    MainServerConnection* connection = nullptr;
    Entrances* entrances = nullptr;
    Ref<DialogManager> dialogManager;
    Ref<StartSequence> queue;
    Ref<MenuMusicManager> music;

private:
    void Close();
    void ShowTutorial();
    void QueueClaim();

    Ref<CanvasGroup> loadingPanel, content;
    Ref<Button> closeButton, infoButton;
    Ref<TrophyRenderUI> trophyRenderUI;
    Ref<Text> trophyNameText;

    const char* tutorialKey;
    PersistentNotificationType prizeType;
    PersistentNotificationsManager* notifications = nullptr;
    TutorialState* lessons = nullptr;
    Ref<KeyInputHandler> keys;
    int loadNumber = 0;
    std::shared_ptr<OpenChange> unansweredResume; // until the run's record tells what has become of it
    bool resumeOfferShown = false, isClaimQueued = false;
};

}
