// The scenes "Crowds" and "CardStacks": a pooled list, work that is spread over frames, and cards in groups.
#include "engine/core/Input.h"
#include "engine/core/Random.h"
#include "engine/ui/InputField.h"
#include "game/foundation/behaviours/Smoothouter.h"
#include "game/foundation/helpers/Guid.h"
#include "game/table/cards/CardFactories.h"
#include "game/table/interfaces/GameLaunchSettings.h"
#include "game/table/interfaces/GameStages.h"
#include "game/table/piles/VisualCardStack.h"
#include "game/ui/lists/ObjectPool.h"

#include <sstream>

namespace kivo {

struct TestItem : ObjectPoolItem {
    explicit TestItem(std::string text)
        : TestStr(std::move(text)) {}
    std::string TestStr;
};

// Now and then a row changes its height some time after it was shown.
class TestItemView : public ObjectPoolItemView<TestItem> {
public:
    // About 95 rows in 100 get their height at once. For the others the view keeps the height it
    // had until the delayed call picks one between 100 and 400.
    void SetState(std::shared_ptr<TestItem> item) override {
        ObjectPoolItemView::SetState(item);
        GetComponentInChildren<Text>(true)->SetText(item->TestStr);
        if (Random::Shared().Below(100) < 95)
            SetHeight(200);
        else
            RunAfter(2, [this] { SetHeight(Random::Shared().Range(100, 400)); });
    }

private:
    void SetHeight(int height) {
        const Ref<LayoutElement> element = GetComponent<LayoutElement>();
        element->preferredHeight = static_cast<float>(height);
        // The height was written straight into the field, so the element has to be told of it.
        element->OnFieldsChanged();
    }
};
KIVO_COMPONENT(TestItemView)

class TestPool : public QueueObjectPool<TestItem> {};
KIVO_COMPONENT(TestPool)

class TestPoolController : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("_pool", _pool)("_input", _input); }
    void Start() override {
        // All ten rows are pushed first and the view is refreshed once, after the last.
        RunNextFrame([this] {
            for (int i = 0; i < 10; ++i) {
                Log::Info(Format("Adding item {0}", i));
                _pool->PushTail(std::make_shared<TestItem>(Format("Hello world {0}", i)));
            }
            _pool->ForceRefreshView();
        });
    }
    void Update() override {
        for (const char key : {'s', 'r', 'i', 'h', 't', 'g'})
            if (Input::WasKeyPressed(Key{key})) {
                OnKey(key);
                _pool->ForceRefreshView();
            }
    }

private:
    void OnKey(char key) {
        // Text that is no number gives 0, and a number too large ends at Count: with ten rows,
        // "25" becomes 10. That is a place to insert at, behind the last row, but no row to
        // remove, hence the check under 'r'.
        const int index = std::clamp(std::atoi(_input->GetText().c_str()), 0, _pool->Count());
        const auto item = [](const char* kind) {
            return std::make_shared<TestItem>(Format("RANDOM_{0} {1}", kind, NewGuid()));
        };
        auto all = _pool->GetAll();
        switch (key) {
        case 's':
            std::shuffle(all.begin(), all.end(), std::mt19937_64(Random::Shared().Next()));
            // Takes one row off the head and puts one shuffled row on the tail, as often as there
            // are rows. A B C shuffled to C A B goes through B C C and C C A to C A B, so the pool
            // is never emptied on the way.
            for (const auto& each : all) {
                _pool->RemoveAt(0);
                _pool->PushTail(each);
            }
            return;
        case 'r':
            return index < _pool->Count() ? _pool->RemoveAt(index) : void();
        case 'i':
            return _pool->Insert(index, item("INSERT"));
        case 'h':
            return _pool->PushHead(item("HEAD"));
        case 't':
            return _pool->PushTail(item("TAIL"));
        // Of the keys that Update passes on, only 'g' ends up here; it lists the rows and changes
        // nothing.
        default:
            for (const auto& each : all)
                Log::Info("Item: " + each->TestStr);
        }
    }

    Ref<TestPool> _pool;
    Ref<InputField> _input;
};
KIVO_COMPONENT(TestPoolController)

static void ShowCopy(SceneObject& object, const std::string& name, int index) {
    // The one number fills all three coordinates, so the copies line up along the diagonal: number
    // 3 stands at (3, 3, 3).
    object.SetName(name + std::to_string(index));
    object.GetTransform().SetLocalPosition(Vec3(static_cast<float>(index)));
    object.SetActive(true);
}

class InstantiationSmoothouterUseCase : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("original", original); }
    void Inject(Container& c) override { c(smoothouter); }
    void Update() override {
        for (const Job& job : jobs)
            if (Input::WasKeyPressed(Key{job.key})) {
                smoothouter->StartInstantiating(job.frames, job.objects, original, &Owner(), job.tag);
                // The job can be held by reference across the wait because the table of jobs is
                // static. The tag ties this collecting to the start above, so jobs begun by
                // different keys can overlap.
                RunAfterFrames(job.collectedAfter, [this, &job] {
                    for (const auto& [index, object] : smoothouter->FinalizeInstantiating(job.tag))
                        ShowCopy(*object, job.name, index);
                });
            }
    }

private:
    struct Job {
        char key;
        int frames, objects, collectedAfter;
        const char *tag, *name;
    };
    // The jobs differ in when they are collected: the first after 30 of its 50 frames, the second
    // after 80 of 100, the third 50 frames past its end. They also differ in load: two objects a
    // frame, two with one left over, and exactly one.
    static constexpr Job jobs[] = {{'s', 50, 100, 30, "test1", "CreatedObj1_"},
                                   {'d', 100, 201, 80, "test2", "CreatedObj2_"},
                                   {'f', 150, 150, 200, "test3", "CreatedObj3_"}};
    IInstantiationSmoothouter* smoothouter = nullptr;
    Ref<SceneObject> original;
};
KIVO_COMPONENT(InstantiationSmoothouterUseCase)

class OperationSmoothouterUseCase : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("original", original); }
    // The container is kept as well as asked for the smoothouter, since the copies are made
    // through it later, in create.
    void Inject(Container& c) override { (*(container = &c))(smoothouter); }
    void Update() override {
        if (!Input::WasKeyPressed(Key{'c'}))
            return;
        // The count lives in the lambda, which is made anew at each press of the key, so the names
        // begin again at CreatedObj0.
        const auto create = [this, index = 0](int, const std::string&) mutable {
            ShowCopy(*container->Instantiate(original, &GetTransform()), "CreatedObj", index++);
        };
        smoothouter->RunOverTime(20, 500, create, &Owner(), "test");
    }

private:
    Container* container = nullptr;
    IOperationSmoothouter* smoothouter = nullptr;
    Ref<SceneObject> original;
};
KIVO_COMPONENT(OperationSmoothouterUseCase)

// Stands in for the game on a table at which nobody plays.
class NobodyPlays : public Installer, public IGameStages {
public:
    // Binds itself as the source of the stages, so whoever asks this container for IGameStages
    // gets the two fixed answers below.
    void InstallBindings(Container& scene) override {
        scene.BindInstance<IGameStages>(this);
        scene.Bind<GameLaunchSettings>().With(GameType::TUTORIAL);
    }
    GameStage CurrentGameStage() const override { return GameStage::CREATED; }
    RoundStage CurrentRoundStage() const override { return RoundStage::OPENING; }
    // Nothing in this class raises the event; it is there so that others can subscribe.
    Event<int, WinType>& ControllerWon() override { return won; }

private:
    Event<int, WinType> won;
};
KIVO_COMPONENT(NobodyPlays)

KIVO_ENUM(CardStackTestMode, RANDOM, BACKS, NUMBER10)

// A group for each word of the pattern, a card for each of its letters.
class VisualCardStackTester : public Component {
public:
    void Describe(Fields& f) override { f("_cardsPattern", _cardsPattern)("_testMode", _testMode); }
    void Inject(Container& c) override { c(_cardFactory); }
    void Start() override {
        std::vector<GameCards> groups;
        std::istringstream words(_cardsPattern);
        // Only the number of letters counts, not which they are: "CCC CCCC CCC" makes groups of 3,
        // 4 and 3 cards. Several blanks in a row separate like one, and an empty pattern makes no
        // group.
        for (std::string word; words >> word;)
            std::generate_n(std::back_inserter(groups.emplace_back()), word.size(), [this] { return NewCard(); });
        GetComponent<VisualCardStack>()->ArrangeGroups(groups);
    }

private:
    GameCardRef NewCard() const {
        if (_testMode == CardStackTestMode::BACKS)
            return _cardFactory->CreateBack();
        // NUMBER10 fixes the number alone; the suit below is drawn at random in both modes that
        // show faces.
        const int number = _testMode == CardStackTestMode::RANDOM ? Random::Shared().Range(1, 13) : 10;
        return _cardFactory->Create({static_cast<CardSuit>(Random::Shared().Below(3)), number, 1});
    }

    IGameCardFactory* _cardFactory = nullptr;
    std::string _cardsPattern = "CCC CCCC CCC";
    CardStackTestMode _testMode = CardStackTestMode::NUMBER10;
};
KIVO_COMPONENT(VisualCardStackTester)

}
