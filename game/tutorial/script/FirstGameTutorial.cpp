/*
 * Builds the list of steps for the first game. Nothing is played while the list is built: its
 * first step opens the table, so places, buttons and events are passed as functions that get the
 * scene when their step runs. TableScript turns a card move, a button press or the opponent's turn
 * into a short run of steps, and GetFirstGameTutorial strings these together. Deal, thrown cards,
 * spotlights and final groups depend on each other, so a change to one needs a look at the others.
 */
#include "game/cards/CardStringParser.h"
#include "game/localization/LocText.h"
#include "game/table/controls/KnockGinButton.h"
#include "game/table/controls/SortButton.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/picking/GameHeldCardController.h"
#include "game/table/piles/DiscardPile.h"
#include "game/table/piles/StockPile.h"
#include "game/tutorial/effects/TutorialRewardParticleSpawner.h"
#include "game/tutorial/engine/TutorialResources.h"
#include "game/tutorial/script/FirstTimeUserExperienceStarter.h"
#include "game/tutorial/script/TablePlaces.h"
#include "game/tutorial/stages/GameStages.h"
#include "game/tutorial/stages/LessonScript.h"
#include "game/tutorial/stages/MoveCardWithAreaHighlight.h"

// The first game, as it is taught: the player has two queens and is offered the third.
namespace kivo {

namespace {

using MoveCard = TutorialStage_MoveCardWithAreaHighlight;

constexpr Card queenOfHearts{CardSuit::Hearts, 12, 20};                                       // lies open at first
// The king and the nine must also be in the dealt hand, written there as 13c and 9h, or the player
// has nothing to throw when asked.
constexpr Card kingOfClubs{CardSuit::Clubs, 13, 102}, nineOfHearts{CardSuit::Hearts, 9, 101}; // thrown by the player
constexpr Card tenOfClubs{CardSuit::Clubs, 10, 103}, sevenOfHearts{CardSuit::Hearts, 7, 105}; // and by the opponent
constexpr Card fiveOfSpades{CardSuit::Spades, 5, 104};                                        // drawn from the stock

// Radii of what stays bright.
constexpr int pile = 250, handCard = 350, handEnd = 350, button = 300;

// A lesson that also says what is done at the card table.
class TableScript : public LessonScript {
public:
    // Adds the ways out to whatever the step permits: pause button, skip button and the dialog
    // that confirms leaving. Without the dialog's tag the player could open it but not answer it.
    // A later call replaces the permitted tags, so a tag that is still needed has to be passed
    // again.
    void AllowLeavingAnd(std::vector<std::string> tags = {}) {
        tags.insert(tags.end(), {PAUSE_MENU_BUTTON_TAG, SKIP_BUTTON_TAG, CONFIRMATION_DIALOG_TAG});
        AllowOnly(std::move(tags));
    }

    // Gives back a function, not a point, because the element can't be looked up before the scene
    // is open. The id is moved into the function and so outlives this call.
    static Provider<Vec2> PlaceOf(std::string id) {
        return [id = std::move(id)](Container& scene) { return Vec2(scene.Get<RectTransform>(id)->LocalPosition()); };
    }
    void Hint(Words text, std::string place) {
        Add<TutorialStage_ShowHint>(std::move(text), PlaceOf(std::move(place)));
    }
    void HideHint() { Add<TutorialStage_HideHint>(); }
    void Prompt(Words text, std::string place, PromptBox::ArrowStyle arrows) {
        Add<TutorialStage_ShowPrompt>(std::move(text), PlaceOf(std::move(place)), arrows);
    }

    // The player drags a card from one place to another; `arrival` answers the event that says it is there.
    template <class Arrival>
    void Move(Provider<Vec2> origin, int originSize, Provider<Vec2> target, int targetSize, Arrival arrival) {
        Add<MoveCard>(std::move(origin), originSize, std::move(target), targetSize,
                      [arrival](Container& scene, const MoveCard::Handlers& handlers) {
                          // Three events drive the step: a card is picked up, a picked card goes
                          // back, and the arrival that the caller has chosen.
                          auto* held = scene.Get<GameHeldCardController>();
                          std::vector<Subscription> all;
                          all.push_back(held->OnCardPicked.Watch(handlers.picked));
                          all.push_back(held->OnCardReverted.Watch(handlers.returned));
                          all.push_back(arrival(scene).Watch(handlers.dropped));
                          return all;
                      });
    }
    void TakeFromDiscardPile() {
        // The move counts as done when the card leaves the pile, not when it is picked up. The
        // explicit auto& hands out the pile's own event; a plain lambda would deduce a value and
        // return a copy that nobody fires.
        Move(
            TablePlaces::DiscardPile, pile, TablePlaces::BehindLastHandCard, handEnd,
            [](Container & scene) -> auto& { return scene.Get<DiscardPile>()->CardRemoved; });
    }
    void Discard(const Card& card) {
        // Unlocks this one card before the move begins. The permission outlasts the move, so the
        // script resets it afterwards with the same step, given no card.
        Add<TutorialStage_SetHandCardAllowedToPick>(card);
        Move([card](Container& scene) { return TablePlaces::HandCard(scene, card); }, handCard,
             TablePlaces::DiscardPile, pile,
             [](Container & scene) -> auto& { return scene.Get<DiscardPile>()->CardDropped; });
    }
    void DrawFromStock() {
        Add<MoveCard>(TablePlaces::StockPile, pile, TablePlaces::BehindLastHandCard, handEnd,
                      [](Container& scene, const MoveCard::Handlers& handlers) {
                          auto* stock = scene.Get<StockPile>();
                          // A drawn card could be thrown at once; this one belongs into the hand.
                          const auto forbidDiscard = [discard = scene.Get<DiscardPile>()] {
                              discard->SetAllowDrop(false);
                          };
                          std::vector<Subscription> all;
                          // Here CardRemoved stands for picking up, while for the discard pile it
                          // stands for arrival. The step therefore needs the hand's own
                          // CardDropped to learn that the card has got there.
                          all.push_back(stock->CardRemoved.Watch(handlers.picked));
                          all.push_back(stock->CardRemoved.Watch(Callback<GameCardRef>(forbidDiscard)));
                          all.push_back(scene.Get<HandCardsController>()->CardDropped.Watch(handlers.dropped));
                          return all;
                      });
    }

    void PressButton(const char* tag, const Provider<Ref<RectTransform>>& place, Provider<Ref<Button>> wanted,
                     Pointer pointer) {
        Spotlight(ScreenTarget::Element(place), button);
        AllowLeavingAnd({tag});
        // The false means that a button which can't be clicked yet is waited for, not passed over.
        // Spotlight and permission come first, since this step holds the script until the click.
        Add<TutorialStage_WaitForButtonClick>(std::move(wanted), false, pointer);
    }
    void Sort(bool withHint = false) {
        if (withHint)
            Hint(LocText::GAME_TUTORIAL_2, "PressToSortHint");
        PressButton(
            SORT_BUTTON_TAG, [](Container& scene) { return &scene.Get<SortButton>()->GetRect(); },
            [](Container& scene) { return scene.Get<SortButton>()->GetComponentInChildren<Button>(true); },
            Pointer::HAND);
        // Takes the sort button out of the permitted tags again, so that further clicks on it are
        // refused.
        AllowLeavingAnd();
        if (withHint)
            HideHint();
        Brighten();
        Wait(1);
    }

    // Plays a whole turn of the opponent, with a second's pause before the draw and before the
    // discard so that each can be followed.
    void OpponentPlays(const Card& discarded) {
        Wait(1);
        Add<TutorialStage_OpponentFakeDrawFromStock>();
        Wait(1);
        Add<TutorialStage_OpponentFakeDiscard>(discarded);
        // The discard alone doesn't mean that the player may act; the script goes on when their
        // state has become DRAW.
        Add<TutorialStage_WaitForPlayerState>(ControllerTurnState::DRAW);
    }
};

}

TutorialStages FirstTimeUserExperienceStarter::GetFirstGameTutorial() const {
    const auto* resources = container->Get<TutorialResources>();
    TableScript s;

    // --- The player sits down.
    s.Add<TutorialStage_StartTutorialGame>();
    s.CountOnDevice(&LocalStats::TutorialStarted);
    // Later steps look for objects of the table, so they must not begin until its scene is there.
    s.Add<TutorialStage_WaitForSceneChange>("Game");
    s.AllowLeavingAnd();
    s.Add<TutorialStage_TransitionToSnapshot>(resources->tutorialLowMusic, 0.0f);
    s.Add<TutorialStage_SpawnMusicDJ>();
    s.Add<TutorialStage_AssignTutorialQuitToPauseButton>();
    s.Add<TutorialStage_SetSkipButtonActive>(true);
    // Ten cards are dealt. The queen of hearts comes in and the king goes out, the five of spades
    // comes in and the nine goes out, then the seven of hearts comes in. That makes eleven: three
    // queens, three sevens, 3 to 6 of spades, and the eight of spades left over to end the game
    // with.
    s.Add<TutorialStage_SetupTutorialGame>(CardStringParser::ParseClientCards("7d 7c 3s 4s 6s 12s 12d 8s 9h 13c", 1),
                                           queenOfHearts);
    s.Do([](Container& scene) { scene.Get<HandCardsController>()->UpdateCardsPositions(); });
    s.Add<TutorialStage_ToggleForceCardToLastPosition>(true);
    s.Add<TutorialStage_ToggleStockAndDiscard>(false, true, false);
    s.Add<TutorialStage_SetHandCardAllowedToPick>();
    s.Count("1");

    // --- Takes the queen.
    s.Hint(LocText::GAME_TUTORIAL_1, "DragAndDropHint");
    s.TakeFromDiscardPile();
    s.HideHint();
    // The queen has left the pile by now, but the turn moves on separately; throwing makes sense
    // from DISCARD on.
    s.Add<TutorialStage_WaitForPlayerState>(ControllerTurnState::DISCARD);
    s.Wait(0.6f);
    s.Add<TutorialStage_SetHandCardAllowedToPick>();

    // --- Sorts.
    s.Sort(true);

    // --- Throws the king.
    s.Hint(LocText::GAME_TUTORIAL_3, "DragAndDropDiscardHint");
    s.Discard(kingOfClubs);
    s.HideHint();
    s.Add<TutorialStage_WaitForPlayerState>(ControllerTurnState::IDLE);
    s.Add<TutorialStage_SetHandCardAllowedToPick>();
    s.Brighten();
    s.Count("2");
    s.OpponentPlays(tenOfClubs);

    // --- Draws from the stock.
    s.Add<TutorialStage_ToggleStockAndDiscard>(true, false, false);
    s.Add<TutorialStage_SetNextStockCard>(fiveOfSpades);
    s.DrawFromStock();
    s.Add<TutorialStage_ToggleStockAndDiscard>(false, false, true);
    s.Sort();

    // --- Learns what the cards are good for.
    s.AllowLeavingAnd({PROMPT_TAG});
    s.Add<TutorialStage_ToggleIndications>(false);
    // Takes the index of a card and lights the point halfway to its right-hand neighbour in the
    // hand's order. The reference to the script is fine because the function is used up within
    // this method.
    const auto showCards = [&s](int left, float radius) {
        s.Spotlight(
            ScreenTarget::Found([left](Container& scene) { return TablePlaces::BetweenHandCards(scene, left); }),
            radius);
    };
    // The hand now has eleven cards, at 0 to 10. Seven form groups, the queens and 3 to 6 of
    // spades; sorted to the front they take 0 to 6, and 2 aims at 2.5, near their middle. The 8
    // further down aims at 8.5, the middle of the other four at 7 to 10.
    showCards(2, 550);
    s.Prompt(LocText::GAME_TUTORIAL_4, "CollectGroupsPrompt", PromptBox::ArrowStyle::TWO);
    s.Wait(0.5f);
    s.Add<TutorialStage_ToggleIndications>(true);
    showCards(8, 450);
    s.Prompt(LocText::GAME_TUTORIAL_5, "ToGetRidPrompt", PromptBox::ArrowStyle::ONE);
    s.Wait(0.5f);

    // --- Throws the nine.
    s.Discard(nineOfHearts);
    s.Add<TutorialStage_SetHandCardAllowedToPick>();
    s.Brighten();
    s.Count("3");
    s.OpponentPlays(sevenOfHearts);

    // --- Takes the third seven.
    s.TakeFromDiscardPile();
    s.Sort();

    // --- Gin!
    s.PressButton(
        GIN_BUTTON_TAG, [](Container& scene) { return &scene.Get<KnockGinButton>()->GetRect(); },
        [](Container& scene) { return scene.Get<KnockGinButton>()->GinButton()->GetComponentInChildren<Button>(true); },
        TableScript::Pointer::ARROW_FROM_TOP);
    s.Do([](Container& scene) {
        auto* rewards = scene.Get<TutorialRewardParticleSpawner>();
        rewards->SpawnRewardParticles();
        rewards->PlaySoundEffect();
    });
    s.Brighten();
    // Three jacks, 4 to 6 of clubs and ace to 3 of hearts leave the opponent with the six of
    // hearts: 0 points for the player, 6 for the opponent. None of these ten cards turns up in the
    // player's hand or among those thrown; keep it so when changing either side.
    s.Add<TutorialStage_PerformFakeKnockGin>(std::vector<std::string>{"11h 11c 11s", "4c 5c 6c", "1h 2h 3h"}, "6h", 0,
                                             6);
    // Counted before the end of the game is waited for, so a player who leaves during the summary
    // has still finished the lesson.
    s.CountOnDevice(&LocalStats::TutorialFinished);
    s.Count("4");
    s.Add<TutorialStage_WaitForGameEnd>();
    s.Add<TutorialStage_TransitionToSnapshot>(resources->standardMusic, 1.0f);
    // The filter on clicks doesn't end with the lesson; without this step the screens that follow
    // would stay blocked.
    s.AllowAll();
    s.Add<TutorialStage_SetSkipButtonActive>(false); // nothing is left to skip
    return s;
}

}
