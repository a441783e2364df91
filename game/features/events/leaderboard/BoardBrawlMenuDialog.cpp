/*
 * Shows the leaderboard event to the player: a menu button with a countdown, a dialog for the
 * qualification and later the room's ranking, and a dialog that claims the final prize. The views
 * ask LeaderboardGameEventManager for the stage and read room and prizes from
 * LeaderboardEventInfoRepresentation, which the menu dialog also updates with the server's answer.
 * Button and menu dialog look again at every 30th frame, because stages end by the clock. The menu
 * dialog requests the room once, so the ranking is built once and stays as it is until the dialog
 * is opened anew.
 */
#include "game/features/events/leaderboard/BoardBrawlMenuDialog.h"
#include "game/features/leaderboards/LeaderboardUser.h"
#include "game/features/rewards/wheels/SpinTheWheelContainerDialog.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/net/MainServerConnection.h"
#include "game/player/portraits/invented/FakeUserRep.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/motion/FadeInOut.h"
#include "game/ui/motion/KivoFillableImage.h"
#include "game/ui/text/Countdowns.h"
#include "protocol/NetworkUtil.h"
#include "protocol/clients/LeaderboardGameEventService.h"

namespace kivo {

KIVO_COMPONENT(BoardBrawlLeaderboardsUserView)
KIVO_COMPONENT(LeaderBoardWithUserView)
KIVO_COMPONENT(BoardBrawlMenuDialog)
KIVO_COMPONENT(BoardBrawlRewardsNotificationDialog)
KIVO_COMPONENT(LeaderboardEventTimer)

namespace {

// The same on every device, so that everybody sees the same invented player.
int SeedOfUser(const std::string& userId) {
    // Unsigned, because the product may overflow: unsigned values wrap, while signed overflow
    // would be undefined. For "ab" the loop gives 97, then 97 * 31 + 98 = 3105.
    std::uint32_t seed = 0;
    for (const unsigned char letter : userId)
        seed = seed * 31 + letter;
    // Without the top bit the value fits a non-negative int.
    return static_cast<int>(seed & 0x7FFFFFFF);
}

}

void BoardBrawlLeaderboardsUserView::Describe(Fields& f) {
    f("player", player)("coinsText", coinsText)("coinsBadge", coinsBadge)("giftboxBadge", giftboxBadge)(
        "spinBadge", spinBadge)("ownBackground", ownBackground);
    f("topBackground", topBackground)("plainBackground", plainBackground)("fade", fade);
}

// Fills the row completely, hidden badges included, so it can be called for a fresh row as well as
// for the two edge copies. The rank in the line counts from 1.
void BoardBrawlLeaderboardsUserView::Set(const Line& line) {
    SetActive(true);
    DataMainServer::Leaderboards::LeaderboardItem standing;
    standing.Rank = line.rank;
    standing.Score = static_cast<double>(line.score);
    standing.User = line.user;
    player->SetPlayerInfo(standing, Color());
    coinsText->SetText(GameUtil::FormatChips(line.reward.CoinsReward));
    coinsBadge->SetActive(line.reward.CoinsReward > 0);
    giftboxBadge->SetActive(line.reward.GiftboxTier1TicketsReward > 0);
    spinBadge->SetActive(line.reward.BaseSpinTheWheelSpins > 0);
    // Exactly one of the three backgrounds is on, and being the player's own row comes before a
    // top place: the own row at rank 2 shows ownBackground, a stranger at rank 3 topBackground,
    // and one at rank 4 plainBackground.
    ownBackground->SetActive(line.isOwn);
    topBackground->SetActive(!line.isOwn && line.rank <= 3);
    plainBackground->SetActive(!line.isOwn && line.rank > 3);
}

// The row turns transparent instead of inactive, so it stays where it is and LateUpdate can still
// measure its position. Without blocking raycasts, it also lets touches through to what lies
// beneath.
void BoardBrawlLeaderboardsUserView::SetShown(bool shown) {
    fade->alpha = shown;
    fade->blocksRaycasts = shown;
}

void LeaderBoardWithUserView::Describe(Fields& f) {
    f("topCopy", topCopy).Required()("bottomCopy", bottomCopy).Required();
}

// Both copies get the same line and start hidden; LateUpdate then picks which of the three is
// seen. Until this is called, LateUpdate has no row to follow and does nothing.
void LeaderBoardWithUserView::Set(const Ref<BoardBrawlLeaderboardsUserView>& row,
                                  const BoardBrawlLeaderboardsUserView::Line& line) {
    ownRow = row;
    for (const auto& copy : {topCopy, bottomCopy}) {
        copy->Set(line);
        copy->SetShown(false);
    }
}

void LeaderBoardWithUserView::LateUpdate() {
    if (!ownRow)
        return;
    // Heights are taken as row centres in this object's local space, so they can be compared
    // whatever parent and scale each row has.
    const auto height = [this](const Ref<BoardBrawlLeaderboardsUserView>& row) {
        const RectTransform& rect = row->GetRect();
        return GetTransform().InverseTransformPoint(rect.TransformPoint(Vec3(rect.GetRect().Center(), 0))).y;
    };
    // With the copies at heights 300 and -300, an own row at 340 shows the top copy, at 0 itself,
    // and at -300 the bottom copy. The top is tested first, so both copies are never shown
    // together.
    const bool above = height(ownRow) >= height(topCopy), below = !above && height(ownRow) <= height(bottomCopy);
    topCopy->SetShown(above);
    bottomCopy->SetShown(below);
    ownRow->SetShown(!above && !below);
}

void BoardBrawlMenuDialog::Describe(Fields& f) {
    f("qualificationSection", qualificationSection)("activeSection", activeSection)("rowTemplate", rowTemplate);
    f("qualificationText", qualificationText)("timeText", timeText)("firstPrizeText", firstPrizeText)("winBar", winBar);
    f("loadingPanel", loadingPanel)("ownRow", ownRow);
}

void BoardBrawlMenuDialog::Inject(Container& c) {
    scene = &c;
    c(dialog, manager, state);
}

void BoardBrawlMenuDialog::Start() {
    // CurrentKind and RewardAt below read the event info without a check of their own, so this
    // must come first.
    if (!state->LeaderboardEventInfo)
        return dialog->CloseDialog();
    Analytics::Event("LeaderboardEventSeen", {{"EventId", manager->CurrentKind()}});
    constexpr int needed = LeaderboardGameEventManager::QUALIFICATION_REQUIRED_WINS;
    qualificationText->SetText(Format("{0}/{1}", manager->QualificationWins(), needed));
    firstPrizeText->SetText(GameUtil::FormatChips(state->RewardAt(0).CoinsReward));
    winBar->Set(0, 0);
    // The cast keeps the division from being done in integers: one win of two sets the bar to 0.5,
    // not to 0.
    winBar->Set(static_cast<float>(manager->QualificationWins()) / needed, 0.35f);
    RefreshStage();
}

void BoardBrawlMenuDialog::Update() {
    if (Time::Frame() % 30 != 0)
        return;
    // The exchange is reached only when a prize was found, so the flag stays false until then, and
    // the rewards dialog is created once although this test is repeated.
    if (const auto prize = manager->GetUnclaimedRewardsPersistentNotifcation();
        prize && !std::exchange(rewardsHandled, true)) {
        const Ref<IDialog> rewards =
            scene->Get<DialogManager>()->CreateDialog(BoardBrawlRewardsNotificationDialog::ResourceFor(*prize));
        rewards->GetComponent<BoardBrawlRewardsNotificationDialog>()->Set(prize);
        // The menu stays open behind the rewards and closes only after they have faded out.
        rewards->OnFadeOutComplete.Subscribe(this, [this] { dialog->CloseDialog(); });
    }
    RefreshStage();
}

void BoardBrawlMenuDialog::RefreshStage() {
    // Once neither stage runs, the dialog keeps what it last showed. Both tests also make sure
    // that the event info exists, which the times below need.
    if (!manager->IsQualificationStageNow() && !manager->IsActiveStageNow())
        return;
    // A player who already has a room sees the ranking even while others still qualify, and the
    // clock then counts to the event's end. After the qualification, a player without a room gets
    // the active section too, but no room is loaded for him.
    const bool qualifying = manager->IsQualificationStageNow() && !state->IsInAnyRoom();
    qualificationSection->SetActive(qualifying);
    activeSection->SetActive(!qualifying);
    timeText->SetText(
        TimeLeftText::DaysOrClock(qualifying ? manager->TimeUntilQualificationEnd() : manager->TimeUntilActiveEnd()));
    if (state->IsInAnyRoom() && !std::exchange(roomRequested, true))
        LoadRoom();
}

void BoardBrawlMenuDialog::LoadRoom() {
    namespace records = DataMainServer::LeaderboardEvent;
    loadingPanel->FadeIn(0.35f);
    scene->Get<MainServerConnection>()
        ->LeaderboardGameEventService->GetSelfLeaderboardEventRoomInfo(records::GetSelfLeaderboardEventRoomInfoReq())
        .SetTarget(this)
        .OnComplete([this](const records::GetSelfLeaderboardEventRoomInfoRes& answer) {
            // The state must be replaced before FillRanking, which reads the room from there. An
            // answer without a room leaves the earlier one in place.
            if (answer.SelfRoomInfo)
                state->SetRoomInfo(answer.SelfRoomInfo);
            FillRanking();
        })
        .OnFailed([this] {
            Log::Warning("Get self board brawl info failed");
            FillRanking(); // as it was last known
        });
}

// Builds a row for each participant in the list's order: index 0 is place 1 and takes RewardAt(0).
void BoardBrawlMenuDialog::FillRanking() {
    loadingPanel->FadeOut(0.15f);
    if (!state->LeaderboardEventRoomInfo)
        return;
    const auto& players = state->LeaderboardEventRoomInfo->ParticipantsSortedByPoints;
    const int ownRank = state->CurrentRankInRoom();
    for (int i = 0; i < std::ssize(players); ++i) {
        Shared<DataMainServer::UserRep> user = players[i]->UserRep;
        // A player without a name gets an invented one. The seed comes from his id if there is
        // one, so he looks the same at the next opening; otherwise his index in the list has to
        // do.
        if (!user || user->Name.empty())
            user = scene->Get<FakeUserRep>()->CreateFakeRandomly(user ? SeedOfUser(user->UserId) : i);
        const BoardBrawlLeaderboardsUserView::Line line{i + 1, players[i]->Score, user, state->RewardAt(i),
                                                        i + 1 == ownRank};
        const auto row = scene->Instantiate(rowTemplate, rowTemplate->GetTransform().Parent())
                             ->GetComponent<BoardBrawlLeaderboardsUserView>();
        row->Set(line);
        // The edge copies follow the row just created, so they need both the row and its line.
        if (line.isOwn)
            ownRow->Set(row, line);
    }
}

const char* BoardBrawlRewardsNotificationDialog::ResourceFor(const PersistentNotification& notification) {
    return notification.Type == PersistentNotificationType::PeaceAndRollReward ? "UI/PeaceAndRollRewardsDialog"
                                                                               : "UI/BoardBrawlRewardsDialog";
}

void BoardBrawlRewardsNotificationDialog::Describe(Fields& f) {
    NotificationClaimDialog::Describe(f);
    f("rankText", rankText)("coinsText", coinsText)("giftboxText", giftboxText)("spinsText", spinsText);
    f("coinsPart", coinsPart)("giftboxPart", giftboxPart)("spinsPart", spinsPart);
}

void BoardBrawlRewardsNotificationDialog::Set(const Shared<PersistentNotification>& notification) {
    using DataMainServer::PersistentNotifications::NotificationLeaderboardEventFinishedRank;
    if (notification->Type != PersistentNotificationType::BoardBrawlReward &&
        notification->Type != PersistentNotificationType::PeaceAndRollReward)
        Log::Error("BoardBrawlRewardsNotificationDialog wrong notification type: " +
                   EnumName<PersistentNotificationType>(notification->Type));
    if (const auto result =
            NetworkUtil::TryDeserializeThrift<NotificationLeaderboardEventFinishedRank>(notification->Data)) {
        // The record counts ranks from 0, so 0 is shown as "#1". The cast comes first, so the
        // addition is done in 64 bits.
        const std::int64_t rank = std::int64_t(result->Rank) + 1;
        rankText->SetText("#" + std::to_string(rank));
        Analytics::Event("LeaderboardEventRewardsCollected", {{"RankInRoom", rank}, {"PointsInRoom", result->Score}});
    }
    // Also reached when the data could not be read; the rank text is then left untouched.
    Show(notification);
}

void BoardBrawlRewardsNotificationDialog::ShowPrize(const Prize& prize) {
    const auto show = [](const Ref<SceneObject>& part, const Ref<Text>& text, std::int64_t amount) {
        part->SetActive(amount > 0);
        text->SetText(GameUtil::FormatChips(amount));
    };
    show(coinsPart, coinsText, prize.Coins);
    show(giftboxPart, giftboxText, prize.GiftboxTier1Tickets);
    show(spinsPart, spinsText, prize.BaseSpinTheWheelTickets);
}

float BoardBrawlRewardsNotificationDialog::FlyPrize(const Prize& granted) {
    // The wheel is queued rather than opened here. The lambda holds the dialog manager and not
    // this dialog, so it does not depend on how long this dialog lives.
    if (granted.BaseSpinTheWheelTickets > 0)
        container->Get<StartSequence>()->AddDialog([dialogs = container->Get<DialogManager>()] {
            return SpinTheWheelContainerDialog::Open(*dialogs)->ShowBasicNonHourlyWheel();
        });
    FlyCoins(granted.Coins, *claimButton);
    // Only coins fly: a prize of spins or giftboxes alone gives 0.
    return granted.Coins > 0 ? 1.5f : 0;
}

void LeaderboardEventTimer::Describe(Fields& f) {
    f("gameEvent", gameEvent)("rankText", rankText).Required()("rankBadge", rankBadge).Required();
}

void LeaderboardEventTimer::Inject(Container& c) {
    c(dialogManager, manager, state);
}

void LeaderboardEventTimer::Start() {
    GetComponent<Button>()->OnClick(this, [this] {
        dialogManager->CreateDialog<DialogFadeTo>(manager->DialogOf(gameEvent))->SetFadeOutTransform(&GetRect());
    });
    // A new event or room shows on the button at once, without waiting for the next 30th frame.
    state->OnInfoChanged.Subscribe(this, &LeaderboardEventTimer::Refresh);
    Refresh();
}

void LeaderboardEventTimer::Update() {
    if (Time::Frame() % 30 == 0)
        Refresh();
}

void LeaderboardEventTimer::Refresh() {
    // The order matters: CurrentKind reads the event info, which the first test proves to be
    // there. Comparing the kind hides a button whose own event is not the one running.
    SetActive(manager->ShouldPlayerSeeEventAsActive() && manager->CurrentKind() == gameEvent);
    if (!Owner().IsActiveSelf())
        return;
    // Reached only while the button is active, so the info cannot be none here.
    const auto& info = *state->LeaderboardEventInfo;
    GetComponent<DateTimeTimer>()->SetTimestampUTC(state->IsInAnyRoom() ? info.EventEndTimeTicks
                                                                        : info.QualificationEndTimeTicks);
    rankBadge->SetActive(state->IsInAnyRoom());
    rankText->SetText(std::to_string(state->CurrentRankInRoom()));
}

}
