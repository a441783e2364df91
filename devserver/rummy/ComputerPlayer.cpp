#include "devserver/rummy/ComputerPlayer.h"

#include "game/cards/CardSetGrouper.h"
#include "game/cards/GameCardGroupHelper.h"
#include "game/cards/HandArrangement.h"

namespace kivo::rummy {

namespace {

CardSetGrouperResult Group(const CardList& hand, CardSetGrouper::ResultChooseMethod method) {
    return CardSetGrouper::CreateDefault().GroupCards(hand, method);
}

// Two cards that one more card could turn into a meld.
bool AreNeighbours(const Card& a, const Card& b) {
    return a.Number == b.Number || (a.Suit == b.Suit && std::abs(a.Number - b.Number) <= 2);
}

}

bool ComputerPlayer::IsCareless() {
    const unsigned percent = strength == Strength::Dumb ? 70 : strength == Strength::Easy ? 25 : 0;
    return random() % 100 < percent;
}

ComputerPlayer::Choice ComputerPlayer::ChooseCard(const Round& round) {
    using Method = CardSetGrouper::ResultChooseMethod;
    takenUid = -1;
    const Choice otherwise = round.CanPass() ? Choice::Pass : Choice::TakeStock;
    if (!round.CanTakeDiscard() || round.Discards().empty() || IsCareless())
        return otherwise;

    const Card offered = round.Discards().back();
    CardList hand = round.Hand(seat);
    const CardList before = Group(hand, Method::MINIMIZE_DEADWOOD).RemainingCards;
    hand.push_back(offered);
    const CardSetGrouperResult after = Group(hand, Method::FOR_KNOCK_OR_GIN);
    const bool melds =
        std::find(after.RemainingCards.begin(), after.RemainingCards.end(), offered) == after.RemainingCards.end();
    const auto points = [](const CardList& cards) { return GameCardGroupHelper::SumValues(cards); };
    // A meld that costs another one is no gain.
    if (!melds || after.DeadwoodForKnockPoints() >= points(before))
        return otherwise;
    takenUid = offered.Uid;
    return Choice::TakeDiscard;
}

// As soon as the rules allow it: waiting for fewer points wins no more matches, and waiting for gin makes them long.
std::optional<ComputerPlayer::Ending> ComputerPlayer::TryKnock(const Round& round) const {
    const auto declared = GameCardGroupHelper::Declare(ArrangeHand(round.Hand(seat)));
    if (!declared)
        return std::nullopt;
    const int points = GameCardGroupHelper::SumValues(declared->deadwood);
    if (!GameCardGroupHelper::CanKnockOrGin(points, round.IsJustGin()))
        return std::nullopt;
    return Ending{declared->discarded, Laid{declared->groups, declared->deadwood}};
}

ComputerPlayer::Ending ComputerPlayer::ChooseEnding(const Round& round) {
    if (const auto knock = TryKnock(round)) // a finished hand is seen by the most careless player
        return *knock;

    const CardList& hand = round.Hand(seat);
    const CardList deadwood = Group(hand, CardSetGrouper::ResultChooseMethod::FOR_KNOCK_OR_GIN).RemainingCards;
    CardList candidates = deadwood;
    std::erase_if(candidates, [this](const Card& card) { return card.Uid == takenUid; });
    if (candidates.empty()) // everything melds: the end of the longest meld goes
        candidates = {GameCardGroupHelper::FindWorstCardToKnock(ArrangeHand(hand)).value()};
    if (IsCareless())
        return {candidates[random() % candidates.size()], std::nullopt};

    // High cards go first, but those with neighbours are worth keeping.
    const auto burden = [&](const Card& card) {
        constexpr int neighbourWorth = 3;
        const auto neighbours = std::count_if(deadwood.begin(), deadwood.end(), [&](const Card& other) {
            return other != card && AreNeighbours(card, other);
        });
        return card.ValuePoints() - neighbourWorth * static_cast<int>(neighbours);
    };
    return {*std::max_element(candidates.begin(), candidates.end(),
                              [&](const Card& a, const Card& b) { return burden(a) < burden(b); }),
            std::nullopt};
}

}
