#pragma once
#include "engine/core/Container.h"
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/table/cards/CardFactories.h"
#include "game/table/cards/IGameCardStack.h"
#include "game/table/hand/CardGroupHighlightColors.h"
#include "game/table/hand/HandCardsPositions.h"

namespace kivo {

class CardMover;
class GameHeldCardController;
class JustGinHelper;

// The player's cards in the order in which they lie. The order is what counts: only neighbours are melds.
class HandCardsController : public Mortal, public IGameCardStack, public Initializable, public Disposable {
public:
    void Inject(Container& c);
    void Initialize() override;
    void Dispose() override;

    // --- the cards
    const GameCards& SpawnInitialCards(const CardList& cards);
    void DespawnCards();
    const GameCards& GetAllCards() const { return _cards; }
    void AddHeldCardToHand(const GameCardRef& card); // drawn, and still held
    void CardReturned();                             // the held card falls back into the hand
    GameCardRef RemoveCard(const Card& card);
    Event<> OnCardsUpdated;
    Event<GameCardRef> CardDropped;

    // --- as a stack
    bool AllowDrop() const override { return allowDrop; }
    void SetAllowDrop(bool allow) override { allowDrop = allow; }
    bool AllowPick() const override { return allowPick; }
    void SetAllowPick(bool allow) override { allowPick = allow; }
    int Count() const override { return static_cast<int>(_cards.size()); }
    bool HoldsDrawnCard() const { return Count() > 10; } // and one has to be thrown
    Vec3 GetPosForCard(int index) override { return positions->GetPositionForCard(Count(), index); }
    Quat GetRotationForCard(int index) override { return positions->GetRotationForCard(Count(), index); }
    GameCardRef GetCardToPick(const Ray& tapRay) override;
    void RemovedPickedCard(const GameCardRef& card) override;
    GameHeldCardDropResult DropCard(const GameCardRef& card, PlaceCardAnimation animation) override;
    bool IsHittingPickArea(const Ray& ray) const override { return positions->HitPickArea(ray).has_value(); }
    bool IsHittingDropArea(const Ray& ray) const override { return IsHittingPickArea(ray); }
    void PickedCard(const GameCardRef& card) override;
    void HoveringCard(const Ray& cardDropRay, const GameCardRef& card, float holdSeconds,
                      Vec3 holdStartPosition) override;

    // --- where cards lie
    Vec3 GetPosForCard(const Card& card); // the middle for a card that isn't in the hand
    Quat GetRotationForCard(const Card& card);
    void UpdateCardsPositions(const GameCardRef& cardToIgnore = nullptr, bool instant = false, Callback<> onDone = {});
    void UpdateCardsPositionWithPhantom(int phantomIndex); // with a gap for one more card
    void UpdateCardsPositionWithoutHeldCard();
    void FollowPositions();                                      // once the hand itself has moved
    int LastPickedCardIndex() const { return _pickedCardIndex; } // of the held card or the gap for it; -1 for none
    bool ForceCardToLastPosition = false;
    void SetCardAllowedToPick(const std::optional<Card>& card); // this one alone, or none at all

    // --- melds
    void UpdateCardsHighlights();
    void SortCards(bool instant, bool initialSort, bool playSounds);
    bool WillSortLowerDeadwood() const;
    int CalculateDeadwoodPoints() const; // with which the player could knock
    bool CanGin() const;
    bool CanKnockOrGin() const;
    GameCards GetDeadwood() const;
    std::vector<GameCards> GetGroups() const;
    GameCardRef GetCardToKnock() const;
    void MoveCardToKnockToLeft(Callback<> onDone);

    void PlayRejectWave();
    void PlayDeadwoodWave();
    void PlaySoundIfGotLessDeadwoodCards();

    static constexpr float GROUP_BREAK_SOUND_COOLDOWN = 1;

private:
    int FindIndex(const GameCardRef& card) const; // -1 for none
    int FindSlotOf(const Card& card, const char* what) const;
    GameCardRef FindCardAt(const Ray& tapRay) const;
    void PlaceInSlot(const GameCardRef& card, int slots, int slot);
    void OnHeldCardGone(const GameCardRef& card);
    void PlaySound(const AssetRef<AudioUnit>& (IInGameAudioPlayer::*unit)() const);

    GameCards _cards;
    int _pickedCardIndex = -1;
    bool allowDrop = true, allowPick = true;
    std::optional<int> _lastValidDeadwoodCards = 0; // for the sound of an improved hand
    bool _cardAllowedToPickSet = false;
    std::optional<Card> _cardAllowedToPick;
    double _groupBreakSoundTimer = 0;

    IGameCardFactory* cardFactory = nullptr;
    HandCardsPositions* positions = nullptr;
    CardMover* cardMover = nullptr;
    GameHeldCardController* heldCards = nullptr;
    CardGroupHighlightColors* colors = nullptr;
    IInGameAudioPlayer* audio = nullptr;
    JustGinHelper* justGin = nullptr;
};

}
