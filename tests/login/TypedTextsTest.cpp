/*
 * Pins down how typed log-in texts are read: which e-mail addresses pass, how they are tidied, and
 * how a ticket code goes to text and back.
 */
#include "game/features/login/email/EmailAddress.h"
#include "game/features/login/ticket/TicketCode.h"

#include <gtest/gtest.h>

namespace kivo {

TEST(EmailAddress, IsCheckedAndLookedOverForTypos) {
    for (const char* good : {"a@b.cc", "first.last-x_1@mail.example.org", "jörg@bücher.de"})
        EXPECT_TRUE(EmailAddress::IsValid(good)) << good;
    for (const char* bad : {"", "a", "@b.cc", "a@b", "a@b.c", "a@.cc", "a@b..cc", "a@b@c.dd", "a b@c.dd", "<b>@c.dd"})
        EXPECT_FALSE(EmailAddress::IsValid(bad)) << bad;
    EXPECT_EQ(EmailAddress::CleanUp("  Robin@Example.ORG "), "robin@example.org");
    EXPECT_TRUE(EmailAddress::LooksMistyped("a@gmeil.com"));
    EXPECT_FALSE(EmailAddress::LooksMistyped("a@gmail.com"));
    EXPECT_FALSE(EmailAddress::LooksMistyped("a@example.org"));
}

TEST(TicketCode, MayBeTypedAsItIsShown) {
    EXPECT_EQ(TicketCode::ToText(1234567890), "12-34-56-78-90");
    // Pairs are cut from the right and missing digits leave their places empty: two empty pairs,
    // then 1, 23 and 45.
    EXPECT_EQ(TicketCode::ToText(12345), "--1-23-45");
    for (const char* good : {" 12-34-56 78-90 ", "١٢-٣٤-٥٦-٧٨-٩٠", "۱۲۳۴۵۶۷۸۹۰"})
        EXPECT_EQ(TicketCode::Parse(good), 1234567890) << good;
    // Twenty nines exceed 64 bits, so an overflowing number is refused, not cut.
    for (const char* bad : {"--", "12a", "99999999999999999999"})
        EXPECT_FALSE(TicketCode::Parse(bad)) << bad;
}

}
