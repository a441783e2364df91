#pragma once
#include "engine/core/Container.h"
#include "engine/core/DateTime.h"

#include <map>

namespace kivo {

class ICollectionSets;

// How the items of one collection were used on this device, and which are still new.
class ICollectableUsageTracker {
public:
    virtual ~ICollectableUsageTracker() = default;
    virtual void AddActivationFor(int itemId) = 0;
    virtual void AddUseFor(int itemId) = 0;              // after an activation
    virtual void AddActivationAndUseFor(int itemId) = 0; // for what is used as it is chosen
    virtual void MarkAsNew(int itemId) = 0;
    virtual void MarkAsNotNew(int itemId) = 0;
    virtual std::optional<DateTime> GetLastActivationTimeFor(int itemId) const = 0;
    virtual int GetUseCountFor(int itemId) const = 0;
    virtual int GetActivationCountFor(int itemId) const = 0;
    virtual bool IsNew(int itemId) const = 0;
    virtual void RemoveLocalData() = 0;
};

class SelectableStatsMap : public ICollectableUsageTracker {
public:
    using Implements = Interfaces<ICollectableUsageTracker>;
    explicit SelectableStatsMap(const std::string& collectionId);
    void Inject(Container& c);

    void AddActivationFor(int itemId) override;
    void AddUseFor(int itemId) override;
    void AddActivationAndUseFor(int itemId) override;
    void MarkAsNew(int itemId) override;
    void MarkAsNotNew(int itemId) override;
    std::optional<DateTime> GetLastActivationTimeFor(int itemId) const override;
    int GetUseCountFor(int itemId) const override { return Of(itemId).uses; }
    int GetActivationCountFor(int itemId) const override { return Of(itemId).activations; }
    bool IsNew(int itemId) const override { return Of(itemId).isNew; }
    void RemoveLocalData() override;

protected:
    // The preference, and the members of the JSON text in it.
    struct StoredNames {
        std::string key;
        const char *map, *lastActivation, *uses, *activations, *isNew;
    };
    SelectableStatsMap(std::string collectionId, StoredNames names);

private:
    struct StatsData {
        std::int64_t lastActivationTicks = -1;
        int uses = 0, activations = 0;
        bool isNew = false;
    };
    StatsData Of(int itemId) const;
    void Load();
    void Save();

    std::string collectionId;
    StoredNames names;
    ICollectionSets* sets = nullptr;
    std::map<int, StatsData> stats;
};

// The dice were there first and have stored names of their own.
class DiceStatsMap : public SelectableStatsMap {
public:
    DiceStatsMap();
};

}
