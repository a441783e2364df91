/*
 * Drives the storage of sign-in tokens through the preferences that it keeps its record in. A test
 * plants a raw record or adds tokens, asks for the tokens in the order in which they should be
 * tried, and then looks at the raw text left behind. The fixture makes its storage before a test
 * plants anything, so these checks hold only if the record is read when the storage is asked, not
 * when it is made.
 */
#include "engine/phone/ProtectedKeys.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/services/account/AuthTokenStorage.h"
#include "tests/foundation/Fixture.h"

#include <gmock/gmock.h>

namespace kivo {

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

struct TokenStorage : FoundationTest {
    static std::string Stored() { return KivoPlayerPrefs::GetString(AuthTokenStorage::TokensDataKey); }
    static void Store(const std::string& text) { KivoPlayerPrefs::SetString(AuthTokenStorage::TokensDataKey, text); }
    AuthTokenStorage storage;
};

TEST_F(TokenStorage, OffersTheSocialTokenFirstAndShowsNoneInTheClear) {
    for (const char* token : {"first-secret", "second-secret", "third-secret"})
        storage.AddToken(token);
    storage.OnSuccessfulAuthentication("second-secret", DateTime::UtcNow());
    storage.SetFacebookAuthToken("second-secret");
    storage.PromoteToPrimary("third-secret");

    // A second storage over the same preferences sees only what the first one has written out.
    AuthTokenStorage nextRun;
    // The social token comes once, though it was also added to the list; the promoted one follows.
    EXPECT_THAT(nextRun.GetTokensForAuthentication(), ElementsAre("second-secret", "third-secret", "first-secret"));
    EXPECT_EQ(nextRun.Tokens().FbAuthToken->SuccessfulAuthCount, 1);
    EXPECT_THAT(Stored() + nextRun.ToString(), Not(HasSubstr("secret")));
}

TEST_F(TokenStorage, TakesOverWhatOlderVersionsLeft) {
    Store(R"({"AuthTokens":[{"at":"listed","sac":3}],"FbAuthToken":null,"later":1})");
    KivoPlayerPrefs::SetString("CurrentAuthToken", "single");
    // The single token under the old key goes before the listed ones. Asking is enough to empty
    // that key and to write the list anew, without its tokens in the clear.
    EXPECT_THAT(storage.GetTokensForAuthentication(), ElementsAre("single", "listed"));
    EXPECT_EQ(KivoPlayerPrefs::GetString("CurrentAuthToken"), "");
    EXPECT_THAT(Stored(), Not(HasSubstr("listed")));
}

TEST_F(TokenStorage, CleaningUpKeepsTheFirstTheOldestTheNewestAndTheMostUsed) {
    TokensData data;
    // The second value is 108 to 111 for tokens 0 to 3 and 100 to 107 for 4 to 11. Tokens 7 and 8
    // stand out by their 900, token 10 by its last value. Tokens 6, 9 and 11 lead in nothing and
    // are dropped.
    for (int i = 0; i < 12; ++i)
        data.AuthTokens.push_back({std::to_string(i), 100 + (i + 8) % 12, i == 7 || i == 8 ? 900 : 200, i == 10});
    Store(data.ToJson());
    EXPECT_THAT(storage.GetTokensForAuthentication(), ElementsAre("0", "1", "2", "3", "4", "5", "7", "8", "10"));
}

TEST_F(TokenStorage, ARecordThatCantBeOpenedIsKeptAndComesBackOnceItCan) {
    const std::string sealed = ProtectedKeys::Seal(TokensData{{{"old", 1, 1, 40}}, {}}.ToJson());
    // The word in front makes the sealed text impossible to open.
    Store("locked" + sealed);
    EXPECT_FALSE(storage.HasAnyAuthToken());
    storage.AddToken("guest");
    ASSERT_EQ(KivoPlayerPrefs::GetString("TokensDataKey_damaged"), "locked" + sealed + "\n");

    // Without that word the same line opens, and its token joins the one added meanwhile.
    KivoPlayerPrefs::SetString("TokensDataKey_damaged", sealed + "\n");
    EXPECT_TRUE(storage.HasAnyAuthToken());
    EXPECT_THAT(storage.GetTokensForAuthentication(), ElementsAre("old", "guest"));
}

}

}
