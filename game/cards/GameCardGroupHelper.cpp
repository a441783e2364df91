/*
 * Finds the melds among neighbouring cards of a hand and derives the knocking points and the
 * discard from them. The hand is scanned from both ends and the scan with less deadwood wins. The
 * points and the discard both start from that answer and follow matching rules when no deadwood is
 * left, so they have to be changed together.
 */
#include "game/cards/GameCardGroupHelper.h"

#include <limits>

namespace kivo::GameCardGroupHelper {
namespace {

enum class Direction { LeftToRight, RightToLeft };

class HandScan {
public:
    HandScan(const CardList& hand, Direction direction)
        : _hand(hand)
        , _grouped(hand.size(), false) {
        if (direction == Direction::LeftToRight) {
            for (int place = 0; place < Size();)
                place += std::max(1, GroupAt(place));
        } else {
            // Only the starting places run backwards; GroupAt still measures to the right and
            // stops at cards already taken.
            for (int place = Size() - 1; place >= 0;)
                place -= std::max(1, GroupAt(place));
        }
    }

    std::vector<Stretch> groups;

    CardList Deadwood() const {
        CardList deadwood;
        for (int i = 0; i < Size(); ++i)
            if (!_grouped[i])
                deadwood.push_back(_hand[i]);
        return deadwood;
    }

private:
    int Size() const { return int(_hand.size()); }

    // Takes the group that starts here and answers its length; 0 when there is none.
    int GroupAt(int place) {
        const Card& first = _hand[place];
        // Equal numbers are tried first, then a run of one suit that rises by one per place; 7-6-5
        // as shown is no run.
        int length = CountWhile(place, [&](const Card& card, int) { return card.Number == first.Number; });
        if (length < MIN_GROUP_SIZE)
            length = CountWhile(place, [&](const Card& card, int distance) {
                return card.Suit == first.Suit && card.Number == first.Number + distance;
            });
        if (length < MIN_GROUP_SIZE)
            return 0;
        groups.push_back({place, length});
        std::fill_n(_grouped.begin() + place, length, true);
        return length;
    }

    template <class Fits> int CountWhile(int place, Fits fits) const {
        int length = 1;
        while (place + length < Size() && !_grouped[place + length] && fits(_hand[place + length], length))
            ++length;
        return length;
    }

    // Refers to the caller's hand, which must outlive the scan.
    const CardList& _hand;
    std::vector<bool> _grouped;
};

// What two cards are left with when a meld of three gives up its third.
int32_t PointsWithoutThird(const CardList& hand, const Stretch& group) {
    return hand[group.start].ValuePoints() + hand[group.start + 1].ValuePoints();
}

bool IsMelded(const std::vector<Stretch>& groups, int place) {
    return std::any_of(groups.begin(), groups.end(), [&](const Stretch& group) { return group.Holds(place); });
}

} // namespace

std::vector<Stretch> FindGroups(const CardList& hand) {
    HandScan fromLeft(hand, Direction::LeftToRight);
    HandScan fromRight(hand, Direction::RightToLeft);
    // For 3h 4h 5h 5c 5d the left scan melds the run and leaves 5c 5d, the right scan melds the
    // fives and leaves 3h 4h, which is cheaper. On a tie the left scan is kept.
    const bool rightIsBetter =
        CalculateDeadwoodPoints(hand, fromRight.Deadwood()) < CalculateDeadwoodPoints(hand, fromLeft.Deadwood());
    return std::move(rightIsBetter ? fromRight.groups : fromLeft.groups);
}

int MinimumValuePoints(const CardList& hand) {
    const std::vector<Stretch> groups = FindGroups(hand);
    CardList deadwood;
    for (int i = 0; i < int(hand.size()); ++i)
        if (!IsMelded(groups, i))
            deadwood.push_back(hand[i]);
    if (!deadwood.empty())
        return CalculateDeadwoodPoints(hand, deadwood);

    // Everything is melded, so a meld has to give up the discard. With only melds of three, the
    // one whose first two cards are cheapest is broken.
    int32_t least = std::numeric_limits<int32_t>::max();
    for (const Stretch& group : groups) {
        if (group.length != MIN_GROUP_SIZE)
            return 0; // a card can leave this meld and all the rest stays melded
        least = std::min(least, PointsWithoutThird(hand, group));
    }
    return least;
}

int WorstPlaceToKnock(const CardList& hand) {
    const std::vector<Stretch> groups = FindGroups(hand);
    int worst = -1;
    // Compares Number, not points; among equal numbers the leftmost card stays chosen.
    for (int i = 0; i < int(hand.size()); ++i)
        if (!IsMelded(groups, i) && (worst < 0 || hand[i].Number > hand[worst].Number))
            worst = i;
    if (worst >= 0)
        return worst;

    int32_t least = std::numeric_limits<int32_t>::max();
    for (const Stretch& group : groups) {
        // Taking the first card keeps the others adjacent, where one from the middle could split
        // the meld.
        if (group.length != MIN_GROUP_SIZE)
            return group.start;
        // The third card goes, matching PointsWithoutThird. With 2-2-2 and 5-6-7, if cards count
        // their number, 4 is less than 11 and the last 2 is chosen. An empty hand leaves -1.
        if (const int32_t points = PointsWithoutThird(hand, group); points < least) {
            least = points;
            worst = group.start + 2;
        }
    }
    return worst;
}

} // namespace kivo::GameCardGroupHelper
