/*
 * Checks four separate rules about adverts: how much credit a level earns towards the next one,
 * when the offer to remove them appears, how the catalogue of own adverts is read, and which phone
 * models go without the network. The fixture sets up the surroundings, and the rules are called
 * directly, without showing an advert.
 */
#include "game/features/adverts/in_house/KivoAdDataFetcher.h"
#include "game/features/adverts/interstitial/AdInterstitialShowCoordinator.h"
#include "game/features/adverts/interstitial/NoMoreAds.h"
#include "game/features/adverts/network/AdManagerAdmob.h"
#include "tests/foundation/Fixture.h"

namespace kivo {

using AdvertRules = FoundationTest;

TEST_F(AdvertRules, ThePaceFollowsTheLevel) {
    const auto creditAt = [](const std::string& remote, int level) {
        const auto step =
            AdInterstitialShowCoordinator::StepFor(AdInterstitialShowCoordinator::ReadSteps(remote), level);
        // No step for the level counts as no credit.
        return step ? step->AdAcc : 0;
    };
    EXPECT_EQ(creditAt("", 9), 0);
    EXPECT_EQ(creditAt("", 29), 0.25f);
    // Two steps for the same level: the first one wins. An empty list gives nothing at any level
    // asked here, while a step with an unreadable level still leads to 1 at level 40.
    EXPECT_EQ(creditAt(R"({"steps": [{"level": 5, "acc": 0.5, "accMin": 0}, {"level": 5, "acc": 1, "accMin": 0}]})", 7),
              0.5f);
    EXPECT_EQ(creditAt(R"({"steps": []})", 99), 0);
    EXPECT_EQ(creditAt(R"({"steps": [{"level": "five"}]})", 40), 1);
}

TEST_F(AdvertRules, TheOfferToRemoveThemTiresOfAsking) {
    // The offer is made anew for each run, so whatever changes from one run to the next has to be
    // stored outside it. Only an advert that shows the offer raises the count.
    const auto run = [] { // four adverts in one run of the program
        NoMoreAdsOffer offer;
        std::string seen;
        for (int advert = 0; advert < 4; ++advert)
            seen += offer.ShouldShow() ? (offer.IncrementShowCount(), 'X') : '-';
        return seen;
    };
    // Eight runs with two offers each make sixteen; then come eight runs of silence, and it starts
    // over.
    for (int often = 0; often < 8; ++often)
        EXPECT_EQ(run(), "X-X-");
    for (int peace = 0; peace < 8; ++peace)
        EXPECT_EQ(run(), "----");
    EXPECT_EQ(run(), "X-X-");
}

TEST_F(AdvertRules, TheCatalogueIsTranslated) {
    // The first advert has no id and takes its video's name. Its empty Turkish subtitle leaves
    // "Now" in place, while the title is replaced.
    const auto adverts = KivoAdDataFetcher::Parse(R"({"ads": [
        {"title": "Play", "subtitle": "Now", "video": "a.webm", "url_android": "https://a.example/",
         "localizations": {"tr": {"title": "Oyna", "subtitle": ""}}},
        {"id": "b", "url_android": "market://details?id=b", "localizations": null, "random_weight": 2}]})",
                                                  "tr");
    ASSERT_EQ(adverts.size(), 2);
    EXPECT_EQ(adverts[0].Id + adverts[0].title + adverts[0].subtitle + adverts[0].Link(),
              "a.webmOynaNowhttps://a.example/");
    EXPECT_EQ(adverts[1].Link(), "market://details?id=b");
    EXPECT_ANY_THROW(KivoAdDataFetcher::Parse("<html>", "en"));
}

TEST_F(AdvertRules, SomePhonesGetNoNetwork) {
    // Read before the loop overwrites it. The last row puts it back, so later tests find the real
    // model.
    const std::string own = Device::Current().model;
    for (const auto& [model, isProblematic] :
         {std::pair("SM-A605FN", true), {"Redmi 8A Pro", true}, {"New X300", true}, {own.c_str(), false}}) {
        Device::Current().model = model;
        EXPECT_EQ(AdManagerAdmob::IsProblematicDeviceForAdmob(), isProblematic) << model;
    }
}

}
