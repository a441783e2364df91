#pragma once
#include "game/cards/Card.h"

#include <array>
#include <optional>
#include <random>
#include <stdexcept>

// The rules of a gin rummy game for two, without any networking. Seats are 0 and 1. Cards are named by their Uid, and
// every card comes out of the round's own deal.
namespace kivo::rummy {

// A move that its player may not make now. The round is as it was before.
class WrongMove : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

inline constexpr int HAND_SIZE = 10;
inline constexpr int GIN_BONUS = 25, UNDERCUT_BONUS = 25;

inline int Other(int seat) {
    return 1 - seat;
}

// How the cards lie when a round begins; the last one of the stock is on top.
struct Deal {
    std::array<CardList, 2> hands;
    Card upCard;
    CardList stock;

    static Deal Shuffled(std::mt19937& random) { return Prepared({}, random); }
    // Hands that begin with the wanted cards, as far as the pack has them; chance gives the others.
    static Deal Prepared(const std::array<CardList, 2>& wanted, std::mt19937& random);
};

enum class Pile { Discard = 1, Stock = 2 };
enum class Phase {
    UpCard, // take the first card of the discard pile, or pass
    Draw,
    Discard,
    Over
};

// A hand on the table.
struct Laid {
    CardGroups groups;
    CardList deadwood;
    int Points() const;
};

struct RoundResult {
    int knocker, winner;
    Card discarded;
    int ginBonus, undercutBonus;
    int points;                        // for the winner, bonuses included
    std::array<Laid, 2> before, after; // by seat: before and after the defender laid off cards
};

class Round {
public:
    Round(Deal deal, int startingSeat, bool justGin = false);

    // --- moves
    Card Draw(int seat, Pile pile);
    void Pass(int seat);
    void Discard(int seat, int uid);
    // The melds and the rest, with the discarded card, are the whole hand. Ends the round.
    const RoundResult& Knock(int seat, int discardUid, const std::vector<std::vector<int>>& groups,
                             const std::vector<int>& deadwood);
    void EndInDraw() { phase = Phase::Over; }

    // --- what can be seen
    Phase GetPhase() const { return phase; }
    int StartingSeat() const { return startingSeat; }
    int ActiveSeat() const { return active; }
    int TurnNumber() const { return turn; }
    bool CanPass() const { return phase == Phase::UpCard; }
    bool CanTakeDiscard() const { return phase == Phase::UpCard || (phase == Phase::Draw && !discardsBarred); }
    const CardList& Hand(int seat) const { return cards.hands[seat]; }
    const CardList& Discards() const { return discards; } // the last one is on top
    int StockCount() const { return static_cast<int>(cards.stock.size()); }
    // What this seat would get from the stock now; none while it may not take from there.
    std::optional<Card> NextStockCard(int seat) const;
    bool IsJustGin() const { return justGin; }

    const std::optional<RoundResult>& Result() const { return result; } // none also after a draw

private:
    void Expect(int seat, bool allowed, const char* what) const;
    void EndTurn();
    Laid Declared(int seat, int discardUid, const std::vector<std::vector<int>>& groups,
                  const std::vector<int>& deadwood) const;

    Deal cards;
    CardList discards;
    int startingSeat, active;
    int turn = 0, passes = 0;
    bool justGin, discardsBarred = false;
    Phase phase = Phase::UpCard;
    std::optional<RoundResult> result;
};

}
