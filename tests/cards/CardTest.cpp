/*
 * Covers the card itself and the ways it is read, sent and shown. Hands are parsed from text into
 * client cards or wire records, and cards are converted to a server record and back, with unknown
 * suits refused in both directions. The records and the view declared here stand in for generated
 * and graphical types, as the templates ask only for matching members. The last test sorts table
 * cards by a reference list.
 */
#include "game/cards/GameCard.h"
#include "tests/cards/Hands.h"

#include <gmock/gmock.h>

namespace kivo {
namespace {

using testing::ThrowsMessage;

// A field that knows whether it was written, as generated records have them.
template <class T> struct NotedField {
    using Value = T;
    NotedField& operator=(T written) {
        value = written;
        isSet = true;
        return *this;
    }
    operator T() const { return value; }
    T value{};
    bool isSet = false;
};
// Counts from one, so a Suit field that was never written holds 0 and matches no suit.
enum class WireSuit : int32_t { CLUBS = 1, DIAMONDS = 2, HEARTS = 3, SPADES = 4 };
struct WireCard {
    NotedField<int32_t> UID, No;
    NotedField<WireSuit> Suit;
};
struct PlainWireCard {
    int32_t No, Suit;
};

TEST(Card, PlaceholderIsRecognisedByAnyOfItsFields) {
    EXPECT_TRUE(Card::CreateFakeCard().IsFakeCard());
    EXPECT_TRUE((Card{CardSuit::Hearts, -1, 12}).IsFakeCard());
    EXPECT_TRUE((Card{CardSuit::Clubs, 5, -1}).IsFakeCard());
    // Zero is a proper id; -1 is what marks a placeholder.
    EXPECT_FALSE((Card{CardSuit::Clubs, 5, 0}).IsFakeCard());
    EXPECT_EQ(Card::CreateFakeCard().ValuePoints(), -1);
}

// Each pair is compared both ways, and each card with itself. The id decides only between equal
// number and suit: 5h with id 9 still comes before 5s with id 1.
TEST(Card, OrderIsNumberThenSuitThenId) {
    const CardList ascending = {{CardSuit::Spades, 4, 1},
                                {CardSuit::Clubs, 5, 2},
                                {CardSuit::Clubs, 5, 3},
                                {CardSuit::Hearts, 5, 9},
                                {CardSuit::Spades, 5, 1}};
    for (size_t i = 0; i < ascending.size(); ++i)
        for (size_t j = 0; j < ascending.size(); ++j)
            EXPECT_EQ(Card::CompareNumber(ascending[i], ascending[j]), i < j ? -1 : i > j ? 1 : 0);
}

TEST(CardStringParser, ReadsHands) {
    // The second argument is the id of the first card, and the following cards count up from it.
    EXPECT_EQ(CardStringParser::ParseClientCards("10h 1s", 5),
              (CardList{{CardSuit::Hearts, 10, 5}, {CardSuit::Spades, 1, 6}}));
    const auto sent = CardStringParser::ParseNetworkCards<PlainWireCard>("7d 12s");
    ASSERT_EQ(sent.size(), 2u);
    // Number and suit are folded into one figure: 7d with diamonds as 2 gives 7 * 10 + 2 = 72.
    EXPECT_EQ(sent[0].No * 10 + sent[0].Suit, 72);
    EXPECT_EQ(sent[1].No * 10 + sent[1].Suit, 124);
}

TEST(CardStringParser, RefusesMalformedHands) {
    // Cards are parted by exactly one space with none at the ends, and a number must be whole and
    // fit its integer type.
    for (const char* text : {"", " ", "7d ", " 7d", "7d  8d", "d", "7.5d", "99999999999d"})
        EXPECT_THROW(CardStringParser::ParseClientCards(text, 0), std::invalid_argument) << text;
    EXPECT_THAT([] { CardStringParser::ParseClientCards("10H", 0); },
                ThrowsMessage<std::invalid_argument>("Unknown card suit for character: H"));
}

TEST(ServerCard, TravelsBothWays) {
    const Card card{CardSuit::Hearts, 1, 31};
    const auto sent = ToServerCard<WireCard>(card);
    EXPECT_TRUE(sent.UID.isSet && sent.No.isSet && sent.Suit.isSet);
    EXPECT_EQ(sent.Suit, WireSuit::HEARTS);
    EXPECT_EQ(ToClientCard(sent), card);
}

TEST(ServerCard, UnknownSuitsAreRefused) {
    EXPECT_THAT([] { ToServerCard<WireCard>(Card::CreateFakeCard()); },
                ThrowsMessage<std::invalid_argument>("Invalid card suit: None."));
    EXPECT_THAT([] { ToClientCard(WireCard()); }, ThrowsMessage<std::invalid_argument>("Invalid card suit: 0."));
}

TEST(GameCard, ForwardsToItsViewAndIsFoundByCard) {
    struct View {
        // Starts raised, so that the change to the default layer on dropping can be seen.
        CardLayer layer = CardLayer::RAISED;
        void SetLayer(CardLayer value) { layer = value; }
        void ToggleShadow(CardViewShadow) {}
    };
    using TableCard = BasicGameCard<std::shared_ptr<View>, int, int>;
    std::vector<std::shared_ptr<TableCard>> table;
    for (const Card& card : Hand("12h 3c 3d"))
        table.push_back(std::make_shared<TableCard>(TableCard{card, std::make_shared<View>()}));

    table[0]->PostDrop();
    EXPECT_EQ(table[0]->CardView->layer, CardLayer::DEFAULT);
    EXPECT_EQ(table[0]->ToString(), "Card(1): Hearts 12 - dragged: False");

    // Hand gave 12h the id 1 and 3d the id 3. Matching by whole card finds just 3d, as no 3d has
    // id 1, while matching by id alone also finds 12h. Table cards that the reference doesn't name
    // are left out.
    const CardList reference = {{CardSuit::Diamonds, 3, 3}, {CardSuit::Diamonds, 3, 1}};
    std::vector<std::shared_ptr<TableCard>> sorted;
    SortBoardCheckersAccordingToReference(table, reference, sorted);
    EXPECT_EQ(Text(ToCardArray(sorted)), "3d");
    EXPECT_EQ(Text(ToCardArray(SortBoardCheckersAccordingToReferenceUID(table, reference))), "3d 12h");
}

} // namespace
} // namespace kivo
