#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/table/piles/CardPile.h"

namespace kivo {

// The face-down stack. It holds only backs; the one card that can be drawn is the one that was announced as the next,
// and it gets its face when the player takes it.
class StockPile : public CardPile {
public:
    static constexpr float RECENT_CARD_PICK_TIME = 1;

    void Describe(Fields& f) override;
    void Inject(Container& c) override { c(cardFactory, stateTracker); }
    void Awake() override;

    void SetNextCard(const std::optional<Card>& card) { _nextCard = card; }
    const GameCards& SpawnFakeStack(int count);
    GameCardRef RemoveAndGetCardFromFakeStack();
    bool HasRecentlyPickedCard() const;
    Event<GameCardRef> CardRemoved; // drawn by the local player

    // --- as a stack
    Vec3 GetPosForCard(int index) override { return _cardSpawnPosition->Position() + GetPositionShift(index); }
    GameCardRef GetCardToPick(const Ray& tapRay) override;
    void PickedCard(const GameCardRef& card) override;
    void RemovedPickedCard(const GameCardRef&) override {}
    bool IsHittingDropArea(const Ray&) const override { return false; }
    GameHeldCardDropResult DropCard(const GameCardRef&, PlaceCardAnimation) override {
        return GameHeldCardDropResult::NOT_ACCEPT;
    }
    void HoveringCard(const Ray& cardDropRay, const GameCardRef& card, float, Vec3) override {
        Hover(cardDropRay, card);
    }

    // --- looks
    Vec3 GetPositionShift(int cardCount) const { return StackShift(cardCount); }
    void ToggleCardCount(bool visible, bool instant);
    void UpdateHighlightStatus() override;
    void ShowCardHighlight() override;
    void HideCardHighlight() override;
    void LiftHighestCard() override;
    Vec3 CalculateFinalShadowPosition() const;
    void MoveShadow(Vec3 offset, const Quat& rotation); // while the whole stack is in flight

protected:
    float SpreadOfRotation(int) const override { return 2; }
    Vec3 ShadowPositionFor(float growth) const override {
        return CardPile::ShadowPositionFor(growth) + _shadowPositionDelta;
    }
    void OnHeldCardAbove(const GameCardRef& card) override;
    void OnHeldCardGone(const GameCardRef& card) override;

private:
    void PlaceCounter(int cards);

    Ref<Transform> _remainingCardCanvas;
    Ref<CanvasGroup> _remainingCardCanvasGroup;
    Ref<Text> _remainingCardText;
    Vec3 _canvasBasePosition{0, 0, -0.015f};
    Color _textNoDropColor{0.7f, 0.7f, 0.7f, 1};
    std::optional<Card> _nextCard;
    Vec3 _shadowPositionDelta{0, 0, 0};
    std::optional<double> _lastPickedCardTime;
};

}
