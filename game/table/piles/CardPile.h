#pragma once
#include "engine/draw/Raycast.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/table/cards/CardFactories.h"
#include "game/table/cards/CardSurface.h"
#include "game/table/cards/IGameCardStack.h"
#include "game/table/interfaces/GameStateTracker.h"

namespace kivo {

// What the stock and the discard pile have in common: cards lying on each other a little askew, a shadow that grows
// with them, and the tints that tell what can be done with the pile.
class CardPile : public KivoBehaviour, public IGameCardStack {
public:
    void Describe(Fields& f) override;
    void Awake() override;
    void Update() override;

    bool AllowDrop() const override { return _allowDrop; }
    void SetAllowDrop(bool allow) override;
    bool AllowPick() const override { return _allowPick; }
    void SetAllowPick(bool allow) override;
    int Count() const override { return static_cast<int>(_cards.size()); }
    Quat GetRotationForCard(int index) override;
    bool IsHittingPickArea(const Ray& tapRay) const override { return Hits(_colliderPick, tapRay); }
    void ClearCards();

    virtual void UpdateHighlightStatus() = 0; // after permissions changed
    virtual void ShowCardHighlight();         // nothing can be done here now
    virtual void HideCardHighlight();
    void ShowInvalidHighlight(); // the player tried all the same

    void ToggleShadow(bool toggle, bool instant);
    void UpdateShadow();
    virtual void LiftHighestCard(); // a nudge: take me

protected:
    virtual float SpreadOfRotation(int index) const = 0; // degrees to either side
    virtual int CountForShadow() const { return Count(); }
    virtual Vec3 ShadowPositionFor(float growth) const;
    // While a card is held over the pile, and when it has left.
    virtual void OnHeldCardAbove(const GameCardRef& card) = 0;
    virtual void OnHeldCardGone(const GameCardRef& card) = 0;

    Vec3 StackShift(int cards) const { // in the world
        return _cardSpawnPosition->Rotation() * (_cardStackShift * static_cast<float>(cards));
    }
    void Hover(const Ray& cardDropRay, const GameCardRef& card);
    static bool Hits(const Ref<Collider>& area, const Ray& ray);
    void Nudge(const Ref<Transform>& thing) const;

    GameCards _cards; // the lowest first
    std::map<int, Quat> _cachedRotations;
    Ref<Transform> _cardSpawnPosition;
    Vec3 _cardStackShift{0, 0.0025f, 0};
    Ref<CardSurface> _shadowRenderer;
    bool _allowDrop = true, _allowPick = true;
    IGameCardFactory* cardFactory = nullptr;
    GameStateTracker* stateTracker = nullptr;

private:
    // A pile is told in every frame that a card is above it; two frames of silence mean that it has gone.
    struct Above {
        GameCardRef card;
        int framesLeft = 0;
    } above;

    Ref<Collider> _colliderPick;
    Ref<SceneObject> _editorCardBack; // stands for the cards in the scene's file
    Color _cardNoDropColor{0, 0, 0, 0.3f}, _cardInvalidActionColor{1, 0, 0, 0.3f};
    Color _shadowColor{1, 1, 1, 1};
    int _smallestShadowCardCount = 1, _largestShadowCardCount = 20;
    Ref<Transform> _smallestShadowTransform, _largestShadowTransform;
    Vec2 _smallestShadowSpriteSize{0.2347847f, 0.3082238f}, _largestShadowSpriteSize{0.2627463f, 0.3307028f};
};

}
