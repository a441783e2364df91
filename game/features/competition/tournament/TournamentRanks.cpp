/*
 * Draws the tabs of the ranks and the panel of the selected one, and lets the player enter that
 * rank or play in it. Show stores the week, the rank and the standing that the other methods read,
 * so it has to come before any click. A click on the enter button goes through the checks of
 * OnEnterClick to Enter, which sends the request and reports the outcome by event; the owner then
 * calls Show with new data. The pointing hand is driven apart from this: PointAt sets a target,
 * and Update starts or stops the hand.
 */
#include "game/features/competition/tournament/TournamentRanks.h"

#include "game/features/lobby/RoomMiniatureLoader.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/notifications/LocalPushNotificationScheduler.h"
#include "game/tutorial/engine/TutorialState.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/guidance/TutorialHandController.h"
#include "game/ui/layout/RectTransformUtils.h"
#include "game/ui/text/Countdowns.h"
#include "protocol/clients/RankedTournamentService.h"

namespace kivo {

KIVO_COMPONENT(TournamentRankButton)
KIVO_COMPONENT(TournamentRankPanel)

void TournamentRankButton::Describe(Fields& f) {
    f("rankNo", RankNo)("button", button).Required()("boardImage", boardImage).Required();
    f("normalBackground", normalBackground).Required()("selectedBackground", selectedBackground).Required();
    f("finishedMarker", finishedMarker).Required()("enteredMarker", enteredMarker).Required();
}

void TournamentRankButton::Awake() {
    button->OnClick(this, [this] { OnSelect.Raise(RankNo); });
}

void TournamentRankButton::SetSelfRankInfo(const GetSelfRankDataRes& standing, const std::string& boardId) {
    // Ranks are completed in order, so one number is enough: with 2 completed, tabs 1 and 2 are
    // finished.
    const bool finished = standing.CompletedRankNo >= RankNo;
    finishedMarker->SetActive(finished);
    enteredMarker->SetActive(standing.IsActiveInRank && standing.ActiveRankNo == RankNo);
    boardImage->SetSprite(scene->Get<RoomMiniatureLoader>()->Get(boardId, finished));
}

void TournamentRankButton::SetSelected(bool selected) {
    normalBackground->SetActive(!selected);
    selectedBackground->SetActive(selected);
}

void TournamentRankPanel::Describe(Fields& f) {
    f("entryFeeText", entryFeeText).Required()("betText", betText).Required()("rewardText", rewardText).Required();
    f("enterButton", enterButton).Required()("playButton", playButton).Required();
    f("enterGroup", enterGroup).Required()("playAndRewardGroup", playAndRewardGroup).Required();
    f("leftArrow", leftArrow).Required()("rightArrow", rightArrow).Required();
    f("rankPointImages", rankPointImages).Required()("rankTabs", rankTabs).Required();
}

void TournamentRankPanel::Inject(Container& c) {
    scene = &c;
    c(tutorialHand, dialogManager);
}

void TournamentRankPanel::Awake() {
    enterButton->OnClick(this, &TournamentRankPanel::OnEnterClick);
    // The rank is read at the click, so the button follows whatever Show set last.
    playButton->OnClick(this, [this] { PlayIn(*scene, rank, "TournamentPanel_NotEnoughCoinsToPlay"); });
}

void TournamentRankPanel::Show(const Shared<GetTournamentInfoRes>& newWeek,
                               const Shared<RoomInfoTournamentRank>& newRank,
                               const Shared<GetSelfRankDataRes>& newStanding) {
    week = newWeek;
    rank = newRank;
    standing = newStanding;
    entryFeeText->SetText(CoinFormats::Short(+rank->EntryCoins));
    betText->SetText(CoinFormats::Short(+rank->BetCoins));
    rewardText->SetText(CoinFormats::Short(+rank->RewardCoins));

    const int completed = standing->CompletedRankNo;
    // With 2 completed, ranks 1 and 2 are completed, 3 is next, and 4 and 5 are neither.
    const bool isCompleted = completed >= rank->RankNo, isNext = rank->RankNo == completed + 1;
    // A completed rank can't be played, even if the standing still names it as active.
    const bool isPlayed = !isCompleted && standing->IsActiveInRank && standing->ActiveRankNo == rank->RankNo;
    const bool canEnter = isNext && !standing->IsActiveInRank;
    // The flag keeps the button off during a request, also when Show runs again for another tab.
    enterButton->SetInteractable(canEnter && !isEntering);
    enterGroup->alpha = canEnter ? 1 : 0.5f;
    playButton->SetInteractable(isPlayed);
    playAndRewardGroup->alpha = isPlayed ? 1 : 0.5f;
    leftArrow->SetActive(isPlayed || isCompleted);
    rightArrow->SetActive(isCompleted);

    // Away from the next rank, the hand points at that rank's tab. The list starts at 0, so index
    // completed belongs to rank completed + 1, provided the tabs are in rank order. With all ranks
    // completed the index is past the end, the other branch runs, and nothing is pointed at.
    if (!isNext && completed >= 0 && completed < std::ssize(rankTabs))
        PointAt(rankTabs[completed]);
    else
        PointAt(isPlayed ? &playButton->GetRect() : canEnter ? &enterButton->GetRect() : nullptr);
    ShowPoints();
}

void TournamentRankPanel::ShowPoints() {
    constexpr float SHOWN_ALPHA = 1, HIDDEN_ALPHA = 0.2f;
    const int completed = standing->CompletedRankNo;
    // A completed rank has all its points lit, the next one those won so far, and later ones none.
    const int lit = completed >= rank->RankNo ? +rank->RequiredPoints
        : completed + 1 == rank->RankNo       ? +standing->ActiveRankPoints
                                              : 0;
    // The sequence of the rank shown before has to end first, or it would go on lighting points in
    // this one.
    lighting.Kill();
    // Points light up one after another: a delay of 0.35 and then 0.2 for each, so three points
    // are done at 0.95.
    lighting = Tween::Sequence().LinkTo(this).Interval(0.35f);
    for (int i = 0; i < std::ssize(rankPointImages); ++i) {
        const Ref<Image> point = rankPointImages[i];
        // The parent is the socket. A rank that needs fewer points than there are images hides the
        // spare sockets as well.
        point->Owner().Parent()->SetActive(i < rank->RequiredPoints);
        point->SetColor({1, 1, 1, HIDDEN_ALPHA});
        // A sequence that was cut short may have left the image squeezed, so the scale is reset
        // along with the colour.
        point->GetTransform().SetLocalScale(Vec3(1));
        if (i < lit)
            lighting.Append(Tween::ScaleY(&point->GetTransform(), 0.2f, 0.1f).Ease(Ease::OutSine))
                .Call(this,
                      [point] {
                          point->SetColor({1, 1, 1, SHOWN_ALPHA});
                      })
                .Append(Tween::ScaleY(&point->GetTransform(), 1, 0.1f).Ease(Ease::OutSine));
    }
}

void TournamentRankPanel::PointAt(const Ref<RectTransform>& target) {
    // Without this isPointing would stay true, and Update would leave the hand at its former
    // target. A null target means no hand at all.
    StopHand();
    handTarget = target;
}

// There is one hand: it keeps out of the way of lessons and dialogs.
void TournamentRankPanel::Update() {
    // Worked out anew each frame, so the hand comes back by itself when the last dialog closes.
    const bool mayPoint = handTarget && !isEntering && dialogManager->CreatedDialogCount() == 0 &&
        !scene->Get<TutorialState>()->HasSteps();
    if (!mayPoint)
        StopHand();
    else if (!std::exchange(isPointing, true))
        tutorialHand->PlayClick(RectTransformUtils::GetRectCenterScreenPosition(*handTarget), 1,
                                scene->Get<Camera>("UICamera"));
}

void TournamentRankPanel::StopHand() {
    // The flag tells whether this panel started the hand. If it didn't, the hand is left alone, as
    // something else may be using it.
    if (std::exchange(isPointing, false) && tutorialHand)
        tutorialHand->Stop();
}

void TournamentRankPanel::OnEnterClick() {
    // With 2 completed, rank 3 passes and rank 4 brings the notice. Rank 1 passes whatever the
    // standing. This comes before the coins, so nobody is sent to the store for a rank that is out
    // of turn.
    if (rank->RankNo != 1 && rank->RankNo != standing->CompletedRankNo + 1)
        return Banners::DisplayNotification(LocText::NOTIFICATION_TOURNAMENTRANKWARNING());
    if (!HasCoinsOrOpenStore(*scene, rank->EntryCoins, "TournamentPanel_NotEnoughCoinsToEnter"))
        return;
    // Exactly nine hours still enters at once. With 8.5 hours, or a negative number after the
    // reset, the player has to confirm first.
    if ((UtcMoment(week->ResetTimeUTCTicks) - DateTime::UtcNow()).TotalHours() >= LATE_ENTRY_HOURS)
        return Enter();
    dialogManager->CreateDialog<ConfirmationDialog>()->Set(
        LocText::CONFIRM_WARNING_TITLE(),
        Translator::T(LocKey::CONFIRM_ENTER_ALMOST_FINISHED_TOURNAMENT, LATE_ENTRY_HOURS),
        Callback<>(this, &TournamentRankPanel::Enter), LocText::ENTER_LABEL(), {}, LocText::CANCEL_BUTTON());
}

void TournamentRankPanel::Enter() {
    namespace Ranked = DataMainServer::RankedTournament;
    // Both the click and the confirmation dialog lead here, so a second call during a request is
    // stopped at this point and not just by the button.
    if (std::exchange(isEntering, true))
        return;
    // Begun before the request; the answer then leads to either Paid or Refused on the same
    // object.
    fee.Offer(*scene, enterButton);
    Ranked::StartRankReq request;
    request.RankNo = rank->RankNo;
    scene->Get<MainServerConnection>()
        ->RankedTournamentService->StartRank(request)
        .SetTarget(this)
        .OnComplete([this, entered = rank](const Ranked::StartRankRes&) {
            // Uses the rank captured with the request, because Show may have put another one into
            // the member since.
            Analytics::Event(AnalyticsEvents::TournamentEnter,
                             {{"RankNo", +entered->RankNo},
                              {"RoomId", entered->RoomId},
                              {"CurrentCoinAmount", +scene->Get<UserRepStorage>()->UserRepData()->Coins}});
            fee.Paid(entered->EntryCoins, {this, [this, entered] {
                                               // Cleared here and not as soon as the answer
                                               // arrives, so the button and the hand stay off until
                                               // Paid calls back. The event comes last: its
                                               // listener loads anew, and the next Show must find
                                               // the flag down and sets a new target.
                                               isEntering = false;
                                               handTarget = nullptr;
                                               OnRankEnter.Raise(entered->RankNo);
                                           }});
            RemindBeforeReset();
        })
        .OnFailed([this] {
            // Lowered before the event, so that a Show which follows from it can enable the
            // button.
            isEntering = false;
            fee.Refused();
            PointAt(nullptr); // the button works again once the rank is shown anew
            OnEnterFailed.Raise();
        });
}

void TournamentRankPanel::RemindBeforeReset() const {
    const DateTime moment = UtcMoment(week->ResetTimeUTCTicks).AddHours(-REMINDER_HOURS);
    // Whoever enters in the last six hours gets no reminder, as its moment has passed.
    if (moment <= DateTime::UtcNow())
        return;
    auto* reminders = scene->Get<LocalPushNotificationScheduler>();
    // Clearing first leaves a single reminder, however many ranks are entered in a week.
    reminders->ClearNotification(PushNotificationIds::UNCOMPLETE_TOURNAMENT_RANK);
    reminders->ScheduleNotification(PushNotificationIds::UNCOMPLETE_TOURNAMENT_RANK,
                                    Translator::Plain(LocKey::PUSHNOTIFICATION_UNCOMPLETE_TOURNAMENT_RANK_TITLE) + " 🎲",
                                    Translator::Plain(LocKey::PUSHNOTIFICATION_UNCOMPLETE_TOURNAMENT_RANK_BODY),
                                    LocalPushNotificationScheduler::DefaultChannelId, moment);
}

}
