/*
 * Compares one collection as the server knows it with the client's own list and logs the result.
 * Initialize waits for authentication, asks the server for the user's collections and copies the
 * matching one into plain records. CompareClientAndServerCollection does the same for the local
 * list, and Differences turns the two into a report, or into nothing if they agree. Item order
 * plays no part, since items are matched by id.
 */
#include "game/debug/tools/CollectionEditorVerifier.h"

#include "game/net/MainServerConnection.h"
#include "game/player/inventory/items/CollectableList.h"
#include "protocol/clients/CollectablesService.h"

namespace kivo {

namespace {

using VerifiedItem = CollectableItemVerifierData;
using VerifiedItems = CollectionEditorVerifier::Items;

// Collects the ids of items that other lacks, in the order of items: with 2, 3 in other and 1, 2,
// 4 in items the result is "1, 4". An empty result means that nothing is missing.
std::string IdsMissingIn(const VerifiedItems& other, const VerifiedItems& items) {
    std::string ids;
    for (const VerifiedItem& item : items)
        if (!std::ranges::count(other, item.Id, &VerifiedItem::Id))
            ids += (ids.empty() ? "" : ", ") + std::to_string(item.Id);
    return ids;
}

// Names only the fields that differ. A field added to the record takes part in its == by itself,
// but has to be added here too, or a mismatch is reported without saying where.
std::string Mismatch(const VerifiedItem& server, const VerifiedItem& local) {
    std::string text;
    const auto compare = [&](const char* name, auto field) {
        if (server.*field != local.*field)
            text += Format("server {0}: {1}, local {0}: {2}, ", name, server.*field, local.*field);
    };
    compare("tier", &VerifiedItem::Tier);
    compare("can drop", &VerifiedItem::CanDropFromGiftbox);
    compare("is unlocked by default", &VerifiedItem::IsUnlockedByDefault);
    compare("setId", &VerifiedItem::SetId);
    compare("boundSeasonPassNumber", &VerifiedItem::BoundSeasonPassNumber);
    return text;
}

}

std::optional<std::string> CollectionEditorVerifier::Differences(const std::string& id, const Items& server,
                                                                 const Items& local) {
    const std::string serverOnly = IdsMissingIn(local, server), localOnly = IdsMissingIn(server, local);
    std::string mismatches;
    // Items found on one side only are skipped here, as the two id lists already hold them.
    for (const VerifiedItem& item : server)
        if (const auto own = std::ranges::find(local, item.Id, &VerifiedItem::Id); own != local.end() && *own != item)
            mismatches += Format(" {0} (id {1}): {2}\n", id, item.Id, Mismatch(item, *own));
    if (serverOnly.empty() && localOnly.empty() && mismatches.empty())
        return {};
    const auto line = [&](const std::string& found, const char* bad, const char* good) {
        // The good texts have no {1}, so the empty finding passed along with them goes unused.
        return Format(found.empty() ? good : bad, id, found) + "\n";
    };
    // Once anything differs, all three lines are written, so the report also says which checks
    // passed.
    return line(serverOnly, "✗ Server Only collectableItems {0} ID's: {1}.",
                "✓ No collectableItems {0} that only exist on server.") +
        line(localOnly, "✗ Local Only collectableItems {0} ID's: {1}.",
             "✓ No collectableItems {0} that only exist locally.") +
        line(mismatches, "✗ CollectableItems {0} with mismatches:{1}.",
             "✓ No collectableItems {0} that exist on both server and local with invalid tiers.");
}

void CollectionEditorVerifier::Initialize() {
    namespace Data = DataMainServer::CollectablesService;
    MainServerConnection* connection = _diContainer->Get<MainServerConnection>();
    connection->RunAfterAuthentication(
        {this, [this, connection] {
             connection->CollectablesService->GetAllUserCollectionsState(Data::GetAllUserCollectionsStateReq())
                 .SetTarget(this)
                 .OnComplete([this](const Data::GetAllUserCollectionsStateRes& answer) {
                     Items server;
                     // The first matching collection that has items wins. If none matches, server
                     // stays empty and every local item is reported as local only.
                     for (const auto& collection : answer.Collections)
                         if (collection->Info->Id == _collectionId && server.empty())
                             for (const auto& item : collection->Info->CollectableItems)
                                 server.push_back({item->Id, item->Tier, item->CanDropInGiftbox,
                                                   item->IsUnlockedByDefault, item->SetId,
                                                   item->BoundSeasonPassNumber});
                     CompareClientAndServerCollection(server);
                 })
                 .OnFailed([] { Log::Error("Unable to compare collections - server call failed."); });
         }});
}

void CollectionEditorVerifier::CompareClientAndServerCollection(const Items& server) const {
    Items local;
    // A collection the client has no list for leaves local empty, so all the server's items count
    // as server only.
    if (const auto* list = _diContainer->TryGet<ICollectableList>(_collectionId))
        for (const CollectablePtr& item : list->GetAllItems())
            local.push_back({item->Id, static_cast<int>(item->Tier), item->CanDropFromGiftbox,
                             item->IsUnlockedByDefault, item->SetId, item->BoundSeasonPassNumber});
    if (const auto report = Differences(_collectionId, server, local))
        Log::Error(*report);
    else if (!server.empty())
        Log::Info("✓ CollectableItems " + _collectionId + " verified. Server and local are the same.");
}

}
