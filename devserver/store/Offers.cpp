/*
 * Plans the timed offers of the shop, describes its price steps, and serves the pictures and films
 * that go with them. An event's JSON gives the game a picture address and perhaps a share of extra
 * coins; the picture is then fetched through ServeListedFile. When the purchase arrives, the game
 * names that share again and PromisedExtraCoins limits it. Event, pricing segment and limit use
 * the same constants, so they can't drift apart.
 */
#include "devserver/store/Offers.h"

#include "devserver/Pages.h"
#include "devserver/events/GameEventsService.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

namespace kivo::devserver {

namespace {

// Both hold 140,000 coins, the first for 4.99 and the second for 9.99. The second is named as the
// product before the discount, so their coins in the product list have to stay equal.
constexpr char offeredProduct[] = "pelrando.offer1", sameCoinsProduct[] = "pelrando.coinpack3";
// Serves as both the announced share and the upper limit when paying. On 140,000 coins it adds
// 35,000.
constexpr double pictureOfferExtra = 0.25;

// The name becomes part of the address: "Treasure" leads to /offers/Treasure.png. A new name also
// needs an entry in ServeListedFile, or the game gets a 404.
nlohmann::json PictureOffer(World& world, const std::string& name) {
    return {{"imageUrl", world.WebAddress("/offers/" + name + ".png")},
            {"analyticsOfferName", name},
            {"showEachTime", false}};
}

// Times are in days. The first offer starts at -0.5 and lasts 2, so it already runs on day 0 and
// ends at 1.5, then returns every 7. Friends, the offer against adverts, and Piggy start on days
// 5, 9 and 12 of a 14-day round for one day each, and so never meet one another.
const PlannedEvent plannedOffers[] = {
    PlannedEvent({.kind = GameEventId::IAPOFFER_WEBIMAGE_V1,
                  .firstDay = -0.5,
                  .days = 2,
                  .every = 7,
                  .describe =
                      [](World& world, GameEvent& event) {
                          nlohmann::json offer = PictureOffer(world, "Treasure");
                          // The old product and the share are added only here, as the other
                          // picture offers promise no extra coins.
                          offer["productIdOld"] = sameCoinsProduct;
                          offer["extraCoinsMultiplier"] = pictureOfferExtra;
                          event.ExtraDataJSON = offer.dump();
                      }}),
    PlannedEvent({.kind = GameEventId::IAPOFFER_BREAKTHEBANK_V1, .firstDay = 3, .days = 2, .every = 7}),
    PlannedEvent({.kind = GameEventId::IAPOFFER_WEBIMAGE_FRIENDINVITE_V1,
                  .firstDay = 5,
                  .days = 1,
                  .every = 14,
                  .describe = [](World& world,
                                 GameEvent& event) { event.ExtraDataJSON = PictureOffer(world, "Friends").dump(); }}),
    PlannedEvent({.kind = GameEventId::IAPOFFER_WEBIMAGE_PIGGYBANK_V1,
                  .firstDay = 12,
                  .days = 1,
                  .every = 14,
                  .describe = [](World& world,
                                 GameEvent& event) { event.ExtraDataJSON = PictureOffer(world, "Piggy").dump(); }}),
    // Whoever has bought something sees no adverts any more.
    PlannedEvent({.kind = GameEventId::IAPOFFER_PURCHASEREMOVEADS_V1,
                  .firstDay = 9,
                  .days = 1,
                  .every = 14,
                  .describe = [](World&, GameEvent& event) { event.IAPCountRangeEnd = 0; }}),
    PlannedEvent({.kind = GameEventId::PIGGY_SECRET_PRIZE, .firstDay = 2, .days = 2, .every = 7}),
    PlannedEvent({.kind = GameEventId::STARTSEQ_STARTERLEVELBOOST1, .firstDay = 1, .days = 3, .every = 7}),
};

// The one that holds the game's content, wherever the server was started.
std::filesystem::path ProjectFolder() {
    // The variable names the content folder itself, so one step up gives the project. Without it
    // the paths below are taken from the current folder.
    const char* content = std::getenv("KIVO_CONTENT");
    return content ? std::filesystem::path(content) / ".." : ".";
}

// Only what is listed here is handed out.
HttpReply ServeListedFile(const HttpRequest& request) {
    // The requested path is only a key in this table and is never joined to a folder. Several
    // addresses may lead to the same file.
    static const std::map<std::string, std::string> files = {
        {"/offers/Treasure.png", "devserver/web/Treasure.png"},
        {"/offers/Friends.png", "devserver/web/Friends.png"},
        {"/offers/Piggy.png", "devserver/web/Piggy.png"},
        {"/adverts/Marlowen.png", "devserver/web/Marlowen.png"},
        {"/files/Marlowen.png", "devserver/web/Marlowen.png"},
        {"/files/Treasure.png", "devserver/web/Treasure.png"},
        {"/adverts/Cards.webm", "content/videos/WinningHand.webm"}};
    const auto listed = files.find(request.path);
    // The entry is read only if the path was found. A listed file that is missing on disk is
    // answered with a 404 as well.
    std::ifstream file(listed == files.end() ? "" : ProjectFolder() / listed->second, std::ios::binary);
    if (!file)
        return {404, "no such file\n"};
    // Reads the whole file into memory. The table holds only .png and .webm files; another kind
    // would need its own content type here.
    return {200, std::string(std::istreambuf_iterator<char>(file), {}),
            request.path.ends_with(".png") ? "image/png" : "video/webm"};
}

const Page testPictures[] = { // as if somebody had uploaded them, for the messages of testers
    {"/files/Marlowen.png", "a picture", [](World&, const HttpRequest& request) { return ServeListedFile(request); }},
    {"/files/Treasure.png", "another one",
     [](World&, const HttpRequest& request) { return ServeListedFile(request); }}};

const Page offerPictures("/offers/", "the pictures of offers",
                         [](World&, const HttpRequest& request) { return ServeListedFile(request); });

// Builds one object for each language code, such as "de" with its subtitle and button_text.
// English isn't among them, because the advert's own fields carry it. Hebrew goes by its older
// code "iw".
nlohmann::json AdvertTexts() {
    static constexpr struct {
        const char *language, *subtitle, *button;
    } texts[] = {{"ar", "يد ملكية كل مساء", "العب مجانًا"},
                 {"de", "Jeden Abend ein königliches Blatt", "Gratis spielen"},
                 {"el", "Βασιλικό φύλλο κάθε βράδυ", "Παίξε δωρεάν"},
                 {"es", "Una mano de reyes cada noche", "Jugar gratis"},
                 {"fr", "Une main royale chaque soir", "Jouer gratuitement"},
                 {"it", "Una mano regale ogni sera", "Gioca gratis"},
                 {"iw", "יד מלכותית בכל ערב", "לשחק בחינם"},
                 {"pl", "Królewskie rozdanie każdego wieczoru", "Zagraj za darmo"},
                 {"ro", "O mână regală în fiecare seară", "Joacă gratuit"},
                 {"ru", "Королевский расклад каждый вечер", "Играть бесплатно"},
                 {"tr", "Her akşam krallara layık bir el", "Ücretsiz oyna"}};
    nlohmann::json all;
    for (const auto& text : texts)
        all[text.language] = {{"subtitle", text.subtitle}, {"button_text", text.button}};
    return all;
}

const Page ownAdverts(
    "/adverts/", "the catalogue of the game's own adverts, their films and icons",
    [](World& world, const HttpRequest& request) {
        // Whatever the front of the name is, this ending gets the catalogue. Other paths under
        // /adverts/ are looked up as files.
        if (!request.path.ends_with("_v2.json"))
            return ServeListedFile(request);
        // Video and icon are bare file names. Both are listed under /adverts/ in ServeListedFile,
        // and renaming one here means renaming it there.
        const nlohmann::json advert = {{"id", "marlowen"},
                                       {"title", "Marlowen"},
                                       {"subtitle", "A royal hand every evening"},
                                       {"button_text", "Play for free"},
                                       {"video", "Cards.webm"},
                                       {"icon", "Marlowen.png"},
                                       {"url_android", world.WebAddress("/debug")},
                                       {"localizations", AdvertTexts()}};
        // The explicit array keeps the single advert a list, where plain braces could be read in
        // another way.
        return HttpReply{200, nlohmann::json{{"ads", nlohmann::json::array({advert})}}.dump(), "application/json"};
    });

}

// Tells the game at log-in which offer replaces which product, and what each step of the deluxe
// wheel costs and multiplies.
void DescribePricingSegment(DataMainServer::PricingSegment::IAPPricingSegmentData& segment) {
    auto& offer = segment.OfferPricingSegmentData.Edit();
    offer.ProductId = offeredProduct;
    offer.ProductIdBeforeDiscount = sameCoinsProduct;
    // The six steps match the six deluxe spin tickets in the product list. Step 3 names
    // deluxespinticket3 and multiplies by 3. Both wheels get the same steps.
    for (int tier = 1; tier <= 6; ++tier) {
        DataMainServer::PricingSegment::DeluxeSpinTheWheelPriceStep step;
        step.ProductId = "pelrando.deluxespinticket" + std::to_string(tier);
        step.EarningsMultiplier = tier;
        segment.DeluxeSpinTheWheelData.Edit().PriceSteps.push_back(step);
        segment.DeluxeSpinTheWheelData->SpinomaniaPriceSteps.push_back(step);
    }
}

// The offer needn't run any more: a purchase may be verified long after it was paid.
double PromisedExtraCoins(const Sale& sale) {
    // The share comes from the game's request, so it is cut to what the offer announces: 0.1 stays
    // 0.1, 3 becomes 0.25, and 0 or less gives nothing. Other products get no extra, whatever is
    // asked.
    const double asked = sale.extra.ExtraCoinsMultiplier;
    return sale.item.ItemId == offeredProduct && asked > 0 ? std::min(asked, pictureOfferExtra) : 0;
}

}
