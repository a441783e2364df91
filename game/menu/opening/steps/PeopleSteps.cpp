/*
 * Queues dialogs about friends, invitations, the profile and leaderboard prizes. Steps with a
 * notification behind them fill a dialog from it; the suggestions hand the limiter a rule, a key
 * and a condition instead of testing the condition themselves. Invitation bonuses are also watched
 * for after the step has returned, through a subscription to the notifications manager. Lambdas
 * that run later copy their notification but may hold the MenuOpening by reference, so it has to
 * outlive them.
 */
#include "game/features/friends/FriendJoinedDialogs.h"
#include "game/features/giftboxes/claims/NotificationDialogs.h"
#include "game/features/login/SaveYourProgressPromoDialog.h"
#include "game/features/profile/ProfileClickPrompt.h"
#include "game/features/profile/photo/UploadPhotoAvatarDialog.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/localization/LocText.h"
#include "game/menu/opening/steps/Steps.h"
#include "game/player/contacts/FriendRequests.h"
#include "game/player/contacts/invitations/SharingInviteDialog.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/device/version/VersionCheck.h"
#include "protocol/NetworkUtil.h"

namespace kivo {

constexpr WhenToShow onceARun = WhenToShow::OnFreshLaunch_OrUntilFirstShowInAppSession;

// Builds the handler that logs a claim. The notification is captured by copy, but event and me are
// kept as bare pointers and have to stay valid until the claim; the coin amount is read at that
// moment, not here.
static Callback<> CountingClaim(const char* event, const Shared<PersistentNotification>& notification,
                                UserRepStorage* me) {
    return [=] {
        // A notification without a reward is not logged.
        if (const auto& reward = notification->ClaimableReward)
            Analytics::Event(event,
                             {{"RewardCoins", +reward->Coins}, {"CurrentCoinAmount", +me->UserRepData()->Coins}});
    };
}

// A newer version is out.
void opening::OfferToUpdateGame(MenuOpening& o) {
    const auto isAsked = [&o] { return o.Get<PromptForVersionUpdateRepresentation>()->ShouldPromptForVersionUpdate; };
    o.Limiter().AddDialog("UI/UpdateOfferDialog", {onceARun, "offerToUpdateGame", isAsked, false});
}

// Friends from the social network and those who followed an invitation.
void opening::FriendsWhoJoined(MenuOpening& o) {
    // Generic over the dialog, so one filler serves both dialog classes below.
    const auto showing = [](const Shared<PersistentNotification>& news) {
        return [news](auto& dialog) { dialog.SetNotification(news); };
    };
    for (const auto& news : o.Notifications(PersistentNotificationType::FacebookFriendJoined))
        o.queue->AddDialogLimited(o.Dialog<FacebookFriendJoinedDialog>("UI/FacebookFriendJoinedDialog", showing(news)),
                                  "fbFriendJoined");
    for (const auto& news : o.Notifications(PersistentNotificationType::FriendInvitationJoined))
        o.queue->AddDialog(o.Dialog<InvitationFriendJoinedDialog>("UI/InvitationFriendJoinedDialog", showing(news)));
    for (const auto& news : o.Notifications(PersistentNotificationType::FriendInvitationProcessed))
        o.queue->AddDialog(o.Dialog<InvitationFriendJoinedDialog>("UI/InvitationFriendAddedDialog", showing(news)));
}

// The reward for having invited somebody, also for a friend who comes while the menu is open: the player may have no
// coins left and wait for these. Each is offered once a visit, though a log-in tells of all of them again.
void opening::InvitationBonuses(MenuOpening& o) {
    using Bonus = Shared<PersistentNotification>;
    const auto offer = [&o](const Bonus& bonus) {
        o.queue->AddDialog(
            o.DialogFor<ClaimRewardsDialog>(bonus, "UI/ClaimRewardsDialog", [&o, bonus](ClaimRewardsDialog& dialog) {
                dialog.Set(LocText::FRIEND_INVITATION_BONUS_TITLE(), LocText::FRIEND_INVITATION_BONUS_TEXT(), bonus);
                dialog.OnClaim->Add(CountingClaim("FriendInvitationBonusClaimCoins", bonus, o.Get<UserRepStorage>()));
            }));
    };
    // Shared, because the subscription below still uses the set after this step has returned.
    const auto offered = std::make_shared<std::set<std::string>>();
    for (const Bonus& bonus : o.Notifications(PersistentNotificationType::FriendInvitationBonus)) {
        // Recorded before subscribing, so a bonus queued here is recognised when it is reported
        // again.
        offered->insert(bonus->Id);
        offer(bonus);
    }
    o.Get<PersistentNotificationsManager>()->OnNotificationReceived.Subscribe(
        o.queue.Get(), [&o, offer, offered](const Bonus& news) {
            // The insertion succeeds just for an id not seen before: with "a" already offered, a
            // second "a" is dropped and "b" goes through. The type is tested first, so other
            // notifications never enter the set. The id is noted on arrival, so a repeat is also
            // dropped while the first still waits for a quiet moment.
            if (news->Type == PersistentNotificationType::FriendInvitationBonus && offered->insert(news->Id).second)
                o.queue->StartRoutine(o.WhenAtLeisure([offer, news] { offer(news); }));
        });
}

// The first three, once a run.
void opening::FriendRequests(MenuOpening& o) {
    const auto& requests = o.Get<FriendRequestsManager>()->GetAll();
    // Five requests give three dialogs and one gives one; an empty list or a menu that isn't fresh
    // gives none. The user is copied, so the dialog doesn't depend on what the list holds later.
    for (std::size_t i = 0; o.fresh && i < std::min<std::size_t>(3, requests.size()); ++i)
        o.queue->AddDialog(o.Dialog<FriendRequestAcceptDialog>(
            FriendRequestAcceptDialog::resource, [user = requests[i]](auto& dialog) { dialog.Set(user); }));
}

// Suggests a photo for the profile.
void opening::UploadPhotoFeaturePromo(MenuOpening& o) {
    // Due from level 5; below that ShouldShow isn't called at all.
    const auto isDue = [&o] { return o.level > 4 && UploadPhotoAvatarPromoDialog::ShouldShow(*o.scene); };
    o.Limiter().AddDialog(UploadPhotoAvatarPromoDialog::resource, {onceARun, "UploadPhotoFeaturePromo", isDue});
}

// Suggests saving the progress.
void opening::SignInWithEmailPromo(MenuOpening& o) {
    const auto isDue = [&o] { return o.level > 2 && SaveYourProgressPromoDialog::ShouldShowPromoV1(*o.scene); };
    o.Limiter().AddDialog(SaveYourProgressPromoDialog::resource, {onceARun, "SignInWithEmailPromo", isDue});
}

// The prize for yesterday's place on the leaderboards.
void opening::YesterdaysRank(MenuOpening& o) {
    using Place = DataMainServer::PersistentNotifications::NotificationDailyLeaderboardsYesterdaysRank;
    // Prizes are offered from level 6 on.
    if (o.level <= 5)
        return;
    for (const auto& prize : o.Notifications(PersistentNotificationType::DailyLeaderboardsYesterdaysRank)) {
        // Data that can't be read skips this prize alone; the ones after it are still handled.
        const Shared<Place> place = NetworkUtil::TryDeserializeThrift<Place>(prize->Data);
        if (!place)
            continue;
        const auto fill = [&o, prize, place](ClaimCoinsDialog& dialog) {
            // A place without a country code is a global one: rank 3 without a code picks the
            // global text and passes it the 3.
            const char* message =
                place->CountryCode.IsNone() ? "CLAIM_COINS_YESTERDAY_RANK_GLOBAL" : "CLAIM_COINS_YESTERDAY_RANK_LOCAL";
            dialog.Set(LocText::CLAIM_COINS_CONGRATULATIONS_TITLE(), Translator::T(message, +place->Rank), prize);
            dialog.OnClaim->Add(CountingClaim("LeaderboardRankClaimCoins", prize, o.Get<UserRepStorage>()));
        };
        // No condition is given, and all prizes share one limiter key.
        o.Limiter().AddDialog(o.DialogFor<ClaimCoinsDialog>(prize, "UI/ClaimCoinsDialog", fill),
                              {WhenToShow::OnEveryMenuEntry, "LeaderboardsYesterdayDialog", {}, false});
    }
}

// Suggests inviting friends.
void opening::FriendInv(MenuOpening& o) {
    const auto isDue = [&o] { return FriendInvitationDialog::ShouldShow(*o.scene, o.fresh); };
    o.Limiter().AddDialog(
        o.FlyingDialog("UI/SpecialOffers/Dialogs/FriendInviteDialog", o.Get<RectTransform>("FriendsButton")),
        {onceARun, "FriendInv", isDue});
}

// Points at the profile.
void opening::ProfileClickPrompt(MenuOpening& o) {
    using Prompt = kivo::ProfileClickPrompt;
    // One prompt at most: the avatar frame's turn comes only when the profile's isn't due.
    auto* prompt = o.Get<Prompt>();
    if (prompt->ShouldShowProfileTutorial())
        o.queue->AddAction({prompt, &Prompt::ShowProfileTutorial});
    else if (prompt->ShouldShowAvatarFrameTutorial())
        o.queue->AddAction({prompt, &Prompt::ShowAvatarFrameTutorial});
}

// Suggests thinning out a list of friends that is nearly full.
void opening::FriendLimitCloseDialog(MenuOpening& o) {
    const auto isDue = [&o] {
        // Strictly more than the limit: with the default, 190 friends are not enough and 191 are.
        return o.Get<FriendsManager>()->Count() > FirebaseRemote::Int("MinFriendsToShowFriendLimitSuggestion", 190);
    };
    o.Limiter().AddDialog(
        "UI/CleanFriendListSuggestionDialog",
        {WhenToShow::EveryXTimePassed, "FriendLimitCloseSuggestion", isDue, true, TimeSpan::FromDays(2)});
}

}
