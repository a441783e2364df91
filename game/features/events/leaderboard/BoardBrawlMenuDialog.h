#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/features/events/leaderboard/LeaderboardGameEventManager.h"
#include "game/features/giftboxes/claims/NotificationDialogs.h"
#include "game/services/calendar/IGameEventOfferDialog.h"
#include "game/ui/dialogs/IDialog.h"
#include "game/ui/earning/RewardFlights.h"

namespace kivo {

class FadeInOut;
class KivoFillableImage;
class LeaderboardUser;

// One player of the room: place, points, and what that place would win.
class BoardBrawlLeaderboardsUserView : public KivoBehaviour {
public:
    struct Line {
        int rank;
        std::int64_t score;
        Shared<DataMainServer::UserRep> user;
        DataMainServer::LeaderboardEvent::RewardStep reward;
        bool isOwn;
    };
    void Describe(Fields& f) override;
    void Set(const Line& line);
    void SetShown(bool shown);

private:
    Ref<LeaderboardUser> player;
    Ref<Text> coinsText;
    Ref<SceneObject> coinsBadge, giftboxBadge, spinBadge, ownBackground, topBackground, plainBackground;
    Ref<CanvasGroup> fade;
};

// The player's own row stays at the list's edge when it has scrolled out of sight.
class LeaderBoardWithUserView : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void LateUpdate() override;
    void Set(const Ref<BoardBrawlLeaderboardsUserView>& row, const BoardBrawlLeaderboardsUserView::Line& line);

private:
    Ref<BoardBrawlLeaderboardsUserView> ownRow, topCopy, bottomCopy;
};

// How far the qualification has come, and then the room's ranking.
class BoardBrawlMenuDialog : public KivoBehaviour, public IGameEventOfferDialog {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;

private:
    void RefreshStage();
    void LoadRoom();
    void FillRanking();

    Container* scene = nullptr;
    Ref<IDialog> dialog;
    LeaderboardGameEventManager* manager = nullptr;
    LeaderboardEventInfoRepresentation* state = nullptr;

    Ref<SceneObject> qualificationSection, activeSection, rowTemplate;
    Ref<Text> qualificationText, timeText, firstPrizeText;
    Ref<KivoFillableImage> winBar;
    Ref<FadeInOut> loadingPanel;
    Ref<LeaderBoardWithUserView> ownRow;
    bool roomRequested = false, rewardsHandled = false;
};

// The place that the player has reached, and its prize.
class BoardBrawlRewardsNotificationDialog : public NotificationClaimDialog {
public:
    static const char* ResourceFor(const PersistentNotification& notification);

    void Describe(Fields& f) override;
    void Set(const Shared<PersistentNotification>& notification);

private:
    void ShowPrize(const Prize& prize) override;
    float FlyPrize(const Prize& granted) override;

    Ref<Text> rankText, coinsText, giftboxText, spinsText; // each amount on an object that is hidden with it
    Ref<SceneObject> coinsPart, giftboxPart, spinsPart;
};

// The event's button in the menu while the player can take part: counts down to the end of the qualification, then to
// that of the event.
class LeaderboardEventTimer : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;
    GameEventId Kind() const { return gameEvent; }

private:
    void Refresh();

    Ref<DialogManager> dialogManager;
    LeaderboardGameEventManager* manager = nullptr;
    LeaderboardEventInfoRepresentation* state = nullptr;
    GameEventId gameEvent{};
    Ref<Text> rankText;
    Ref<SceneObject> rankBadge;
};

}
