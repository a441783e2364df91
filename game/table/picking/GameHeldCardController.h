#pragma once
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/table/interfaces/GameStages.h"
#include "game/table/picking/CardBeingHeld.h"
#include "game/table/picking/CardHandlingOptions.h"

namespace kivo {

class CardMover;
class DialogManager;
class DiscardPile;
class GameHeldCardPositionController;
class HandCardsController;
class HapticFeedbackUniversal;
class SettingsService;
class StockPile;

struct CardPlane {
    Vec3 point{0, 0, 0}, normal{0, 0, 0};
    std::optional<Vec3> Hit(const Ray& ray) const; // in front of the ray's origin
};

// Has a say in what the player may do with cards; the tutorial is one.
class IGameHeldCardControllerFilter {
public:
    virtual ~IGameHeldCardControllerFilter() = default;
    virtual bool CanPickCard(const GameCardRef& card) = 0;
    virtual bool CanDropCardTo(const CardBeingHeld& held, const IGameCardStack& target) = 0;
    // True: the filter has dealt with the release itself.
    virtual bool TryDropCard(const CardBeingHeld& held, GameHeldCardDropResult& accepted,
                             const IGameCardStack*& acceptedTo) = 0;
};

class ICardMoveProvider {
public:
    virtual ~ICardMoveProvider() = default;
};

// Turns touches into moves: a card is picked from the hand or a pile, follows the finger, and is dropped on a stack or
// goes back to where it came from. A tap takes the stock's card into the hand, a double tap the discard pile's. A
// double tap on a card of the hand throws it. Both have to be taps: players sort with many quick drags of one card, and
// touchpads begin a drag with a tap.
class GameHeldCardController : public KivoBehaviour {
public:
    static constexpr float DOUBLE_TAP_TIME_LIMIT = 0.5f;                     // seconds
    static constexpr float MAX_DIST_BETWEEN_TAP_TO_COUNT_AS_DOUBLE_TAP = 50; // pixels
    static constexpr float MOUSEPOS_CARDPOS_LERP_VALUE =
        0.6f; // cards are dropped where they are seen, not where the finger is

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;
    void LateUpdate() override;
    void OnApplicationPause(bool paused) override;

    Event<GameCardRef> OnCardPicked, OnCardReverted;
    Event<GameCardRef, bool> OnCardDropped; // and whether by a double tap

    GameCardRef HeldCard() const { return cardBeingHeld ? cardBeingHeld->Card : nullptr; }
    const IGameCardStack* CheckerBeingHeldSource() const {
        return cardBeingHeld ? cardBeingHeld->PickupSource : nullptr;
    }
    bool IsCardBeingHeld() const { return cardBeingHeld.has_value(); }
    void RevertHeldCard();

    CardPlane MovePlane() const; // on which held cards slide
    IGameHeldCardControllerFilter* Filter = nullptr;
    bool CanPickCard(const GameCardRef& card) const { return !Filter || Filter->CanPickCard(card); }
    void SetCardMoveProvider(ICardMoveProvider* provider) { cardMoveProvider = provider; }
    void ClearCardMoveProvider() { cardMoveProvider = nullptr; }
    const CardHandlingOptions& Options() const { return *options; }

private:
    bool IsRoundRunning() const;
    void TouchPressed(Vec2 screenPos);
    void TouchReleased();
    bool CheckDoubleTap(Vec2 screenPos);
    void ForgetTapOnceDragged();
    bool TryPickFromHand(const Ray& ray);
    bool TryPickFromStock(const Ray& ray);
    bool TryPickFromDiscardPile(const Ray& ray);
    void Deny(class CardPile& pile);
    CardBeingHeld& Hold(const GameCardRef& card, const IGameCardStack& source);
    void HoldForHand(const GameCardRef& card); // it goes into the hand wherever it is let go
    void CardPickedUp(bool fromPile);
    void UpdateHeldCardPosition();
    Ray GetHeldCardDropRay() const;
    bool CanDropCardTo(const CardBeingHeld& held, const IGameCardStack& target) const;
    const IGameCardStack* DoubleTapTarget() const; // where the held card goes as the second tap ends; none for others
    bool RevertToHand(const GameCardRef& card);
    void RevertHeldCardInternal();

    Vec3 checkerMovePlaneNormal{0, 0, 0}, checkerMovePlanePoint{0, 0, 0};

    std::int64_t _tapReleaseTime = 0; // of the player's clock, in ticks
    Vec2 _lastTapScreenPos{0, 0};
    bool _doubleTappedThisTick = false; // the held card, and it hasn't been dragged since
    GameCardRef _lastCardSelected;
    std::vector<IGameCardStack*> _allStacks; // hand, stock, discard pile
    std::optional<CardBeingHeld> cardBeingHeld;
    const IGameCardStack* _heldCardSourceStack = nullptr;
    ICardMoveProvider* cardMoveProvider = nullptr;

    Container* container = nullptr;
    Camera* mainCamera = nullptr;
    GameHeldCardPositionController* positionController = nullptr;
    HandCardsController* hand = nullptr;
    CardMover* cardMover = nullptr;
    StockPile* stockPile = nullptr;
    DiscardPile* discardPile = nullptr;
    IGameStages* game = nullptr;
    IInGameAudioPlayer* audio = nullptr;
    SettingsService* settings = nullptr;
    HapticFeedbackUniversal* haptics = nullptr;
    CardHandlingOptions* options = nullptr;
    DialogManager* dialogs = nullptr; // none where only the table stands
};

}
