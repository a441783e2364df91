// What the button of a page does. Each of these stands beside that button.

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/features/collections/charges/MatchMakingOffers.h"
#include "game/features/matchmaking/MatchMakingDialog.h"
#include "game/features/matchmaking/Stakes.h"
#include "game/features/store/offers/MenuOfferCoordinator.h"
#include "game/features/store/offers/SpecialOffer.h"
#include "game/features/store/shop/StoreButtons.h"
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/LocText.h"
#include "game/menu/carousel/AdvertRooms.h"
#include "game/net/WireEnumFields.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/calendar/GameEventsManager.h"
#include "game/services/device/social/FacebookManager.h"
#include "game/ui/Entrances.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/dialogs/DialogSimple.h"

namespace kivo {

// Opens a dialog; one that flies closes into the page.
class OpenDialogPage : public StoreButtonAction {
    void Describe(Fields& f) override { f("dialog", dialog); }
    void OnButtonClick() override {
        const Ref<IDialog> opened = scene->Get<DialogManager>()->CreateDialog(dialog.Path());
        // Only a dialog that carries a DialogFadeTo component is given a target; one without it is
        // left as it was opened.
        if (const Ref<DialogFadeTo> flying = opened->GetComponent<DialogFadeTo>())
            flying->SetFadeOutTransform(&GetRect());
    }

    TemplatePath dialog;
};
KIVO_COMPONENT(OpenDialogPage)

// Opens the dialog of an offer of the calendar.
class OpenOfferPage : public StoreButtonAction {
    void Describe(Fields& f) override { f("event", kind); }
    void OnButtonClick() override {
        const auto offer = scene->Get<MenuOfferCoordinator>()->GetOffer(kind);
        // The event is looked up at the click, not when the page is built, because the page may
        // outlast it. The first part declares the event and the second tests both results, so a
        // press does nothing when the event has ended or there is no offer for it.
        if (const auto event = scene->Get<GameEventsManager>()->FindFirstActiveEvent(kind); event && offer)
            offer->OpenDialog(*scene->Get<DialogManager>(), event, "AdvertPage");
    }

    GameEventId kind{};
};
KIVO_COMPONENT(OpenOfferPage)

class FriendInvitePage : public StoreButtonAction {
    void OnButtonClick() override {
        // The fade target is the rect of the menu's FriendsButton, not of this page, so this
        // lookup relies on a button of that name being in the scene.
        scene->Get<DialogManager>()
            ->CreateDialog<DialogFadeTo>("UI/SpecialOffers/Dialogs/FriendInviteDialog")
            ->SetFadeOutTransform(&scene->Get<Button>("FriendsButton")->GetRect());
    }
};
KIVO_COMPONENT(FriendInvitePage)

class LoginWithFacebookPage : public StoreButtonAction {
    // Decided once, on Awake. A login made while the page is up does not hide it, and the same
    // test in OnButtonClick then turns the press into nothing.
    void Awake() override { SetActive(!scene->Get<IFacebookManager>()->IsLoggedIn()); }
    void OnButtonClick() override {
        if (!scene->Get<IFacebookManager>()->IsLoggedIn())
            scene->Get<DialogManager>()->CreateDialog("UI/SaveYourProgressDialog1");
    }
};
KIVO_COMPONENT(LoginWithFacebookPage)

// The menu's own button is pressed; until that is open, this one wears the same lock.
class PlayTournamentPage : public StoreButtonAction {
    void Describe(Fields& f) override { f("lock", lock).Required()("lockText", lockText).Required(); }
    void Start() override {
        // The base Start has to be called by hand, as this override replaces it. The subscription
        // covers later changes of the stats, and the direct call to ShowLock sets the state for
        // now.
        StoreButtonAction::Start();
        scene->Get<UserRepStorage>()->OnUserStatsChanged.Subscribe(this, &PlayTournamentPage::ShowLock);
        ShowLock();
    }
    // The press is passed on without a look at the level. The lock on this page is display only,
    // so what happens below the level is up to TournamentButton.
    void OnButtonClick() override { scene->Get<Button>("TournamentButton")->Press(); }

    void ShowLock() {
        constexpr int level = Constants::TOURNAMENTS_MIN_REQUIRED_LEVEL;
        lock->SetActive(!scene->Get<RoomInfosRepresentation>()->HasLevel(level));
        lockText->SetText(Translator::T(LocKey::REQUIRED_ROOM_LEVEL, level));
    }

    Ref<SceneObject> lock;
    Ref<Text> lockText;
};
KIVO_COMPONENT(PlayTournamentPage)

class PlayArenaPage : public StoreButtonAction {
    void OnButtonClick() override {
        const auto& rooms = scene->Get<RoomInfosRepresentation>()->RoomInfos;
        const UserRepRef& user = scene->Get<UserRepStorage>()->UserRepData();
        // Without room infos, or with an empty arena list, there is no room and the press does
        // nothing. Otherwise coins and level are read at the moment of the press. A player who can
        // afford no arena still gets the cheapest one, so the group passed on may be one that they
        // cannot enter yet.
        if (const auto room = rooms ? AdvertRooms::FindBestArena(rooms->ArenaRooms, user->Coins, user->Level) : nullptr)
            scene->Get<Entrances>()->ArenaButton(room->GroupId);
    }
};
KIVO_COMPONENT(PlayArenaPage)

// A game at the table of a season, for a stake that the template names.
class PlayBetRoomPage : public StoreButtonAction {
public:
    void Describe(Fields& f) override {
        f("betAmountText", betAmountText).Required()("groupId", groupId)("betId", betId);
        f("boardIdOverride", boardIdOverride)("analyticsEventName", analyticsEventName);
    }
    void Start() override {
        StoreButtonAction::Start();
        // If the rooms are not there yet, the text stays as the template has it, and RoomInfo
        // tries again at the click.
        if (RoomInfo())
            betAmountText->SetText(CoinFormats::Short(std::int64_t(roomInfo->BetCoins)));
    }

protected:
    // The one step that a derived page replaces. RoomInfo calls it after checking that
    // rooms.RoomInfos is set, and an override may rely on that.
    virtual Shared<RoomInfoBet> FindBetRoom(const RoomInfosRepresentation& rooms) const {
        return rooms.FindBetRoomInfo(groupId, betId);
    }

    // Both are bare pointers that a derived constructor may replace, so they must point to strings
    // that outlive the page, such as literals.
    const char* analyticsEvent = AnalyticsEvents::MatchMaking_Advert;
    const char* storeOrigin = "PlayBetRoomPage_NotEnoughCoins";
    std::string customMatchName; // a text key

private:
    // Looks the room up when it is first needed and keeps it. A lookup that finds nothing is
    // repeated on the next call, but a room once found stays. So the stake on the page, the coins
    // checked and the match started belong to the same room, even if the purse changes in between.
    const Shared<RoomInfoBet>& RoomInfo() {
        if (const auto* rooms = scene->Get<RoomInfosRepresentation>(); !roomInfo && rooms->RoomInfos)
            roomInfo = FindBetRoom(*rooms);
        return roomInfo;
    }

    void OnButtonClick() override {
        if (!RoomInfo())
            return;
        // The coins are checked before the dice offer is tried. Matchmaking is not started here:
        // StartMatchmaking goes to TryShowOffer as a callback.
        if (HasCoinsOrOpenStore(*scene, roomInfo->BetCoins, storeOrigin))
            scene->Get<MatchMakingDiceOffers>()->TryShowOffer(scene->Get<DialogManager>(),
                                                              {this, &PlayBetRoomPage::StartMatchmaking});
    }

    void StartMatchmaking() {
        // roomInfo needs no test here: OnButtonClick returns early without one, and once set it is
        // not cleared. Without a custom name an empty text is passed on, so that no empty key
        // reaches the translator.
        scene->Get<DialogManager>()->CreateDialog<MatchMakingDialog>()->SetTarget(
            roomInfo, boardIdOverride, customMatchName.empty() ? "" : Translator::T(customMatchName));
        Analytics::Event(analyticsEvent,
                         {{"analyticsEventName", analyticsEventName},
                          {"RoomId", std::string(roomInfo->RoomId)},
                          {"BoardIdOverride", boardIdOverride}});
    }

    Ref<Text> betAmountText;
    // Read by the base lookup alone; the override in PlayBetRoomDynamicPage chooses by coins and
    // level instead.
    int groupId = 0, betId = 0;
    std::string boardIdOverride, analyticsEventName;
    Shared<RoomInfoBet> roomInfo;
};
KIVO_COMPONENT(PlayBetRoomPage)

// The same for a stake that suits the player's purse.
class PlayBetRoomDynamicPage : public PlayBetRoomPage {
public:
    // These members belong to the base, so they are assigned in the body and cannot stand in an
    // initializer list.
    PlayBetRoomDynamicPage() {
        analyticsEvent = AnalyticsEvents::MatchMaking_AdvertDynamic;
        storeOrigin = "PlayBetRoomDynamicPage_EnterNotEnoughCoins";
    }
    void Describe(Fields& f) override {
        // Without this call the fields of the base, the required betAmountText among them, would
        // not be described for this page. customMatchName is declared in the base but offered to
        // templates here alone.
        PlayBetRoomPage::Describe(f);
        f("customMatchName", customMatchName)("minimumCoins", minimumCoins)("ignoreRoomMinLevel", ignoreRoomMinLevel);
    }

private:
    Shared<RoomInfoBet> FindBetRoom(const RoomInfosRepresentation& rooms) const override {
        const UserRepRef& user = scene->Get<UserRepStorage>()->UserRepData();
        // The largest int is a level that no room's MinLevel can exceed, so ignoring the level
        // needs no second path through FindBetRoom.
        const int level = ignoreRoomMinLevel ? std::numeric_limits<int>::max() : int(user->Level);
        return AdvertRooms::FindBetRoom(rooms.RoomInfos->BetRooms, user->Coins, level, minimumCoins);
    }

    // Lifts the limit for a small purse. With 300 coins and a minimum of 400 the limit is 400, not
    // 75, so the stake may exceed the purse; the coin check at the click deals with that.
    std::int64_t minimumCoins = 0;
    bool ignoreRoomMinLevel = false;
};
KIVO_COMPONENT(PlayBetRoomDynamicPage)

}
