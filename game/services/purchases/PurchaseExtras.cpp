/*
 * Remembers extra data by product id, in memory and in the player preferences, as JSON with the
 * extras as Base64 of their Thrift bytes. Tracking a product replaces its earlier entry, and a
 * successful purchase removes it. Each change is saved at once, so the data is still there in a
 * later run.
 */
#include "game/services/purchases/PurchaseExtras.h"
#include "engine/core/Base64.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/services/purchases/IAPStore.h"
#include "protocol/NetworkUtil.h"

#include <nlohmann/json.hpp>

namespace kivo {

// The spelling is part of the stored format: under another key, extras already saved on devices
// wouldn't be found.
static constexpr char extrasKey[] = "PURCHES_DATA_EXTRA_PREF";

void IAPStore_PurchaseExtrasDataTracker::Inject(Container& c) {
    c(store);
}

void IAPStore_PurchaseExtrasDataTracker::Initialize() {
    // Must come before any tracking, since a Save from a list not yet loaded would overwrite what
    // an earlier run stored.
    Load();
    store->OnPurchaseSuccess.Subscribe(this, [this](const std::string& productId, const ProcessPurchaseRes&) {
        if (Forget(productId))
            Save();
    });
}

void IAPStore_PurchaseExtrasDataTracker::TrackPurchaseExtraData(const std::string& productId,
                                                                const Shared<PurchaseExtraData>& extra) {
    // The lookup returns the first match, so an older entry left in the list would hide the new
    // one.
    Forget(productId);
    extras.push_back({productId, extra});
    Save();
}

Shared<PurchaseExtraData> IAPStore_PurchaseExtrasDataTracker::GetPurchaseExtraData(const std::string& productId) const {
    const auto found = std::ranges::find(extras, productId, &PurchaseExtra::ProductId);
    return found == extras.end() ? nullptr : found->Extra;
}

bool IAPStore_PurchaseExtrasDataTracker::Forget(const std::string& productId) {
    return std::erase_if(extras, [&](const PurchaseExtra& entry) { return entry.ProductId == productId; }) > 0;
}

void IAPStore_PurchaseExtrasDataTracker::Load() {
    try {
        for (const auto& stored : nlohmann::json::parse(KivoPlayerPrefs::GetString(extrasKey, "[]"))) {
            PurchaseExtra& entry =
                extras.emplace_back(PurchaseExtra{stored.at("ProductId").get<std::string>(), nullptr});
            // Keeps the product with a null Extra, the way Save writes one. The check for the key
            // comes first because operator[] on a const json is undefined for a missing key.
            if (!stored.contains("ExtraJson") || !stored["ExtraJson"].is_string())
                continue;
            const std::string bytes = FromBase64(stored["ExtraJson"].get<std::string>()).value_or("");
            entry.Extra = NetworkUtil::TryDeserializeThrift<PurchaseExtraData>(wire::Bytes(bytes.begin(), bytes.end()));
        }
    } catch (const nlohmann::json::exception&) {
        extras.clear();
    }
}

void IAPStore_PurchaseExtrasDataTracker::Save() const {
    auto list = nlohmann::json::array();
    for (const PurchaseExtra& entry : extras) {
        list.push_back({{"ProductId", entry.ProductId}, {"ExtraJson", nullptr}});
        if (entry.Extra) {
            const wire::Bytes bytes = NetworkUtil::SerializeThrift(*entry.Extra);
            // Thrift bytes needn't be valid UTF-8, and dump() throws on text that isn't.
            list.back()["ExtraJson"] = ToBase64(std::string(bytes.begin(), bytes.end()));
        }
    }
    KivoPlayerPrefs::SetString(extrasKey, list.dump());
    KivoPlayerPrefs::Save();
}

}
