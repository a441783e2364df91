// The card table by itself: cards can be drawn, sorted, dragged and thrown, and somebody on the other side plays along.
//   build/dev/tests/play/table/play_table [--room RoomC] [--hand "1s 2s 3s …"] [--hold "x y x y"] [--opponent]
//   [--summary]
// Space sorts the hand.
#include "engine/app/App.h"
#include "engine/core/Input.h"
#include "engine/core/Scenes.h"
#include "engine/core/World.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "game/cards/CardStringParser.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/storage/SettingsService.h"
#include "game/table/board/GameSceneSetup.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/moves/AutoMoveQueue.h"
#include "game/table/moves/CardMover.h"
#include "game/table/picking/GameHeldCardController.h"
#include "game/table/piles/DiscardPile.h"
#include "game/table/piles/StockPile.h"
#include "game/table/piles/VisualCardStack.h"

#include <random>
#include <sstream>

using namespace kivo;

namespace {

class FreePlay : public Mortal, public IGameStages {
public:
    void Inject(Container& c) { c(arguments); }
    GameStage CurrentGameStage() const override { return GameStage::RUNNING; }
    RoundStage CurrentRoundStage() const override { return RoundStage::RUNNING; }
    Event<int, WinType>& ControllerWon() override { return won; }

    void Deal() {
        Container& scene = *Scenes::Current();
        scene(hand, stock, discard, queue);
        ShowRoom(scene);

        for (const char* suit : {"s", "h", "c", "d"})
            for (int number = 1; number <= 13; ++number)
                deck.push_back(CardStringParser::ParseClientCards(std::to_string(number) + suit,
                                                                  static_cast<int>(deck.size()))[0]);
        std::shuffle(deck.begin(), deck.end(), std::mt19937(7));
        CardList dealt;
        if (arguments->Has("hand"))
            dealt = CardStringParser::ParseClientCards(arguments->Get("hand"), 100);
        while (dealt.size() < 10)
            dealt.push_back(Next());
        hand->SpawnInitialCards(dealt);
        stock->SpawnFakeStack(31);
        stock->SetNextCard(Next());
        stock->ToggleShadow(true, true);
        stock->ToggleCardCount(true, true);
        for (int i = 0; i < 4; ++i)
            discard->AddCardToPileTop(Next(), true);
        discard->ToggleShadow(true, true);
        if (!arguments->Has("hand"))
            hand->SortCards(true, true, false);
        else
            hand->UpdateCardsHighlights();
        scene.Get<GameStateTracker>()->SetPassEnabled(false);
        LetDraw(true);
        if (arguments->Has("opponent"))
            OpponentPlays(); // begins
        if (arguments->Has("summary"))
            ShowSummary();

        stock->CardRemoved.Subscribe(this, [this](const GameCardRef&) { LetDraw(false); });
        discard->CardRemoved.Subscribe(this, [this](const GameCardRef&) { LetDraw(false); });
        discard->CardDropped.Subscribe(this, [this](const GameCardRef&) { OpponentPlays(); });
        World::Current().Hook(Phase::Tick, Callback<>(this, [this] {
                                  if (Input::WasKeyPressed(Key::Space))
                                      hand->SortCards(false, false, true);
                              }));
        if (arguments->Has("statistics"))
            World::Current().GetScheduler().After(nullptr, 1, Clock::Scaled, [] {
                const Renderer::Statistics& last = Renderer::Current().LastFrame();
                std::printf("%d draw calls, %d corners, %d views\n", last.drawCalls, last.vertices, last.views);
            });
        std::istringstream places(arguments->Get("hold"));
        Vec2 from, to;
        if (places >> from.x >> from.y >> to.x >> to.y)
            Hold(from, to);
    }

private:
    Card Next() {
        const Card card = deck.back();
        deck.pop_back();
        return card;
    }
    void LetDraw(bool draws) {
        stock->SetAllowPick(draws);
        discard->SetAllowPick(draws);
        discard->SetAllowDrop(!draws);
    }
    void OpponentPlays() {
        stock->SetAllowPick(false);
        discard->SetAllowPick(false);
        discard->SetAllowDrop(false);
        queue->AppendMovingCardFromStockToOpponent();
        queue->AppendDelay(1);
        queue->AppendOpponentDiscardingCard(Next(), Next());
        queue->AppendCallback(Callback<>(this, [this] { LetDraw(true); }));
    }
    // How the cards lie when a round is over.
    void ShowSummary() {
        const auto show = [&](const char* place, const char* cards) {
            World::Current().VisitAll(true, [&](const SceneObject& object) {
                if (object.Id() != place)
                    return true;
                std::vector<GameCards> groups(1);
                for (const Card& card : CardStringParser::ParseClientCards(cards, 200)) {
                    if (groups.back().size() == 3 && std::string_view(place).ends_with("Groups"))
                        groups.emplace_back();
                    groups.back().push_back(Scenes::Current()->Get<IGameCardFactory>()->Create(card));
                }
                const Ref<VisualCardStack> stack = object.GetComponent<VisualCardStack>();
                for (std::size_t group = 0; group < groups.size(); ++group)
                    for (std::size_t i = 0; i < groups[group].size(); ++i) {
                        const GameCard& card = *groups[group][i];
                        PlaceAt(card, stack->GetCardPosition(static_cast<float>(i), 0, static_cast<int>(group), 4),
                                stack->GetTransform().Rotation());
                        card.transform->SetLocalScale(stack->GetTransform().LocalScale());
                    }
                return false;
            });
        };
        hand->DespawnCards();
        stock->ClearCards();
        discard->ClearCards();
        stock->ToggleShadow(false, true);
        discard->ToggleShadow(false, true);
        stock->ToggleCardCount(false, true);
        show("playerGroups", "1s 2s 3s 7d 7h 7c 10h 11h 12h");
        show("playerDeadwood", "2d");
        show("opponentGroups", "5c 6c 7c");
        show("opponentDeadwood", "13d 12s 10c 8h 6s 4d 3h");
        const Transform* target = Scenes::Current()->Get<Transform>("RoundSummaryCameraTarget");
        Transform& camera = Scenes::Current()->Get<Camera>("MainCamera")->GetTransform();
        camera.SetPosition(target->Position());
        camera.SetRotation(target->Rotation());
    }
    void ShowRoom(Container& scene) {
        if (!arguments->Has("room"))
            return;
        const auto room = RoomViewPreset::Load("Views/Rooms/" + arguments->Get("room"));
        const Ref<TableRefs> old = World::Current().Find<TableRefs>();
        Transform* parent = old->GetTransform().Parent();
        old->Owner().Destroy();
        scene.Instantiate(Ref<SceneObject>(&room->GetTableTemplate()->Owner()), parent);
        scene.Get<MeshRenderer>("FloorRenderer")->SetSharedMaterial(room->GetFloorMaterial());
    }
    // Parts of the window, from 0 to 1.
    static void Hold(Vec2 from, Vec2 to) {
        const Vec2 window(Screen::Width(), Screen::Height());
        Input::MovePointer(from * window);
        Input::PressButton();
        for (int i = 1; i <= 20; ++i)
            World::Current().GetScheduler().AfterFrames(
                nullptr, i + 2, [=] { Input::MovePointer(glm::mix(from, to, static_cast<float>(i) / 20) * window); });
    }

    Event<int, WinType> won;
    CardList deck;
    Arguments* arguments = nullptr;
    HandCardsController* hand = nullptr;
    StockPile* stock = nullptr;
    DiscardPile* discard = nullptr;
    AutoMoveQueue* queue = nullptr;
};

}

int main(int argc, char** argv) {
    KivoPlayerPrefs::SetImplementation(std::make_shared<PlayerPrefsInMemory>());
    AppSetup setup;
    setup.firstScene = "Game";
    setup.install = [](Container& project) {
        project.Bind<SettingsService>();
        project.Bind<InGameAudioPlayer>().WithInterfaces().From(
            Asset::Load<InGameAudioPlayer>(InGameAudioPlayer::resource));
        project.Bind<FreePlay>().As<IGameStages>().Eager();
        FreePlay* play = project.Get<FreePlay>();
        Scenes::Changed().Subscribe(play, &FreePlay::Deal);
    };
    return RunApp(argc, argv, setup);
}
