// The scenes "DebugMenu" and "GameLAUNCHER": pages of the console's make, but below the dialogs that they open.
#include "engine/phone/Device.h"
#include "game/cards/CardStringParser.h"
#include "game/debug/console/DebugConsole.h"
#include "game/debug/screens/AllDialogTemplates.h"
#include "game/debug/tools/ChatSpammer.h"
#include "game/features/login/social/AppleLogin.h"
#include "game/features/matchmaking/MatchMakingDialog.h"
#include "game/features/store/gifts/SendGiftDialog.h"
#include "game/features/store/shop/SegmentedStoreDialog.h"
#include "game/foundation/helpers/Guid.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/player/inventory/giftboxes/GiftboxManager.h"
#include "game/player/inventory/giftboxes/WinPointManager.h"
#include "game/services/account/AuthTokenStorage.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/notifications/LocalPushNotificationScheduler.h"
#include "game/services/rooms/RoomInfosRepresentation.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

// Games against the computer with hands that are laid out beforehand: "1c 10h 12s".
struct Games : Asset {
    // One side's cards, separated by spaces. An empty string means that no cards are laid out for
    // that side.
    struct Hand {
        void Describe(Fields& f) { f("cards", cards); }
        std::string cards;
    };
    struct Game {
        void Describe(Fields& f) {
            f("name", name)("group", group)("room", room)("start", start)("Player", player)("Opponent", opponent);
        }
        // start is "player" or "opponent"; StartGame takes any other text as a random seat.
        std::string name, start;
        int group = 0, room = 0;
        Hand player, opponent;
    };
    void Describe(Fields& f) override { f("games", games); }
    std::vector<Game> games;
};
KIVO_ASSET(Games)

class DebugMenuController : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("console", console)("onlyGames", onlyGames)("notificationTileKeys", titleKeys)("notificationDesctiptionKeys",
                                                                                         textKeys);
    }
    void Inject(Container& c) override { scene = &c; }

    // Lists the entries first, then hands them to the console, sets the tabs and opens the panel.
    // A tab finds its content by category title, so the titles here must match those passed to
    // Category in the List methods.
    void Start() override {
        ListGames();
        std::vector<DebugConsole::Tab> tabs = {{"Games", {"Games"}}};
        if (!onlyGames) {
            ListAccount();
            ListDialogs();
            ListNotifications();
            // Inserting at the front leaves "Games" as the last tab.
            tabs.insert(tabs.begin(),
                        {{"Menu", {"Scenes", "Account", "Giftboxes", "Dialogs", "Club chat"}, {"Scenes", "Account"}},
                         {"All dialogs", {"FilterAll", "Every dialog"}, {"FilterAll"}},
                         {"Notifications", {"Come back", "Custom"}}});
        }
        console->Add(&options);
        console->SetTabs(tabs);
        console->ShowPanel();
        // Subscribed after ShowPanel, so that opening the panel here cannot itself lead to the
        // main menu. The callback ignores the new state: any later change of visibility loads that
        // scene.
        console->PanelVisibilityChanged.Subscribe(this, [] { Scenes::Load("MainMenu"); });
    }

private:
    // Looks services up in the container of this scene. It dereferences without a check, so Inject
    // must have run and T must be available there.
    template <class T> T& The() const { return *scene->Get<T>(); }

    std::string MaskedTokens() const {
        const auto masked = [](const AuthTokenData& data) {
            const std::string& token = data.AuthToken;
            // Only tokens longer than 8 characters show their last 4: "abcdefghi" becomes
            // "****fghi", while "abcdefgh" becomes just "****". A short token would otherwise be
            // shown half or whole.
            return "****" + (token.size() > 8 ? token.substr(token.size() - 4) : "");
        };
        const TokensData& tokens = The<AuthTokenStorage>().Tokens();
        std::string text =
            "Facebook token: [" + (tokens.FbAuthToken ? masked(*tokens.FbAuthToken) : "Empty") + "], Tokens: [";
        for (const AuthTokenData& token : tokens.AuthTokens)
            text += masked(token) + ", ";
        return text + "]";
    }

    void ListAccount() {
        options.Category("Scenes");
        for (const char* name : {"MainMenu", "Game"})
            options.Action(name, [name] { Scenes::Load(name); });

        options.Category("Account").Value("authTokens", [this] { return MaskedTokens(); });
        for (const bool isPrimary : {false, true})
            options.Action(isPrimary ? "AddPrimaryFakeToken" : "AddFakeToken", [this, isPrimary] {
                const std::string token = "fake-" + NewGuid();
                The<AuthTokenStorage>().AddToken(token);
                // The token is added before it is promoted, so that the storage already holds it.
                if (isPrimary)
                    The<AuthTokenStorage>().PromoteToPrimary(token);
            });
        options.Action("CreateGuestAccount",
                       [this] { The<AuthenticationManager>().CreateAndAuthenticateNewGuestAccount(); });
        options.Action("SignInWithApple", [this] {
            auto& apple = The<IAppleLoginManager>();
            // Both reasons not to log in end here with a banner; Supported is asked again only to
            // pick the wording.
            if (!apple.Supported() || apple.LoggedIn())
                return Banners::DisplayNotification(apple.Supported() ? "Already signed in" : "NOT SUPPORTED");
            apple.Login();
        });
        options.Value("idfa", [] {
            return Device::Current().platform == Platform::iOS ? Device::Current().advertisingId : "iOS Only";
        });

        auto& charges = The<ChargesManager>();
        options.Category("Giftboxes").Value("totalCharges", [&charges] {
            return std::to_string(charges.TotalCharges());
        });
        options.Value("consumedCharges", [&charges] { return std::to_string(charges.UnreportedConsumedCharges()); });
        options.Value("currentCharges", [&charges] {
            return std::to_string(charges.TotalCharges() + charges.UnreportedConsumedCharges());
        });
        options.Value("winPoints", [this] {
            return Format("{0} of {1}", The<WinPointManager>().WinPoints, WinPointManager::MaxWinPoints);
        });
        options.Value("tickets", [this] {
            std::string tickets;
            for (const auto& [type, count] : The<GiftboxManager>().AllTickets())
                tickets += Format("{0}: {1}  ", EnumName(type), count);
            return tickets;
        });

        options.Category("Club chat").Action("Spam", [this] { The<DEBUG_ChatSpammer>().Spam(20, 0.01f, 6, 3, 1); });
        options.Action("CountFromZero", [this] { The<DEBUG_ChatSpammer>().CountFromZero(20, 0.5f); });
    }

    void ListDialogs() {
        // Adds an action labelled with the last part of the path:
        // "UI/DiceDialogs/GiftboxChancesDialog" is listed as "GiftboxChancesDialog". Without a
        // slash, rfind gives npos, npos + 1 wraps to 0 and the whole path is the label.
        const auto offer = [this](const std::string& path) {
            options.Action(path.substr(path.rfind('/') + 1), [this, path] { The<DialogManager>().CreateDialog(path); });
        };
        options.Category("Dialogs");
        for (const char* path :
             {"UI/RateUsDialog", "UI/DiceDialogs/GiftboxChancesDialog", "UI/RequestIDFADialog",
              "UI/SpecialOffers/Dialogs/NoMoreAdsOfferDialog", "UI/SpecialOffers/Dialogs/SpinomaniaDialog",
              "UI/DiceDialogs/CollectionsMainMenuDialog"})
            offer(path);
        options.Action("SendGiftDialog", [this] {
            The<DialogManager>().CreateDialog<SendGiftDialog>()->SetRecipient(The<UserRepStorage>().UserRepData());
        });
        options.Choice("storeSegment", segment).Action("SegmentedStoreDialog", [this] {
            const auto store = The<DialogManager>().CreateDialog<SegmentedStoreDialog>("UI/SegmentedStoreDialog");
            store->Set(segment);
            store->Origin = "DebugMenuController";
        });

        // The filter names its target category, so the title must stay equal to the one below. The
        // text field sits in a category of its own and is not part of what it filters.
        options.Category("FilterAll").Text("Filter", filter, [this] { console->SetFilter(filter, "Every dialog"); });
        options.Category("Every dialog");
        // The first call loads templates to test them, so that cost falls on opening this page.
        std::ranges::for_each(AllDialogTemplates(), offer);
    }

    void ListNotifications() {
        const auto& entries = The<MobileNotificationsList>().notifications;
        options.Category("Come back");
        // Each action refers to the element inside the list, not to a copy, so the list must not
        // be refilled or resized while this page is in use.
        for (std::size_t i = 0; i < entries.size(); ++i)
            options.Action(Format("{0}) {1}", i, entries[i].Title()), [this, &entry = entries[i]] {
                // These actions share id 1, so pressing a second one within ten seconds replaces
                // the first notification.
                Schedule(1, entry.Title() + " 🎲", "🔥 " + entry.Description());
            });
        // Here each entry has its own id, so none replaces another. Only the last pass shows the
        // banner: three entries get the ids 555, 556 and 557, and the banner comes with 557. An
        // empty list schedules and shows nothing.
        options.Action("ScheduleAll", [this, &entries] {
            for (int i = 0; i < std::ssize(entries); ++i)
                Schedule(555 + i, entries[i].Title(), entries[i].Description(), i + 1 == std::ssize(entries));
        });

        // Both key lists need at least one entry: with none, the upper bound would be -1 and at
        // would throw.
        options.Category("Custom").Number("title", title, 0, static_cast<int>(titleKeys.size()) - 1);
        options.Value("titleKey", [this] { return titleKeys.at(title); });
        options.Number("text", text, 0, static_cast<int>(textKeys.size()) - 1).Value("textKey", [this] {
            return textKeys.at(text);
        });
        options.Action("ScheduleCustom", [this] {
            const MobileNotification words{titleKeys.at(title), textKeys.at(text)};
            // The id encodes the choice: title 2 with text 7 gives 207. Combinations stay distinct
            // as long as the text index is below 100.
            Schedule(text + 100 * title, words.Title(), words.Description());
        });
    }

    // Clears the id before using it again, so a repeated press restarts the ten seconds instead of
    // leaving the earlier notification pending.
    void Schedule(int id, const std::string& heading, const std::string& words, bool isTold = true) {
        auto& scheduler = The<LocalPushNotificationScheduler>();
        scheduler.ClearNotification(id);
        scheduler.ScheduleNotification(id, heading, words, scheduler.DefaultChannelId,
                                       DateTime::UtcNow().AddSeconds(10));
        if (isTold)
            Banners::DisplayNotification("Scheduled");
    }

    void ListGames() {
        options.Category("Games");
        for (const Games::Game& game : Asset::Load<Games>("Debug/Games")->games)
            options.Action(game.name, [this, game] { StartGame(game); });
    }

    void StartGame(const Games::Game& game) {
        using Starter = DataGameServer::DebugPlayerStartControl;
        DataGameServer::JoinGameDebugControls controls;
        // Pairs each hand with the list it fills, so one loop serves both sides. "1c 10h 12s" adds
        // three cards; an empty hand skips the parser and leaves its list empty.
        for (const auto& [hand, cards] :
             {std::pair(&game.player, &controls.CardsForMe), {&game.opponent, &controls.CardsForOpponent}})
            if (!hand->cards.empty())
                for (const auto& card :
                     CardStringParser::ParseNetworkCards<DataGameServer::NetworkCard::NetworkCardNoUID>(hand->cards))
                    cards->push_back(card);
        // The comparison is exact, so "Player" with a capital letter also ends up as a random
        // seat.
        controls.PlayerStartControl = game.start == "player" ? Starter::THIS_PLAYER_STARTS
            : game.start == "opponent"                       ? Starter::OPPONENT_STARTS
                                                             : Starter::RANDOM_SEAT;
        // The room is dereferenced at once, so group and room in the asset must name one that the
        // room data already holds.
        const auto room = The<RoomInfosRepresentation>().FindBetRoomInfo(game.group, game.room);
        const MatchData match{room->RoomId, MatchType::BET, room->BetCoins};
        The<DialogManager>().CreateDialog<MatchMakingDialog>()->SetFakeGameTarget(
            match, MatchMakingDialog::AIType::NORMAL, controls);
    }

    Container* scene = nullptr;
    Ref<DebugConsole> console;
    bool onlyGames = false;
    std::vector<std::string> titleKeys, textKeys;

    DebugOptions options;
    std::string filter;
    StoreSegment segment = StoreSegment::Default;
    // Indexes into titleKeys and textKeys, not the words themselves.
    int title = 0, text = 0;
};
KIVO_COMPONENT(DebugMenuController)

}
