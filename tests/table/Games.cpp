// Whole games in the scene "Game", played with a finger.
#include "game/cards/ServerCardExtensions.h"
#include "game/localization/LocText.h"
#include "game/net/GameServerConnection.h"
#include "game/table/board/BoardLoader.h"
#include "game/table/controls/KnockGinButton.h"
#include "game/table/controls/PassButton.h"
#include "game/table/controls/RoundDisplays.h"
#include "game/table/ending/SingleplayerWinDialog.h"
#include "game/table/hud/PauseMenuPanel.h"
#include "game/table/players/ControllerOpponent.h"
#include "game/table/players/ControllerUser.h"
#include "game/table/rounds/TableAnimationsController.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/layout/RectTransformUtils.h"
#include "protocol/clients/GameService.h"
#include "tests/table/Fixture.h"
#include "tests/table/LocalGame.h"

namespace kivo {

// Plays the scene "Game" with LocalGame as its controller. The constructor leaves the round at the
// start of its deal, so a test waits for its turn before it touches cards.
struct GameTest : TouchTest {
    // Three melds, 1s 2s 3s, the sevens and 10h 11h 12h, leave over 2d with 2 points, so the
    // player is close to a knock from the start.
    explicit GameTest(const char* myCards = "1s 2s 3s 7d 7h 7c 10h 11h 12h 2d", int targetPoints = 100)
        : TouchTest(1920, 1080) {
        // Rules are shared by the tests. Assigning them whole drops what an earlier test prepared.
        LocalGame::Rules = {.targetPoints = targetPoints};
        LocalGame::Rules.preparedHands[0] = Cards(myCards);
        LocalGame::Rules.startingSeat = 0;
        // Has to come before Open(): it registers the controller that the scene creates and the
        // settings it reads.
        LocalGame::Offer(Scenes::Project());
        Open("Game");
        Container& scene = *Scenes::Current();
        scene(passButton, animations, pauseMenu, nextRoundTimer, dialogs);
        game = dynamic_cast<LocalGame*>(scene.Get<GameController>());
        user = dynamic_cast<ControllerUser*>(game->GetControllerByIndex(0));
    }

    // Looks before it waits, so a condition that already holds costs no time. It is asked once
    // more at the end, so one that comes true in the last step still counts.
    bool PassUntil(const std::function<bool()>& condition, float mostSeconds = 30) {
        for (float gone = 0; gone < mostSeconds && !condition(); gone += 0.1f)
            Pass(0.1f);
        return condition();
    }
    // Returns at once if the turn is already there; to wait for the next turn, end the current one
    // first.
    bool WaitForMyTurn() {
        return PassUntil([&] { return user->TurnState == ControllerTurnState::DRAW; });
    }
    Vec2 PlaceOfObject(std::string_view id) {
        // Stays negative when no object has this id, which the check below reports.
        Vec2 place(-1);
        world.VisitAll(false, [&](const SceneObject& object) {
            if (object.Id() == id)
                place = RectTransformUtils::GetRectCenterScreenPosition(object.GetRect());
            return object.Id() != id;
        });
        EXPECT_GE(place.x, 0) << id << " isn't on the screen";
        return place;
    }
    // Press and release take a step each, so the button sees the finger go down and up in
    // different frames.
    void Tap(std::string_view id) {
        Press(PlaceOfObject(id));
        Release();
    }
    void Drag(Vec2 from, Vec2 to) {
        Press(from);
        MoveTo(to);
        Release();
    }
    void TakeUpCard() {
        // The target lies 140 pixels right of the last card's left edge, so the card is dropped at
        // the end of the hand.
        Drag(PlaceOf(discard->GetPosForCard(0)), EdgeOf(hand->Count() - 1) + Vec2(140, 0));
        EXPECT_EQ(hand->Count(), 11);
    }

    LocalGame* game = nullptr;
    ControllerUser* user = nullptr;
    PassButton* passButton = nullptr;
    TableAnimationsController* animations = nullptr;
    PauseMenuPanel* pauseMenu = nullptr;
    NextRoundTimer* nextRoundTimer = nullptr;
    DialogManager* dialogs = nullptr;
};

// Follows a round through deal, first draw, knock, summary and the deal of the next one.
TEST_F(GameTest, ARoundFromTheDealToTheNextOne) {
    Pass(0.1f);
    EXPECT_TRUE(animations->IsPlayingAnimation());
    ASSERT_TRUE(WaitForMyTurn());
    EXPECT_FALSE(animations->IsPlayingAnimation());
    EXPECT_EQ(hand->Count(), 10);
    for (const GameCardRef& card : hand->GetAllCards())
        EXPECT_EQ(card->cardSceneObject->Layer(), "Default") << "it landed";
    // The first turn is number 1, counted once BeginTurns() has run after the deal.
    EXPECT_EQ(game->TurnCount, 1);

    // The first card of a round is taken or passed; the stock is closed.
    EXPECT_TRUE(passButton->PassEnabled());
    // This drag must change nothing: in the first turn the stock can't be drawn from.
    Drag(PlaceOf(stock->GetPosForCard(20)), EdgeOf(5));
    EXPECT_EQ(hand->Count(), 10);
    TakeUpCard();
    EXPECT_EQ(user->TurnState, ControllerTurnState::DISCARD);
    // The draw handler in LocalGame::OnStart() closes passing as soon as a card is taken.
    EXPECT_FALSE(passButton->PassEnabled());

    Pass(1);
    Tap("sort"); // it may have been dropped into a meld
    Pass(1);
    Tap("knockFace");
    // The stage changes within the tap, before the summary has played, since EndRound() calls
    // OnRoundEnded() directly.
    EXPECT_EQ(game->RoundStage, RoundStage::SUMMARY);
    ASSERT_TRUE(PassUntil([&] { return !animations->IsPlayingAnimation(); }));
    // The summary takes the cards off the table; DealRound() brings new ones later.
    EXPECT_EQ(hand->Count(), 0);
    // Compares what the controller shows with what the rules counted.
    EXPECT_EQ(game->SeatPoints[LocalGame::me], game->Played().Points()[LocalGame::me]);
    EXPECT_GT(game->SeatPoints[LocalGame::me], 0);
    // With a target of 100 points this round left no winner, so NextRound() started the countdown.
    EXPECT_TRUE(nextRoundTimer->Owner().IsActive());

    ASSERT_TRUE(WaitForMyTurn());
    EXPECT_EQ(hand->Count(), 10);
    EXPECT_TRUE(passButton->PassEnabled());
    // Without its first letter the word is found in upper and lower case.
    EXPECT_THAT(log, testing::Not(testing::HasSubstr("xception")));
}

TEST_F(GameTest, TheOpponentPlaysAndTheTurnComesBack) {
    ASSERT_TRUE(WaitForMyTurn());
    TakeUpCard();
    Pass(0.5f);
    // Keeps the card itself, since it is no longer in the hand after the drag.
    const GameCardRef thrown = hand->GetAllCards().back();
    Drag(PlaceOf(thrown), PlaceOf(discard->GetPosForCard(0)));
    EXPECT_EQ(hand->Count(), 10);
    EXPECT_EQ(user->TurnState, ControllerTurnState::IDLE);
    ASSERT_TRUE(WaitForMyTurn());
    // The player's turn was 1, the opponent's was 2, and this is 3.
    EXPECT_EQ(game->TurnCount, 3);
    EXPECT_FALSE(passButton->PassEnabled());
    // The highest slot of the stock is Count() - 1, the card on top. The drop is again right of
    // the last card, which is number 9 of ten.
    Drag(PlaceOf(stock->GetPosForCard(stock->Count() - 1)), EdgeOf(9) + Vec2(140, 0));
    EXPECT_EQ(hand->Count(), 11);
}

// What is still on its way when a round ends begins no turn any more.
TEST_F(GameTest, ALateMoveStartsNoTurn) {
    ASSERT_TRUE(WaitForMyTurn());
    // Ends the round without a result or a summary, as if it had stopped in the middle of the
    // turn.
    game->OnRoundEnded();
    const int turns = game->TurnCount;
    user->EndTurn();
    EXPECT_EQ(game->TurnCount, turns);
    EXPECT_FALSE(stock->AllowPick());
}

// A round that ends in the player's turn leaves no pile open: the next one may begin with the opponent.
TEST_F(GameTest, PilesCloseWithTheRound) {
    ASSERT_TRUE(WaitForMyTurn());
    ASSERT_TRUE(discard->AllowPick());
    // EndRound() and EndInDraw() both rely on this call to close the piles.
    user->ResetTurnFlag();
    EXPECT_FALSE(discard->AllowPick() || stock->AllowPick() || discard->AllowDrop());
}

// The up-card is still under one finger while another one passes.
TEST_F(GameTest, WhoPassesTakesNothing) {
    ASSERT_TRUE(WaitForMyTurn());
    // The finger stays down until Release(), so the card is still held when the pass comes.
    Press(PlaceOf(discard->GetPosForCard(0)));
    ASSERT_TRUE(held->IsCardBeingHeld());
    MoveTo(EdgeOf(5));
    // Called directly, because the fixture's one finger is busy with the card.
    passButton->UI_Pass();
    Release();
    EXPECT_EQ(hand->Count(), 10);
    // The up-card has gone back to its pile, neither lost nor doubled.
    EXPECT_EQ(discard->Count(), 1);
}

// What the game server tells of the opponent is played move by move; the turn ends with the last one.
TEST_F(GameTest, TheServersOpponentMoves) {
    // Sets a ControllerNetwork beside the running game and feeds it events by hand, checking at
    // set times which moves have been shown.
    ASSERT_TRUE(WaitForMyTurn());
    const auto connection = Ref<GameServerConnection>::Adopt(new GameServerConnection);
    // A container below the scene's own: the opponent gets the connection from here and the rest
    // from the scene, which itself stays unchanged.
    Container scene(Scenes::Current());
    scene.BindInstance(connection.Get());
    const Ref<SceneObject> seat = SceneObject::CreateDetached("opponent", false);
    const Ref<ControllerNetwork> opponent = seat->AddComponent<ControllerNetwork>();
    // Injected before it enters, so the component has its connection when it comes to life.
    seat->InjectAll(scene);
    seat->Enter(nullptr);
    Pass(0.1f);
    int turns = 0;
    opponent->TriggerTurnDone = [&] { ++turns; };

    const auto serverCard = [&](const char* name, int id) {
        return Shared(ToServerCard<DataGameServer::NetworkCard::NetworkCard>(Cards(name, id)[0]));
    };
    DataGameServer::CardDrawnEvt drawn;
    drawn.Source = DataGameServer::CardPile::DISCARD;
    // Both events are raised without a pause between them; the moves must still be shown one after
    // the other.
    connection->GameService->OnCardDrawn.Raise(drawn);
    DataGameServer::TurnEndedDiscardCardEvt thrown;
    thrown.DiscardedCard = serverCard("4c", 40);
    thrown.NextStockPileCard = serverCard("5c", 41);
    connection->GameService->OnTurnEndedDiscardCard.Raise(thrown);
    Pass(0.9f);
    // After 0.9 seconds the up-card has been taken, but 4c hasn't been thrown yet.
    EXPECT_EQ(discard->Count(), 0);
    EXPECT_EQ(turns, 0);
    Pass(1.5f);
    // After 2.4 seconds 4c lies on the discard pile, 5c is the next card of the stock, and the
    // turn has been handed on once.
    EXPECT_EQ(discard->GetCardToPick({})->Number(), 4);
    EXPECT_EQ(stock->GetCardToPick({})->Number(), 5);
    EXPECT_EQ(turns, 1);

    DataGameServer::TurnEndedPassEvt passed;
    passed.NextAllowPass = true;
    passed.NextDrawFromDiscardPileAllowed = true;
    connection->GameService->OnTurnEndedPass.Raise(passed);
    // Switched off by hand, so that the change to true below shows NextAllowPass being applied.
    passButton->SetPassEnabled(false);
    // The pass shows its effect between 0.9 and 1.2 seconds after the event. Until then the button
    // and the count of turns must stay as they were.
    Pass(0.9f);
    EXPECT_FALSE(stock->GetCardToPick({}));
    EXPECT_FALSE(passButton->PassEnabled());
    EXPECT_EQ(turns, 1);
    Pass(0.3f);
    EXPECT_TRUE(passButton->PassEnabled());
    EXPECT_EQ(turns, 2);
}

// Whoever plays on waits for the end of the summary, with the server's events held back.
TEST_F(GameTest, ASummaryThatFailsStillEnds) {
    ASSERT_TRUE(WaitForMyTurn());
    bool ended = false;
    game->OnRoundEnded();
    // In EndRound() this callback leads to the next round or to the end of the game, so without it
    // play would stop here.
    animations->PlayRoundSummaryAnimation({}, [&] { ended = true; }); // without a knock card
    Pass(1);
    EXPECT_TRUE(ended);
    EXPECT_FALSE(animations->IsPlayingAnimation());
    // The table is cleared even though the summary couldn't be played.
    EXPECT_EQ(hand->Count() + stock->Count() + discard->Count(), 0);
}

TEST_F(GameTest, TheBackKeyOpensAndClosesTheMenu) {
    // The key is down for one step; the half second afterwards lets the menu finish opening or
    // closing.
    const auto pressBack = [&] {
        Input::PressKey(Key::Escape);
        Pass(1 / 60.0f);
        Input::ReleaseKey(Key::Escape);
        Pass(0.5f);
    };
    pressBack();
    EXPECT_TRUE(pauseMenu->IsShown());
    pressBack();
    EXPECT_FALSE(pauseMenu->IsShown());
    // Once closed, the menu's object is switched off too, not just hidden.
    EXPECT_FALSE(pauseMenu->Owner().IsActive());
}

// The scripted first game counts no rounds. Its player is in the first one all the same.
TEST_F(GameTest, NoPlayerSeesARoundZero) {
    // Searches the texts in the world for an exact match, so it doesn't depend on which object
    // shows the round.
    const auto isShown = [this](const std::string& text) {
        const auto texts = world.FindAll<Text>();
        return std::any_of(texts.begin(), texts.end(),
                           [&](const Ref<Text>& shown) { return shown->GetText() == text; });
    };
    // The first argument is the round; 10 is the local player's id from LocalGame::Offer().
    game->OnGameStarted.Raise(3, 10, true);
    EXPECT_TRUE(isShown("Round: 3"));
    game->OnGameStarted.Raise(0, 10, true);
    EXPECT_TRUE(isShown("Round: 1"));
}

// One that isn't on the device yet.
struct DistantTable : RoomViewPresetSimpleRemote {
    bool NeedsPreload() const override { return true; }
    // Keeps the callback instead of calling it, so the test decides when the loading ends and how.
    void PerformAsyncPreload(Callback<AssetLoadingResult> onComplete) override { arrived = std::move(onComplete); }
    Callback<AssetLoadingResult> arrived;
};

TEST_F(GameTest, ATableThatHasToBeFetchedSaysSo) {
    BoardLoader loader;
    // The loader isn't part of the scene and gets what it needs from the scene's container.
    Scenes::Current()->InjectInto(loader);
    const auto table = std::make_shared<DistantTable>();
    std::optional<AssetLoadingResult> result;
    loader.LoadBoard(
        table, [&](AssetLoadingResult r) { result = r; }, true, nullptr);
    Pass(0.5f);
    EXPECT_EQ(dialogs->VisibleDialogCount(), 1);
    // No result may be reported while the table is still on its way; the dialog is there in the
    // meantime.
    EXPECT_FALSE(result);
    // A failure has to close the dialog as well, and reach the caller as FAIL.
    table->arrived(AssetLoadingResult::FAIL);
    Pass(1);
    EXPECT_EQ(dialogs->VisibleDialogCount(), 0);
    EXPECT_EQ(result, AssetLoadingResult::FAIL);
}

struct MessageBanners : IConversationPanels {
    Ref<PauseMenuPanel> menu;
    void SetPauseMenuPanel(Ref<PauseMenuPanel> panel) override { menu = std::move(panel); }
};

TEST_F(GameTest, MessagesFindThePauseMenuWhileThereIsOne) {
    MessageBanners banners;
    Scenes::Project().Bind<IConversationPanels>().From(static_cast<IConversationPanels*>(&banners));
    // The constructor opened the scene before the banners were bound, so it is opened again. The
    // fixture's pauseMenu, game and user still belong to the first scene; that is why the panel is
    // asked from the container below.
    Open("Game");
    ASSERT_EQ(banners.menu.Get(), Scenes::Current()->Get<PauseMenuPanel>());
    banners.menu->ShowConversation({});
    EXPECT_TRUE(banners.menu->IsShown());
    Scenes::Shutdown();
    // Once the scene has gone, the banners must no longer hold its panel.
    EXPECT_FALSE(banners.menu);
}

// With 13h in place of 2d the hearts run from 10 to 13. The three melds then use up the ten cards,
// the card taken is thrown, and that is gin. The target of 5 points lets this one round decide the
// game.
struct LastRoundTest : GameTest {
    LastRoundTest()
        : GameTest("1s 2s 3s 7d 7h 7c 10h 11h 12h 13h", 5) {}
};

TEST_F(LastRoundTest, GinEndsTheGame) {
    ASSERT_TRUE(WaitForMyTurn());
    TakeUpCard();
    Pass(1);
    Tap("sort");
    Pass(1);
    Tap("ginFace");
    // The dialog comes late: the summary has to end first, and OnGameWon() waits another second
    // after a win.
    ASSERT_TRUE(PassUntil([&] { return dialogs->VisibleDialogCount() > 0; }));
    EXPECT_EQ(game->GameStage, GameStage::DONE);
    EXPECT_EQ(game->WinnerControllerId, user->ControllerId);
    EXPECT_GE(game->SeatPoints[LocalGame::me], rummy::GIN_BONUS);
    EXPECT_TRUE(dialogs->GetDialog<SingleplayerWinDialog>());
}

}
