/*
 * Shows a collection event in a dialog with its reward tiers, on the menu's button and on a button
 * that starts a game. The dialog and the menu button pick their UniversalEventManager by the id in
 * gameEvent, draw its cached state if there is one, and draw again whenever a new state arrives. A
 * claim runs from a tier's button through Claim to the server and ends in Celebrate. Apart from
 * that, CheckEvent polls whether the event is running, because it can begin or end while the
 * dialog is open.
 */
#include "game/features/events/collect/CollectEventDialog.h"
#include "game/features/matchmaking/MatchMakingDialog.h"
#include "game/features/matchmaking/Stakes.h"
#include "game/features/rewards/wheels/SpinTheWheelContainerDialog.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/Translator.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/rooms/RoomInfosRepresentation.h"
#include "game/ui/Entrances.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/guidance/TutorialHandController.h"
#include "game/ui/motion/FadeInOut.h"
#include "game/ui/rewards/RewardViewBase.h"
#include "game/ui/widgets/IntSlider.h"

namespace kivo {

KIVO_COMPONENT(EventClaimPanel)
KIVO_COMPONENT(CollectEventDialog)
KIVO_COMPONENT(CollectEventPlayButton)
KIVO_COMPONENT(CollectionEventMenuButton)
KIVO_COMPONENT(EnableIfCollectionRewardsCollectable)

void EventClaimPanel::Describe(Fields& f) {
    f("claimButton", ClaimButton)
        .Required()("reward", Reward)
        .Required()("unlockRequirementText", unlockRequirementText);
    f("lockedObject", lockedObject).Required()("claimedObject", claimedObject).Required();
}

void EventClaimPanel::Set(const UniversalEventTier& tier) {
    DataMainServer::ClaimableReward::Reward reward;
    // Coins and trophy are filled in only if the tier has them, so the reward view doesn't get
    // empty ones.
    if (tier.ContainsCoins())
        reward.CoinReward.Edit().CoinAmount = tier.CoinsEarned;
    if (tier.ContainsTrophy())
        reward.Trophy = tier.TrophyId;
    reward.GiftboxTier1TicketsReward = tier.GiftboxTier1Tickets;
    reward.BaseSpinTheWheelSpinTickets = tier.HasWheelSpin;
    Reward->Set(reward);
    unlockRequirementText->SetText(std::to_string(tier.Threshold));
    // Counts as locked until Draw knows the totals, so no claim button appears too early.
    Show(true, false);
}

void EventClaimPanel::Show(bool locked, bool claimed) {
    // Exactly one of the three objects is active, and claimed outranks locked.
    lockedObject->SetActive(locked && !claimed);
    claimedObject->SetActive(claimed);
    ClaimButton->SetActive(!locked && !claimed);
}

void CollectEventDialog::Describe(Fields& f) {
    // What isn't required may be missing from an event's dialog. Two pairs belong together,
    // though: dailyLimitHintButton relies on collectedTodayCountText, and rewardSlider on
    // playButton.
    f("gameEvent", gameEvent)("loadingPanel", loadingPanel).Required()("panelTemplate", panelTemplate).Required();
    f("collectedTotalCountText", collectedTotalCountText)("collectedTotalBar", collectedTotalBar);
    f("collectedTodayCountText", collectedTodayCountText)("collectedTodayBar", collectedTodayBar);
    f("dailyLimitNormalColor", dailyLimitNormalColor)("dailyLimitReachedColor", dailyLimitReachedColor);
    f("dailyLimitHintButton", dailyLimitHintButton)("rewardSlider", rewardSlider);
    f("eventDisabledSection", eventDisabledSection)("eventOverSection", eventOverSection);
    f("eventTimer", eventTimer)("playButton", playButton);
}

void CollectEventDialog::Inject(Container& c) {
    scene = &c;
    // The id must be filled in before injection, as it decides which manager is fetched.
    c(dialog, hand).WithId(eventManager, gameEvent);
    flights.Inject(c);
}

void CollectEventDialog::Awake() {
    // Panels are added in tier order, so an index into claimPanels is also the stage that the
    // manager expects.
    for (int stage = 0; stage < eventManager->GetTotalTiers(); ++stage) {
        const auto panel =
            scene->Instantiate(panelTemplate, panelTemplate->GetTransform().Parent())->GetComponent<EventClaimPanel>();
        panel->SetActive(true);
        panel->ClaimButton->OnClick(this, [this, stage] { Claim(stage); });
        claimPanels.push_back(panel);
    }
    if (dailyLimitHintButton)
        dailyLimitHintButton->OnClick(this, [this] { dailyLimitHintButton->SetActive(false); });
}

void CollectEventDialog::Start() {
    // Has to come before Draw, because Set puts each panel back to locked.
    for (int stage = 0; stage < std::ssize(claimPanels); ++stage)
        claimPanels[stage]->Set(eventManager->GetTier(stage));
    // A cached state is shown right away, and the loading panel covers the dialog only if there is
    // none. Fresh progress is requested in both cases.
    if (eventManager->CachedState)
        Draw(*eventManager->CachedState);
    else
        loadingPanel->FadeIn(0);
    // Subscribed before the request goes out, so its answer can't be missed. If the request fails
    // the dialog closes, even when a cached state was on show.
    eventManager->OnStateReceived.Subscribe(this, &CollectEventDialog::Draw);
    eventManager->ReceiveEventProgressRequest({this, [this] { loadingPanel->FadeOut(0.25f); }},
                                              {this, [this] { dialog->CloseDialog(); }});
    // Sets the sections at once instead of waiting for the next poll in Update.
    CheckEvent();
}

void CollectEventDialog::Update() {
    if (Time::Frame() % 30 == 0)
        CheckEvent();
}

void CollectEventDialog::OnDestroy() {
    // The dialog may go while a claim is still under way; this ends the hold on the coins that
    // Claim began.
    flights.Release();
    StopPointing();
}

void CollectEventDialog::StopPointing() {
    // Stops the hand only if this dialog started it.
    if (std::exchange(isPointing, false) && hand)
        hand->Stop();
}

// The eggs' dialog opens before their event begins, and points at its button when it has.
void CollectEventDialog::CheckEvent() {
    const bool active = eventManager->IsEventActive();
    // There are three cases: a running event shows the timer, an upcoming one the disabled
    // section, and anything else the section for an event that is over.
    const bool isOver = !active && !eventManager->IsEventUpcoming();
    if (eventDisabledSection)
        eventDisabledSection->SetActive(!active && !isOver);
    if (eventOverSection)
        eventOverSection->SetActive(isOver);
    if (eventTimer)
        eventTimer->SetActive(active);
    // Stored before ShowPlayButton, which reads it. The old value shows whether the event has just
    // begun or just ended.
    const bool wasActive = std::exchange(eventActive, active);
    ShowPlayButton();
    if (wasActive && !active) // the server has paid what was left
        eventManager->ReceiveEventProgressRequest();
    // Goes on only at the change to active, so the hand is started once and not at every poll.
    if (wasActive || !active || !rewardSlider)
        return;
    RunAfter(0.5f, [this] {
        // Checked after the delay, since the button may have been hidden in the meantime.
        if (!playButton->Owner().IsActiveSelf())
            return;
        isPointing = true;
        hand->PlayClick(RewardFlights::PointOf(*playButton) - Vec2(0, 40), 0.5f, dialog->DialogCamera().Get());
    });
}

// Only while a game can bring something.
void CollectEventDialog::ShowPlayButton() {
    const auto& state = eventManager->CachedState;
    // Without a state the event counts as incomplete, so the button can show before the first
    // answer.
    const bool isComplete = state && state->TotalCollectedItems >= eventManager->TotalLimit();
    if (playButton)
        playButton->SetActive(eventActive && !isComplete);
    // The hand points at this button, so it must go when the button does.
    if (!eventActive || isComplete)
        StopPointing();
}

void CollectEventDialog::Draw(const EventUserState& state) {
    const int total = state.TotalCollectedItems, today = state.DailyCollectedItems;
    const auto count = [](const Ref<Text>& text, const Ref<Slider>& bar, int have, int limit) {
        if (text)
            text->SetText(Format("{0}/{1}", have, limit));
        // The cast comes before the division, which would otherwise drop the fraction: 30 of 120
        // gives 0.25. The limit must be above 0.
        if (bar)
            bar->SetValue(static_cast<float>(have) / limit);
    };
    count(collectedTotalCountText, collectedTotalBar, total, eventManager->TotalLimit());
    count(collectedTodayCountText, collectedTodayBar, today, eventManager->DailyLimit());
    // Reaching a threshold is enough: with 30 items the tier at 30 is open and the one at 60 still
    // locked.
    for (int stage = 0; stage < std::ssize(claimPanels); ++stage)
        claimPanels[stage]->Show(total < eventManager->GetTier(stage).Threshold, eventManager->IsClaimed(stage));
    ShowPlayButton();
    // Each item and each claimed reward moves the slider on by one: 12 items and 2 claims give
    // stage 14.
    if (rewardSlider)
        rewardSlider->SetStage(total + static_cast<int>(state.ClaimedRewardStages.size()));
    if (!dailyLimitHintButton)
        return;
    const bool dayIsDone = today >= eventManager->DailyLimit();
    collectedTodayCountText->SetColor(dayIsDone ? dailyLimitReachedColor : dailyLimitNormalColor);
    // The exchange stands last, so the hint is used up only when it is really shown, and then not
    // again in this dialog. Once the total is reached there is no next day to wait for, and it
    // stays away.
    if (dayIsDone && total < eventManager->TotalLimit() && !std::exchange(dailyLimitReachedShown, true))
        dailyLimitHintButton->SetActive(true);
}

void CollectEventDialog::Claim(int stage) {
    // One claim at a time, for all tiers together.
    if (std::exchange(claiming, true))
        return;
    loadingPanel->FadeIn(0.25f);
    flights.HoldCoins();
    // Runs after success and failure alike. If it were left out of either, the flag would stay up
    // and block every later claim.
    const auto end = [this] {
        claiming = false;
        flights.Release();
        loadingPanel->FadeOut(0.25f);
    };
    const auto claimed = [this, stage, end](const UniversalEventTier& tier) {
        // Comes before the release, so the coins start to fly while the hold is still on.
        Celebrate(stage, tier);
        end();
    };
    eventManager->ClaimRequest(stage, {this, claimed}, {this, end});
}

void CollectEventDialog::Celebrate(int stage, const UniversalEventTier& tier) {
    // A tier with both coins and a trophy animates the coins only. A wheel spin is handled apart
    // and opens its wheel in addition to either.
    if (tier.ContainsCoins())
        flights.FlyCoins(RewardFlights::PointOf(*claimPanels[stage]->ClaimButton), {.count = tier.CoinsEarned});
    else if (tier.ContainsTrophy())
        claimPanels[stage]->Reward->AnimateEarningOfReward({});
    if (tier.ContainsWheelSpin())
        SpinTheWheelContainerDialog::Open(*scene->Get<DialogManager>())->ShowBasicNonHourlyWheel();
}

void CollectEventPlayButton::Describe(Fields& f) {
    f("customMatchName", customMatchName)("betText", betText).Required();
}

void CollectEventPlayButton::Start() {
    constexpr int gamesToBear = 5;
    const auto* rooms = scene->Get<RoomInfosRepresentation>();
    const auto* user = scene->Get<UserRepStorage>();
    Shared<RoomInfoBet> chosen;
    // Looks for the dearest unlocked room whose bet the player could pay five times. With 10000
    // coins the bound is 2000, so of bets of 500, 2000 and 5000 the second is chosen. The first
    // room in the list is taken without these tests and remains if no other passes.
    for (const Shared<RoomInfoBet>& room : rooms->RoomInfos->BetRooms)
        if (!chosen ||
            (rooms->IsUnlockedByLevel(room) && room->BetCoins > chosen->BetCoins &&
             room->BetCoins <= user->UserRepData()->Coins / gamesToBear))
            chosen = room;
    // Happens only if there are no bet rooms at all.
    if (!chosen)
        return SetActive(false);
    betText->SetText(CoinFormats::Short(chosen->BetCoins));
    // The room stays as chosen at the start, but the coins may have changed since, so they are
    // checked at the click.
    GetComponent<Button>()->OnClick(this, [this, chosen] {
        if (HasCoinsOrOpenStore(*scene, chosen->BetCoins, "BetRoomButton_NotEnoughCoins"))
            scene->Get<DialogManager>()->CreateDialog<MatchMakingDialog>()->SetTarget(chosen, {}, customMatchName);
    });
}

void CollectionEventMenuButton::Describe(Fields& f) {
    f("gameEvent", gameEvent)("openButton", openButton).Required()("claimRewardTip", claimRewardTip).Required();
    f("collectionCountText", collectionCountText)("lockedObject", lockedObject)("showBeforeEvent", showBeforeEvent);
}

void CollectionEventMenuButton::Inject(Container& c) {
    c(dialogManager, calendar).WithId(eventManager, gameEvent);
}

void CollectionEventMenuButton::Start() {
    openButton->OnClick(this, &CollectionEventMenuButton::Open);
    eventManager->OnStateReceived.Subscribe(this, &CollectionEventMenuButton::Draw);
    calendar->OnGameEventInfoChanged.Subscribe(this, &CollectionEventMenuButton::Refresh);
    // Must run before the test below, because it decides whether the button is active. A hidden
    // button sends no request.
    Refresh();
    if (eventManager->CachedState)
        Draw(*eventManager->CachedState);
    else if (Owner().IsActiveSelf())
        eventManager->ReceiveEventProgressRequest();
}

void CollectionEventMenuButton::Refresh() {
    const bool active = eventManager->IsEventActive();
    // Before the event the button is hidden, unless showBeforeEvent is set; then it appears with
    // its lock.
    SetActive(active || (showBeforeEvent && eventManager->IsEventUpcoming()));
    if (lockedObject)
        lockedObject->SetActive(!active);
}

void CollectionEventMenuButton::Draw(const EventUserState& state) {
    if (collectionCountText)
        collectionCountText->SetText("x" + std::to_string(state.TotalCollectedItems));
    // Only the first state decides about the tip. Later ones change the count but can't bring back
    // a tip that Open has put away.
    if (!std::exchange(initialized, true)) // once opened, the event has been seen
        claimRewardTip->SetActive(eventManager->HasRewardToClaim());
}

void CollectionEventMenuButton::Open() {
    dialogManager->CreateDialog<DialogFadeTo>(eventManager->DialogName())->SetFadeOutTransform(&GetRect());
    claimRewardTip->SetActive(false);
}

void EnableIfCollectionRewardsCollectable::Describe(Fields& f) {
    f("_gameEventId", _gameEventId).Required();
}

void EnableIfCollectionRewardsCollectable::Start() {
    // Looked at once, at the start: a reward that becomes claimable later doesn't switch the
    // object on. An id without a manager is only logged, and the object stays as it was.
    if (eventManager)
        SetActive(eventManager->HasRewardToClaim());
    else
        Log::Error(Format("using EnableIfCollectionRewardsCollectable for event {0} makes no sense as it is not a "
                          "collection event.",
                          _gameEventId));
}

}
