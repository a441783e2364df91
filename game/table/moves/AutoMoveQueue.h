#pragma once
#include "engine/core/Time.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/table/cards/CardFactories.h"

#include <deque>

namespace kivo {

class CardMover;
class DiscardPile;
class StockPile;

// Something that takes its time; the queue goes on once it is done.
class QueueTaskBase {
public:
    virtual ~QueueTaskBase() = default;
    virtual void Start() = 0;
    virtual void Tick() = 0; // in every later frame
    bool IsDone = false;
};

// Done when somebody says so.
class QueueTask : public QueueTaskBase {
public:
    explicit QueueTask(Callback<> action)
        : RunAction(std::move(action)) {}
    void Start() override { RunAction(); }
    void Tick() override {}

protected:
    Callback<> RunAction;
};

class InstantTask : public QueueTask {
public:
    using QueueTask::QueueTask;
    void Start() override {
        IsDone = true; // also where the action throws: the game goes on
        RunAction();
    }
};

// Waits until a moment that is fixed when the task is made, not when its turn comes.
class WaitForSecondsTask : public QueueTaskBase {
public:
    explicit WaitForSecondsTask(float seconds)
        : endTime(Time::Now() + seconds) {}
    void Start() override {}
    void Tick() override { IsDone = Time::Now() >= endTime; }

private:
    double endTime;
};

// The opponent's moves, which come faster than they can be shown: one after the other.
class AutoMoveQueue : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void Update() override;

    void Append(std::shared_ptr<QueueTaskBase> task) { tasks.push_back(std::move(task)); }
    void AppendCallback(Callback<> action) { Append(std::make_shared<InstantTask>(std::move(action))); }
    void AppendDelay(float seconds) { Append(std::make_shared<WaitForSecondsTask>(seconds)); } // from now
    void AppendMovingCardFromDiscardToOpponent();
    void AppendMovingCardFromStockToOpponent();
    void AppendOpponentDiscardingCard(const Card& discardedCard, const std::optional<Card>& nextCard);
    void ClearQueue() { tasks.clear(); } // what runs already runs to its end

private:
    using Done = std::function<void()>;
    void AppendMove(std::function<void(Done)> move);
    void GiveToOpponent(const GameCardRef& card, Done done);

    std::deque<std::shared_ptr<QueueTaskBase>> tasks;
    std::shared_ptr<QueueTaskBase> taskActive;

    CardMover* cardMover = nullptr;
    DiscardPile* discardPile = nullptr;
    StockPile* stockPile = nullptr;
    IGameCardFactory* cardFactory = nullptr;
};

}
