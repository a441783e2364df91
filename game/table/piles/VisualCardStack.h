#pragma once
#include "game/table/cards/CardFactories.h"

namespace kivo {

// Lays cards out in rows from where it stands: the deck of a deal, the melds of a summary.
class VisualCardStack : public Component {
public:
    void Describe(Fields& f) override {
        f("cardShift", _cardShift)("groupShift", _groupShift)("applyScale", _applyScale);
    }

    void ArrangeCards(const GameCards& cards) const; // empty entries keep their places
    void ArrangeGroups(const std::vector<GameCards>& groups) const;
    // Shifts are counted in cards: to the side, and down the table.
    Vec3 GetCardPosition(float shiftX, float shiftY, int group, int groupSize) const;
    Vec3 GetCardPositionOnGroupTop(int group, int groupSize) const {
        return GetCardPosition(1.5f, 0, group, groupSize);
    }
    Vec2 GetAreaSizeOnTable(Vec2 cardSize, int cards) const;

private:
    void Place(const GameCardRef& card, Vec3 position) const;

    Vec3 _cardShift{0, 0.0025f, 0}, _groupShift{0.3f, 0, 0};
    bool _applyScale = true;
};

// A deck for decoration.
class MockCardStack : public Component {
public:
    void Describe(Fields& f) override { f("cardStackShift", _cardStackShift); }
    void Inject(Container& c) override { c(cardFactory); }
    void Start() override;

private:
    Vec3 _cardStackShift{0, 0.0025f, 0};
    IGameCardFactory* cardFactory = nullptr;
};

}
