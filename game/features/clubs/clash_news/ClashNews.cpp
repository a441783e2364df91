/*
 * Turns the clash's persistent notifications into dialogs and lets the player claim what they
 * bring. ClashNews asks for fresh clash state when such news arrives, and its Open decides whether
 * a notification still deserves a dialog, creates the one for its type and fills it through the
 * virtual Set. News without a reward is removed when its dialog quits; news with one stays until
 * ClashResultDialog's claim removes it. ClaimableRewardHelper splits a notification's reward into
 * the single rewards that the views show, and an empty result is what marks a battle's end as mere
 * news.
 */
#include "game/features/clubs/clash_news/ClashNews.h"

#include "game/features/clubs/clash/ClashRooms.h"
#include "game/features/clubs/clash/SeasonViews.h"
#include "game/features/clubs/dialog/ClubDialog.h"
#include "game/features/clubs/members/ClubAccess.h"
#include "game/features/giftboxes/offers/CardRevealDialogs.h"
#include "game/localization/LocText.h"
#include "game/player/contacts/club/ClubClashRankView.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/dialogs/SequenceRunner.h"
#include "game/ui/earning/PausedCounter.h"
#include "game/ui/rewards/RewardContainerView.h"
#include "game/ui/rewards/RewardView.h"
#include "protocol/NetworkUtil.h"

namespace kivo {

using ClashRewards = std::vector<Shared<DataMainServer::ClaimableReward::Reward>>;

// Nothing to claim: it is removed as its window closes.
static bool IsOnlyNews(const ClashNews::Notification& notification) {
    return notification->Type == PersistentNotificationType::ClashBattleFound ||
        (notification->Type == PersistentNotificationType::ClashBattleEnded &&
         ClaimableRewardHelper::ToMultipleRewards(notification->ClaimableReward).empty());
}

// Base of the dialogs below. Open finds it by this type and calls Set, so a subclass only has to
// override Set to read its own kind of data.
class ClashNewsDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("GoToClash", &ClashNewsDialog::GoToClash); }
    void Inject(Container& c) override { c(_dialog, _dialogManager, _sequenceRunner, opener); }
    virtual void Set(const ClashNews::Notification&) {}

protected:
    // What can't be read leaves the dialog as its template has it.
    template <class Data> static Shared<Data> DataOf(const ClashNews::Notification& notification) {
        return NetworkUtil::TryDeserializeThrift<Data>(notification->Data);
    }

    Ref<IDialog> _dialog;
    Ref<DialogManager> _dialogManager;
    Ref<SequenceRunner> _sequenceRunner;
    ClubClashOnStartSeqOpener* opener = nullptr;

private:
    void GoToClash() {
        // A second tap while the dialog fades would otherwise queue the clash page twice.
        if (_dialog->CurrentState() == DialogState::FADING_OUT)
            return;
        opener->ShouldOpenNow(); // not once more later on
        // Placed at the front of the queue, so the clash page comes before dialogs that already
        // wait. The manager is captured by itself because this dialog may be gone when the step
        // runs.
        _sequenceRunner->InsertDialog(0, [dialogs = _dialogManager] { return ClubDialog::OpenOnClashPage(*dialogs); });
        _dialog->CloseDialog();
    }
};
KIVO_COMPONENT(ClashNewsDialog)

class ClubClashBattleFoundDialog : public ClashNewsDialog {
    void Describe(Fields& f) override {
        ClashNewsDialog::Describe(f);
        f("_yourClub", _yourClub)("_opponentClub", _opponentClub);
    }
    void Set(const ClashNews::Notification& notification) override {
        if (const auto found = DataOf<ClashWire::PnData_ClashBattleFound>(notification)) {
            _yourClub->Set(found->YourClubInfo);
            _opponentClub->Set(found->OpponentClubInfo);
        }
    }

    Ref<ClubBasicRepView> _yourClub, _opponentClub;
};
KIVO_COMPONENT(ClubClashBattleFoundDialog)

// Shows rewards and claims them. When the claim fails nothing flies, and the news waits for the next visit.
class ClashResultDialog : public ClashNewsDialog {
public:
    void Describe(Fields& f) override {
        // Result dialogs bind ClaimAndClose in place of the base's GoToClash, so the way out of
        // them leads through the claim.
        f("_claimButton", _claimButton)("_rewards", _rewards)("ClaimAndClose", &ClashResultDialog::ClaimAndClose);
    }
    void Inject(Container& c) override {
        ClashNewsDialog::Inject(c);
        c(notifications, earnings, kinds);
    }
    // Covers a dialog destroyed between the claim and Finish, which would leave the counters
    // paused. After a normal end this is a second release, and Finish can also run without any
    // pause, so Release has to bear both.
    void OnDestroy() override {
        coins.Release();
        charges.Release();
    }

protected:
    void Offer(const ClashNews::Notification& notification, const ClashRewards& rewards) {
        // For mere news the id stays unset. ClaimAndClose then finds no notification and just
        // closes, and the removal is left to what Open subscribed to OnQuit.
        if (!IsOnlyNews(notification))
            notificationId = notification->Id;
        _rewards->Set(rewards);
        // Looks only at the rewards passed in. A season that brought nothing but a trophy also
        // gets the OK text, yet its id is set, so the button still claims.
        if (rewards.empty())
            _claimButton->GetComponentInChildren<Text>()->SetText(LocText::OK_BUTTON());
    }
    // Overrides may play more before this, but have to end up here: Finish, called when the
    // animation is done, is what releases the counters and closes the dialog.
    virtual void PlayClaimed() { _rewards->AnimateEarningOfAllRewards(0.3f, {this, &ClashResultDialog::Finish}); }

private:
    void ClaimAndClose() {
        if (!notifications->Get(notificationId)) // there is nothing to claim, or another device has done it
            return Finish();
        // Stops a second claim while the first is under way. It isn't enabled again, since success
        // and failure both end in Finish.
        _claimButton->SetInteractable(false);
        // Paused before the request goes out, so that the shown amounts don't jump when the
        // server's answer changes them, ahead of the rewards that fly there.
        coins.Pause(*earnings, kinds->Coins);
        charges.Pause(*earnings, kinds->Charges);
        const auto claimed = [this](const RemoveNotificationRes& answer) {
            // The reveal is queued before PlayClaimed starts, so it is already first in line when
            // this dialog closes. The result is captured by value because the answer is only a
            // reference for the length of this callback.
            if (const auto result = answer.RewardClaimingRes; result && !result->WildCardRewards.empty())
                _sequenceRunner->InsertDialog(0, [dialogs = _dialogManager, result] {
                    const Ref<IDialog> dialog = dialogs->CreateDialog("UI/DiceDialogs/WildCardDialog");
                    dialog->GetComponentInChildren<WildCardDialog>(true)->Set(result->WildCardRewards);
                    return dialog;
                });
            PlayClaimed();
        };
        notifications->RemoveNotification(notificationId, {this, claimed},
                                          {this, [this] {
                                               Banners::DisplayNotification(LocText::UNKNOWN_ERROR());
                                               Finish();
                                           }});
    }

    void Finish() {
        coins.Release();
        charges.Release();
        _dialog->CloseDialog();
    }

    PersistentNotificationsManager* notifications = nullptr;
    EarningAnimatorManager* earnings = nullptr;
    EarningKinds* kinds = nullptr;
    Ref<Button> _claimButton;
    Ref<RewardContainerView> _rewards;
    PausedCounter coins, charges;
    std::string notificationId;
};

class ClubClashBattleEndedDialog : public ClashResultDialog {
    void Describe(Fields& f) override {
        ClashResultDialog::Describe(f);
        f("_rankBefore", _rankBefore)("_rankAfter", _rankAfter)("_shieldsBefore", _shieldsBefore)("_shieldsAfter",
                                                                                                  _shieldsAfter);
        f("_opponentView", _opponentView)("_ourClub", _ourClub)("_winIndicators", _winIndicators);
    }

    void Set(const ClashNews::Notification& notification) override {
        // Comes before the data is read, so a reward can be claimed even if the details of the
        // battle can't be shown and the method returns early.
        Offer(notification, ClaimableRewardHelper::ToMultipleRewards(notification->ClaimableReward));
        const auto ended = DataOf<ClashWire::PnData_ClashBattleEnded>(notification);
        if (!ended || !ended->FinalStateOfBattle || !ended->OpponentClubInfo)
            return;
        const auto& battle = *ended->FinalStateOfBattle;
        // The battle numbers its clubs without regard to whose player is looking, so the rival's
        // place has to be found first. If the rival is the first club at 1000 to 800, the summary
        // gets 1000 for the opponent and 800 for us, and the win signs stay off.
        const bool rivalIsFirst = battle.ClubId1 == ended->OpponentClubInfo->Id;
        // Dressed up as a season's log so that the row view from the season list can draw it. The
        // shields aren't copied into it; they have views of their own here.
        ClashWire::ClubClashSeasonContributionLog summary;
        summary.OpponentClub = ended->OpponentClubInfo;
        summary.OpponentClubScore = rivalIsFirst ? battle.ScoreClub1 : battle.ScoreClub2;
        summary.SelfClubScore = rivalIsFirst ? battle.ScoreClub2 : battle.ScoreClub1;
        summary.SelfClubRankBefore = ended->RankBefore;
        summary.SelfClubRankAfter = ended->RankAfter;
        _opponentView->Set(summary);
        // Strictly greater, so a draw shows no win signs either.
        for (const Ref<SceneObject>& sign : _winIndicators)
            sign->SetActive(summary.SelfClubScore > summary.OpponentClubScore);
        _rankBefore->Set(ended->RankBefore);
        _rankAfter->Set(ended->RankAfter);
        _shieldsBefore->Set(ended->ShieldsBefore);
        _shieldsAfter->Set(ended->ShieldsAfter);
        _ourClub->Set(ended->YourClubInfo);
    }

    Ref<ClubClashRankView> _rankBefore, _rankAfter;
    Ref<ClubClashShieldsView> _shieldsBefore, _shieldsAfter;
    Ref<ClubClashSeasonLogView> _opponentView;
    Ref<ClubBasicRepView> _ourClub;
    std::vector<Ref<SceneObject>> _winIndicators;
};
KIVO_COMPONENT(ClubClashBattleEndedDialog)

class ClubClashSeasonEndedDialog : public ClashResultDialog {
    void Describe(Fields& f) override {
        ClashResultDialog::Describe(f);
        f("_finalRankView", _finalRankView)("_trophyView", _trophyView);
    }

    void Set(const ClashNews::Notification& notification) override {
        ClashRewards rewards = ClaimableRewardHelper::ToMultipleRewards(notification->ClaimableReward);
        const auto trophy = std::ranges::find_if(rewards, [](const auto& reward) { return !reward->Trophy.empty(); });
        _trophyView->SetActive(trophy != rewards.end());
        // The trophy has a view of its own and is taken out of the list, or it would show twice.
        // Erasing makes the iterator invalid, so the view is set first.
        if (trophy != rewards.end()) {
            _trophyView->Set(*trophy);
            rewards.erase(trophy);
        }
        Offer(notification, rewards);
        if (const auto ended = DataOf<ClashWire::PnData_ClashSeasonEnded>(notification))
            _finalRankView->Set(ended->FinalRank);
    }

    void PlayClaimed() override {
        // Set left the trophy's view active only if there was a trophy, so its active flag tells
        // whether one has to fly.
        if (_trophyView->Owner().IsActiveSelf())
            _trophyView->AnimateEarningOfReward(nullptr);
        // The other rewards start 0.3 seconds later, with or without a trophy. The call names the
        // base class, because an unqualified one would come back to this override and never
        // finish.
        RunAfter(0.3f, [this] { ClashResultDialog::PlayClaimed(); });
    }

    Ref<ClubClashRankView> _finalRankView;
    Ref<RewardView> _trophyView;
};
KIVO_COMPONENT(ClubClashSeasonEndedDialog)

bool ClashNews::Concerns(const Notification& notification) {
    using enum PersistentNotificationType;
    const PersistentNotificationType type = notification->Type;
    return type == ClashBattleFound || type == ClashBattleEnded || type == ClashSeasonEnded;
}

void ClashNews::Inject(Container& c) {
    c(notifications, clash);
}

void ClashNews::Initialize() {
    // Only asks for new state; opening the dialog is left to whoever calls Open.
    notifications->OnNotificationReceived.Subscribe(this, [this](const Notification& notification) {
        if (Concerns(notification))
            clash->RequestUpdateInfo();
    });
}

// Expects news for which Concerns holds: a type that is neither a found nor an ended battle gets
// the season's dialog. A null result means there is nothing to show, so callers have to test for
// it.
Ref<IDialog> ClashNews::Open(DialogManager& dialogs, const Notification& notification) {
    using enum PersistentNotificationType;
    if (!notifications->Get(notification->Id))
        return nullptr;
    const bool isOnlyNews = IsOnlyNews(notification);
    // Captures the notification by value, as giveWay keeps using this after Open has returned. The
    // comparison is strict, so news is never later than itself.
    const auto isLater = [notification](const Notification& other) {
        return Concerns(other) && other->TimestampUTC > notification->TimestampUTC;
    };
    const auto dismiss = [this, id = std::string(notification->Id)] {
        // Remembered before the removal, so if the same news turns up again it is dismissed
        // without a dialog.
        told.insert(id);
        notifications->RemoveNotification(id);
    };
    // Example: a rival found at time 100 and a battle ended at 200. The first is dropped unseen
    // because the second is later. News with a reward skips this test, since dropping it would
    // lose the claim.
    if (isOnlyNews && (told.contains(notification->Id) || std::ranges::any_of(notifications->GetAll(), isLater))) {
        dismiss();
        return nullptr;
    }
    const Ref<IDialog> dialog =
        dialogs.CreateDialog(notification->Type == ClashBattleFound       ? "UI/ClubClashBattleFoundDialog"
                                 : notification->Type == ClashBattleEnded ? "UI/ClubClashBattleEndedDialog"
                                                                          : "UI/ClubClashSeasonEndedDialog");
    dialog->GetComponent<ClashNewsDialog>()->Set(notification);
    // Who comes back to a game that stayed open sees the last.
    const auto giveWay = [isLater, shown = dialog.Get()](const Notification& news) {
        if (isLater(news))
            shown->CloseDialog();
    };
    if (isOnlyNews) {
        dialog->OnQuit.Subscribe(this, dismiss); // not if its scene ends, perhaps unseen
        // Bound to the dialog rather than to this object, because the handler holds a plain
        // pointer to it.
        notifications->OnNotificationReceived.Subscribe(dialog.Get(), giveWay);
    }
    return dialog;
}

// Each kind with an amount above zero, or a value set, becomes one entry, always in the order
// below: 500 coins and 2 charges give two rewards, the coins first. Null or all-empty input gives
// an empty list, which IsOnlyNews and the dialogs take as nothing to claim. Entries are never
// null, so callers dereference them untested.
ClashRewards ClaimableRewardHelper::ToMultipleRewards(
    const Shared<DataMainServer::PersistentNotifications::PersistentNotificationReward>& all) {
    ClashRewards rewards;
    // Appends an empty reward and returns it for the caller to fill, so it must be called only
    // once a kind is known to be present.
    const auto next = [&]() -> auto& {
        return *rewards.emplace_back(ClashRewards::value_type::New());
    };
    if (!all)
        return rewards;
    if (all->Coins > 0) {
        auto& coins = next().CoinReward.Edit();
        coins.CoinAmount = all->Coins;
        coins.CoinChangeReason = DataMainServer::CoinChangeReason::CLUB_CLASH_SEASON;
    }
    if (!all->Trophy.empty())
        next().Trophy = all->Trophy;
    if (all->Charges > 0)
        next().Charges = all->Charges;
    if (all->HasWildCard)
        next().HasWildCard = true;
    if (all->GiftboxTier1Tickets > 0)
        next().GiftboxTier1TicketsReward = all->GiftboxTier1Tickets;
    if (all->GiftboxTier2Tickets > 0)
        next().GiftboxTier2TicketsReward = all->GiftboxTier2Tickets;
    if (all->GiftboxTier3Tickets > 0)
        next().GiftboxTier3TicketsReward = all->GiftboxTier3Tickets;
    return rewards;
}

bool ClubClashPromoDialog::ShouldShow(Container& container) {
    return AreClubsOpenTo(*container.Get<UserRepStorage>());
}

}
