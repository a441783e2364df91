/*
 * Keeps the usage figures of a collection's items in memory and mirrors them as JSON in one player
 * preference. The constructor loads them, and each change writes the whole map back and then tells
 * the collection's sets to drop their most recent choice. Inject must therefore run before the
 * first change, while reading works without it.
 */
#include "game/player/inventory/items/UsageStatistics.h"

#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/player/inventory/items/CollectionSets.h"

#include <nlohmann/json.hpp>

namespace kivo {

// The id becomes part of the preference key, so each collection has its own text. Changing any of
// these names would leave figures already stored unread.
SelectableStatsMap::SelectableStatsMap(const std::string& id)
    : SelectableStatsMap(
          id, {"SELECTABLE_PREFS_" + id, "_stats", "LastActivationTimeTicks", "UseCount", "ActivationCount", "IsNew"}) {
}

DiceStatsMap::DiceStatsMap()
    : SelectableStatsMap(
          CollectionIds::Dice,
          {"DICE_STATS_MAP_KEY", "diceStats", "lastActivationTimeTicks", "thrownCount", "activationCount", "isNew"}) {}

SelectableStatsMap::SelectableStatsMap(std::string id, StoredNames storedNames)
    : collectionId(std::move(id))
    , names(std::move(storedNames)) {
    // Runs in the body because it needs both the names and the finished map.
    Load();
}

void SelectableStatsMap::Inject(Container& c) {
    c.WithId(sets, collectionId);
}

SelectableStatsMap::StatsData SelectableStatsMap::Of(int itemId) const {
    // A lookup with find, so asking about an unknown item doesn't create an entry that AddUseFor
    // would take for an activated one.
    const auto found = stats.find(itemId);
    return found == stats.end() ? StatsData() : found->second;
}

void SelectableStatsMap::AddActivationFor(int itemId) {
    StatsData& item = stats[itemId];
    item.lastActivationTicks = TimeGetter::UtcNow().Ticks();
    ++item.activations;
    item.isNew = false;
    Save();
}

void SelectableStatsMap::AddUseFor(int itemId) {
    if (!stats.contains(itemId)) {
        LogUtil::LogError(
            "AddThrowFor. Item should always be activated before it is used. Maybe you removed local data?");
        // Gives the item a last activation time all the same; its activation count stays 0.
        stats[itemId].lastActivationTicks = TimeGetter::UtcNow().Ticks();
    }
    ++stats[itemId].uses;
    Save();
}

void SelectableStatsMap::AddActivationAndUseFor(int itemId) {
    // Counted first and not saved here, as AddActivationFor writes both changes at once.
    ++stats[itemId].uses;
    AddActivationFor(itemId);
}

void SelectableStatsMap::MarkAsNew(int itemId) {
    stats[itemId].isNew = true;
    Save();
}

void SelectableStatsMap::MarkAsNotNew(int itemId) {
    stats[itemId].isNew = false;
    Save();
}

std::optional<DateTime> SelectableStatsMap::GetLastActivationTimeFor(int itemId) const {
    // Stored ticks may exceed what a DateTime can hold, so they are capped. The -1 of an item
    // never activated gives no time.
    const std::int64_t ticks = std::min(Of(itemId).lastActivationTicks, DateTime::Max().Ticks());
    return ticks > 0 ? std::optional(DateTime(ticks, DateKind::Utc)) : std::nullopt;
}

void SelectableStatsMap::RemoveLocalData() {
    stats.clear();
    // The key is removed instead of saving an empty map, so the next Load finds nothing.
    KivoPlayerPrefs::DeleteKey(names.key);
    KivoPlayerPrefs::Save();
}

void SelectableStatsMap::Load() {
    const std::string text = KivoPlayerPrefs::GetString(names.key);
    // Nothing stored yet is a normal start; parsing an empty text would throw.
    if (text.empty())
        return;
    try {
        auto stored = nlohmann::ordered_json::parse(text);
        // Members missing from an item get the same defaults as a fresh entry. An id that isn't a
        // number throws and ends the reading.
        for (const auto& [id, item] : stored[names.map].items())
            stats[std::stoi(id)] = {item.value(names.lastActivation, std::int64_t(-1)), item.value(names.uses, 0),
                                    item.value(names.activations, 0), item.value(names.isNew, false)};
    } catch (const std::exception& problem) {
        LogUtil::LogExceptionAsError(problem, "The statistics of a collection can't be read");
        // Drops what was read before the error, so the figures are never half loaded. The stored
        // text stays until the next save.
        stats.clear();
    }
}

void SelectableStatsMap::Save() {
    nlohmann::ordered_json stored;
    for (const auto& [id, item] : stats)
        stored[names.map][std::to_string(id)] = {{names.lastActivation, item.lastActivationTicks},
                                                 {names.uses, item.uses},
                                                 {names.activations, item.activations},
                                                 {names.isNew, item.isNew}};
    KivoPlayerPrefs::SetString(names.key, stored.dump());
    KivoPlayerPrefs::Save();
    // Comes last, when the new figures are already in place for whoever asks for the set again.
    sets->ResetMostRecentUsed();
}

}
