// Pictures of everything that a player can see at the table, without playing up to there:
//   build/run/tests/play/table/table_album --to FOLDER [--size 1920x1080] [--only "knock pause"] [--room RoomC]
//       [--language de] [--four-colors]
#include "tests/play/player/Album.h"
#include "engine/app/Arguments.h"
#include "engine/core/Input.h"
#include "engine/core/World.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/ui/Canvas.h"
#include "game/cards/CardStringParser.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/storage/SettingsService.h"
#include "game/localization/LocText.h"
#include "game/table/controls/RoundDisplays.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/hud/BroadcastText.h"
#include "game/table/hud/HUD.h"
#include "game/table/hud/PauseMenuPanel.h"
#include "game/table/hud/PlayerUI.h"
#include "game/table/piles/DiscardPile.h"
#include "game/table/piles/StockPile.h"
#include "game/table/players/ControllerUser.h"
#include "game/table/rounds/TableAnimationsController.h"
#include "game/table/timers/TimeoutMultiClock.h"
#include "game/ui/layout/RectTransformUtils.h"
#include "tests/OfflineGame.h"
#include "tests/table/LocalGame.h"

#include <sstream>

using namespace kivo;

namespace {

// One game after another, with somebody at the table who does what a picture needs.
class Album {
public:
    // StartOffline yields the project that the settings below are written to, so it has to come
    // before them. The window is back at its small size when the constructor ends.
    explicit Album(const Arguments& arguments, Window::Options options)
        : window(options)
        , size(options.width, options.height) {
        Renderer::Current().drawsEveryFrame = false;
        Container& project = StartOffline();
        LocalGame::Offer(project);
        if (arguments.Has("four-colors"))
            project.Get<SettingsService>()->SetCheckerColor(false);
        if (arguments.Has("language"))
            Translator::Instance().SetLanguage(arguments.Get("language"), false);
        if (arguments.Has("room"))
            project.Get<GameSceneSetup>()->SetRoomByResourcePath("Views/Rooms/" + arguments.Get("room"), true);
        Resize(waiting);
        std::istringstream names(arguments.Get("only"));
        // "knock pause" becomes two names. Without names the list stays empty, which Wants takes
        // as a wish for everything.
        for (std::string name; names >> name;)
            only.push_back(name);
    }
    // The world and the scenes are ended here in the body, while the window and the other members
    // still exist.
    ~Album() {
        world.Quit();
        Scenes::Shutdown();
    }

    bool Wants(std::initializer_list<const char*> pictures) const {
        return only.empty() || std::any_of(pictures.begin(), pictures.end(), [this](const char* name) {
                   return std::find(only.begin(), only.end(), name) != only.end();
               });
    }
    // Opens a new game if one of the pictures is wanted.
    bool Deal(std::initializer_list<const char*> pictures, const char* cards, int target = 100, int first = 0,
              const char* theirs = "") {
        // False means that no game was opened: the pointers below are then null or left from an
        // earlier game, so callers must not go on to use them.
        if (!Wants(pictures))
            return false;
        // Assigning the rules as a whole also drops the prepared hands of the game before;
        // otherwise the other player's cards would carry over into a game that names none.
        LocalGame::Rules = {.targetPoints = target};
        LocalGame::Rules.preparedHands[0] = CardStringParser::ParseClientCards(cards, 0);
        if (*theirs)
            LocalGame::Rules.preparedHands[1] = CardStringParser::ParseClientCards(theirs, 20);
        LocalGame::Rules.startingSeat = first;
        Input::Reset();
        // Every game gets a new scene, so its parts are looked up again each time.
        Scenes::Load("Game");
        Pass(0.1f);
        (*Scenes::Current())(hand, stock, discard, animations, clock).WithId(camera, "MainCamera");
        // LocalGame::Offer in the constructor is what makes this cast fit. The result is used in
        // the next line without a test for null.
        game = dynamic_cast<LocalGame*>(Scenes::Current()->Get<GameController>());
        user = dynamic_cast<ControllerUser*>(game->GetControllerByIndex(0));
        return true;
    }
    // Asks again for the single picture, because Deal opens a game as soon as one of its pictures
    // is wanted. The steps around it let the scene adapt to the new size while hardly any time
    // passes: three of them make 0.0003 seconds.
    void Shoot(const std::string& name) {
        if (!Wants({name.c_str()}))
            return;
        Resize(1);
        for (int i = 0; i < 3; ++i)
            world.Step(0.0001f);
        // "single_won" becomes "GameEndSingleplayerDialog_single_won", and "knock" becomes
        // "Game_knock".
        play::album::Shoot((name.starts_with("single_") ? "GameEndSingleplayerDialog_" : "Game_") + name);
        // While the finger is down the window stays large, so that a drag goes on in the size in
        // which it began.
        Resize(isTouching ? 1 : waiting);
        world.Step(0.0001f);
    }

    void Pass(float seconds) {
        constexpr float frame = 1 / 20.0f;
        // Whole steps only, so the time is rounded up: 0.12 seconds take three steps, which is
        // 0.15.
        for (float gone = 0; gone < seconds; gone += frame)
            world.Step(frame);
    }
    // Gives up after about 40 seconds of the game's time and returns just the same; a caller
    // cannot tell whether the condition was met.
    void PassUntil(const std::function<bool()>& condition) {
        for (float gone = 0; gone < 40 && !condition(); gone += 0.05f)
            Pass(0.05f);
    }
    void WaitForMyTurn() {
        // The state can change while things are still moving, so a little more time follows before
        // a picture or a touch.
        PassUntil([this] { return user->TurnState == ControllerTurnState::DRAW; });
        Pass(0.7f);
    }

    // Places are parts of the window, from 0 to 1.
    static Vec2 Part(Vec2 pixels) { return pixels / Vec2(Screen::Width(), Screen::Height()); }
    // As a part of the window a place outlives a resize. Callers work it out in the small window,
    // and Press makes the window large before it uses the place.
    Vec2 PlaceOf(Vec3 place) const { return Part(camera->WorldToScreen(place)); }
    Vec2 PlaceOfCard(int index) const {
        // An index outside the hand throws, also a negative one, which the cast turns into a huge
        // number.
        const GameCard& card = *hand->GetAllCards().at(static_cast<std::size_t>(index));
        // The offset is in the card's own space, so the point turns and moves along with the card.
        return PlaceOf(card.transform->TransformPoint({-0.08f, 0, 0.05f}));
    }
    void Touch(TouchPhase phase, Vec2 at) {
        // Place and state are stored before the step, since Resize needs both to put the finger
        // back where it was.
        finger = at;
        isTouching = phase != TouchPhase::Ended;
        Input::MoveFinger(1, phase, at * Vec2(Screen::Width(), Screen::Height()));
        world.Step(0.02f);
    }
    void Press(Vec2 at) {
        Resize(1); // a finger covers so many centimetres
        Touch(TouchPhase::Began, at);
    }
    void MoveTo(Vec2 to) {
        // Touch overwrites finger, so the start has to be kept, or each step would be mixed from
        // the one before. Step 6 lies half way and step 12 exactly at the goal; together they take
        // 0.24 seconds.
        const Vec2 from = finger;
        for (int i = 1; i <= 12; ++i)
            Touch(TouchPhase::Moved, glm::mix(from, to, static_cast<float>(i) / 12));
    }
    void Release() {
        // Lift first, then resize: once isTouching is false, Resize no longer sends a movement for
        // this finger.
        Touch(TouchPhase::Ended, finger);
        Resize(waiting);
    }
    void Drag(Vec2 from, Vec2 to) {
        Press(from);
        MoveTo(to);
        Release();
        Pass(0.6f);
    }
    void Tap(std::string_view id) {
        // Presses the first object with this id and ends the visit there. The lift follows after
        // the visit, at the place of the press.
        world.VisitAll(false, [&](const SceneObject& object) {
            if (object.Id() != id)
                return true;
            Press(Part(RectTransformUtils::GetRectCenterScreenPosition(object.GetRect())));
            return false;
        });
        Release();
    }
    void Show(std::string_view id) {
        // Unlike Tap this visits with true, as the objects to be switched on are inactive, and it
        // goes on to further objects with the same id.
        world.VisitAll(true, [&](const SceneObject& object) {
            if (object.Id() == id)
                const_cast<SceneObject&>(object).SetActive(true);
            return true;
        });
    }
    // Lets go a twentieth of the window's width to the right of the last card. The hand must not
    // be empty, since the index would be -1.
    void TakeUpCard() { Drag(PlaceOf(discard->GetPosForCard(0)), PlaceOfCard(hand->Count() - 1) + Vec2(0.05f, 0)); }

    // Deal fills in these pointers. They belong to the scene or the game and are not owned here.
    HandCardsController* hand = nullptr;
    StockPile* stock = nullptr;
    DiscardPile* discard = nullptr;
    TableAnimationsController* animations = nullptr;
    TimeoutMultiClock* clock = nullptr;
    Camera* camera = nullptr;
    LocalGame* game = nullptr;
    ControllerUser* user = nullptr;
    // Declared ahead of the window, the world is built before it and destroyed after it.
    World world;

private:
    static constexpr int waiting = 8; // nobody looks at how time passes: so many times smaller
    // 1920x1080 in 8 parts is 240x135. A finger that is down is sent again in the new pixels: at
    // half the width it moves from 960 to 120.
    void Resize(int parts) {
        window.Resize(size.x / parts, size.y / parts);
        if (isTouching)
            Input::MoveFinger(1, TouchPhase::Moved, finger * Vec2(Screen::Width(), Screen::Height()));
    }

    Window window;
    glm::ivec2 size;
    bool isTouching = false;
    std::vector<std::string> only;
    Vec2 finger{0, 0};
};

// Spades, sevens and hearts make three melds, and 2d is left over, which is little enough to
// knock.
constexpr const char* canKnock = "1s 2s 3s 7d 7h 7c 10h 11h 12h 2d";
// 13h lengthens the run of hearts in place of the loose 2d, so no card is left over.
constexpr const char* canGin = "1s 2s 3s 7d 7h 7c 10h 11h 12h 13h";
// Only 10h 11h 12h belong together here; the sevens and the tens are mere pairs.
constexpr const char* plain = "1s 13d 3s 7d 7h 10c 10h 11h 12h 5d";

void ARound(Album& album) {
    if (album.Deal({"deal_1", "deal_2", "deal_3", "deal_4", "first_turn", "dragging", "own_turn", "knock", "knocked_1",
                    "knocked_2", "summary_1", "summary_2", "summary_3", "next_round"},
                   canKnock)) {
        // The waiting and the moves below run also for pictures that are not wanted, because later
        // pictures build on them.
        album.Pass(0.6f);
        album.Shoot("deal_1");
        album.Pass(0.8f);
        album.Shoot("deal_2");
        // Waits for the place of the fourth card and not for a time, so the picture follows the
        // dealing if its pace changes.
        album.PassUntil([&] { return album.hand->GetAllCards().at(3)->transform->Position().z < -0.2f; });
        album.Shoot("deal_3");
        album.WaitForMyTurn();
        album.Shoot("first_turn");
        // The finger stays down over the picture and is lifted at the right end of the hand: one
        // drag, with a stop on the way.
        album.Press(album.PlaceOf(album.discard->GetPosForCard(0)));
        album.MoveTo(album.PlaceOfCard(5) + Vec2(0, 0.15f));
        album.Shoot("dragging");
        album.MoveTo(album.PlaceOfCard(9) + Vec2(0.05f, 0));
        album.Release();
        album.Pass(1);
        album.Tap("sort");
        album.Pass(1.5f);
        album.Shoot("knock");
        album.Tap("knockFace");
        // The waits add up from the tap on: the pictures come after about 1.2, 2, 5.5, 8.5 and 10
        // seconds. A change to one shifts those that follow.
        album.Pass(1.2f);
        album.Shoot("knocked_1");
        album.Pass(0.8f);
        album.Shoot("knocked_2");
        album.Pass(3.5f);
        album.Shoot("summary_1");
        album.Pass(3);
        album.Shoot("summary_2");
        album.Pass(1.5f);
        album.Shoot("summary_3");
        album.PassUntil([&] { return !album.animations->IsPlayingAnimation(); });
        album.Pass(0.6f);
        album.Shoot("next_round");
    }
}

void Turns(Album& album) {
    if (album.Deal({"opponent", "passed", "draw", "discarding", "reserve", "opponent_reserve", "pause", "resign"},
                   plain)) {
        album.WaitForMyTurn();
        // Announced by hand, so that the picture does not depend on whether somebody passes.
        Scenes::Current()->Get<BroadcastText>()->Broadcast(LocText::IN_GAME_MIDDLE_OF_SCREEN_PLAYER_PASSED());
        album.Pass(0.3f);
        album.Shoot("passed");
        album.TakeUpCard();
        album.Press(album.PlaceOfCard(6));
        album.MoveTo(album.PlaceOf(album.discard->GetPosForCard(0)));
        album.Pass(0.2f);
        album.Shoot("discarding");
        album.Release();
        album.Pass(1.9f);
        album.Shoot("opponent");
        // The clock is set directly, which spares waiting until the time has run down.
        album.clock->SetSoftTimeout(20, 0);
        album.clock->SetHardTimeout(20, 40);
        album.Pass(0.4f);
        album.Shoot("opponent_reserve");
        album.WaitForMyTurn();
        album.Shoot("draw");
        album.clock->SetSoftTimeout(10, 0);
        album.clock->SetHardTimeout(10, 25);
        album.Pass(0.6f);
        album.Shoot("reserve");
        // Replaces the soft time set for the picture before, ahead of opening the menu.
        album.clock->SetSoftTimeout(10, 20);
        Scenes::Current()->Get<PauseMenuPanel>()->Show();
        album.Pass(1);
        album.Shoot("pause");
        album.Tap("resign");
        album.Pass(1);
        album.Shoot("resign");
    }
    // Asks Wants before Deal, because name, level and stake have to be in place when the scene
    // loads. Both calls need the same list of names.
    if (album.Wants({"beginner", "disconnected"})) { // everything is as long as it can be
        const UserRepRef me = Scenes::Project().Get<UserRepStorage>()->UserRepData();
        auto& stake = Scenes::Project().Get<GameLaunchSettings>()->GamePrivateSeatState->BetCoins;
        // The types are spelled out so that the tuple holds copies of the values. They are put
        // back at the end of the block, or later games would show the long name and the high
        // stake.
        const auto usual = std::tuple(std::string(me->Name), int(me->Level), std::int64_t(stake));
        me->Name = "Wilhelmina Featherstone";
        me->Level = 3;
        stake = 250000000;
        album.Deal({"beginner", "disconnected"}, plain);
        album.WaitForMyTurn();
        album.Show("howToPlay");
        album.Pass(0.5f);
        album.Shoot("beginner");
        for (const Ref<DisconnectedIcon>& icon : album.world.FindAll<DisconnectedIcon>()) {
            // Without a server no line is ever cut, so the icon's group is switched on and made
            // opaque directly.
            const Ref<CanvasGroup> group = icon->GetComponentInChildren<CanvasGroup>(true);
            group->SetActive(true);
            group->alpha = 1;
        }
        album.Shoot("disconnected");
        me->Name = std::get<0>(usual);
        me->Level = std::get<1>(usual);
        stake = std::get<2>(usual);
    }
    if (album.Deal({"rules_1", "rules_2", "rules_3", "rules_4", "rules_5"}, plain)) {
        Scenes::Current()->Get<PauseMenuPanel>()->UI_HowToPlay();
        // The dialog opens at the first page, so the tap comes after the picture and leads to the
        // next one.
        for (int page = 1; page <= 5; ++page) {
            album.Pass(1.5f);
            album.Shoot("rules_" + std::to_string(page));
            album.Tap("right");
        }
    }
    if (album.Deal({"no_cards"}, plain)) {
        album.WaitForMyTurn();
        // The round is ended before its cards are taken away from the hand and the piles.
        album.game->OnRoundEnded();
        album.hand->DespawnCards();
        album.stock->ClearCards();
        album.discard->ClearCards();
        Scenes::Current()->Get<OutOfCardsPrompt>()->Show();
        album.Pass(1);
        album.Shoot("no_cards");
    }
    if (album.Deal({"gin", "ginned", "gin_summary"}, canGin)) {
        album.WaitForMyTurn();
        album.TakeUpCard();
        album.Pass(1);
        album.Tap("sort");
        album.Pass(1.5f);
        album.Shoot("gin");
        album.Tap("ginFace");
        // Counted from the tap on ginFace, this picture comes after 1.6 seconds and the summary
        // after about 8.2.
        album.Pass(1.6f);
        album.Shoot("ginned");
        album.Pass(6.6f);
        album.Shoot("gin_summary");
    }
    // A single long run against ten cards that fit nowhere.
    if (album.Deal({"widest_summary"}, "1h 2h 3h 4h 5h 6h 7h 8h 9h 10h", 100, 0, "1s 3d 5c 7s 9d 11c 13s 2c 4d 6s")) {
        album.WaitForMyTurn();
        album.TakeUpCard();
        album.Pass(1);
        album.Tap("sort");
        album.Pass(1.5f);
        album.Tap("ginFace");
        album.Pass(8);
        album.Shoot("widest_summary");
    }
}

void Endings(Album& album) {
    // Each ending gets a game of its own and is skipped alone when its picture is not wanted.
    for (const bool won : {true, false}) {
        const char* name = won ? "single_won" : "single_lost";
        if (!album.Deal({name}, plain))
            continue;
        album.WaitForMyTurn();
        // The end is declared instead of played: first that of the round, then that of the game.
        album.game->OnRoundEnded();
        album.game->OnGameWon(won ? 10 : 20);
        album.Pass(6.5f);
        album.Shoot(name);
    }
}

}

int main(int argc, char** argv) {
    if (const char* content = std::getenv("KIVO_CONTENT"))
        Content::SetRoot(content);
    const Arguments arguments(argc, argv);
    if (!arguments.Has("to")) {
        std::fputs("Where shall the pictures go? --to FOLDER. The head of this source lists the other arguments.\n",
                   stderr);
        return 2;
    }
    Window::Options options{"Album", 1920, 1080, true};
    // A number that cannot be read keeps its default: "1280" alone gives 1280x1080.
    std::sscanf(arguments.Get("size", "1920x1080").c_str(), "%dx%d", &options.width, &options.height);
    setenv("KIVO_ALBUM", arguments.Get("to").c_str(), true);
    // Has to come before the Album, whose constructor starts the game and changes settings. They
    // stay in memory and end with the process.
    KivoPlayerPrefs::SetImplementation(std::make_shared<PlayerPrefsInMemory>());
    Album album(arguments, options);
    ARound(album);
    Turns(album);
    Endings(album);
}
