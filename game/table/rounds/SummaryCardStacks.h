#pragma once
#include "engine/ui/Canvas.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/table/cards/CardFactories.h"
#include "game/table/piles/VisualCardStack.h"

namespace kivo {

class CardMover;

KIVO_ENUM(SummaryStackPlayer, PLAYER, OPPONENT)

// Lays both hands open on the table: melds in rows of four, deadwood on a lit area beside them.
class SummaryCardStacks : public KivoBehaviour {
public:
    static constexpr int GROUP_WIDTH = 4; // cards in a row of a meld

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

    // These answer the seconds that they take.
    float AnimateMovingCards(const std::vector<GameCards>& groups, const GameCards& deadwood,
                             SummaryStackPlayer player);
    // Cards laid off onto this player's melds leave a ghost where they lay.
    float AnimateMeldingCards(const std::vector<GameCards>& before, const std::vector<GameCards>& after,
                              SummaryStackPlayer player);

    // Both hands at once, without a movement.
    void SetCards(const std::vector<GameCards>& playerGroups, const GameCards& playerDeadwood,
                  const std::vector<GameCards>& opponentGroups, const GameCards& opponentDeadwood);

    void HideDeadwoodAreas();
    const GameCards& GetTemporaryCards() const { return _temporaryCards; }
    void DestroyTemporaryCards();

private:
    struct Side {
        Ref<VisualCardStack> groups, deadwood;
        Ref<CanvasGroup> deadwoodCanvas;
    };
    Side& Of(SummaryStackPlayer player) { return sides[static_cast<std::size_t>(player)]; }

    float MoveGroups(const std::vector<GameCards>& groups, const VisualCardStack& stack);
    void MoveGroup(const GameCards& group, int groupNo, const VisualCardStack& stack, float startDelay);
    float MoveDeadwood(const GameCards& deadwood, const Side& side, float startDelay);
    float MeldGroup(const GameCards& before, const GameCards& after, int groupNo, const VisualCardStack& stack,
                    float delay);
    void Slide(const GameCardRef& card, Vec3 position, const Quat& rotation, float delay);
    GameCardRef CreateShadowCard(const GameCard& card);

    Side sides[2]; // by player
    Ref<CanvasGroup> _deadwoodTextCanvas;
    float _delayBetweenGroups = 0.2f, _delayBetweenCards = 0.07f; // seconds
    Color _summaryColor{1, 0.7411765f, 0.10980392f, 1};           // around a card that was laid off
    Color _deadwoodReplacementCardColor{0.5f, 0.5f, 0.5f, 0.5f};  // over its ghost
    GameCards _temporaryCards;
    IGameCardFactory* cardFactory = nullptr;
    CardMover* cardMover = nullptr;
};

}
