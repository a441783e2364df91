/*
 * Finds the published bundle that holds an asset and delivers the asset from it. LoadAsset
 * refreshes the catalogue when it is old, then FindBundle looks among the loaded bundles and
 * otherwise goes through Download and Open; Deliver unpacks the picture and calls back. The inner
 * routines give their results through references into the waiting caller, where an empty pointer
 * means failure. Many loads can be under way at once and share the catalogue, the loaded bundles
 * and the list of started operations, so what was read before a co_await may have changed after
 * it.
 */
#include "game/foundation/content/AssetBundleCatalog.h"
#include "engine/core/Random.h"
#include "engine/core/Repeatable.h"
#include "engine/core/Utf.h"
#include "engine/net/Http.h"
#include "engine/phone/Device.h"
#include "engine/storage/DataFolder.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/time/TimeGetter.h"

namespace kivo {

KIVO_ASSET(AssetBundleProjectSettings)
KIVO_COMPONENT(AssetBundleCatalog)

using namespace DateTimeReadabilityHelperExtensions;

namespace {

std::string Joined(const std::vector<std::string>& texts, std::string_view between) {
    std::string all;
    for (const std::string& text : texts)
        all.append(all.empty() ? "" : between).append(text);
    return all;
}

// "boards/a.png" gives "boards/a", but "v1.2/a" stays whole, as its last dot belongs to a folder.
std::string_view WithoutExtension(std::string_view path) {
    const std::size_t dot = path.rfind('.'), slash = path.rfind('/');
    return dot == path.npos || (slash != path.npos && dot < slash) ? path : path.substr(0, dot);
}

HttpCall Ask(const std::string& address) {
    HttpRequest request;
    request.address = address;
    request.localFolder = DataFolder::Streaming();
    return Http::Send(std::move(request));
}

void LogFailure(std::string_view what, const HttpAnswer& answer) {
    LogUtil::LogError(std::string(what) + " failed. {0} - {1}",
                      answer.HasArrived() ? std::optional(answer.status) : std::nullopt, answer.statusText);
    if (!answer.problem.empty())
        LogUtil::LogError(answer.problem);
}

// An address stands in the list as long as this lives, however the work on it ends.
struct Listed {
    Listed(std::vector<std::string>& list, const std::string& address)
        : list(list)
        , address(address) {
        list.push_back(address);
    }
    // A copy would take the address out of the list when it ends, while the first one's work still
    // goes on.
    Listed(const Listed&) = delete;
    ~Listed() { std::erase(list, address); }

    std::vector<std::string>& list;
    std::string address;
};

}

std::shared_ptr<AssetBundleProjectSettings> AssetBundleProjectSettings::TryLoad() {
    return Asset::Load<AssetBundleProjectSettings>("AssetBundleProjectSettings");
}

AssetBundleProjectSettings& AssetBundleProjectSettings::Load() {
    static std::shared_ptr<AssetBundleProjectSettings> settings;
    // Only a success is kept; after a failure the next call tries again.
    if (!settings)
        settings = TryLoad();
    if (!settings)
        throw std::runtime_error("Couldn't load AssetBundleProjectSettings.");
    return *settings;
}

std::string AssetBundleCatalog::GetPlatformBaseUrl() {
    // Anything but a phone uses the delivered folder, even with a BaseURL in the settings.
    if (!Device::Current().IsMobilePlatform() || BaseUrl().empty())
        return (DataFolder::Streaming() / "AssetBundles").string();
    return BaseUrl() + (Device::Current().platform == Platform::iOS ? "/iOS" : "/Android");
}

// Waits capture by reference: what a lambda inside a co_await expression holds by value, GCC 12 destroys twice.

// --- the catalogue

void AssetBundleCatalog::Start() {
    const std::string stored = KivoPlayerPrefs::GetString(PlayerPrefsKey_CatalogJSONCache);
    if (!stored.empty())
        try {
            // If Parse throws, no catalogue is set, and the refresh below goes straight to
            // catalog.json.
            _cachedCatalog = CatalogCacheJSON::Parse(stored);
        } catch (const std::exception& problem) {
            LogUtil::LogException(problem);
        }
    StartRoutine(TryDownloadCatalogJSON(false));
}

Routine AssetBundleCatalog::TryDownloadCatalogJSON(bool forceFetch) {
    // A catalogue stored at 08:00 still serves a call at 13:00, while one at 15:00 asks the
    // server. A forced call skips this test, but not the comparison of hashes below.
    if (!forceFetch && _cachedCatalog && OccuredWithinLast(_cachedCatalog->Timestamp, TimeSpan(6, 0, 0))) {
        DebugLog("Will not download new catalog.json because the latest downloaded data is fresh enough (6 hours).");
        co_return;
    }

    std::string remoteHash;
    if (_cachedCatalog) {
        const std::string address = GetPlatformBaseUrl() + "/catalog.json.hash";
        DebugLog("[AssetBundleCatalog] Downloading catalog.json.hash file from: " + address);
        const HttpCall call = Ask(address);
        co_await Until([&call] { return call.IsDone(); });
        if (call.Answer().IsSuccess())
            remoteHash = call.Answer().bytes;
        else
            LogFailure("Downloading Catalog.JSON.hash", call.Answer());
        // The catalogue is tested again because it can be cleared during the wait. On a match its
        // Timestamp stays as it was, so once six hours have passed, later calls ask for the hash
        // again until a new catalogue is stored.
        if (_cachedCatalog && remoteHash == _cachedCatalog->Hash) {
            DebugLog("Remote and local stored cache matches, will not download catalog.json");
            co_return;
        }
        if (_cachedCatalog && call.Answer().IsSuccess())
            DebugLog("Remote and local stored cache doesn't match, will download catalog.json. Local " +
                     _cachedCatalog->Hash + " != Remote " + remoteHash);
    }

    std::string address = WebContentLoader::FixURL(GetPlatformBaseUrl() + "/catalog.json?hash=" + remoteHash);
    // A path to a local file takes no query: "x/catalog.json?hash=ab" becomes "x/catalog.json".
    if (!address.starts_with("http"))
        address.erase(address.find('?'));
    DebugLog("Downloading catalog.json file from: " + address);
    const HttpCall call = Ask(address);
    co_await Until([&call] { return call.IsDone(); });
    if (!call.Answer().IsSuccess()) {
        LogFailure("[AssetBundleCatalog] Downloading Catalog.JSON", call.Answer());
        co_return;
    }
    const std::string& text = call.Answer().bytes;
    std::optional<CatalogJSON> catalog = CatalogJSON::Parse(text);
    if (!catalog) {
        LogUtil::LogWarning("The downloaded catalogue of bundles says nothing; the known one stays.");
        co_return;
    }
    // The hash is made from the text just received and later compared with the content of
    // catalog.json.hash as it stands. That file must therefore hold exactly what ContentHash gives
    // for catalog.json, without so much as a line break after it.
    _cachedCatalog = CatalogCacheJSON{ContentHash(text), TimeGetter::UtcNow(), std::move(*catalog)};
    DebugLog("Downloaded catalog at {0}, storing it in cache and in prefs.", _cachedCatalog->Timestamp);
    KivoPlayerPrefs::SetString(PlayerPrefsKey_CatalogJSONCache, _cachedCatalog->ToText());
    KivoPlayerPrefs::Save();
}

// Compares the whole path, extension included. The pointer leads into _cachedCatalog and must not
// be used once that is replaced or cleared, which can happen during any wait.
const AssetBundleCatalog::BundleItem* AssetBundleCatalog::GetBundleOfAsset(std::string_view assetName) const {
    if (_cachedCatalog)
        for (const BundleItem& bundle : _cachedCatalog->CatalogData.BundlesByAssetBundleName)
            for (const std::string& path : bundle.second.AssetPaths)
                if (path == assetName)
                    return &bundle;
    return nullptr;
}

// Needs a catalogue, so callers test for one first. "boards/board_010.jpg" finds a published
// "boards/board_010.png"; a name that nothing fits comes back unchanged, and GetBundleOfAsset then
// gives null for it.
std::string AssetBundleCatalog::FindFullName(std::string_view assetName) const {
    for (const auto& [name, bundle] : _cachedCatalog->CatalogData.BundlesByAssetBundleName)
        for (const std::string& path : bundle.AssetPaths)
            if (WithoutExtension(path) == WithoutExtension(assetName))
                return path;
    return std::string(assetName);
}

void AssetBundleCatalog::DEBUG_UnloadAllAndClearCache() {
    KivoPlayerPrefs::DeleteKey(PlayerPrefsKey_CatalogJSONCache);
    _cachedCatalog.reset();
    // A Deliver under way keeps its bundle through its own shared pointer.
    loadedBundles.clear();
}

// --- loading

std::shared_ptr<AssetBundle> AssetBundleCatalog::FindLoaded(std::string_view assetName) const {
    for (const auto& bundle : loadedBundles)
        if (bundle->Contains(assetName))
            return bundle;
    return nullptr;
}

Routine AssetBundleCatalog::Deliver(std::shared_ptr<AssetBundle> bundle, std::string assetName,
                                    OnAssetLoadedCallback OnAssetLoaded) {
    std::future<PixelImage> picture = bundle->Unpack(assetName);
    // Waiting for zero seconds only looks, so the frame isn't held up by the decoding.
    const auto isUnpacked = [&] { return picture.wait_for(std::chrono::seconds(0)) == std::future_status::ready; };
    co_await Until([&] { return !picture.valid() || Repeatable::IsDone(isUnpacked); });
    // Runs here and not in the decoding thread. The future is either ready or invalid by now, so
    // Take doesn't block.
    const BundleAsset asset = bundle->Take(assetName, picture);
    DebugLog("Loaded asset " + assetName + ", from " + bundle->Name());
    OnAssetLoaded(asset);
}

Routine AssetBundleCatalog::LoadAsset(std::string assetName, OnAssetLoadedCallback OnAssetLoaded,
                                      Callback<> OnAssetLoadFailed) {
    const Ref<AssetBundleCatalog> alive(this); // the routine belongs to the caller and may go on without us
    if (UseDebugDelay && KivoDebugCheck::IsDebugWeakCheck()) {
        LogUtil::Log("Using debug delay.");
        co_await RealSeconds(Random::Shared().Range(2.0f, 5.0f));
    }
    // Paths are compared letter by letter from here on, so the published ones must be in lower
    // case.
    std::string name = ToLower(assetName, "en");
    DebugLog("Attempting to load bundle asset: " + name);
    if (!_cachedCatalog)
        co_await RealSeconds(2); // the refresh of the start may be under way
    // Returns at once if the refresh of the start has stored a catalogue in the meantime.
    co_await TryDownloadCatalogJSON(false);

    std::shared_ptr<AssetBundle> bundle;
    if (_cachedCatalog)
        co_await FindBundle(name, bundle);
    // Whatever went wrong on the way, it ends here with an empty bundle, so failure is reported in
    // one place.
    if (!bundle)
        co_return OnAssetLoadFailed();
    co_await Deliver(bundle, name, OnAssetLoaded);
}

Routine AssetBundleCatalog::FindBundle(std::string& name, std::shared_ptr<AssetBundle>& bundle) {
    // The caller's name is replaced as well, since LoadAsset passes it on to Deliver and the
    // bundle knows only the published one.
    name = FindFullName(name);
    bundle = FindLoaded(name);
    if (bundle)
        co_return DebugLog("Loading " + name + " from already loaded bundle: " + bundle->Name());
    if (!GetBundleOfAsset(name)) {
        // The asset may have been published after our catalogue was fetched. The name is then
        // looked up afresh, as the new catalogue can list it with another extension.
        co_await TryDownloadCatalogJSON(true);
        if (_cachedCatalog)
            name = FindFullName(name);
    }
    if (!GetBundleOfAsset(name))
        co_return LogUtil::LogError("[AssetBundleCatalog] " + name + " not found in catalog.json");

    // A copy, because Download may renew the catalogue, and a pointer into the old one would
    // dangle.
    const BundleItem published = *GetBundleOfAsset(name);
    const std::string bundleUrl = GetPlatformBaseUrl() + "/" + published.first;
    ContentBytes bytes;
    co_await Download(name, published, bundleUrl, bytes);
    if (bytes)
        co_await Open(name, published.first, bundleUrl, bytes, bundle);
}

Routine AssetBundleCatalog::Download(const std::string& name, const BundleItem& published, const std::string& bundleUrl,
                                     ContentBytes& bytes) {
    DebugLog("Load AssetBundle from: " + bundleUrl);
    // The test is true for a cached copy whose hash isn't the published one, so that an outdated
    // bundle doesn't come from the disk instead of the new one.
    _webContentLoader->DeleteCacheOfUrl(
        bundleUrl, [&](const std::string& cached) { return ContentHash(cached) != published.second.Hash; });
    // Shared with the callback, which can then still be called after this routine has ended. The
    // outer optional says that an answer has come; a null inside it says that loading failed.
    const auto answer = std::make_shared<std::optional<ContentBytes>>();
    const auto take = [answer](const ContentBytes& content) { *answer = content; };
    _webContentLoader->LoadContent(bundleUrl, take, 30, true);
    co_await Until([&answer] { return answer->has_value(); });
    bytes = **answer;
    if (!bytes)
        co_return LogUtil::LogError("Loading asset bundle (" + published.first +
                                    ") failed. Assets: " + Joined(published.second.AssetPaths, ", "));
    DebugLog("Loaded {0} - {1} bytes", published.first, bytes->size());

    const std::string hash = ContentHash(*bytes);
    if (hash == published.second.Hash)
        co_return;
    // Say the catalogue named hash A and the bytes have hash B. If the renewed catalogue names B,
    // they are kept; if it still names A, they are dropped.
    co_await TryDownloadCatalogJSON(true); // published anew since we asked for the catalogue?
    const BundleItem* renewed = GetBundleOfAsset(name);
    if (renewed && renewed->second.Hash == hash)
        co_return;
    LogUtil::LogError("The bundle {0} isn't the one that the catalogue names: dropped", published.first);
    // Only the copy with the refused hash is meant here, so that the next attempt doesn't meet it
    // again.
    _webContentLoader->DeleteCacheOfUrl(bundleUrl,
                                        [&](const std::string& cached) { return ContentHash(cached) == hash; });
    // FindBundle takes null as the sign not to open anything.
    bytes = nullptr;
}

Routine AssetBundleCatalog::Open(const std::string& name, const std::string& bundleName, const std::string& bundleUrl,
                                 const ContentBytes& bytes, std::shared_ptr<AssetBundle>& bundle) {
    const auto isStarted = [&] { return std::ranges::count(_startedLoadOperations, bundleUrl) > 0; };
    if (isStarted()) {
        const DateTime since = TimeGetter::UtcNow();
        // The other load's entry goes when its work ends, with or without a bundle. If it left
        // none that holds the asset, this load goes on with its own bytes.
        while (isStarted()) {
            if (!WillOccurInFutureOrOccuredWithinLast(since, TimeSpan(0, 0, 10)))
                co_return LogUtil::LogError("Did wait 10s for " + bundleUrl + " - timeouting");
            co_await Seconds(1);
        }
        co_await NextFrame();
        bundle = FindLoaded(name);
        if (bundle)
            co_return DebugLog("In the second check managed to load " + name +
                               " from already loaded bundle: " + bundle->Name());
    }
    // Nothing is awaited between this look and the push below. A co_await put in between would let
    // another load open the same bundle a second time.
    bundle = FindLoaded(name); // another load may have opened it while ours was under way
    if (bundle)
        co_return DebugLog("In the third check managed to load " + name +
                           " from already loaded bundle: " + bundle->Name());

    const std::shared_ptr<AssetBundle> opened = AssetBundle::FromMemory(bundleName, bytes);
    {
        // The address stays listed until the end of this block, one frame after the bundle was
        // added, so whoever waits for the entry to go finds the bundle in loadedBundles.
        const Listed started(_startedLoadOperations, bundleUrl);
        DebugLog("Added bundleUrl={0} to _startedLoadOperations. Now operations {1}: {2}", bundleUrl,
                 _startedLoadOperations.size(), Joined(_startedLoadOperations, ","));
        // Kept even if it turns out not to hold the wanted asset; other names can still be found
        // in it.
        if (opened)
            loadedBundles.push_back(opened);
        co_await NextFrame();
    }
    DebugLog("Removed bundleUrl={0} from _startedLoadOperations. Now operations {1}: {2}", bundleUrl,
             _startedLoadOperations.size(), Joined(_startedLoadOperations, ","));
    // Tested only after the block, so the address has left the list on this way out too.
    if (!opened)
        co_return LogUtil::LogError("Loaded " + bundleUrl + ", but it is no bundle");
    for (const AssetBundle::File& file : opened->Files())
        DebugLog("Asset Name: " + file.name + ", looking for " + name);
    if (!opened->Contains(name))
        co_return LogUtil::LogError("Loaded " + bundleName + " (" + bundleUrl + ") doesn't contain any assets.");
    // Set last: on the error returns above it is still empty, which LoadAsset reports as a
    // failure.
    bundle = opened;
}

}
