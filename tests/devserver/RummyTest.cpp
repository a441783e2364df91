/*
 * Plays two-seat rummy through Round, Match and ComputerPlayer and compares the outcome with
 * worked cases and with an exhaustive search. Cards are written as text, such as 4h or 13s, and
 * helpers turn that text into the Uids by which a round takes its moves. A prepared knock follows
 * a fixed order: deal, two passes, a draw from the stock, then the declaration. The hands are
 * chosen but the drawn card isn't, so such a knock discards whatever was drawn. Near the end two
 * computer players go through whole matches, which tests the same calls on hands nobody picked.
 */
#include "devserver/rummy/ComputerPlayer.h"
#include "devserver/rummy/Match.h"
#include "game/cards/CardSet.h"
#include "game/cards/CardStringParser.h"
#include "game/cards/GameCardGroupHelper.h"

#include <gmock/gmock.h>
#include <set>

using namespace kivo;
using namespace kivo::rummy;
using testing::HasSubstr;

namespace {

// An empty text gives no cards and doesn't reach the parser.
CardList Cards(const std::string& text) {
    return text.empty() ? CardList() : CardStringParser::ParseClientCards(text, 0);
}

// Seat 0 is the first to act. Tests pass an empty text for a hand whose cards don't matter to
// them; the seed decides what isn't prescribed, so a deal can be repeated.
Round Dealt(const char* first, const char* second, std::uint32_t seed = 1) {
    std::mt19937 random(seed);
    const std::array<CardList, 2> wanted = {Cards(first), Cards(second)};
    return Round(Deal::Prepared(wanted, random), 0);
}

// The inverse of Cards. The suit's value is the index into the letters, so this relies on clubs,
// diamonds, hearts and spades being 0 to 3.
std::string Texts(const CardList& cards) {
    std::string text;
    for (const Card& card : cards)
        text += std::to_string(card.Number) + "cdhs"[static_cast<int>(card.Suit)] + " ";
    // Drops the space after the last card; an empty text has none to drop.
    return text.substr(0, text.size() - (text.empty() ? 0 : 1));
}

// Compares by face, because the parsed card has a Uid of its own that says nothing about the one
// in the hand.
int Uid(const CardList& hand, const std::string& card) {
    const Card wanted = Cards(card).front();
    for (const Card& each : hand)
        if (each.SameCardAs(wanted))
            return each.Uid;
    // A slip in a test's card text ends the test here instead of sending a wrong Uid to the round.
    throw std::runtime_error("not in the hand: " + card);
}

// The Uids come in the order of the text, not of the hand.
std::vector<int> Uids(const CardList& hand, const char* cards) {
    std::vector<int> uids;
    for (const Card& card : Cards(cards))
        uids.push_back(Uid(hand, Texts({card})));
    return uids;
}

// Returns the reason for a refused move, or "accepted". Only WrongMove is caught, so an exception
// of another kind still fails the test that caused it.
template <class Action> std::string Refusal(Action action) {
    try {
        action();
    } catch (const WrongMove& wrong) {
        return wrong.what();
    }
    return "accepted";
}

// Passes the first card twice and draws, so that seat 0 may end its turn with eleven cards. The drawn card is known
// only then.
void DrawFirst(Round& round) {
    // Two passes bring the turn back to seat 0, which may then draw from the stock but not take
    // the card that both passed.
    round.Pass(0);
    round.Pass(1);
    round.Draw(0, Pile::Stock);
}

struct Knocked {
    RoundResult result;
    std::string drawn;
};
// Expects the ten cards of the hand to be split between the groups and the deadwood. The eleventh,
// just drawn, is the discard, so the result doesn't depend on which card it was.
Knocked KnockWith(const char* hand, const char* defence, std::vector<const char*> groups, const char* deadwood) {
    Round round = Dealt(hand, defence);
    DrawFirst(round);
    // The draw puts its card at the end of the hand.
    const Card drawn = round.Hand(0).back();
    std::vector<std::vector<int>> sent;
    for (const char* group : groups)
        sent.push_back(Uids(round.Hand(0), group));
    return {round.Knock(0, drawn.Uid, sent, Uids(round.Hand(0), deadwood)), Texts({drawn})};
}

}

TEST(Rummy, ARoundDealsTheWholePackOnce) {
    std::mt19937 random(7);
    const Deal deal = Deal::Shuffled(random);
    std::set<std::string> faces;
    std::set<int> uids;
    for (const CardList& cards : {deal.hands[0], deal.hands[1], deal.stock, CardList{deal.upCard}})
        for (const Card& card : cards) {
            faces.insert(Texts({card}));
            uids.insert(card.Uid);
        }
    // Two hands of 10, a stock of 31 and the open card make 52. Faces and Uids are counted apart,
    // since a repeated face could still carry a new Uid.
    EXPECT_EQ(faces.size(), 52u);
    EXPECT_EQ(uids.size(), 52u);
    EXPECT_EQ(deal.stock.size(), 31u);
}

TEST(Rummy, TheFirstCardIsTakenOrPassedByBoth) {
    Round round = Dealt("", "");
    EXPECT_THAT(Refusal([&] { round.Draw(1, Pile::Discard); }), HasSubstr("other player's turn"));
    EXPECT_THAT(Refusal([&] { round.Draw(0, Pile::Stock); }), HasSubstr("taken or passed"));
    // The stock's next card isn't shown while the first open card is still undecided.
    EXPECT_FALSE(round.NextStockCard(0));
    round.Pass(0);
    EXPECT_TRUE(round.CanPass());
    round.Pass(1);
    EXPECT_THAT(Refusal([&] { round.Pass(0); }), HasSubstr("can be passed"));
    EXPECT_THAT(Refusal([&] { round.Draw(0, Pile::Discard); }), HasSubstr("passed that card"));
    // Now that seat 0 can only draw from the stock, it may see what it will get; seat 1, whose
    // turn it isn't, may not.
    const Card next = round.NextStockCard(0).value();
    EXPECT_FALSE(round.NextStockCard(1));
    EXPECT_EQ(round.Draw(0, Pile::Stock), next);
    EXPECT_THAT(Refusal([&] { round.Draw(0, Pile::Stock); }), HasSubstr("drawn already"));
    EXPECT_THAT(Refusal([&] { round.Discard(0, round.Hand(1).front().Uid); }), HasSubstr("isn't in the hand"));
    // Throwing the drawn card away again puts a new card on the discard pile, which seat 1 can
    // take at once.
    round.Discard(0, next.Uid);
    EXPECT_EQ(round.ActiveSeat(), 1);
    EXPECT_EQ(round.Draw(1, Pile::Discard), next) << "the bar ends with the next discard";
}

TEST(Rummy, KnocksAreScored) {
    // The bonuses are part of the points. On gin the defender's 3+5+7+9+10+10+10 = 54 and the
    // bonus of 25 make 79; in the first case 30 left against the knocker's 4 make 26.
    struct Case {
        const char *name, *hand, *defence;
        std::vector<const char*> groups;
        const char* deadwood;
        int winner, gin, undercut, points;
        const char* defenderLeft;
    };
    const Case cases[] = {
        {"the defender lays off on a run's both ends and completes a set",
         "4h 5h 6h 9c 9d 9s 1c 2c 3c 4d",
         "3h 7h 8h 9h 13c 13d 13s 12c 11d 12s",
         {"4h 5h 6h", "9c 9d 9s", "1c 2c 3c"},
         "4d",
         0,
         0,
         0,
         26,
         "11d 12c 12s"},
        {"nothing is laid off on gin",
         "4h 5h 6h 9c 9d 9s 1c 2c 3c 4c",
         "3h 7h 5c 9h 13c 13d 13s 12c 11d 12s",
         {"4h 5h 6h", "9c 9d 9s", "1c 2c 3c 4c"},
         "",
         0,
         25,
         0,
         79,
         "3h 5c 7h 9h 11d 12c 12s"},
        {"as little deadwood as the knocker's is an undercut",
         "4h 5h 6h 9c 9d 9s 1c 2c 3c 8d",
         "7h 8c 13c 13d 13s 12c 12d 12s 12h 9h",
         {"4h 5h 6h", "9c 9d 9s", "1c 2c 3c"},
         "8d",
         1,
         0,
         25,
         25,
         "8c"},
        {"a meld gives a card that lets others follow it",
         "4s 5s 6s 1c 1d 1h 9c 9d 9h 2c",
         "7c 7d 7h 7s 2d 2h 3s 4h 8s 10d",
         {"4s 5s 6s", "1c 1d 1h", "9c 9d 9h"},
         "2c",
         0,
         0,
         0,
         16,
         "2d 2h 4h 10d"},
        {"which can decide who wins",
         "4s 5s 6s 1c 1d 1h 2c 2d 3c 3d",
         "7c 7d 7h 7s 9c 9d 9h 8s 1s 12d",
         {"4s 5s 6s", "1c 1d 1h"},
         "2c 2d 3c 3d",
         1,
         0,
         25,
         25,
         "12d"},
    };
    // In the last case 7s leaves the set of sevens for the run 4s 5s 6s, 8s follows it and 1s
    // joins the aces. That leaves 12d, 10 points against the knocker's 10, hence an undercut. Had
    // 7s stayed, 8s would count too and the knocker would win by 8.
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        const RoundResult result = KnockWith(each.hand, each.defence, each.groups, each.deadwood).result;
        EXPECT_EQ(result.winner, each.winner);
        EXPECT_EQ(result.ginBonus, each.gin);
        EXPECT_EQ(result.undercutBonus, each.undercut);
        EXPECT_EQ(result.points, each.points);
        CardList left = result.after[1].deadwood;
        // Brings the numbers into the order of the expected text, whatever order the round left
        // them in.
        std::sort(left.begin(), left.end(), [](const Card& a, const Card& b) { return Card::CompareNumber(a, b) < 0; });
        EXPECT_EQ(Texts(left), each.defenderLeft);
        // A card laid off at the low end, such as 3h on 4h 5h 6h, has to be put in front and not
        // just appended.
        EXPECT_TRUE(CardSet::IsGroupsValidSorted(result.after[0].groups));
    }
}

namespace {

// The least that a defender can be left with, found by trying everything.
class Defence {
public:
    // Fills a table with the least deadwood for every subset of the hand, one bit for each card. A
    // subset starts as the entry without its lowest card plus that card's points, then takes the
    // best entry that remains after removing a meld. For 7c 7d 7h that is 21 at first, then 0, the
    // entry of the empty subset.
    explicit Defence(const CardList& hand)
        : hand(hand)
        , deadwood(1u << hand.size()) {
        std::vector<unsigned> melds;
        // Counting upwards matters: removing cards gives a smaller number, whose entry is
        // finished, and the melds inside a subset have been found by the time it is reached.
        for (unsigned cards = 1; cards < deadwood.size(); ++cards) {
            const unsigned lowest = cards & -cards;
            deadwood[cards] = deadwood[cards ^ lowest] + hand[std::countr_zero(lowest)].ValuePoints();
            if (std::popcount(cards) >= 3 && CardSet::IsGroupsValid({Chosen(cards)}))
                melds.push_back(cards);
            for (const unsigned meld : melds)
                if ((meld & cards) == meld)
                    deadwood[cards] = std::min(deadwood[cards], deadwood[cards ^ meld]);
        }
    }

    // Begins with the bits of the whole hand set. Without melds to lay off on, as after gin, this
    // is simply the table's last entry.
    int LeastAgainst(const CardGroups& melds) const { return Least(static_cast<unsigned>(deadwood.size() - 1), melds); }

private:
    CardList Chosen(unsigned cards) const {
        CardList chosen;
        for (std::size_t i = 0; i < hand.size(); ++i)
            if (cards >> i & 1)
                chosen.push_back(hand[i]);
        return chosen;
    }
    // Either stops laying off and melds what remains, or puts one more card on a meld and goes on
    // with the longer meld. That way 8s can follow 7s onto 4s 5s 6s. Each step uses up a card, so
    // the search ends.
    int Least(unsigned cards, const CardGroups& melds) const {
        int least = deadwood[cards];
        for (std::size_t i = 0; i < hand.size(); ++i)
            for (std::size_t meld = 0; meld < melds.size() && cards >> i & 1; ++meld) {
                CardGroups longer = melds;
                // The card goes to the end even where it belongs in front, so the question below
                // is IsGroupsValid and not IsGroupsValidSorted.
                longer[meld].push_back(hand[i]);
                if (CardSet::IsGroupsValid({longer[meld]}))
                    least = std::min(least, Least(cards ^ 1u << i, longer));
            }
        return least;
    }

    CardList hand;
    std::vector<int> deadwood; // after melding, by the chosen cards
};

}

TEST(Rummy, DefendersAreLeftWithAsLittleAsCanBe) {
    const struct {
        const char* hand;
        std::vector<const char*> groups;
        const char* deadwood;
    } knocks[] = {{"4s 5s 6s 1c 1d 1h 9c 9d 9h 2c", {"4s 5s 6s", "1c 1d 1h", "9c 9d 9h"}, "2c"},
                  {"3h 4h 5h 8h 9h 10h 6c 6d 6s 1d", {"3h 4h 5h", "8h 9h 10h", "6c 6d 6s"}, "1d"},
                  {"5c 6c 7c 5d 6d 7d 8d 2h 3s 4s", {"5c 6c 7c", "5d 6d 7d 8d"}, "2h 3s 4s"},
                  {"7c 7d 7s 1c 2c 3c 11h 12h 13h 10s", {"7c 7d 7s", "1c 2c 3c", "11h 12h 13h"}, "10s"},
                  {"2s 3s 4s 5s 6s 7s 8s 8c 8d 8h", {"2s 3s 4s 5s 6s 7s", "8s 8c 8d 8h"}, ""}};
    std::mt19937 random(3);
    for (int deal = 0; deal < 2000; ++deal) {
        // The five knocks and the six values of lowest have no common divisor, so 30 deals go
        // through every pairing, and 2000 deals meet each at least 66 times.
        const auto& [hand, groups, deadwood] = knocks[deal % std::size(knocks)];
        // Cards near each other meet more melds than a whole pack's.
        CardList others;
        // Eight numbers in four suits: the highest start, 6, ends at 13, the last valid number.
        const int lowest = 1 + deal % 6;
        for (int card = 0; card < 32; ++card)
            others.push_back({static_cast<CardSuit>(card % 4), lowest + card / 4, card});
        // The knocker's ten cards can't be dealt twice. At least 22 of the 32 remain, so the
        // resize below only cuts.
        std::erase_if(others, [taken = Cards(hand)](const Card& card) {
            return std::any_of(taken.begin(), taken.end(), [&](const Card& each) { return each.SameCardAs(card); });
        });
        std::shuffle(others.begin(), others.end(), random);
        others.resize(rummy::HAND_SIZE);

        const std::string defence = Texts(others);
        const RoundResult result = KnockWith(hand, defence.c_str(), groups, deadwood).result;
        // Gin allows no laying off, so the search gets no melds to add to.
        const CardGroups open = result.ginBonus ? CardGroups() : result.before[0].groups;
        ASSERT_EQ(result.after[1].Points(), Defence(others).LeastAgainst(open)) << hand << " against " << defence;

        // Only deadwood moves, and only onto the knocker's melds.
        CardList laidOff = result.before[1].deadwood, added;
        for (const Card& card : result.after[1].deadwood)
            std::erase(laidOff, card);
        for (std::size_t meld = 0; meld < groups.size(); ++meld)
            for (const Card& card : result.after[0].groups[meld])
                if (std::ranges::count(result.before[0].groups[meld], card) == 0)
                    added.push_back(card);
        ASSERT_THAT(added, testing::UnorderedElementsAreArray(laidOff)) << hand << " against " << defence;
        // The defender's melds stay as they were, so a card that is to leave a set of four for the
        // knocker's run must already count as deadwood in the state before.
        ASSERT_EQ(result.after[1].groups, result.before[1].groups);
        ASSERT_TRUE(CardSet::IsGroupsValidSorted(result.before[1].groups));
        ASSERT_TRUE(CardSet::IsGroupsValidSorted(result.after[0].groups));
    }
}

TEST(Rummy, FalseDeclarationsAreRefusedAndChangeNothing) {
    Round round = Dealt("4h 5h 6h 9c 9d 9s 1c 2c 3c 13d", "");
    DrawFirst(round);
    const CardList hand = round.Hand(0);
    const int drawn = hand.back().Uid;
    const std::vector<std::vector<int>> melds = {Uids(hand, "4h 5h 6h"), Uids(hand, "9c 9d 9s"),
                                                 Uids(hand, "1c 2c 3c")};
    const auto knock = [&](int discarded, std::vector<std::vector<int>> groups, std::vector<int> deadwood) {
        return Refusal([&] { round.Knock(0, discarded, groups, deadwood); });
    };
    // Here 13d is missing from the declaration.
    EXPECT_THAT(knock(drawn, melds, {}), HasSubstr("a part of the hand"));
    EXPECT_THAT(knock(drawn, melds, {drawn}), HasSubstr("declared twice"));
    EXPECT_THAT(knock(drawn, {melds[0], melds[0]}, {}), HasSubstr("declared twice"));
    // The other cards are declared properly, so the refusal can only come from 4h 5h 13d.
    EXPECT_THAT(knock(drawn, {Uids(hand, "4h 5h 13d")}, Uids(hand, "6h 9c 9d 9s 1c 2c 3c")), HasSubstr("neither"));
    // The whole hand as deadwood comes to 58 points.
    EXPECT_THAT(knock(drawn, {}, Uids(hand, "4h 5h 6h 9c 9d 9s 1c 2c 3c 13d")), HasSubstr("too much deadwood"));
    // The same Uids must still work after five refusals, which the accepted knock below relies on.
    EXPECT_EQ(round.Hand(0), hand);
    EXPECT_EQ(knock(drawn, melds, Uids(hand, "13d")), "accepted");
    EXPECT_THAT(knock(drawn, melds, Uids(hand, "13d")), HasSubstr("round is over"));
}

TEST(Rummy, ComputerPlayersNeverSitOnAFinishedHand) {
    // The first hand is gin and the second has 3 points left beside its melds, whatever is drawn.
    for (const char* hand : {"4h 5h 6h 7h 9c 9d 9s 1c 2c 3c", "4h 5h 6h 9c 9d 9s 11c 12c 13c 3d"})
        for (const Strength strength : {Strength::Normal, Strength::Easy, Strength::Dumb})
            for (std::uint32_t seed = 0; seed < 20; ++seed) {
                // The deal is the same each time; the seed varies only the player's own choices.
                Round round = Dealt(hand, "");
                DrawFirst(round);
                EXPECT_TRUE(ComputerPlayer(0, strength, seed).ChooseEnding(round).knock) << hand;
            }
}

// Computer players against each other: their moves are all allowed, rounds end in every way, and better play wins.
TEST(Rummy, ComputerPlayersFinishTheirMatches) {
    std::map<std::string, int> endings;
    int wins = 0;
    constexpr int matches = 60;
    for (int number = 0; number < matches; ++number) {
        // The number seeds the match while the players keep their seeds, so the matches differ and
        // a run can be repeated.
        Match match({}, static_cast<std::uint32_t>(number));
        ComputerPlayer players[] = {{0, Strength::Normal, 1}, {1, Strength::Dumb, 2}};
        while (!match.Winner()) {
            Round& round = match.StartRound();
            // One pass through this loop is one decision or one whole turn. A move that the round
            // refuses throws WrongMove, which isn't caught here and fails the test.
            while (round.GetPhase() != rummy::Phase::Over) {
                const int seat = round.ActiveSeat();
                const auto choice = players[seat].ChooseCard(round);
                // A pass hands over the turn without drawing, so the seat has to be asked for
                // again.
                if (choice == ComputerPlayer::Choice::Pass) {
                    round.Pass(seat);
                    continue;
                }
                round.Draw(seat, choice == ComputerPlayer::Choice::TakeStock ? Pile::Stock : Pile::Discard);
                // The ending is chosen after the draw, when the hand holds the card too many that
                // has to be discarded.
                const auto ending = players[seat].ChooseEnding(round);
                if (!ending.knock) {
                    round.Discard(seat, ending.discarded.Uid);
                    continue;
                }
                std::vector<std::vector<int>> groups;
                const auto uids = [](const CardList& cards) {
                    std::vector<int> all;
                    for (const Card& card : cards)
                        all.push_back(card.Uid);
                    return all;
                };
                for (const CardList& group : ending.knock->groups)
                    groups.push_back(uids(group));
                const RoundResult& result =
                    round.Knock(seat, ending.discarded.Uid, groups, uids(ending.knock->deadwood));
                // Gin is asked first, so each knock counts under one name.
                ++endings[result.ginBonus ? "gin" : result.undercutBonus ? "undercut" : "knock"];
            }
            // A round that is over without a result ended in a draw. This is read before Settle,
            // after which the match goes on to its next round or has its winner.
            endings["draw"] += !round.Result();
            match.Settle();
        }
        EXPECT_GE(match.Points()[*match.Winner()], 100);
        wins += *match.Winner() == 0;
    }
    EXPECT_GT(endings["gin"], 0);
    EXPECT_GT(endings["undercut"], 0);
    EXPECT_GT(endings["knock"], 0);
    // The normal player has to win at least 46 of the 60 matches.
    EXPECT_GT(wins, matches * 3 / 4);
    for (const auto& [what, count] : endings)
        RecordProperty(what, count);
}
