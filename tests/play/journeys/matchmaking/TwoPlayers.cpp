// Two real games find each other in each of the three ways.
#include "devserver/accounts/AuthService.h"
#include "devserver/accounts/UserService.h"
#include "devserver/friends/FriendsService.h"
#include "devserver/friends/PrivateChatService.h"
#include "devserver/rewards/HourlyBonusService.h"
#include "devserver/tables/Tables.h"
#include "engine/draw/Screen.h"
#include "game/localization/LocText.h"
#include "game/net/GameServerConnection.h"
#include "game/net/MainServerConnection.h"
#include "game/net/NetworkGameData.h"
#include "game/player/contacts/FriendsManager.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/tutorial/engine/TutorialState.h"
#include "game/ui/dialogs/SequenceRunner.h"
#include "tests/play/player/Matches.h"
#include "tests/play/player/OtherPlayer.h"

namespace kivo::play {

namespace {

// Touches the friend entry without saying which, so the two accounts must have been made friends
// before and have no others. The dialog stays open with the friend chosen, ready for a stake.
void ChooseTheOnlyFriend(Player& player) {
    player.CloseDialogs();
    GoToRoom(player, "PlayWithFriendsButton");
    player.Touch("PlayWithFriendsButton");
    player.Touch("PlayWithFriendsDialog/friend");
}

// The stake is the position of a button and no amount: 0 stands for 100 coins. It returns when the
// host's game shows that it waits, so the next step can be the guest's answer.
void Invite(Player& player, int stake) {
    ChooseTheOnlyFriend(player);
    player.Touch("PlayWithFriendsDialog/bet", stake);
    player.Touch("PlayWithFriendsDialog/play");
    player.Await("waiting");
}

// Puts the code together from its five boxes, from left to right. The page of a created game must
// be open. The result is handed to the other player as an argument of Do.
std::string ShownCode(Player& host) {
    std::string code;
    for (const char* box : {"code1", "code2", "code3", "code4", "code5"})
        code += host.TextOf(box);
    return code;
}

// Anna is played directly, Ben through Do, whose lambdas capture nothing and get what they need as
// further arguments. The venue is declared first because both players are built on it, and it is
// therefore destroyed last.
struct TwoPlayers : testing::Test {
    // No computer may take the free seat, or the two would not meet each other. Fifteen points
    // keep a match short enough to be played to its end. It is also used outside the fixture, by a
    // test that needs a search without a result.
    static devserver::Options AmongPeople() {
        devserver::Options options = Venue::Quiet();
        options.computerAfter = -1;
        options.targetPoints = 15;
        return options;
    }

    void ExpectOneTable() {
        AwaitDeal(anna);
        ben.Do([](Player& me) { AwaitDeal(me); });
        // Without this the comparison below would also hold for two players who sit nowhere, as
        // both tables would be null. A failure leaves only this function, not the test that called
        // it.
        ASSERT_TRUE(devserver::TableOf(anna.Account()));
        EXPECT_EQ(devserver::TableOf(anna.Account()), devserver::TableOf(ben.Account()));
        EXPECT_TRUE(anna.Reads("Ben"));
    }

    // Counts Anna's turns only. Ben plays whenever it is his turn and otherwise lets half a second
    // go by, so neither waits for the other for ever. It stops early when Anna sees the end, so
    // fewer turns than asked for are fine.
    void PlayTurns(int most) {
        for (int turn = 0; turn < most && !SeesTheEnd(anna);) {
            if (IsOnTurn(anna))
                PlayTurn(anna), ++turn;
            ben.Do([](Player& me) { IsOnTurn(me) ? PlayTurn(me) : me.Pass(0.5f); });
        }
    }

    Venue venue{AmongPeople()};
    OtherPlayer ben{venue, {.level = 9, .coins = 1'000, .name = "Ben"}};
    Player anna{venue, {.level = 9, .coins = 1'000, .name = "Anna"}};
};

}

TEST_F(TwoPlayers, MeetInARoomAndPlayAgain) {
    GoToRoom(anna, firstRoom);
    ben.Do([](Player& me) {
        GoToRoom(me, firstRoom);
        me.Touch(firstRoom);
    });
    anna.Touch(firstRoom);
    // Asks the server, which knows of the table before Anna's game shows it. Back is then pressed
    // in the gap between the two, and must not take her out of a match that has already been made.
    ASSERT_TRUE(anna.PassUntil([&] { return devserver::TableOf(anna.Account()); }));
    anna.Pass(0.5f);
    anna.Back(); // too late
    ExpectOneTable();
    PlayTurns(200);
    ASSERT_TRUE(SeesTheEnd(anna));
    // What one wins the other loses: after a stake of 100 they would have 1,100 and 900. The sum
    // alone would also be right if nothing had been paid, so the next line asks for a change.
    EXPECT_EQ(anna.Account().rep.Coins + ben.Account().rep.Coins, 2'000);
    EXPECT_NE(anna.Account().rep.Coins, 1'000);

    ben.Do([](Player& me) { me.Touch("rematch"); });
    anna.Await("bubble");
    anna.Pass(1);
    anna.Shoot("GameEndRematchDialog_asked");
    anna.Touch("rematch");
    anna.AwaitGone("GameEndRematchDialog");
    ExpectOneTable();

    ben.Do([](Player& me) {
        Resign(me);
        me.Await("GameEndRematchDialog");
        me.Pass(1);
        me.Back(); // says no as the button does
        me.AwaitScene("MainMenu");
    });
    ASSERT_TRUE(anna.PassUntil([&] { return SeesTheEnd(anna); }));
    anna.Pass(4);
    anna.Shoot("GameEndRematchDialog_left");
    EXPECT_FALSE(anna.CanTouch("rematch"));
    EXPECT_EQ(anna.Account().rep.Coins + ben.Account().rep.Coins, 2'000);
    // Two matches have ended, the first and the rematch that Ben resigned. Nobody knows who won
    // the first, so only the sum is certain: 2 + 0 or 1 + 1.
    EXPECT_EQ(std::stoi(anna.TextOf("myWins")) + std::stoi(anna.TextOf("theirWins")), 2);
}

// Gives its tests two starting points: Begin leaves both in a running match, End leaves both in
// front of the end dialog with Anna as the winner. Every test here calls one of them first.
struct AfterAMatch : TwoPlayers {
    // Ben has to be searching before Anna sits down. SitDown ends at a table, and with no computer
    // to play against he is the only one who can fill it.
    void Begin() {
        ben.Do([](Player& me) {
            GoToRoom(me, firstRoom);
            me.Touch(firstRoom);
        });
        SitDown(anna);
        ben.Do([](Player& me) { AwaitDeal(me); });
    }

    void End() {
        Begin();
        Win(anna);
        ben.Do([](Player& me) {
            me.Await("GameEndRematchDialog/leave");
            me.Pass(1); // then the back key counts
        });
    }

    static bool HearsNo(const Player& player) { return player.Reads(Translator::T("GAME_REMATCH_INTENT_NO")); }
};

TEST_F(AfterAMatch, AShortCutTakesBackTheWishAndEndsNothing) {
    End();
    ben.Do([](Player& me) {
        me.Touch("rematch");
        me.Await("spinner");
    });
    anna.Await("bubble");
    // The cut comes after Anna has seen the wish, so the two games now differ on purpose: Ben's
    // forgets that he asked, while Anna's still shows his yes.
    venue.Page("/debug/drop");
    venue.Pass(5);
    ben.Do([](Player& me) {
        EXPECT_FALSE(me.Sees("spinner"));
        EXPECT_FALSE(me.Sees("bubble"));
    });
    EXPECT_TRUE(anna.Reads(Translator::T("GAME_REMATCH_INTENT_YES")));
    anna.Touch("rematch");
    ben.Do([](Player& me) {
        me.Await("bubble");
        // Ben is asked afresh, which shows that his first wish no longer counts. If it did, Anna's
        // press would have been the second yes and the match would have begun without him.
        EXPECT_EQ(me.TextOf("rematch"), Translator::T("ACCEPT_BUTTON"));
        me.Touch("rematch");
    });
    anna.AwaitGone("GameEndRematchDialog");
    ExpectOneTable();
}

TEST_F(AfterAMatch, AWishWhoseAnswerACutTookCanBeRepeated) {
    End();
    // The answer takes 1 and the cut comes after 0.4, so the wish is sent but its answer is lost
    // with the connection. The delay is taken back before the cut, so that it doesn't slow down
    // the return.
    venue.Faults().answerDelay = 1;
    ben.Do([](Player& me) {
        me.Touch("rematch");
        me.Pass(0.4f);
    });
    venue.Faults().answerDelay = 0;
    venue.Page("/debug/drop");
    venue.Pass(5);
    ben.Do([](Player& me) {
        EXPECT_FALSE(me.Sees("spinner"));
        me.Tolerate();
    });
    // Keeps Ben out after the disconnect below, since a quick new login would let his press
    // through. Anna is logged in already and isn't touched by it.
    venue.Faults().calls["AuthService.Authenticate"] = devserver::Faults::Mishap::Error;
    ben.Do([](Player& me) {
        me.Get<MainServerConnection>().Disconnect();
        me.Touch("rematch"); // nor does one count that the server can't hear
        me.Pass(5);
        EXPECT_TRUE(me.CanTouch("rematch"));
    });
    venue.Faults().calls.clear();
    venue.Pass(10);
    // Ben gets a question and not a match, so neither of his two presses has counted. Only the
    // third one, after the bubble, may start the rematch.
    anna.Touch("rematch");
    ben.Do([](Player& me) {
        me.Await("bubble");
        me.Touch("rematch");
    });
    anna.AwaitGone("GameEndRematchDialog");
    ExpectOneTable();
}

TEST_F(AfterAMatch, WhoComesBackToOneThatWasLostOnTimeHearsOfTheWish) {
    Begin();
    ben.Kill();
    // The long wait lets Ben's time run out, as nobody plays for him. Anna then asks while he is
    // still away, so the bubble has to be part of what he finds when he comes back to the end
    // dialog.
    ASSERT_TRUE(anna.PassUntil([&] { return SeesTheEnd(anna); }, 300));
    anna.Touch("rematch");
    anna.Await("spinner");
    ben.Start();
    ben.Do([](Player& me) {
        me.Await("GameEndRematchDialog/bubble", 60);
        me.Pass(1);
        me.Shoot("GameEndRematchDialog_askedWhileAway");
        EXPECT_EQ(me.TextOf("rematch"), Translator::T("ACCEPT_BUTTON"));
        me.Touch("rematch");
    });
    anna.AwaitGone("GameEndRematchDialog");
    ExpectOneTable();
}

TEST_F(AfterAMatch, WhoeverDoesntComeBackSaysNo) {
    End();
    ben.Kill();
    anna.Pass(10);
    anna.Touch("rematch");
    // A lost connection isn't a no at once. About 10 + 2 after the kill Anna still waits with her
    // spinner, and within 5 more the server must have given Ben up and told her.
    anna.Pass(2);
    EXPECT_TRUE(anna.Sees("spinner"));
    EXPECT_TRUE(anna.PassUntil([&] { return HearsNo(anna); }, 5));
    EXPECT_FALSE(anna.Sees("spinner"));
}

TEST_F(AfterAMatch, ANoThatWasMissedDuringACutIsHeardAfterwards) {
    End();
    ben.Do([](Player& me) { me.Touch("rematch"); });
    anna.Await("bubble");
    anna.Tolerate();
    // Must be set before the disconnect, or Anna could be back before Ben leaves and hear his no
    // directly. Ben's own connection stays up, so the server does learn of it.
    venue.Faults().calls["AuthService.Authenticate"] = devserver::Faults::Mishap::Error;
    anna.Get<MainServerConnection>().Disconnect();
    ben.Do([](Player& me) {
        me.Back();
        me.AwaitScene("MainMenu");
    });
    // Anna can't know yet that Ben has left, so the button still works. After the next login she
    // has to be told, and the button is disabled.
    EXPECT_TRUE(anna.CanTouch("rematch"));
    venue.Faults().calls.clear();
    EXPECT_TRUE(anna.PassUntil([&] { return HearsNo(anna); }));
    EXPECT_FALSE(anna.CanTouch("rematch"));
}

TEST_F(AfterAMatch, WhoLeavesDuringACutSaysNo) {
    End();
    anna.Touch("rematch");
    ben.Do([](Player& me) {
        me.Await("bubble");
        me.Tolerate();
        // Unlike in the test before, nothing prevents a new login. Ben leaves at once, while he is
        // cut off, and Anna must still hear his no within 5.
        me.Get<MainServerConnection>().Disconnect();
        me.Back();
        me.AwaitScene("MainMenu");
    });
    EXPECT_TRUE(anna.PassUntil([&] { return HearsNo(anna); }, 5));
    EXPECT_FALSE(anna.Sees("spinner"));
}

TEST_F(TwoPlayers, MeetByACode) {
    GoToRoom(anna, "CustomGameButton");
    anna.Touch("CustomGameButton");
    anna.Touch("create/button");
    anna.Tap(anna.PlaceOf("bet")); // half of a double click
    EXPECT_TRUE(anna.Sees("bet"));
    anna.Pass(0.5f);
    EXPECT_TRUE(anna.Sees("bet")) << "no stake was chosen yet";
    anna.Shoot("CodeJoinDialog_stakes");
    anna.Touch("bet", 0);
    const std::string code = ShownCode(anna);
    anna.Shoot("CodeJoinDialog_created");

    ben.Do(
        [](Player& me, const std::string& right) {
            GoToRoom(me, "CustomGameButton");
            me.Touch("CustomGameButton");
            me.Touch("join/button");
            // The wrong code comes first. The check at the head of the second round then proves
            // that it led to no offer, and that the keypad takes another code afterwards. The
            // comparison in the picture's name gives 0 for the wrong and 1 for the right one.
            for (const std::string& digits : {std::string("00001"), right}) {
                EXPECT_FALSE(me.Sees("offer"));
                for (const char digit : digits)
                    me.Touch(std::string("key") + digit);
                me.Pass(1);
                me.Shoot("CodeJoinDialog_typed" + std::to_string(digits == right));
            }
        },
        code);
    anna.Await("guest");
    anna.Shoot("CodeJoinDialog_joined");
    // A reference, so that the delay can be switched on and off around one step. The late answers
    // open a gap in which the server has the table and Anna's screen doesn't show it. Her Back
    // falls into that gap and the server refuses it, hence the tolerated message.
    double& delay = venue.Server().options.faults.answerDelay;
    delay = 2;
    ben.Do([](Player& me) { me.Touch("accept"); });
    ASSERT_TRUE(anna.PassUntil([&] { return devserver::TableOf(anna.Account()); }));
    delay = 0;
    anna.Tolerate("Failed to destroy game.");
    anna.Back(); // too late
    ExpectOneTable();
    PlayTurns(2);
}

TEST_F(TwoPlayers, WhoClosesAGameByCodeTooLatePlays) {
    GoToRoom(anna, "CustomGameButton");
    anna.Touch("CustomGameButton");
    anna.Touch("create/button");
    anna.Touch("bet", 0);
    ben.Do(
        [](Player& me, const std::string& code) {
            GoToRoom(me, "CustomGameButton");
            me.Touch("CustomGameButton");
            me.Touch("join/button");
            for (const char digit : code)
                me.Touch(std::string("key") + digit);
            me.Await("offer");
            me.Tolerate("Failed to leave game.");
        },
        ShownCode(anna));
    anna.Tolerate("Failed to destroy game.");
    const auto doubleClickClose = [](Player& me) {
        // The place is looked up once, before the first press, because the button may be gone by
        // the second. That one then hits whatever lies there by now, 0.1 later, well within the
        // answer's delay of 1.
        const Vec2 close = me.PlaceOf("CodeJoinDialog/frameClose");
        for (int press = 0; press < 2; ++press) {
            me.Tap(close);
            me.Pass(0.1f);
        }
    };
    venue.Faults().answerDelay = 1;
    ben.Do([](Player& me) { me.Touch("accept"); });
    ben.Do(doubleClickClose);
    doubleClickClose(anna);
    ExpectOneTable();
}

TEST_F(TwoPlayers, MeetByAnInvitation) {
    devserver::MakeFriends(anna.Account(), ben.Account());
    ben.Do([](Player& me) { me.CloseDialogs(); });
    anna.CloseDialogs();
    const auto invite = [](Player& me) {
        // The stake is chosen before the friend, and pressed twice. Neither the second press nor
        // the choice of a friend may change it, as the line after next checks.
        for (int presses = 0; presses < 2; ++presses)
            me.Touch("PlayWithFriendsDialog/bet", 0);
        me.Touch("PlayWithFriendsDialog/friend");
        EXPECT_EQ(me.TextOf("PlayWithFriendsDialog/stakeCoins"), "100") << "chosen before the friend was";
        me.Touch("goal50");
        me.Shoot("PlayWithFriendsDialog_chosen");
        me.Touch("PlayWithFriendsDialog/play");
        me.Pass(1);
        me.Shoot("PlayWithFriendsDialog_waiting");
    };
    ben.Do([](Player& me) {
        GoToRoom(me, "PlayWithFriendsButton");
        me.Touch("PlayWithFriendsButton");
    });
    ben.Do(invite);
    anna.Touch("decline");
    ben.Do([](Player& me) { me.AwaitGone("waiting"); });
    EXPECT_EQ(ben.Account().rep.Coins, 1'000);

    // Ben only presses play again. The friend, the stake and the goal must have outlasted the
    // refusal, which the goal of 50 (the venue's own is 15) and the balance of 1,000 - 100 = 900
    // confirm below.
    ben.Do([](Player& me) { me.Touch("PlayWithFriendsDialog/play"); });
    anna.Touch("FriendGameInvitationDialog/ready");
    ExpectOneTable();
    EXPECT_EQ(devserver::TableOf(anna.Account())->GetMatch().Rules().targetPoints, 50);
    EXPECT_EQ(+anna.Get<FriendsManager>().Get(ben.Account().Id())->UserRep->Coins, 900) << "the stake has been paid";
    PlayTurns(2);
}

TEST_F(TwoPlayers, WhoDeclinesInvitesInTurn) {
    devserver::MakeFriends(anna.Account(), ben.Account());
    Invite(anna, 2);
    ben.Do([](Player& me) {
        me.Touch("FriendGameInvitationDialog/decline");
        Invite(me, 0);
    });
    anna.Touch("FriendGameInvitationDialog/ready"); // beside the open dialog
    ExpectOneTable();
    // Anna had chosen a different stake for her own invitation. Accepting Ben's has to replace it
    // in her game, not only on the server.
    EXPECT_EQ(anna.Get<NetworkGameDataProvider>().Data.MatchData->BetCoins, 100)
        << "also what the next game would cost";
}

TEST_F(TwoPlayers, OfTwoInvitationsTheFirstCounts) {
    devserver::MakeFriends(anna.Account(), ben.Account());
    ChooseTheOnlyFriend(anna);
    ben.Do([](Player& me) { Invite(me, 0); });
    // True for screens wider than 4:3. At 1920 x 1080 it compares 5,760 with 4,320 and the button
    // is tried, at 1024 x 768 both sides are 3,072 and it is left out.
    if (Screen::Width() * 3 > Screen::Height() * 4) { // else his invitation lies above the button, which it disarms
        anna.Touch("PlayWithFriendsDialog/play");     // for 1,000
        anna.Await("PLAYWITHFRIENDS_YOUHAVEPENDING");
    }
    anna.Touch("FriendGameInvitationDialog/ready");
    ExpectOneTable();
    // Exactly Ben's stake of 100 is gone, so Anna's own attempt, which was refused because his
    // invitation was pending, has cost nothing.
    EXPECT_EQ(anna.Account().rep.Coins, 900);
}

TEST_F(TwoPlayers, WhoIsReadyOpensNothingAboveTheGame) {
    devserver::MakeFriends(anna.Account(), ben.Account());
    ben.Do([](Player& me) { Invite(me, 0); });
    EXPECT_TRUE(anna.CanTouch("FriendsButton"));
    venue.Server().options.faults.answerDelay = 1;
    anna.Touch("FriendGameInvitationDialog/ready");
    // Looks every 0.1 until the match is on screen, because a single look could miss the moment in
    // which the menu is free again. The check before the press shows that the button does work
    // without an accepted invitation.
    while (Scenes::ActiveName() != "Game") {
        ASSERT_FALSE(anna.CanTouch("FriendsButton")) << "nor an advert";
        anna.Pass(0.1f);
    }
    ExpectOneTable();
}

TEST_F(TwoPlayers, WhoCancelsTooLatePlays) {
    devserver::MakeFriends(anna.Account(), ben.Account());
    anna.Tolerate("Failed to cancel invitation.");
    Invite(anna, 0);
    double& delay = venue.Server().options.faults.answerDelay;
    delay = 2;
    ben.Do([](Player& me) { me.Touch("FriendGameInvitationDialog/ready"); });
    // Goes by the server's table and not by the screen. Only then is the cancellation certain to
    // come too late and to be refused, with the one message that Anna tolerates.
    ASSERT_TRUE(anna.PassUntil([&] { return devserver::TableOf(anna.Account()); }));
    delay = 0;
    anna.Touch("PlayWithFriendsDialog/cancel");
    ExpectOneTable();
}

TEST_F(TwoPlayers, WhoClosesTheInvitationTooLatePlays) {
    devserver::MakeFriends(anna.Account(), ben.Account());
    Invite(anna, 0);
    venue.Server().options.faults.answerDelay = 2;
    ben.Do([](Player& me) { me.Touch("FriendGameInvitationDialog/ready"); });
    ASSERT_TRUE(anna.PassUntil([&] { return devserver::TableOf(anna.Account()); }));
    anna.Touch("PlayWithFriendsDialog/frameClose");
    // The answers still take 2, so a dialog that is gone within 1 has closed without waiting for
    // the server. The match must open all the same.
    anna.AwaitGone("PlayWithFriendsDialog", 1);
    ExpectOneTable();
}

TEST_F(TwoPlayers, WhoChangesTheAccountDeclines) {
    devserver::MakeFriends(anna.Account(), ben.Account());
    Invite(anna, 0);
    anna.Get<AuthenticationManager>().AuthenticateUser(devserver::AddToken(venue.Server(), anna.Account()));
    anna.Pass(1); // the same account goes on waiting
    // The token is made here, where the server is at hand, and goes to Ben's game as plain text.
    // Changing to Cleo's account leaves Ben's, and that has to end Anna's waiting.
    ben.Do([](Player& me, const std::string& token) { me.Get<AuthenticationManager>().AuthenticateUser(token); },
           devserver::AddToken(venue.Server(), venue.Server().NewPlayer("Cleo")));
    anna.AwaitGone("waiting");
}

TEST_F(TwoPlayers, WhoBlocksTheHostDeclines) {
    devserver::MakeFriends(anna.Account(), ben.Account());
    Invite(anna, 0);
    ben.Do([](Player& me, const std::string& host) { me.Get<FriendsManager>().BlockUser(host); }, anna.Account().Id());
    ben.Do([](Player& me) { me.AwaitGone("FriendGameInvitationDialog"); });
    anna.AwaitGone("waiting");
}

TEST_F(TwoPlayers, WhoRemovesTheGuestWithdraws) {
    devserver::MakeFriends(anna.Account(), ben.Account());
    Invite(anna, 0);
    // Without this the last line could succeed before the invitation had even arrived, and would
    // prove nothing about its withdrawal.
    ben.Do([](Player& me) { me.Await("FriendGameInvitationDialog"); });
    anna.Get<FriendsManager>().RemoveFriend(ben.Account().Id());
    anna.AwaitGone("waiting");
    ben.Do([](Player& me) { me.AwaitGone("FriendGameInvitationDialog"); });
}

// The way there is a friend's message, whose conversation lies over the dialog that waits.
TEST_F(TwoPlayers, ASecondInvitationLeavesTheFirstAlone) {
    devserver::MakeFriends(anna.Account(), ben.Account());
    Invite(anna, 0);
    devserver::WriteTo(anna.Account(), ben.Account(), "One minute");
    anna.Touch("Banner/openChat");
    anna.Touch("ConversationPanel/inviteToGame");
    anna.Touch("PlayWithFriendsDialog/play");
    anna.Await("PLAYWITHFRIENDS_YOUHAVEPENDING");
    anna.Leave("ConversationsDialog");
    EXPECT_TRUE(anna.CanTouch("PlayWithFriendsDialog/cancel"));
    // The refused second invitation must not have ended the first. That its cancel button is there
    // shows it only on Anna's side, that Ben can still accept it shows it for the server.
    ben.Do([](Player& me) { me.Touch("FriendGameInvitationDialog/ready"); });
    ExpectOneTable();
}

TEST_F(TwoPlayers, AConversationAboveASearchIsClosedAlone) {
    devserver::MakeFriends(anna.Account(), ben.Account());
    anna.Pass(1);
    anna.CloseDialogs();
    GoToRoom(anna, firstRoom);
    anna.Touch(firstRoom);
    devserver::WriteTo(anna.Account(), ben.Account(), "Are you there?");
    anna.Touch("Banner/openChat");
    anna.Await("ConversationsDialog");
    anna.Leave("ConversationsDialog");
    // Leaves time for a cancellation to reach the server, in case closing the conversation had
    // also ended the search. The next line would otherwise look too early.
    anna.Pass(1);
    EXPECT_TRUE(devserver::IsAwaitingMatch(anna.Account()));
    anna.Leave("MatchMakingDialog");
}

// Before the server knows that the old connection is gone.
TEST_F(TwoPlayers, WhoLogsInElsewhereWaitsForNobodyHere) {
    // Asks about Anna's account, whichever game is logged in with it. That is why it serves for
    // her own search as well as for the game that Ben's device opens in her name.
    const auto isWaiting = [&] { return devserver::IsAwaitingMatch(anna.Account()); };
    GoToRoom(anna, firstRoom);
    anna.Touch(firstRoom);
    ASSERT_TRUE(anna.PassUntil(isWaiting));
    ben.Do(
        [](Player& me, const std::string& token) {
            me.Get<AuthenticationManager>().AuthenticateUser(token);
            me.Pass(3);
        },
        devserver::AddToken(venue.Server(), anna.Account()));
    EXPECT_FALSE(isWaiting());

    ben.Do([](Player& me) {
        me.CloseDialogs();
        GoToRoom(me, "CustomGameButton");
        me.Touch("CustomGameButton");
        me.Touch("create/button");
        me.Touch("bet", 0);
        me.Await("created");
    });
    // Makes sure that there is something to lose. Otherwise the last check would hold even if
    // taking the account back ended nothing.
    ASSERT_TRUE(isWaiting());
    anna.Touch("takeControl");
    anna.Pass(3);
    EXPECT_FALSE(isWaiting());
}

TEST_F(TwoPlayers, OneWhoNeverComesCostsNothing) {
    GoToRoom(anna, firstRoom);
    ben.Do([](Player& me) {
        GoToRoom(me, firstRoom);
        me.Touch(firstRoom);
    });
    anna.Touch(firstRoom);
    ASSERT_TRUE(anna.PassUntil([&] { return devserver::TableOf(ben.Account()); }));
    // The table exists but the match hasn't begun, so Ben is missing from the start. The way out
    // is offered only after a while, hence the wait of up to 30, and neither of them pays.
    ben.Kill();
    anna.Await("WaitForOpponentDialog");
    anna.Await("WaitForOpponentDialog/leave", 30);
    anna.Shoot("WaitForOpponentDialog_long");
    anna.Touch("WaitForOpponentDialog/leave");
    anna.AwaitScene("MainMenu");
    EXPECT_EQ(anna.Account().rep.Coins, 1'000);
    EXPECT_EQ(ben.Account().rep.Coins, 1'000);
}

TEST(Invitations, OneWaitsForTheEndOfTheMatch) {
    Venue venue;
    Player anna(venue, {.level = 9, .coins = 1'000});
    SitDown(anna);
    venue.Page("/debug/friends/invite");
    anna.Pass(2);
    anna.Shoot("Game_invited");
    // During a match this button only promises to come. The invitation shrinks to something that
    // can be unfolded, and the button that leads to the table, "ready", appears after the end.
    anna.Touch("FriendGameInvitationDialog/accept");
    anna.AwaitGone("FriendGameInvitationDialog");
    anna.Touch("expandButton");
    anna.Pass(1);
    anna.Shoot("Game_friendWaits");
    EXPECT_TRUE(anna.CanTouch("declineButton"));
    anna.Get<MainServerConnection>().Disconnect(); // a short cut changes nothing
    anna.Get<GameServerConnection>().Disconnect();
    anna.AwaitScene("Game");
    anna.Pass(5);
    // The promise must survive the loss of both connections in its small form, and the dialog must
    // not ask a second time.
    EXPECT_TRUE(anna.CanTouch("expandButton"));
    EXPECT_FALSE(anna.Sees("FriendGameInvitationDialog"));
    Win(anna);
    anna.Touch("FriendGameInvitationDialog/ready");
    anna.AwaitGone("GameEndRematchDialog");
    AwaitDeal(anna);
    EXPECT_TRUE(devserver::TableOf(anna.Account()));
    Win(anna);
    EXPECT_EQ(anna.TextOf("myWins"), "1") << "the first was against somebody else";
}

// A lesson lets nobody press anything else.
TEST(Invitations, OneWaitsUntilTheFirstLessonsAreOver) {
    const char* invitation = "FriendGameInvitationDialog";
    Venue venue;
    Player anna(venue, {.isNewcomer = true});
    anna.Touch("GDPRDialog/accept");
    AwaitDeal(anna);
    venue.Page("/debug/friends/invite");
    anna.Pass(3);
    EXPECT_FALSE(anna.Sees(invitation));
    anna.Touch("skip");
    anna.Touch("ConfirmationDialog/right");
    anna.AwaitScene("MainMenu");
    anna.Pass(6);
    anna.Touch("HourlyBonusSlot");
    for (int page = 0; page < 2; ++page) {
        anna.Touch("ok");
        anna.Pass(1);
    }
    EXPECT_FALSE(anna.Sees(invitation));
    venue.Faults().answerDelay = 1; // the game begins after the search would have
    anna.Touch(firstRoom);
    anna.Touch("FriendGameInvitationDialog/ready");
    AwaitDeal(anna);
    // The goal of 30 belongs to the invitation and tells its table from one that the search for
    // firstRoom might have found.
    EXPECT_EQ(devserver::TableOf(anna.Account())->GetMatch().Rules().targetPoints, 30);
}

TEST(Invitations, OneStepsBackWhileALessonRuns) {
    const char* decline = "FriendGameInvitationDialog/decline";
    Venue venue;
    Player anna(venue, {.level = 25, .coins = 20'000});
    venue.Page("/debug/friends/invite");
    anna.Await(decline);
    anna.Pass(0.4f);
    anna.Tap(anna.PlaceOf(decline)); // was meant for what it has just covered
    anna.Touch("TournamentButton");
    anna.AwaitGone("FriendGameInvitationDialog");
    // The number of steps isn't fixed here: each is confirmed and given 2 to make way for the
    // next. Only when none is left may the invitation return, still unanswered in spite of the
    // early tap.
    while (anna.Get<TutorialState>().HasSteps()) {
        anna.Touch("ok");
        anna.Pass(2);
    }
    anna.Touch(decline);
    anna.AwaitGone("FriendGameInvitationDialog");
}

TEST(Invitations, ADoubleClickAnswersOneAndPressesNothingBeneath) {
    const char* decline = "FriendGameInvitationDialog/decline";
    Venue venue;
    Player anna(venue, {.level = 40, .coins = 20'000});
    GoToRoom(anna, "ArenaButton0");
    venue.Page("/debug/friends/invite");
    anna.Await(decline);
    anna.Pass(1);
    // Taken before the answer, as the button is gone afterwards. The second tap, 0.15 later, hits
    // the same spot, and the list of arenas beneath must still be in front at the end.
    const Vec2 place = anna.PlaceOf(decline);
    anna.Touch(decline);
    anna.Pass(0.15f);
    anna.Tap(place);
    anna.AwaitGone("FriendGameInvitationDialog");
    anna.Pass(1);
    EXPECT_TRUE(anna.CanTouch("ArenaButton0"));
}

TEST(Invitations, OneStaysInReachWhateverOpens) {
    const char* ready = "FriendGameInvitationDialog/ready";
    Venue venue;
    // Prepares the account so that the bonus button leads to the wheel. The 20 coins matter too:
    // they are too few for the stake, which makes "ready" open the store further down.
    const auto hasASpin = [](devserver::Player& account) { devserver::SetHourlyBonus(account, 4, 0); };
    Player anna(venue, {.level = 9, .coins = 20, .prepare = hasASpin});
    venue.Page("/debug/friends/invite");
    anna.Await(ready);
    anna.Get<SequenceRunner>().AddDialog("UI/ClubClashPromoDialog");
    anna.Await("ClubClashPromoDialog");
    anna.Pass(1);
    anna.Shoot("ClubClashPromoDialog_invited");
    EXPECT_TRUE(anna.CanTouch(ready));
    anna.Leave("ClubClashPromoDialog");
    anna.Touch("CollectBonusButton");
    anna.Await("SpinTheWheelContainerDialog/spin");
    anna.Pass(1);
    anna.Shoot("SpinTheWheelContainerDialog_invited");
    EXPECT_FALSE(anna.CanTouch(ready)) << "a wheel needs all the room";
    anna.Leave("SpinTheWheelContainerDialog");
    EXPECT_TRUE(anna.CanTouch(ready));
    anna.Touch("ClubButton");
    anna.Await("ClubDialog");
    anna.Pass(1);
    anna.Shoot("ClubDialog_invited");
    EXPECT_TRUE(anna.CanTouch(ready));

    anna.Touch(ready); // there aren't coins enough
    anna.Await("CoinStoreDialog");
    anna.Pass(1);
    anna.Shoot("CoinStoreDialog_invited");
    EXPECT_FALSE(anna.CanTouch(ready)) << "it covers what can be bought";
    anna.Touch("CoinStoreDialog/promo");
    anna.Leave("PromoCodeDialog");
    EXPECT_FALSE(anna.CanTouch(ready)) << "also after a dialog above it has closed";
    anna.Leave("CoinStoreDialog");
    anna.Leave("ClubDialog");
    // With the other dialogs closed, the back key asks for confirmation and doesn't answer the
    // invitation, which has to be there for the last press.
    anna.Back();
    anna.Await("ConfirmationDialog");
    anna.Leave("ConfirmationDialog");
    // Brings the balance from 20 to 1,020, so that the same button which led to the store now
    // leads to the table.
    ChangeCoins(anna.Account(), 1'000, DataMainServer::CoinChangeReason::ADMIN_MODIFICATION);
    anna.Touch(ready);
    AwaitDeal(anna);
}

TEST(Invitations, OneLeadsOutOfTheSearchForAnother) {
    // Nobody may turn up for the search, so that it is still running when the invitation is
    // accepted.
    Venue venue(TwoPlayers::AmongPeople());
    Player anna(venue, {.level = 9, .coins = 1'000});
    venue.Page("/debug/friends/invite");
    anna.Await("FriendGameInvitationDialog");
    GoToRoom(anna, firstRoom);
    anna.Touch(firstRoom);
    anna.Await("MatchMakingDialog");
    anna.Pass(2);
    anna.Shoot("MatchMakingDialog_invited");
    anna.Touch("FriendGameInvitationDialog/ready");
    AwaitDeal(anna);
    EXPECT_EQ(anna.Account().rep.Coins, 900);
}

TEST(Invitations, OneThatIsAcceptedBesideAFoundMatchIsPlayed) {
    Venue venue;
    Player anna(venue, {.level = 9, .coins = 1'000});
    venue.Page("/debug/friends/invite");
    anna.Await("FriendGameInvitationDialog");
    GoToRoom(anna, firstRoom);
    anna.Touch(firstRoom);
    ASSERT_TRUE(anna.PassUntil([&] { return devserver::TableOf(anna.Account()); }));
    venue.Faults().answerDelay = 1; // the way to one table takes longer than the other one is shown
    anna.Pass(1);
    anna.Touch("FriendGameInvitationDialog/ready");
    AwaitDeal(anna);
    EXPECT_EQ(devserver::TableOf(anna.Account())->GetMatch().Rules().targetPoints, 30);
    // One stake of 100 has been paid. The match that was found first has been given up for the
    // invitation and must not cost a second one.
    EXPECT_EQ(anna.Account().rep.Coins, 900);
}

TEST(Invitations, OneThatIsAcceptedAsTheMatchEndsIsOffered) {
    Venue venue;
    Player anna(venue, {.level = 4, .coins = 1'000}); // no progress towards a table lies over it yet
    SitDown(anna);
    venue.Page("/debug/friends/invite");
    anna.Await("FriendGameInvitationDialog/accept");
    anna.Pass(1);
    Win(anna);
    // Only the answer to this one press is held back, since the delay is gone again 0.1 later. It
    // arrives after 3, when the match is already over, and the wait of 5 covers that.
    venue.Faults().answerDelay = 3;
    anna.Touch("FriendGameInvitationDialog/accept");
    anna.Pass(0.1f);
    venue.Faults().answerDelay = 0;
    anna.Pass(5);
    anna.Touch("FriendGameInvitationDialog/ready");
    anna.AwaitGone("GameEndRematchDialog");
    AwaitDeal(anna);
}

// It waits in the menu until a new level has been celebrated.
TEST(NewOpponents, AreNotSoughtAfterAFriendsMatchNorForAnotherAccount) {
    Venue venue;
    Player anna(venue, {.level = 9, .coins = 1'000, .name = "Anna"});
    // One point short of the next level, any win brings the celebration. The wish for a new
    // opponent is thus still waiting behind the dialog when the lambda returns, which is the state
    // both halves of the test start from.
    const auto wishForOne = [&] {
        anna.Account().xp.CurrentXP = anna.Account().xp.XPNeededToLevelUp - 1;
        SitDown(anna);
        Win(anna);
        anna.Touch("newOpponent");
        anna.Await("LevelUpDialog", 60);
    };
    // Clears away whatever dialogs come up and watches for a search meanwhile. The wish would show
    // itself only once the celebration is closed, so merely looking would not be enough.
    const auto seeksOne = [&] { return anna.CloseDialogsUntil([&] { return anna.Sees("MatchMakingDialog"); }, 10); };

    wishForOne();
    venue.Page("/debug/friends/invite");
    anna.Touch("FriendGameInvitationDialog/ready");
    AwaitDeal(anna);
    Win(anna);
    LeaveTable(anna);
    EXPECT_FALSE(seeksOne());

    wishForOne();
    devserver::Player& robin = venue.Server().NewPlayer("Robin");
    anna.Get<AuthenticationManager>().AuthenticateUserAndAddAsPrimaryTokenUponSuccess(
        devserver::AddToken(venue.Server(), robin));
    // The server must have Robin's game connected before the check. Until then the account is
    // still Anna's, and the wish would be tested against the wrong one.
    EXPECT_TRUE(anna.PassUntil([&] { return robin.client != nullptr; }));
    EXPECT_FALSE(seeksOne());
}

TEST(Invitations, OneThatWasAcceptedOutlastsAKilledGame) {
    Venue venue;
    OtherPlayer ben(venue, {.level = 9, .coins = 1'000, .name = "Ben"});
    Player anna(venue, {.level = 9, .coins = 1'000, .name = "Anna"});
    devserver::MakeFriends(anna.Account(), ben.Account());
    ben.Do([](Player& me) {
        me.CloseDialogs();
        SitDown(me);
    });
    Invite(anna, 0);
    // Used before and after the kill: the restarted game returns to its match and offers the
    // invitation again, so the promise is given a second time. It waits for the deal first, which
    // also guarantees the table that is looked up below.
    const auto accept = [](Player& me) {
        AwaitDeal(me);
        me.Touch("FriendGameInvitationDialog/accept");
        me.AwaitGone("FriendGameInvitationDialog");
    };
    ben.Do(accept);
    ben.Kill();
    ben.Start();
    ben.Do(accept);
    devserver::Table& table = *devserver::TableOf(ben.Account());
    // Ends the match on the server in favour of Ben's seat. There are two seats, so if the first
    // isn't his, the second is.
    table.WinForTesters(table.GetSetup().seats[0].userId == ben.Account().Id() ? 0 : 1);
    ben.Do([](Player& me) { me.Touch("FriendGameInvitationDialog/ready"); });
    AwaitDeal(anna);
    EXPECT_TRUE(devserver::TableOf(anna.Account()));
    EXPECT_EQ(devserver::TableOf(anna.Account()), devserver::TableOf(ben.Account()));
}

TEST(Invitations, OneThatWasWithdrawnDuringACutGoesAway) {
    Venue venue;
    OtherPlayer ben(venue, {.level = 9, .coins = 1'000, .name = "Ben"});
    Player anna(venue, {.level = 9, .coins = 1'000, .name = "Anna"});
    devserver::MakeFriends(anna.Account(), ben.Account());
    SitDown(anna);
    ben.Do([](Player& me) { Invite(me, 0); });
    anna.Touch("FriendGameInvitationDialog/accept");
    anna.AwaitGone("FriendGameInvitationDialog");
    anna.Tolerate();
    // Set before the disconnect, so that Anna stays away while Ben cancels and misses the news.
    // She learns of it only after the next login, when the folded invitation has to vanish.
    venue.Faults().calls["AuthService.Authenticate"] = devserver::Faults::Mishap::Error;
    anna.Get<MainServerConnection>().Disconnect();
    anna.Pass(2);
    ben.Do([](Player& me) {
        me.Touch("PlayWithFriendsDialog/cancel");
        me.AwaitGone("waiting");
    });
    venue.Faults().calls.clear();
    anna.AwaitGone("expandButton");
    Win(anna);
    anna.Pass(5);
    // The end of the match is when a promised invitation would open again, so the withdrawn one
    // has to be looked for here, some time after the win.
    EXPECT_FALSE(anna.Sees("FriendGameInvitationDialog"));
}

}
