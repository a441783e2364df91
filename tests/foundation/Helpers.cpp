/*
 * Checks the small helpers for numbers, texts, lists, caches, pools, dates and geometry against
 * results worked out by hand. The plain tests call functions that need no surroundings, while
 * those on HelpersTest also use the clock, which they move with Time::Advance, and the log text of
 * the fixture. The current culture and the pools are static state shared by whoever calls them, so
 * a test has to put back what it changes or takes out.
 */
#include "game/foundation/helpers/ArrayTraverse.h"
#include "game/foundation/helpers/Caches.h"
#include "game/foundation/helpers/Collections.h"
#include "game/foundation/helpers/Geometry.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/helpers/Pools.h"
#include "game/foundation/helpers/StringExtensions.h"
#include "game/foundation/time/TimeGetter.h"
#include "tests/foundation/Fixture.h"

namespace kivo {
namespace {

using testing::ElementsAre;

struct HelpersTest : FoundationTest {};

// Shortening starts at 10,000, and negative amounts keep all their digits. Thousands are cut, not
// rounded, so 999,999 gives 999K and never 1000K. Millions keep one decimal, which Short rounds
// and ShortRoundingDown cuts: 1,999,999 becomes 2M in the first and 1.9M in the second.
TEST(CoinFormats, ShortForms) {
    const struct {
        std::int64_t coins;
        const char *shown, *down;
    } cases[] = {{9'999, "9,999", "9,999"},   {10'000, "10K", "10K"},         {12'345, "12K", "12.3K"},
                 {999'999, "999K", "999.9K"}, {1'000'000, "1M", "1M"},        {1'240'000, "1.2M", "1.2M"},
                 {1'999'999, "2M", "1.9M"},   {-50'000, "-50,000", "-50,000"}};
    for (const auto& c : cases) {
        EXPECT_EQ(CoinFormats::Short(c.coins), c.shown);
        EXPECT_EQ(CoinFormats::ShortRoundingDown(c.coins), c.down);
    }
    // ComaSeparated follows the current culture, FormatChips does not. The culture is global, so
    // it is set to "en" again at the end, or later tests would see German separators.
    Culture::SetCurrent(Culture::Find("de"));
    EXPECT_EQ(CoinFormats::ComaSeparated(1234567), "1.234.567");
    EXPECT_EQ(GameUtil::FormatChips(1234567), "1,234,567");
    Culture::SetCurrent(Culture::Find("en"));
}

// Despite the name the result is a likeness from 0 to 1: one minus the edits divided by the longer
// length. "mail" and "mall" differ in 1 of 4 letters, hence 0.75. Two swapped neighbours count as
// 2 edits, hence 1 - 2/9 for the mistyped domain.
TEST(TypoScorer, CountsDifferences) {
    EXPECT_DOUBLE_EQ(TypoScorer::GetStringLevenshteinDistance("mail", "mall"), 0.75);
    EXPECT_DOUBLE_EQ(TypoScorer::GetStringLevenshteinDistance("mail", "mail"), 1);
    EXPECT_DOUBLE_EQ(TypoScorer::GetStringLevenshteinDistance("", "mail"), 0);
    EXPECT_DOUBLE_EQ(TypoScorer::GetStringLevenshteinDistance("gmial.com", "gmail.com"), 1 - 2 / 9.0);
}

// A line may hold exactly 9 characters. A longer word, such as "remarkable" with 10, is not broken
// but gets a line of its own. Line breaks already in the text stay, and spaces next to a break are
// dropped.
TEST(StringExtensions, LinesAndSafeTexts) {
    const struct {
        const char *text, *lines;
    } cases[] = {{"one two\n three four", "one two\nthree\nfour"},
                 {"", ""},
                 {"a remarkable day", "a\nremarkable\nday"},
                 {"exactly 9 then", "exactly 9\nthen"},
                 {"exactly 9 ", "exactly 9"}};
    for (const auto& c : cases)
        EXPECT_EQ(StringExtensions::SplitToLinesWithMaxLineLength(c.text, 9), c.lines);
    // The length has to be a multiple of the piece size; a remainder throws instead of giving a
    // shorter last piece.
    EXPECT_THAT(StringExtensions::SplitIntoSubstrings("abcdef", 2), ElementsAre("ab", "cd", "ef"));
    EXPECT_THROW(StringExtensions::SplitIntoSubstrings("abc", 2), std::invalid_argument);
    // The head lists the codes of the characters taken out, here 10 for the line break, and a
    // separator marks each place they came from. Reading it back puts the codes in again in the
    // same order.
    EXPECT_EQ(StringExtensions::ToSafeString("a\nb"), "{\"cmp\":[10]}S@A%F*E!aS@A%F*E!b");
    EXPECT_EQ(StringExtensions::FromSafeString(StringExtensions::ToSafeString("a\r\nü\x7f")), "a\r\nü\x7f");
    // These have no separator at all, a head without the list of codes, and a list of no codes for
    // a text with one gap.
    for (const char* wrong : {"plain", "{}S@A%F*E!a", "{\"cmp\":[]}S@A%F*E!aS@A%F*E!b"})
        EXPECT_THROW(StringExtensions::FromSafeString(wrong), std::invalid_argument) << wrong;
}

// Rank gives 1 to the largest, lets equals share a place and leaves no gap after them: 5, 3, 5, 1
// become 1, 2, 1, 3. INT_MIN has to rank like any other number.
TEST(Collections, Lists) {
    EXPECT_THAT(ListExtensions::Rank({5, 3, 5, 1}), ElementsAre(1, 2, 1, 3));
    EXPECT_THAT(ListExtensions::Rank({INT_MIN, 5}), ElementsAre(2, 1));
    const auto same = [](float t) { return t; };
    // The smallest maps to 0 and the largest to 1, so 4 between 2 and 6 gives (4 - 2) / (6 - 2) =
    // 0.5. If all are equal that would divide by zero, and each gets 1. Floats near 100,000,000
    // lie 8 apart, so two different ints can end up equal as well.
    EXPECT_THAT(ListExtensions::RemapAll({2, 4, 6}, same), ElementsAre(0, 0.5f, 1));
    EXPECT_THAT(ListExtensions::RemapAll({7, 7}, same), ElementsAre(1, 1));
    EXPECT_THAT(ListExtensions::RemapAll({100'000'000, 100'000'001}, same), ElementsAre(1, 1)) << "the same float";

    // Stands in for the random source to make the shuffle predictable. Swapping each place from
    // the last one down with the first gives abc, cba, bca.
    struct AlwaysFirst {
        int Below(int) { return 0; }
    } first;
    std::string letters = "abc";
    ListExtensions::Shuffle(letters, first);
    EXPECT_EQ(letters, "bca");
    // The index wraps around: 7 modulo 3 is 1, the second letter. RemoveFast then fills the gap
    // with the last element, so the order isn't kept: "bca" becomes "ac", not "ca".
    EXPECT_EQ(ListExtensions::GetRoundRobin(letters, 7), 'c');
    CoreExtensions::RemoveFast(letters, 'b');
    EXPECT_EQ(letters, "ac");
    EXPECT_EQ(EnumerableExtensions::ToArrayString(std::vector{1, 2, 3}), "[1, 2, 3]");

    // The weights are 1, -1 and 3. A negative one counts as zero, so the last item is expected in
    // 3 of 4 draws, 3000 of 4000. With nothing but zero weights there is no choice to make, and it
    // throws.
    Random random(1);
    int counts[3] = {};
    for (int i = 0; i < 4000; ++i)
        ++counts[CoreExtensions::GetRandomByWeight(
            std::vector{0, 1, 2}, [](int i) { return i == 1 ? -1 : i + 1; }, random)];
    EXPECT_EQ(counts[1], 0);
    EXPECT_NEAR(counts[2], 3000, 150);
    EXPECT_THROW(CoreExtensions::GetRandomByWeight(std::vector{0}, [](int) { return 0; }), std::invalid_argument);
}

TEST(Collections, Sequences) {
    const std::string letters = "abc";
    const auto all = Sequence<char>::Over(letters);
    const auto choices = [](const Sequence<char>& items, int count) {
        std::string chosen;
        for (const Sequence<char>& choice : Combinatorics::Permutations(items, count)) {
            for (const char item : choice)
                chosen += item;
            chosen += ' ';
        }
        return chosen;
    };
    // Choices come in the order of the places in the source. Choosing none is one empty choice,
    // hence a single space, while a negative count or more than there are gives no choice at all.
    EXPECT_EQ(choices(all, 2), "ab ac ba bc ca cb ");
    EXPECT_EQ(choices(all, 3), "abc acb bac bca cab cba ");
    EXPECT_EQ(choices(all, 0), " ");
    EXPECT_EQ(choices(all, 4) + choices(all, -1) + choices({}, 1), "");

    std::vector<int> events = {1, 2};
    const std::vector<int> offers = {3};
    // The merged sequence refers to both collections and copies neither, so they have to outlive
    // it. A null collection counts as empty.
    const auto merged = ListExtensions::MergeCollections(&events, &offers);
    events.push_back(9); // it is read when it is walked
    EXPECT_EQ(EnumerableExtensions::ToArrayString(merged), "[1, 2, 9, 3]");
    EXPECT_EQ(EnumerableExtensions::ToArrayString(ListExtensions::MergeCollections<std::vector<int>>(nullptr, nullptr)),
              "[]");
    for (const auto& [item, place] : IEnumerableExtensions::WithIndex(letters))
        EXPECT_EQ(item, letters[place]);

    std::string places;
    // The first index runs fastest, so a 2 by 3 array is walked 00, 10, 01 and so on.
    ArrayExtensions::ForEach({2, 3}, [&](const std::vector<int>& at) { places += Format("{0}{1} ", at[0], at[1]); });
    EXPECT_EQ(places, "00 10 01 11 02 12 ");

    std::map<int, int> counts = {{2, 5}};
    const std::map<int, int> more = {{1, 10}, {2, 20}};
    // Nothing is added from null. A key that exists already throws, but what came before it stays:
    // 1 is in, and 2 keeps its old 5.
    DictionaryExtensions::AddRange<std::map<int, int>>(counts, nullptr);
    EXPECT_THROW(DictionaryExtensions::AddRange(counts, &more), std::invalid_argument);
    EXPECT_THAT(counts, ElementsAre(std::pair(1, 10), std::pair(2, 5)));
}

TEST(BiDictionary, StaysOneToOne) {
    BiDictionary<int, std::string> names;
    names.Add(1, "a");
    // The refused pair must not leave half of itself behind, so key 2 stays unknown and "a" still
    // leads to 1.
    EXPECT_THROW(names.Add(2, "a"), std::invalid_argument);
    EXPECT_FALSE(names.ContainsKey(2));
    EXPECT_EQ(names.KeyOf("a"), 1);
    EXPECT_EQ(names.GetValueOrDefault(2, "z"), "z");
    names.RemoveValue("a");
    EXPECT_EQ(names.Count(), 0u);
}

TEST_F(HelpersTest, CachesForget) {
    // An item is still remembered at exactly 30 seconds and gone at 31. Two items added at the
    // same instant must not displace each other.
    RecentItemStorage<std::string> recent(TimeSpan::FromSeconds(30));
    recent.Add("ann");
    recent.Add("bob"); // at the same instant
    Time::Advance(30);
    EXPECT_TRUE(recent.HasItem("ann") && recent.HasItem("bob"));
    Time::Advance(1);
    EXPECT_FALSE(recent.HasItem("ann"));

    int computed = 0;
    // The cache holds 2 results. Of the calls 1, 2, 1, 3, 1 only the third is a hit: 3 pushes out
    // 1, the oldest entry, although it was used just before. Dropping the least recently used one
    // would give 3 computations instead of 4.
    DeterministicFunctionResultCache<int, int> squares([&](int x) { return ++computed, x * x; },
                                                       [](int x) { return x; }, 2);
    for (const int x : {1, 2, 1, 3, 1})
        EXPECT_EQ(squares.Get(x), x * x);
    EXPECT_EQ(computed, 4);

    TicketCache tickets;
    tickets.Increment("double");
    EXPECT_TRUE(tickets.TryConsume("double"));
    EXPECT_FALSE(tickets.TryConsume("double"));
}

TEST_F(HelpersTest, PoolsLendEmptyContainersAndNoticeLeaks) {
    // Release empties the caller's pointer, and the next Get lends the same list again, cleared
    // but with its capacity kept. Releasing null changes nothing but the log.
    auto list = ListPool<int>::Clone(std::vector{1, 2, 3});
    const auto* same = list.get();
    ListPool<int>::Release(list);
    EXPECT_FALSE(list);
    list = ListPool<int>::Get();
    EXPECT_EQ(list.get(), same);
    EXPECT_TRUE(list->empty() && list->capacity() >= 3);
    EXPECT_EQ(ListPool<int>::ActiveCount(), 1);
    ListPool<int>::Release(std::move(list));
    ListPool<int>::Release(nullptr);
    EXPECT_THAT(log, testing::HasSubstr("ObjectPool.Release is called with NULL object."));

    using Names = DictionaryPool<int, std::string>;
    std::vector<std::unique_ptr<std::unordered_map<int, std::string>>> out;
    const auto takeUpTo = [&](std::size_t count) {
        while (out.size() < count)
            out.push_back(Names::Get());
    };
    // The count is looked at before another one is lent, so the 51st request is the first to
    // complain, about 50 active ones.
    takeUpTo(50);
    EXPECT_THAT(log, testing::Not(testing::HasSubstr("leak")));
    takeUpTo(51);
    EXPECT_THAT(log, testing::HasSubstr("Probably a DictionaryPool leak. int,"));
    EXPECT_THAT(log, testing::HasSubstr("countActive 50"));
    takeUpTo(1501); // gives them up and starts afresh
    EXPECT_THAT(log, testing::HasSubstr("Definitely a DictionaryPool leak. int,"));
    EXPECT_EQ(Names::ActiveCount(), 1);
    // Of the 1501 returned here only the last belongs to the fresh count. The others must not drag
    // it below zero.
    for (auto& names : out)
        Names::Release(names);
    EXPECT_EQ(Names::ActiveCount(), 0);
}

TEST_F(HelpersTest, DatesComparedWithNow) {
    using namespace DateTimeReadabilityHelperExtensions;
    const DateTime now = TimeGetter::UtcNow();
    const TimeSpan hour = TimeSpan::FromHours(1);
    // Now counts as past and not as future. An event exactly an hour ago is already "more than" an
    // hour ago, while one exactly an hour ahead is still "within" the hour. The greatest date has
    // to work too, though adding an hour to it would overflow.
    EXPECT_TRUE(IsPast(now) && OccuredWithinLast(now, hour) && !IsFuture(now));
    EXPECT_TRUE(OccuredMoreThanXAgo(now - hour, hour) && !OccuredWithinLast(now - hour, hour));
    EXPECT_TRUE(WillOccurWithinNext(now + hour, hour) && !WillOccureAfter(now + hour, hour));
    EXPECT_TRUE(WillOccureAfter(DateTime::Max(), hour) && !IsPast(DateTime::Max()));
}

TEST_F(HelpersTest, Geometry) {
    // Halves go to the even neighbour: 0.5 to 0, 1.5 to 2 and -2.5 to -2.
    EXPECT_EQ(VectorExtensions::Round(Vec3(0.5f, 1.5f, -2.5f)), Vec3(0, 2, -2));
    EXPECT_FLOAT_EQ(VectorExtensions::AngleSigned({1, 0, 0}, {0, 1, 0}, {0, 0, -1}), -90);
    // Equal directions give 180 here, not 0.
    EXPECT_FLOAT_EQ(VectorExtensions::Angle360({1, 0, 0}, {1, 0, 0}, {0, 0, 1}), 180);
    EXPECT_NEAR(VectorExtensions::Rotate({1, 0}, 90).y, 1, 1e-6);
    // The distance is taken to the whole line, also behind the start of the ray: only 3 and 4
    // across it count, which makes 5. Measured to the start it would be about 10.3.
    EXPECT_FLOAT_EQ(VectorExtensions::PointDistance({{0, 0, 0}, {0, 0, 1}}, {3, 4, -9}), 5);
    EXPECT_FLOAT_EQ(FloatExtensions::Remap(5.0f, 0.0f, 10.0f, 100.0f, 200.0f), 150);
    EXPECT_EQ((IntPos2{3, -1}).ToString(), "x3 y-1");
    EXPECT_EQ(Plane2D({0, 1}, 2).ToString(), "{Normal:(0.00, 1.00) D:2}");
    const Quat quarter = glm::angleAxis(glm::radians(90.0f), Vec3(0, 1, 0));
    // Two quarter turns about the y axis add up to a half turn, which takes +z to -z.
    const Vec3 turned = VectorExtensions::TransformToWorld(quarter, glm::mat4_cast(quarter)) * Vec3(0, 0, 1);
    EXPECT_NEAR(turned.z, -1, 1e-6);

    const Ref<SceneObject> container = SceneObject::CreateRect("container");
    container->GetRect().SetSize({1000, 1000});
    // The container reaches from -500 to 500. An element 200 wide at 450 ends at 550 and moves
    // back by 50. One of 1100 can't fit and is centred, from 30 to 0. The last two rows stay where
    // they were asked to be.
    const struct {
        Vec2 size, requested, moved;
    } cases[] = {{{200, 100}, {450, 100}, {-50, 0}},
                 {{1100, 100}, {30, 100}, {-30, 0}},
                 {{200, 100}, {-450, 100}, {0, 0}},
                 {{200, 100}, {450, 0}, {0, 0}}};
    for (const auto& c : cases) {
        const Ref<SceneObject> element = SceneObject::CreateRect("element", &container->GetTransform());
        element->GetRect().SetSize(c.size);
        element->GetRect().SetAnchoredPosition(c.requested);
        RectTransformExtensionsKivo::ChangePositionToEnsureItemFitsInRect(element->GetRect(), c.requested,
                                                                          container->GetRect());
        EXPECT_EQ(element->GetRect().AnchoredPosition(), c.requested + c.moved);
        EXPECT_EQ(TransformPrintingExtensions::GetHierarchyLocation(element->GetTransform()), "container/element");
        EXPECT_EQ(TransformExtensions::Path(element->GetTransform()), "/container/element");
    }
}

}
}
