// The form that all records share, on records of every odd shape.
#include "odd/records/OddService.h"
#include "protocol/NetworkUtil.h"
#include "protocol/wire/Json.h"

#include <gtest/gtest.h>

using namespace kivo;
using namespace Odd::Service;
using Odd::Low::Card;
using Odd::Low::Suit;

namespace {

// Steps by three, two digits and the space after them, so "25 D8" yields 0x25 and 0xD8. The last
// pair needs no space.
Bytes Hex(std::string_view text) {
    Bytes bytes;
    for (std::size_t i = 0; i < text.size(); i += 3)
        bytes.push_back(static_cast<std::uint8_t>(std::stoi(std::string(text.substr(i, 2)), nullptr, 16)));
    return bytes;
}

Card MakeCard(int uid, Suit suit) {
    Card card;
    card.UID = uid;
    card.Suit = suit;
    return card;
}

// Several tests compare against these exact values. They sit at the edges of their types, so a
// reader or writer that narrows, reorders or drops something shows up.
Everything Filled() {
    Everything all;
    all.Negative = -5;
    all.Yes = false;
    all.Small = -128;
    all.Short = -300;
    all.Int = std::numeric_limits<int>::min();
    all.Long = std::numeric_limits<std::int64_t>::max();
    all.Real = -0.1;
    all.Text = "Ünï \"quoted\"\n\x01";
    all.Raw = Bytes{0, 255, 7, 1};
    // No member has this number; it must still travel as 99 and be logged as a number.
    all.Suit = static_cast<Suit>(99);
    all.Defaults.Edit().Coins = 1;
    // A compact list header holds sizes up to 14 in its first byte, so twenty cards force the
    // separate size that follows it.
    for (int i = 0; i < 20; ++i)
        all.Cards.push_back(MakeCard(i, Suit::CLUBS));
    all.Grid = {{1, 2}, {}, {3}};
    for (const int key : {7, 2, 9})
        all.Counts[key] = key * 10;
    all.Hands["b"] = {MakeCard(1, Suit::HEARTS)};
    // Indexing alone creates the entry, which gives the map a key with an empty list.
    all.Hands["a"];
    all.Wins = {true, false, true};
    all.Names = {"x", ""};
    all.Token = "hidden";
    all.Card = MakeCard(3, Suit::HEARTS);
    all.MessageType = "late id";
    return all;
}

template <class T> Shared<T> Reread(const wire::Record& record) {
    return NetworkUtil::DeserializeThrift<T>(NetworkUtil::SerializeThrift(record));
}

}

TEST(Records, EveryFieldComesBackInBothForms) {
    const Everything all = Filled();
    const auto copy = Reread<Everything>(all);
    Everything fromJson;
    wire::FromJson(wire::ToJson(all), fromJson);
    for (const Everything* read : {copy.get(), &fromJson}) {
        // Comparing the bytes of the whole record also covers the fields that have no check of
        // their own below.
        EXPECT_EQ(NetworkUtil::SerializeThrift(*read), NetworkUtil::SerializeThrift(all));
        EXPECT_EQ(read->Negative, -5);
        EXPECT_EQ(read->Long, std::numeric_limits<std::int64_t>::max());
        EXPECT_EQ(read->Real, -0.1);
        EXPECT_EQ(read->Text, all.Text);
        EXPECT_EQ(read->Cards.size(), 20u);
        EXPECT_EQ(read->Counts.begin()->first, 7) << "maps keep the order in which their entries came";
        EXPECT_EQ(read->Hands.at("b")[0]->Suit, Suit::HEARTS);
        EXPECT_TRUE(read->Wins[0] && !read->Wins[1]);
        // False must come back as a value that was set, not as a missing field.
        EXPECT_TRUE(read->Yes.Isset && !read->Yes);
    }
}

TEST(Records, BytesAreThoseOfTheCompactProtocol) {
    Shuffled shuffled;
    shuffled.Last = 1;
    shuffled.Second = 300;
    // 25 is two ids on from 0 with type i32, and 300 zigzags to 600, written D8 04. 75 goes seven
    // further, to id 9, where 1 is written 02. 00 ends the record.
    EXPECT_EQ(NetworkUtil::SerializeThrift(shuffled), Hex("25 D8 04 75 02 00")) << "by id, not by declaration";
    Everything odd;
    // Fields with defaults would be written too, so they are set to none to keep the expected
    // bytes short.
    odd.Names = nullptr;
    odd.Defaults = nullptr;
    odd.Suit = Suit::CLUBS;
    odd.Negative = 1;
    odd.Yes = true;
    odd.MessageType = "m";
    // A step that doesn't fit into 1 to 15 puts the id in its own varint: 05 01 is id -1 and 08 D8
    // 04 is id 300. In 21 the type itself says true, so no value byte follows.
    EXPECT_EQ(NetworkUtil::SerializeThrift(odd), Hex("05 01 02 21 85 02 08 D8 04 01 6D 00"));
    EXPECT_EQ(NetworkUtil::SerializeThrift(Empty()), Hex("00"));
}

TEST(Records, DefaultsCountAsSet) {
    const Everything fresh;
    EXPECT_TRUE(fresh.Suit.Isset);
    EXPECT_FALSE(fresh.Names.IsNone());
    EXPECT_TRUE(fresh.Text.IsNone());
    // An empty record is a lone stop byte, so whatever the reader shows here comes from the
    // defaults of Everything.
    EXPECT_EQ(Reread<Everything>(Empty())->ToString(), fresh.ToString());
    EXPECT_EQ(Reread<Everything>(fresh)->Defaults->Coins, 500);
}

TEST(Records, NoneIsSetButNotSent) {
    Little little;
    little.Text = nullptr;
    EXPECT_TRUE(little.Text.Isset);
    EXPECT_EQ(little.ToString(), "Little(Int: 7)");
    little.Text = "";
    // An empty text is sent and comes back as a value, unlike none.
    EXPECT_FALSE(Reread<Little>(little)->Text.IsNone());
}

TEST(Records, AssigningMarksSetAndCopyingKeepsFlags) {
    const Little unset = [] {
        Little little;
        little.Int.Isset = false;
        return little;
    }();
    Little request;
    request.Text = unset.Text;
    EXPECT_TRUE(request.Text.Isset) << "also when the value comes from an unset field";
    // Assigning a whole record copies the flags as they are, while assigning a single field turns
    // its flag on.
    request = unset;
    EXPECT_FALSE(request.Text.Isset || request.Int.Isset);
}

TEST(Records, NestedRecordsAreSharedAndDeepCopiesAreNot) {
    const Shared<Everything> all = Filled();
    const Shared<Card> card = all->Card;
    // The deep copy has to be made before the UID changes, or it would hold 77 as well.
    const auto deep = NetworkUtil::DeepCopy(all);
    Everything shallow = *all;
    card->UID = 77;
    EXPECT_EQ(shallow.Card->UID, 77);
    EXPECT_EQ(deep->Card->UID, 3);
    EXPECT_FALSE(NetworkUtil::DeepCopy(Shared<Card>()));
    // Reaching through a nested record that isn't there throws instead of following a null
    // pointer.
    EXPECT_THROW(Everything().Card->UID, wire::NoRecord);
}

TEST(Records, StrangeFieldsAreSkipped) {
    // Little knows two of Everything's fields, one of them with another type.
    const auto little = Reread<Little>(Filled());
    // 7 is the default of Little: a field whose type doesn't match is passed over, not converted.
    EXPECT_EQ(little->Int, 7);
    EXPECT_EQ(little->Text, Filled().Text);
    Little fromJson;
    wire::FromJson(wire::ToJson(Filled()), fromJson);
    EXPECT_EQ(fromJson.ToString(), little->ToString());
}

TEST(Records, LaterOccurrencesReplaceEarlierOnes) {
    // Names {a, b}, then Names {c}; Counts {1: 2, 3: 3, 1: 5}.
    const auto all = NetworkUtil::DeserializeThrift<Everything>(
        Hex("09 20 28 01 61 01 62 09 20 18 01 63 0B 1A 03 55 02 04 06 06 02 0A 00"));
    EXPECT_EQ(all->Names, std::vector<std::string>{"c"});
    EXPECT_EQ(all->Counts.size(), 2u);
    // The second entry for key 1 overwrites the 2, so the three entries sent leave two in the map.
    EXPECT_EQ(all->Counts.at(1), 5);
}

TEST(Records, LogText) {
    Shuffled shuffled;
    shuffled.Class = "c";
    shuffled.Last = 1;
    shuffled.Second = 2;
    EXPECT_EQ(shuffled.ToString(), "Shuffled(Second: 2, Last: 1, Class: c)");
    const std::string text = Filled().ToString();
    // The value of Token is masked, but its name stays in the log.
    EXPECT_EQ(text.find("hidden"), text.npos);
    EXPECT_NE(text.find("Token: ***"), text.npos);
    EXPECT_NE(text.find("Suit: 99"), text.npos);
    EXPECT_NE(text.find("Yes: False"), text.npos);
    EXPECT_NE(text.find("MessageType: late id"), text.npos);
    EXPECT_EQ(Empty().ToString(), "Empty()");
}

TEST(Records, SixtyFourLevelsAreRead) {
    // 0x1C opens a record in field 1, and each level needs a closing zero. For 64 levels that
    // makes 63 openings and 64 zeros.
    const auto nested = [](int levels) {
        Bytes bytes(levels - 1, 0x1C);
        bytes.resize(bytes.size() + levels, 0);
        return bytes;
    };
    EXPECT_NO_THROW(NetworkUtil::DeserializeThrift<Nest>(nested(64)));
    // Nest knows the field and Empty has to skip it, so the limit must hold in both reading and
    // skipping.
    for (const bool known : {true, false})
        try {
            if (known)
                NetworkUtil::DeserializeThrift<Nest>(nested(65));
            else
                NetworkUtil::DeserializeThrift<Empty>(nested(65));
            FAIL();
        } catch (const wire::ProtocolError& problem) {
            EXPECT_STREQ(problem.what(), "Depth limit exceeded");
        }
}

TEST(Records, EnumerationsKnowTheirMembers) {
    EXPECT_EQ(EnumTableOf(Suit()).NameOf(3), "HEARTS");
    EXPECT_EQ(EnumTableOf(Suit()).Find("CLUBS"), 1);
    EXPECT_FALSE(EnumTableOf(Suit()).Find("STARS"));
}

TEST(Map, FindsItsEntriesInAnySize) {
    wire::Map<std::string, int> map;
    // 7 and 5000 share no factor, so each key from 0 to 4999 comes up once, out of order. Key 7
    // gets its value from i = 1.
    for (int i = 0; i < 5000; ++i)
        map[std::to_string(i * 7 % 5000)] += i;
    EXPECT_EQ(map.size(), 5000u);
    EXPECT_EQ(map.at("7"), 1);
    map.erase("7");
    EXPECT_FALSE(map.contains("7"));
    // After the removal the remaining entries must still be found under their keys.
    for (const auto& [key, value] : map)
        ASSERT_EQ(map.at(key), value);
}
