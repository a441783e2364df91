#pragma once
#include "game/net/EventBroadcastSubscriber.h"
#include "game/ui/lists/ScrollHelpers.h"

namespace kivo {

// Shows a news channel of the server while it is in sight: what happened lately at once, and each new item with a
// slide. Its part, <LiveFeed>, takes the row's template as its child.
//
//   feed->Follow<BroadcastQuestClaimedEvt, RecentClaimUserItem>("questsClaimed", 6,
//       [](const BroadcastQuestClaimedEvt& claim, RecentClaimUserItem& row) { row.Show(claim.UserRep,
//       claim.RewardCoins); });
class LiveFeedView : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    void OnEnable() override { Subscribe(); }
    void OnDisable() override { subscription.Unsubscribe(); }

    // `wanted` may leave items out; it is told whether the item has just happened.
    template <class Item, class Row>
    void Follow(const std::string& channel, int recentCount, std::function<void(const Item&, Row&)> fill,
                std::function<bool(const Item&, bool live)> wanted = {}) {
        const auto add = [this, fill, wanted](const Item& item, bool live) {
            if (!wanted || wanted(item, live))
                AddRow([&](SceneObject& row) { fill(item, *row.GetComponentInChildren<Row>(true)); }, live);
        };
        const auto addRecent = [this, add](const std::vector<Shared<Item>>& recent) {
            rows->RemoveAll();
            for (const Shared<Item>& item : recent)
                add(*item, false);
        };
        watch = [this, channel, recentCount, add, addRecent] {
            return subscriber->Subscribe<Item>(
                channel, recentCount, addRecent, [add](const Item& item) { add(item, true); },
                CancellationTarget::Create(this));
        };
        Subscribe();
    }

private:
    void Subscribe();
    void AddRow(const std::function<void(SceneObject&)>& fill, bool live);

    Container* container = nullptr;
    EventBroadcastSubscriber* subscriber = nullptr;
    Ref<AutoScrollableContent> rows;
    Ref<Transform> templates; // its first child is the row
    std::function<BroadcastSubscription()> watch;
    BroadcastSubscription subscription;
};

}
