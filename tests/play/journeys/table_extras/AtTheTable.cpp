/*
 * Plays what players can do around a running game: send phrases and emotes, change the table, ask
 * for a rematch and make friends. Collector describes an account that owns the extras and can pay
 * for them. Where two people are needed, SitDownTogether brings both into the same game; Anna is
 * then driven directly, while Ben's steps are handed to ben.Do as lambdas that capture nothing.
 * Effects are checked on the other player's screen or in the client's own state, and costs as a
 * drop in charges below a total noted beforehand.
 */
#include "tests/play/player/Matches.h"

#include "devserver/collections/Charges.h"
#include "devserver/collections/Items.h"
#include "devserver/friends/FriendsService.h"
#include "game/features/table_extras/chat/PredefinedChat.h"
#include "game/features/table_extras/tables/TableSwitcher.h"
#include "game/net/GameServerConnection.h"
#include "game/player/inventory/ChargesManager.h"
#include "protocol/clients/InGameChatService.h"
#include "tests/play/player/OtherPlayer.h"

namespace kivo::play {

// The pieces that Collector gives away. Names to touch are built from these numbers, such as
// "Item_4" and "Emote_12", so a change here moves both together.
static constexpr int otherTable = 4, legendaryEmote = 12;

// The 100 charges pay for emotes and tables that cost something. A test that needs a poor account
// replaces prepare as a whole and so loses all three gifts.
static Arrival Collector(std::string name) {
    return {.level = 10, .coins = 5'000, .name = std::move(name), .prepare = [](devserver::Player& account) {
                devserver::GiveCharges(account, 100);
                devserver::GivePieces(account, "Tables", otherTable);
                devserver::GivePieces(account, "Emotes", legendaryEmote);
            }};
}

// Ben enters the search first and Anna sits down after him. His deal is awaited in a separate step
// at the end, because it needs her to have joined; once this returns, both have been waited for.
static void SitDownTogether(Player& anna, OtherPlayer& ben) {
    GoToRoom(anna, firstRoom);
    ben.Do([](Player& me) {
        GoToRoom(me, firstRoom);
        me.Touch(firstRoom);
    });
    SitDown(anna);
    ben.Do([](Player& me) { AwaitDeal(me); });
}

// Expects the chat to be closed, since it begins by opening it. It waits for the sheet to finish
// loading and selects the first set before it looks for the emote; id 12 becomes "Emote_12".
static void SendEmote(Player& player, int id) {
    player.Touch("openChat");
    player.AwaitGone("sheetWait");
    player.Touch("Set_0");
    player.Pass(0.5f);
    player.Touch("Emote_" + std::to_string(id));
}

TEST(AtTheTable, PhrasesAndEmotesReachTheOpponent) {
    Venue venue;
    Player anna(venue, Collector("Anna"));
    OtherPlayer ben(venue, Collector("Ben"));
    SitDownTogether(anna, ben);
    anna.Pass(2);
    anna.Shoot("Game_extras");
    anna.Touch("openChat");
    anna.Pass(1);
    anna.Shoot("Game_chat");
    anna.Touch("Set_1");
    anna.Pass(1);
    anna.Shoot("Game_chatLocked");
    anna.Back();
    // The sheet has to go within a second, and the back key must not also reach the game and ask
    // about resigning.
    anna.AwaitGone("CloseChat", 1);
    EXPECT_FALSE(anna.Sees("resign")) << "the key has closed the sheet alone";
    anna.Touch("openChat");
    anna.Touch("CHAT_PREDEFINED_GOODLUCK");
    ben.Do([](Player& me) {
        me.Await("opponent/CHAT_PREDEFINED_GOODLUCK");
        SendEmote(me, 2);
    });
    // The three emotes sent in this test appear differently: 2 as a still picture, 10 moving and
    // 12 in a spotlight. Waiting for the particular name checks the kind of display too.
    anna.Await("opponent/still");
    anna.Pass(0.4f);
    anna.Shoot("Game_emote");

    // Noted before sending, so that the later comparison shows emote 10 costs something without
    // tying the test to its price.
    const int charges = anna.Get<ChargesManager>().TotalCharges();
    SendEmote(anna, 10);
    ben.Do([](Player& me) { me.Await("opponent/moving"); });
    anna.Pass(0.5f);
    anna.Shoot("Game_movingEmote");
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Get<ChargesManager>().TotalCharges() < charges; }));

    ben.Do([](Player& me) { SendEmote(me, legendaryEmote); });
    anna.Await("opponent/spotlight");
    anna.Pass(0.8f);
    anna.Shoot("Game_legendaryEmote");
    // The last bubble must be gone here, or the check below that no bubble appears could find this
    // one.
    anna.AwaitGone("opponent/bubble");

    anna.Touch("TableMenu");
    anna.Pass(0.5f);
    // Probes each row close to its lower and upper edge, at 3 and 97 percent of its height, so
    // that a switch which only reacts in its middle fails.
    for (const char* name : {"menuSlide/sounds", "menuSlide/ambience", "receiveEmotes", "emoteSounds"})
        for (const float height : {0.03f, 0.97f})
            EXPECT_TRUE(sight::Reach(*sight::FindAll(name).front(), {0.5f, height})) << name << " at " << height;
    // Turns the reception off. Ben's next emote is still sent, but must not show up on Anna's
    // side.
    anna.Touch("receiveEmotes");
    anna.Back();
    ben.Do([](Player& me) { SendEmote(me, 2); });
    anna.Pass(0.6f);
    EXPECT_FALSE(anna.Sees("opponent/bubble"));

    const Ref<PredefinedChat> chat = anna.Find<PredefinedChat>();
    // The spectators' part is called on the chat object directly, as nobody is watching this game.
    chat->ShowSpectatorReaction("SPECTATOR_HEART");
    anna.Await("reactions/Image");
    chat->SwitchToSpectatorEmotes();
    anna.Touch("openChat");
    anna.Await("EmoteUI");
    anna.Pass(0.5f);
    anna.Shoot("Game_spectatorEmotes");
    anna.AwaitGone("reactions/Image");
}

TEST(AtTheTable, AMessageWithoutAnAnswerLetsItsConnectionGo) {
    Venue venue;
    Player anna(venue, Collector("Anna"));
    SitDown(anna);
    auto memory = std::make_shared<char>();
    const std::weak_ptr<char> kept = memory;
    // The pointer moves into the handler, and the test keeps only a weak one. It expires when the
    // connection's call manager lets go of its handlers, which makes the end of the connection
    // observable.
    anna.Get<GameServerConnection>().callManager.RegisterHandler(-1, [memory = std::move(memory)](int, ByteView) {});
    // Leaves the chat message without its answer while the scene changes; a pending call must not
    // keep the connection alive.
    venue.Faults().calls["InGameChatService.SendChatMessage"] = devserver::Faults::Mishap::Late;
    anna.Touch("openChat");
    anna.Touch("CHAT_PREDEFINED_HELLO");
    Scenes::Load("MainMenu");
    EXPECT_TRUE(anna.PassUntil([&] { return kept.expired(); }, 5));
}

TEST(AtTheTable, OneChangesTheTableForBoth) {
    Venue venue;
    Player anna(venue, Collector("Anna"));
    OtherPlayer ben(venue, Collector("Ben"));
    SitDownTogether(anna, ben);
    // Who begins is not fixed. If Anna is not on turn within 6 seconds, she looks at the tables
    // while waiting and Ben plays, which brings the turn to her; otherwise this part is skipped.
    if (!anna.PassUntil([&] { return IsOnTurn(anna); }, 6)) {
        anna.Touch("openTables");
        anna.Pass(1);
        anna.Shoot("Game_tablesWaiting");
        anna.Touch("CloseTables");
        ben.Do([](Player& me) { PlayTurn(me); });
        ASSERT_TRUE(anna.PassUntil([&] { return IsOnTurn(anna); }));
    }
    // Taken after any waiting and before the table is used, so that the drop belongs to the change
    // of table.
    const int charges = anna.Get<ChargesManager>().TotalCharges();
    anna.Touch("openTables");
    anna.Await("CloseTables");
    anna.Back();
    anna.AwaitGone("CloseTables", 1);
    EXPECT_FALSE(anna.Sees("resign"));
    anna.Touch("openTables");
    anna.Touch("Item_" + std::to_string(otherTable));
    anna.Pass(0.6f);
    anna.Shoot("Game_tables");
    anna.Touch("useTable");
    // Ben first sees the table announced and, some seconds later, in place. The expectation about
    // his switcher has to stand inside the lambda, because it looks at his client and not at
    // Anna's.
    ben.Do([](Player& me) {
        me.Await("opponent/table");
        me.Pass(0.5f);
        me.Shoot("Game_tableAnnounced");
        me.Pass(4);
        me.Shoot("Game_tableChanged");
        EXPECT_TRUE(me.Find<TableSwitcher>()->IsAlreadyQueuedOrDisplayed(otherTable));
    });
    EXPECT_TRUE(anna.Find<TableSwitcher>()->IsAlreadyQueuedOrDisplayed(otherTable));
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Get<ChargesManager>().TotalCharges() < charges; }));
}

TEST(AtTheTable, TheOwnTableIsChosenWhileAnOpponentIsSought) {
    Venue venue;
    Player anna(venue, Collector("Anna"));
    const int charges = anna.Get<ChargesManager>().TotalCharges();
    GoToRoom(anna, firstRoom);
    anna.Touch(firstRoom);
    // The search is still running at this moment; the table has to be chosen before the deal that
    // is awaited next.
    anna.Pass(1.5f);
    anna.Shoot("MatchMakingDialog_ownTable");
    anna.Touch("useOwnTable");
    AwaitDeal(anna);
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Get<ChargesManager>().TotalCharges() < charges; }));
    EXPECT_TRUE(anna.Find<TableSwitcher>()->IsAlreadyQueuedOrDisplayed(otherTable));
}

TEST(AtTheTable, TheServerPassesOnOnlyEmotesThatAreOwned) {
    using namespace DataGameServer;
    Venue venue;
    Player anna(venue, Collector("Anna"));
    SitDown(anna);
    // Some of the requests below are meant to be refused, so errors are expected.
    anna.Tolerate();
    auto& server = anna.Get<GameServerConnection>();
    // The first element spells out the pair type, which lets the others be plain braces.
    // "Emote_12" is owned through Collector, and "Emote_12x" checks that a number followed by a
    // letter is not taken for 12.
    for (const auto& [emote, owned] : {std::pair("ANGRY_1", true),
                                       {"ANIM_KISS_1", true},
                                       {"Emote_12", true},
                                       {"Emote_23", false},
                                       {"Emote_12x", false},
                                       {"ANIM_ROTFL_1", false}}) {
        SendChatMessageReq request;
        request.Message.Edit().MessageType = ChatMessageType::EMOTICON;
        request.Message.Edit().Data = emote;
        // Empty means that no answer has come yet, which keeps a refusal apart from silence. The
        // assertion below ends the test before an empty value could be read.
        std::optional<bool> passed;
        // Goes straight to the service, past the chat sheet, so that the server's own decision is
        // tested and not what the sheet offers.
        server.InGameChatService->SendChatMessage(request)
            .NotSettingTargetOnPurpose()
            .OnComplete([&] { passed = true; })
            .OnFailed([&] { passed = false; });
        ASSERT_TRUE(anna.PassUntil([&] { return passed.has_value(); }));
        EXPECT_EQ(*passed, owned) << emote;
    }
}

TEST(AtTheTable, TheOwnTableIsOfferedForARematch) {
    Venue venue;
    Player anna(venue, Collector("Anna"));
    OtherPlayer ben(venue, Collector("Ben"));
    SitDownTogether(anna, ben);
    Win(anna);
    // Ben asks first, and Anna picks her table before she agrees, since her agreement starts the
    // next game.
    ben.Do([](Player& me) { me.Touch("rematch"); });
    anna.Await("useOwnTable");
    anna.Pass(2);
    anna.Shoot("GameEndRematchDialog_ownTable");
    anna.Touch("useOwnTable");
    anna.Touch("rematch");
    anna.AwaitGone("GameEndRematchDialog");
    AwaitDeal(anna);
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Find<TableSwitcher>()->IsAlreadyQueuedOrDisplayed(otherTable); }));
}

TEST(AtTheTable, WhatCostsChargesCanBeChosenAsSoonAsTheySuffice) {
    Venue venue;
    Arrival poor = Collector("Anna");
    // Takes away exactly what the account holds, whatever a new one is given, and leaves it with
    // zero charges but still in possession of the table.
    poor.prepare = [](devserver::Player& account) {
        devserver::GivePieces(account, "Tables", otherTable);
        devserver::TakeCharges(account, devserver::ChargesOf(account));
    };
    Player anna(venue, poor);
    SitDown(anna);
    anna.Touch("openChat");
    anna.Await("TooDear");
    anna.Pass(0.5f);
    anna.Shoot("Game_emotesTooDear");
    // With no charges, emote 10 is locked while emote 2, which costs nothing, stays available.
    EXPECT_FALSE(anna.CanTouch("Emote_10"));
    EXPECT_TRUE(anna.CanTouch("Emote_2"));
    anna.Touch("CloseChat");
    ASSERT_TRUE(anna.PassUntil([&] { return IsOnTurn(anna); }, 60));
    anna.Touch("openTables");
    anna.Await("obstacle");
    anna.Pass(0.5f);
    anna.Shoot("Game_tablesTooDear");
    // Given on the server while the sheet is open: the obstacle must vanish within 2 seconds
    // without the sheet being opened again.
    devserver::GiveCharges(anna.Account(), 50);
    anna.AwaitGone("obstacle", 2);
}

TEST(AtTheTable, OpponentsBecomeFriendsAndWrite) {
    Venue venue;
    Player anna(venue, Collector("Anna"));
    OtherPlayer ben(venue, Collector("Ben"));
    SitDownTogether(anna, ben);
    anna.Touch("addFriend");
    anna.Touch("YES_BUTTON");
    anna.AwaitGone("addFriend");
    ben.Do([](Player& me) {
        me.Pass(1);
        me.Shoot("Game_asked");
        // Ben answers with the same button that Anna used for asking; the request counts as
        // accepted when the server lists the two as friends.
        me.Touch("addFriend");
        me.Touch("YES_BUTTON");
    });
    ASSERT_TRUE(anna.PassUntil([&] { return devserver::AreFriends(anna.Account(), ben.Account().Id()); }));
    anna.Pass(2);
    anna.Touch("startChat");
    anna.Write("message", "Well played");
    anna.Press(Key::Return);
    anna.Pass(1);
    anna.Shoot("Game_conversation");
    ben.Do([](Player& me) {
        // The unread mark must reach Ben during the game. He then opens the conversation through
        // the table's menu instead of the chat button.
        me.Await("startChat/unread");
        me.Shoot("Game_unread");
        me.Touch("TableMenu");
        me.Pass(1);
        me.Shoot("Game_pauseMenu");
        me.Touch("ConversationListItem");
        me.Await("MessageList/Well played");
    });
}

}
