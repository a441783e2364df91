/*
 * Plays the opponent's moves one at a time. The Append methods only store tasks; Update starts the
 * front one and waits until its IsDone is set. Card moves go through AppendMove, whose action
 * receives a done callback and must call it on each path, or the queue stands still. Piles are
 * therefore looked at when a move starts, not when it is queued.
 */
#include "game/table/moves/AutoMoveQueue.h"
#include "game/table/moves/CardMover.h"
#include "game/table/piles/DiscardPile.h"
#include "game/table/piles/StockPile.h"

namespace kivo {

KIVO_COMPONENT(AutoMoveQueue)

void AutoMoveQueue::Inject(Container& c) {
    c(cardMover, discardPile, stockPile, cardFactory);
}

void AutoMoveQueue::Update() {
    // A finished task is dropped and the next one starts in the same frame. At most one task
    // starts per frame, so three instant tasks take three frames.
    if (taskActive && taskActive->IsDone)
        taskActive = nullptr;
    else if (taskActive)
        return taskActive->Tick();
    if (tasks.empty())
        return;
    taskActive = std::move(tasks.front());
    tasks.pop_front();
    const auto started = taskActive; // its action may clear the queue
    started->Start();
}

// A move that can't even begin is over: what comes after it must not wait for ever.
void AutoMoveQueue::AppendMove(std::function<void(Done)> move) {
    struct Move : QueueTaskBase, std::enable_shared_from_this<Move> {
        explicit Move(std::function<void(Done)> action)
            : action(std::move(action)) {}
        void Start() override {
            // The weak pointer makes a late call harmless: once the task is gone, done does
            // nothing.
            const auto done = [task = weak_from_this()] {
                if (const auto living = task.lock())
                    living->IsDone = true;
            };
            if (!Guard("opponent's move", [&] { action(done); }))
                IsDone = true;
        }
        void Tick() override {}
        std::function<void(Done)> action;
    };
    Append(std::make_shared<Move>(std::move(move)));
}

void AutoMoveQueue::GiveToOpponent(const GameCardRef& card, Done done) {
    card->CardView->SetLayer(CardLayer::RAISED);
    cardMover->MoveCardToOpponent(card, PlaceCardAnimation::CARD_FADE, 0, Callback<>(this, [this, card, done] {
                                      cardFactory->Despawn(card);
                                      done();
                                  }));
}

void AutoMoveQueue::AppendMovingCardFromDiscardToOpponent() {
    AppendMove([this](Done done) {
        if (discardPile->Count() == 0)
            return done();
        GiveToOpponent(discardPile->RemoveAndGetCardFromTop(), done);
    });
}

void AutoMoveQueue::AppendMovingCardFromStockToOpponent() {
    AppendMove([this](Done done) {
        // An empty pile ends the move at once, so the moves behind it still get their turn.
        if (stockPile->Count() == 0)
            return done();
        GiveToOpponent(stockPile->RemoveAndGetCardFromFakeStack(), done);
    });
}

void AutoMoveQueue::AppendOpponentDiscardingCard(const Card& discardedCard, const std::optional<Card>& nextCard) {
    AppendMove([this, discardedCard, nextCard](Done done) {
        const GameCardRef card = cardFactory->Create(discardedCard);
        card->CardView->SetLayer(CardLayer::RAISED);
        discardPile->AddCardToPileTop(card, false);
        const float seconds = cardMover->MoveCardFromOpponentToDiscardPile(card, PlaceCardAnimation::CARD_APPEAR, 0);
        // Without a next card the stock pile is left as it is.
        if (nextCard)
            stockPile->SetNextCard(nextCard);
        // The card joined the pile before its flight, so a count of 1 here means that it lies
        // there alone. The shadow waits for the landing.
        RunAfter(seconds, Callback<>(this, [this, done] {
                     if (discardPile->Count() == 1)
                         discardPile->ToggleShadow(true, false);
                     done();
                 }));
    });
}

}
