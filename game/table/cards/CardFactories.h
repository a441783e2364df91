#pragma once
#include "engine/core/Container.h"
#include "game/table/cards/CardView.h"

namespace kivo {

class ICardViewFactory {
public:
    virtual ~ICardViewFactory() = default;
    virtual Ref<ICardView> Create(const Card& card) = 0;
};

// Every card on the table comes from here and goes back here.
class IGameCardFactory {
public:
    virtual ~IGameCardFactory() = default;
    virtual GameCardRef CreateBack() = 0; // face down
    virtual void Despawn(const GameCardRef& card) = 0;
    virtual GameCardRef Create(const Card& card) = 0;
};

class CardViewFactory : public ICardViewFactory {
public:
    void Inject(Container& c) {
        // Kept because Create copies the templates through the container.
        instantiator = &c;
        c(_cardViewTemplate, _cardBackViewTemplate);
    }
    Ref<ICardView> Create(const Card& card) override;

private:
    Container* instantiator = nullptr;
    CardView* _cardViewTemplate = nullptr;
    CardBackView* _cardBackViewTemplate = nullptr;
};

class GameCardFactory : public IGameCardFactory {
public:
    void Inject(Container& c) { c(viewFactory); }
    GameCardRef Create(const Card& card) override;
    // A back is an ordinary Create with a fake card, so the view factory picks the template.
    GameCardRef CreateBack() override { return Create(Card::CreateFakeCard()); }
    void Despawn(const GameCardRef& card) override;

private:
    ICardViewFactory* viewFactory = nullptr;
};

// --- for logic that runs without anything to see

class CardViewFactoryMock : public ICardViewFactory {
public:
    Ref<ICardView> Create(const Card& card) override {
        // The mock still sits on a real scene object, so GameCardFactory can read its transform
        // and destroy it.
        return SceneObject::Create("Card " + card.ToString())->AddComponent<CardViewMock>();
    }
};

class VirtualGameCardFactory : public IGameCardFactory {
public:
    // Everything but the card keeps its default, and so Despawn has nothing to do.
    GameCardRef Create(const Card& card) override { return std::make_shared<GameCard>(GameCard{card}); }
    GameCardRef CreateBack() override { return Create(Card::CreateFakeCard()); }
    void Despawn(const GameCardRef&) override {}
};

}
