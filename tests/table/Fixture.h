/*
 * Gives the table tests a scene to act on and one simulated finger to act with. TouchTest sets up
 * input, window size and offline services, loads a scene and keeps pointers to the parts that
 * tests ask about. Touches are given in screen pixels and time moves in steps of 1/60 second, so a
 * test alternates between acting, letting time pass and checking. TableTest adds the bindings that
 * the scene "Table" needs without a game controller, and answers for the game's stages itself.
 */
#pragma once
#include "engine/core/Content.h"
#include "engine/core/Input.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Screen.h"
#include "game/cards/CardStringParser.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/interfaces/GameLaunchSettings.h"
#include "game/table/moves/AutoMoveQueue.h"
#include "game/table/moves/CardMover.h"
#include "game/table/picking/GameHeldCardController.h"
#include "game/table/piles/DiscardPile.h"
#include "game/table/piles/StockPile.h"
#include "tests/OfflineGame.h"
#include "tests/foundation/Fixture.h"

namespace kivo {

// A scene with a card table on a window without a picture, and a finger.
struct TouchTest : FoundationTest {
    TouchTest(int width, int height) {
        Content::LookAlsoIn("../tests/table/content");
        Input::Reset();
        Screen::SetSize(width, height);
        StartOffline();
    }
    // Runs before FoundationTest is torn down, so the scene leaves while what that base holds
    // still exists.
    ~TouchTest() override { Scenes::Shutdown(); }

    // Can be called again within a test. The pointers below are then filled anew from the new
    // scene, but pointers a derived fixture fetched for itself are not.
    void Open(const char* scene) {
        Scenes::Load(scene);
        Frames(2, 1 / 60.0f);
        (*Scenes::Current())(hand, stock, discard, mover, queue, held, factory).WithId(camera, "MainCamera");
    }

    // Rounds up to whole steps: Pass(1 / 60.0f) makes exactly one.
    void Pass(float seconds) {
        for (float gone = 0; gone < seconds; gone += 1 / 60.0f)
            world.Step(1 / 60.0f);
    }
    CardList Cards(const char* text, int firstId = 0) { return CardStringParser::ParseClientCards(text, firstId); }
    // The hand in the notation in which it was dealt.
    std::string Shown() const {
        // The suit's number picks the letter, so 0 is c, 1 is d, 2 is h and 3 is s.
        std::string text;
        for (const GameCardRef& card : hand->GetAllCards())
            text += (text.empty() ? "" : " ") + std::to_string(card->Number()) +
                "cdhs"[static_cast<std::size_t>(card->Suit())];
        return text;
    }
    // The up-cards get ids from 50 on, apart from the hand's, which start at 0. The last one named
    // ends on top of the pile.
    void Deal(const char* cards, const char* upCards = "") {
        hand->SpawnInitialCards(Cards(cards));
        stock->SpawnFakeStack(31);
        if (*upCards)
            for (const Card& card : Cards(upCards, 50))
                discard->AddCardToPileTop(card, true);
        Pass(0.1f);
    }

    void ExpectCardsInTheirSlots() {
        for (int i = 0; i < hand->Count(); ++i)
            EXPECT_LT(glm::distance(hand->GetAllCards()[static_cast<std::size_t>(i)]->transform->Position(),
                                    hand->GetPosForCard(i)),
                      1e-4f)
                << "card " << i;
    }

    Vec2 PlaceOf(Vec3 world) const { return camera->WorldToScreen(world); }
    Vec2 PlaceOf(const GameCardRef& card) const { return PlaceOf(card->transform->Position()); }
    // Cards overlap: the left edge is what can be touched of each.
    Vec2 EdgeOf(int index) const {
        // A wrong index throws here instead of reading past the hand.
        const GameCard& card = *hand->GetAllCards().at(static_cast<std::size_t>(index));
        return PlaceOf(card.transform->TransformPoint({-0.08f, 0, 0.05f}));
    }
    void Press(Vec2 at) { Touch(TouchPhase::Began, at); }
    void MoveTo(Vec2 to, float seconds = 0.3f) {
        // Touch() overwrites finger, so the start has to be kept for the whole way.
        const Vec2 from = finger;
        // The default 0.3 seconds make steps of 1/18 of the way.
        for (float share = 0; share < 1; share += 1 / 60.0f / seconds)
            Touch(TouchPhase::Moved, glm::mix(from, to, share));
        // The loop stops short of the whole way; this touch lands exactly on the target.
        Touch(TouchPhase::Moved, to);
    }
    void Release() { Touch(TouchPhase::Ended, finger); }
    void Touch(TouchPhase phase, Vec2 at) {
        // Remembers the place, from which MoveTo() goes on and at which Release() lifts.
        Input::MoveFinger(1, phase, finger = at);
        Pass(1 / 60.0f);
    }

    Vec2 finger{0, 0};
    HandCardsController* hand = nullptr;
    StockPile* stock = nullptr;
    DiscardPile* discard = nullptr;
    CardMover* mover = nullptr;
    AutoMoveQueue* queue = nullptr;
    GameHeldCardController* held = nullptr;
    IGameCardFactory* factory = nullptr;
    Camera* camera = nullptr;
};

// The table by itself, in a running round.
struct TableTest : TouchTest, IGameStages {
    explicit TableTest(int width = 1920, int height = 1080)
        : TouchTest(width, height) {
        // Bound in the project before Open(), because the scene's objects look for their stages
        // while it loads.
        Scenes::Project().Bind<IGameStages>().From(static_cast<IGameStages*>(this));
        Play({10, PlayerType::LOCAL, 0}, {20, PlayerType::TUTORIAL, 1});
        Open("Table");
    }

    static void Play(PlayerConfig mine, PlayerConfig theirs) {
        Scenes::Project().Bind<GameLaunchSettings>().With(GameType::TUTORIAL, mine, theirs);
    }
    GameStage CurrentGameStage() const override { return GameStage::RUNNING; }
    RoundStage CurrentRoundStage() const override { return stage; }
    Event<int, WinType>& ControllerWon() override { return won; }

    // Tests change this to put the table into another part of a round.
    RoundStage stage = RoundStage::RUNNING;
    Event<int, WinType> won;
};

}
