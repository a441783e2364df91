/*
 * Builds the queue of things that the menu shows on opening. CreateStartSequence fetches the queue
 * and the dialog manager, notes the player's level and the visit counts, then calls the steps of a
 * fixed table in order. Steps add to the queue at once and leave notes for later steps in the
 * fields of MenuOpening. The other methods are helpers for the steps: some answer right away,
 * others return work to be run later.
 */
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/menu/opening/steps/Steps.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/purchases/IAPStore.h"
#include "game/tutorial/engine/TutorialState.h"

namespace kivo {

// clang-format off
#define STEP(name) {#name, opening::name}
// The order carries meaning beyond what is shown first. Giftbox reads hadDiceReceived and
// hasUncollectedPassRewards, so steps that set these must stand above it; LevelUps may clear
// findClosestBet and stands above ClosestBetRoom.
static constexpr std::pair<const char*, opening::Step*> orderOfTheDay[] = {
    STEP(NoteReceivedDice),
    STEP(PlayEntrance),
    STEP(InterstitialWithPostOffer),
    STEP(GiveWayToTutorial),
    STEP(StoreAfterAdvert),

    // Rewards and tickets that wait for the player.
    STEP(NotificationsPermission),
    STEP(OfferToUpdateGame),
    STEP(UncollectedPassRewards),
    STEP(CalendarDice),
    STEP(HourlyBonusTicket),
    STEP(WatchedAdToDouble),
    STEP(DoubledQuestReward),
    STEP(ExtraGiftboxRewards),
    STEP(FreeWheel),
    STEP(DoubledWheel),
    STEP(BoughtWheel),
    STEP(ScratchCard),
    STEP(LuckyBox),
    STEP(Giftbox),
    STEP(ListenForGiftboxes),
    STEP(PromoCodes),
    STEP(TryOpenChatFromPushNotification),

    // What the server has left.
    STEP(AdminMessages),
    STEP(FriendsWhoJoined),
    STEP(InvitationBonuses),
    STEP(LeaderboardEventRewards),
    STEP(FriendRequests),
    STEP(UploadPhotoFeaturePromo),
    STEP(SignInWithEmailPromo),
    STEP(ClubIntroduction),
    STEP(ClubClashNews),
    STEP(Gifts),
    STEP(LevelUps),
    STEP(YesterdaysRank),

    // The menu itself, and the next game.
    STEP(ClosestBetRoom),
    STEP(CarriedMatchmaking),
    STEP(FriendInv),
    STEP(WeeklyRing),
    STEP(RateUs),
    STEP(IDFA),
    STEP(Pause),

    // Offers and events; the limiter lets only a few of them through.
    STEP(EventsAndOffersRoundRobin),
    STEP(BattlePass),
    STEP(LeaderboardEvent),
    STEP(PiggyBank),
    STEP(StarterPack),
    STEP(WatchAdOffer),

    // Hints, and the way back to where the player was.
    STEP(GiftboxClaimTutorial),
    STEP(ProfileClickPrompt),
    STEP(BackToArenaOrTournament),
    STEP(BackToClubClash),
    STEP(HotBoardResults),
    STEP(WelcomeBonus),
    STEP(CollectionsPopupDialog),
    STEP(FriendLimitCloseDialog),
};
#undef STEP
// clang-format on

void MenuOpening::CreateStartSequence() {
    (*scene)(queue, dialogs);
    const MenuVisits& visits = *Get<MenuVisits>();
    // Copied before the loop because steps compare against it, as CollectionsPopupDialog does with
    // level > 4.
    level = Get<UserRepStorage>()->UserRepData()->Level;
    fresh = visits.freshLaunch;
    menuLaunchTimes = visits.menuLaunchTimes;

    // endsHere is tested again before each step, so a step that sets it still finishes, and those
    // after it are passed over.
    for (const auto& [name, step] : orderOfTheDay)
        if (!endsHere)
            KivoRun::TryRun(name, [this, step = step] { step(*this); });
}

std::vector<Shared<PersistentNotification>> MenuOpening::Notifications(PersistentNotificationType type) const {
    return Get<PersistentNotificationsManager>()->GetAll(type);
}

bool MenuOpening::ShowsOffers() const {
    // Reaching the limit is enough, and the store is asked only once the level suffices.
    return level >= FirebaseRemote::Int(FirebaseRemoteKeys::ShowOffersLevel, Constants::SHOW_OFFERS_LEVEL) &&
        Get<IAPStore>()->IsSupported();
}

// The callback is taken by value so that it survives the wait inside the coroutine. The condition
// uses this object, which must therefore outlive the wait.
Routine MenuOpening::WhenAtLeisure(std::function<void()> tell) const {
    co_await Until([this] { return dialogs->ActiveDialogs().empty() && !Get<TutorialState>()->HasSteps(); });
    tell();
}

// Opens nothing yet: the returned function does, and it holds its own copies of all it needs. A
// dialog without a DialogFadeTo, or whose target is gone by then, still opens but gets no button
// to fly to.
BehaviourDialog::Create MenuOpening::FlyingDialog(std::string resource, Ref<RectTransform> target) const {
    return [dialogs = dialogs, resource, target] {
        const Ref<IDialog> dialog = dialogs->CreateDialog(resource);
        if (const Ref<DialogFadeTo> flying = dialog->GetComponent<DialogFadeTo>(); flying && target)
            flying->SetFadeOutTransform(target);
        return dialog;
    };
}

}
