#pragma once
#include "engine/motion/Tween.h"
#include "game/features/clubs/clash/ContributionViews.h"
#include "game/features/clubs/members/ClubBasicRepView.h"
#include "game/net/EventBroadcastSubscriber.h"

namespace kivo {

class DateTimeTimer_Above1dayDH_Under1dayHMS;
class FakeUserRep;
class IFrameRateControl;
class KivoFillableImage;

// A running battle as a tug of war, the player's own club on the left. The bar reaches an end when a club leads by so
// much that it dominates.
class ClubClashDialogBattlePhaseView : public KivoBehaviour {
public:
    // How far the left club's colour reaches, from 0 to 1. A lead short of domination leaves the margin to both.
    static float BarFill(std::int64_t lead, int knockoutLead, float margin, float hitOffset);

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Update() override;
    void OnDisable() override { StopListening(); }

    void Show(const ClashWire::ClubClashStateOfClub_FullInfo& info);
    void Hide();
    // The player's own game, whose points the server has counted already: from the score before it to the one after.
    void Replay(const ClashWire::ClashBattleContributionEvt& own, const Shared<DataMainServer::UserRep>& user);
    void HandleNewLogEvt(const ClashWire::NewClashBattleLogAppearedEvt& event);
    void OpenOpponent();

private:
    // One club's half of the view.
    struct Side {
        Ref<ClubBasicRepView> club;
        Ref<Text> score, lead, knockoutPoints;
        Ref<SceneObject> winning, dominating;
        Ref<Image> hex;
        Ref<ClubClashScoreContributionAnim> anim;
        Color color;
        void Describe(Fields& f);
    };

    int KnockoutPoints() const;
    void Listen();
    void StopListening();
    Routine InventContributions();
    void FlyPoints(bool fromLeft, const Shared<DataMainServer::UserRep>& contributor, int leftAfter, int rightAfter);
    void StopAnimations();
    void DisplayScoreAndRelatedUI(int leftPoints, int rightPoints, bool animate);
    void ShowTexts(int leftPoints, int rightPoints);

    Container* container = nullptr;
    ClubInfoRepresentation* _clubInfoRepresentation = nullptr;
    ClubClashGeneralFeatureInfoRepStorage* _clubClashRepStorage = nullptr;
    EventBroadcastSubscriber* _eventBroadcastSubscriber = nullptr;
    IFrameRateControl* _frameRateControl = nullptr;

    Side left, right;
    Ref<FadeInOut> _fadeInOut, _recentLogFade;
    Ref<DateTimeTimer_Above1dayDH_Under1dayHMS> _endBattleTimer;
    Ref<SceneObject> _availableWhenDraw;
    Ref<KivoFillableImage> _scoreBar;
    Ref<RectTransform> _knot; // where the two colours meet
    Ref<ClashBattleContributionLogsPool> _battleLogsView;
    Ref<ClubClashBattleContributionLogView> _recentLogView;
    Curve _hitOffsetAnimLeftEarned;
    bool _allowSubscribingForLogEvts = true;

    BroadcastSubscription _subscription;
    RoutineHandle inventing;
    DelayedCall bannerEnd;
    Shared<ClashWire::ClashBattleState> _currentClashBattleState;
    std::string _opponentClubId;
    bool _leftClubIsClub1 = true;
    int _lastSetPointsLeft = 0, _lastSetPointsRight = 0;
    float _hitOffset = 0;
    Tween counting, hit;
};

}
