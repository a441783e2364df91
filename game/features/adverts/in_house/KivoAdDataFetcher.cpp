/*
 * Downloads the catalogue of in-house adverts, picks the next one by weight and gets its film onto
 * the disk. Start begins the download; its answer goes through LoadCatalogue, which restores the
 * weights left from earlier runs and picks an advert. Showing one sets its weight to zero, stores
 * all weights and picks again, so a round carries on across restarts. The chosen advert is a
 * pointer into the catalogue, so it has to be dropped whenever the catalogue is replaced.
 */
#include "game/features/adverts/in_house/KivoAdDataFetcher.h"
#include "engine/net/Http.h"
#include "game/features/adverts/AdNames.h"
#include "game/foundation/content/WebContentLoaderDisk.h"
#include "game/foundation/helpers/Collections.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/localization/Translator.h"
#include "game/net/Endpoints.h"

#include <nlohmann/json.hpp>

namespace kivo {

KIVO_COMPONENT(KivoAdDataFetcher)

const std::string& KivoAdDataFetcher::AdData::Link() const {
    // An iOS device without a link of its own gets the Android one, as do the other platforms.
    return Device::Current().platform == Platform::iOS && !url_ios.empty() ? url_ios : url_android;
}

std::string KivoAdDataFetcher::RootURL() {
    return Endpoints::Web("/adverts/", "https://adverts.kivo.example/");
}

std::vector<KivoAdDataFetcher::AdData> KivoAdDataFetcher::Parse(const std::string& json, const std::string& language) {
    static constexpr std::pair<const char*, std::string AdData::*> localized[] = {{"title", &AdData::title},
                                                                                  {"subtitle", &AdData::subtitle},
                                                                                  {"button_text", &AdData::button_text},
                                                                                  {"url_android", &AdData::url_android},
                                                                                  {"url_ios", &AdData::url_ios},
                                                                                  {"video", &AdData::video}};
    // Leaves the text alone if the field is missing, null or empty. Run first on the entry and
    // then on its translation, this makes the entry the fallback: a translation with an empty
    // title keeps the entry's title but can still replace the subtitle. A value that is not text
    // throws.
    const auto take = [](const nlohmann::json& from, const char* name, std::string& text) {
        if (from.contains(name) && !from[name].is_null() && from[name] != "")
            text = from[name].get<std::string>();
    };

    std::vector<AdData> adverts;
    for (const nlohmann::json& entry : nlohmann::json::parse(json).value("ads", nlohmann::json::array())) {
        AdData& advert = adverts.emplace_back();
        const bool isTranslated = entry.contains("localizations") && entry["localizations"].contains(language);
        for (const auto& [name, text] : localized) {
            take(entry, name, advert.*text);
            if (isTranslated)
                take(entry["localizations"][language], name, advert.*text);
        }
        take(entry, "icon", advert.icon);
        // Without an id of its own the advert goes by its film's name, taken after translation.
        // The stored weights are looked up by this Id, so adverts need distinct ones.
        advert.Id = advert.video;
        take(entry, "id", advert.Id);
        advert.CurrentRandomWeight = advert.random_weight = entry.value("random_weight", 1.0f);
    }
    return adverts;
}

void KivoAdDataFetcher::Inject(Container& c) {
    c.WithId(videoLoader, AdInjectIds::KivoVideoAdsContentLoader).WithId(iconLoader, AdInjectIds::KivoAdIconLoader);
}

void KivoAdDataFetcher::TryLoadingJson() {
    // Once a catalogue is there it is kept for the rest of the run. The pause counts from the
    // start of a request: one sent at 12:00:00 that fails after five seconds can be repeated from
    // 12:01:00, not from 12:01:05.
    if (catalogue || _downloadInProgress || TimeGetter::UtcNow() < _downloadCooldownUntil)
        return;
    _downloadInProgress = true;
    _downloadCooldownUntil = TimeGetter::UtcNow().AddSeconds(60);
    HttpRequest request;
    request.address = RootURL() + Device::Current().packageId + "_v2.json";
    request.maxBytes = 256 << 10;
    LogUtil::Log("Downloading json file from: {0}", request.address);
    Http::Send(request, {this, [this](const HttpAnswer& answer) {
                             _downloadInProgress = false;
                             if (answer.IsSuccess()) {
                                 if (Device::Current().isDebugBuild)
                                     LogUtil::Log("Got json: {0}", answer.bytes);
                                 LoadCatalogue(answer.bytes);
                                 // A readable answer ends here. An unreadable one falls through to
                                 // the stored copy below, just as a failed download does.
                                 if (catalogue) // a broken one doesn't replace the last good one
                                     return KivoPlayerPrefs::SetString(LastDownloadedAdData, answer.bytes);
                             } else if (answer.HasArrived())
                                 LogUtil::LogError("Downloading JSON failed. {0} - {1}", answer.status,
                                                   answer.statusText);
                             else
                                 LogUtil::LogWarning("Downloading JSON failed. {0} - {1}", "",
                                                     answer.problem); // being offline is no fault
                             if (const auto stored = KivoPlayerPrefs::TryGetString(LastDownloadedAdData))
                                 LoadCatalogue(*stored);
                         }});
}

void KivoAdDataFetcher::LoadCatalogue(const std::string& json) {
    try {
        // Parse throws before anything is assigned, so an unreadable text leaves the present
        // catalogue and the chosen advert as they were.
        catalogue = Parse(json, Translator::Instance().CurrentLanguage());
    } catch (const std::exception& problem) {
        return LogUtil::LogExceptionAsError(problem, "The catalogue of adverts can't be read");
    }
    // The pointer leads into the old list, which has just been replaced.
    nextAd = nullptr;
    // Has to come before the choice below, or adverts already shown in this round could be chosen
    // again.
    ApplyStoredWeights();
    for (const AdData& advert : *catalogue)
        if (!advert.icon.empty())
            iconLoader->PreloadContent(advert.IconUrl());
    TryDetermineNextAd();
}

void KivoAdDataFetcher::ApplyStoredWeights() {
    const auto stored = KivoPlayerPrefs::TryGetString(PersistentAdWeightsKey);
    if (!stored)
        return;
    try {
        // The whole map is read before any advert is touched, so a damaged text leaves all the
        // weights at their catalogue values.
        const auto weights = nlohmann::json::parse(*stored).at("ad_weights").get<std::map<std::string, float>>();
        // An advert that is new since the weights were stored joins the round with its full
        // weight; a stored one that has left the catalogue is ignored.
        for (AdData& advert : *catalogue)
            advert.CurrentRandomWeight = CoreExtensions::GetValueOrDefault(weights, advert.Id, advert.random_weight);
    } catch (const std::exception& problem) {
        LogUtil::LogException(problem);
    }
}

void KivoAdDataFetcher::StoreWeights() const {
    std::map<std::string, float> weights;
    for (const AdData& advert : *catalogue)
        weights.emplace(advert.Id, advert.CurrentRandomWeight);
    const std::string json = nlohmann::json{{"ad_weights", weights}}.dump();
    KivoPlayerPrefs::SetString(PersistentAdWeightsKey, json);
    if (Device::Current().isDebugBuild)
        LogUtil::Log("Kivo Internal Ads Weights: {0}", json);
}

std::optional<std::string> KivoAdDataFetcher::CachedVideo(const AdData& advert) const {
    std::string file;
    return videoLoader->TryGetFilePath(advert.VideoUrl(), file) ? std::optional(file) : std::nullopt;
}

void KivoAdDataFetcher::TryDetermineNextAd() {
    if (nextAd)
        return;
    // There is nothing to choose from yet. The download picks an advert itself once a catalogue
    // has been read.
    if (!catalogue)
        return TryLoadingJson();
    std::vector<AdData*> left;
    const auto gather = [&] {
        for (AdData& advert : *catalogue)
            if (advert.CurrentRandomWeight > 0)
                left.push_back(&advert);
        return !left.empty();
    };
    // Nothing left means that the round is over. With weights 1 and 3, showing the second leaves 1
    // and 0, so the first must follow; then both are 0 and return to 1 and 3. The new round may
    // begin with the advert shown last.
    if (!gather()) {
        for (AdData& advert : *catalogue)
            advert.CurrentRandomWeight = advert.random_weight;
        StoreWeights();
        // Still nothing: the catalogue is empty or gives no advert a weight above zero.
        if (!gather())
            return LogUtil::LogError("The catalogue has no advert to show.");
    }
    nextAd = CoreExtensions::GetRandomByWeight(left, [](const AdData* advert) { return advert->CurrentRandomWeight; });
    // Just the chosen film is fetched ahead here, while LoadCatalogue asks for the icons of all
    // adverts.
    videoLoader->PreloadContent(nextAd->VideoUrl());
    if (!nextAd->icon.empty())
        iconLoader->PreloadContent(nextAd->IconUrl());
}

// May return null, for instance on a first call without a catalogue, which merely starts the
// download. An advert returned here needn't have its film yet; CachedVideo tells.
const KivoAdDataFetcher::AdData* KivoAdDataFetcher::GetAdToShow() {
    TryDetermineNextAd();
    return nextAd;
}

void KivoAdDataFetcher::RegisterAdShown() {
    if (!nextAd)
        return;
    // The pointer is cleared first, as TryDetermineNextAd does nothing while an advert is chosen.
    // Storing the zero at once keeps the advert from coming back in this round after a restart.
    std::exchange(nextAd, nullptr)->CurrentRandomWeight = 0;
    StoreWeights();
    TryDetermineNextAd(); // its film loads while this one plays
}

// Replaces a chosen advert whose film hasn't arrived with one that can play now. Weights are not
// looked at, so an advert already shown in this round may come again.
void KivoAdDataFetcher::DetermineNextAdIfCurrentOneIsNotCached() {
    if (!catalogue || IsLoaded())
        return;
    AdData* ready = nullptr;
    for (AdData& advert : *catalogue) {
        if (!CachedVideo(advert))
            continue;
        std::string icon;
        const bool hasIcon = iconLoader->TryGetFilePath(advert.IconUrl(), icon);
        // The first advert with a film is kept until one with both film and icon turns up. If A
        // and B have films only and C has both, A is held, B is passed over and C is taken.
        if (hasIcon || !ready)
            ready = &advert;
        if (hasIcon)
            break;
    }
    LogUtil::LogWarning(
        "Previously selected internal ad ({0}) was not loaded, decided to use this LOADED one instead: {1}",
        nextAd ? nextAd->Id : "", ready ? ready->Id : "");
    if (ready) { // else the chosen one stays: its film may still come
        nextAd = ready;
        return;
    }
    // Nothing can play, so the chosen film is asked for again.
    if (nextAd)
        videoLoader->PreloadContent(nextAd->VideoUrl());
}

}
