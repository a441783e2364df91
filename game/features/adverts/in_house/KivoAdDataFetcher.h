#pragma once
#include "engine/core/DateTime.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class WebContentLoaderDisk;

// The maker's own adverts, for when the network has none: fetches their catalogue, chooses the next so that each is
// shown once before any comes again, and has its film ready on the disk.
class KivoAdDataFetcher : public KivoBehaviour {
public:
    static constexpr char LastDownloadedAdData[] = "LastDownloadedAdData_V2",
                          PersistentAdWeightsKey[] = "PersistentAdWeights_V1";

    struct AdData {
        std::string Id, title, subtitle, button_text, url_android, url_ios, video, icon;
        float random_weight = 1;
        float CurrentRandomWeight = 1; // what is left of it in this round

        std::string VideoUrl() const { return RootURL() + video; }
        std::string IconUrl() const { return RootURL() + icon; }
        const std::string& Link() const; // for this platform
    };

    static std::string RootURL();
    // In that language; a link that is no web address is left out. Throws for what is no catalogue.
    static std::vector<AdData> Parse(const std::string& json, const std::string& language);

    void Inject(Container& c) override;
    void Start() override { TryLoadingJson(); }

    void TryLoadingJson();
    void LoadCatalogue(const std::string& json);
    bool IsLoaded() const { return nextAd && CachedVideo(*nextAd); }
    std::optional<std::string> CachedVideo(const AdData& advert) const; // the file

    void TryDetermineNextAd();
    const AdData* GetAdToShow(); // may be none
    void RegisterAdShown();
    void DetermineNextAdIfCurrentOneIsNotCached();

private:
    void ApplyStoredWeights();
    void StoreWeights() const;

    WebContentLoaderDisk *videoLoader = nullptr, *iconLoader = nullptr;
    std::optional<std::vector<AdData>> catalogue;
    AdData* nextAd = nullptr;
    bool _downloadInProgress = false;
    DateTime _downloadCooldownUntil;
};

}
