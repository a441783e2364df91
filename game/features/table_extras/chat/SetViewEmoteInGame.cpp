/*
 * Fills two rows of emote tiles for one set of a collection and answers clicks on them. Set binds
 * the view to its collection and subscribes to changes, so it has to come before Show and Hide.
 * Showing, enabling and the change events lead to Refresh, which picks, limits and orders the
 * items of both rows and puts them into reused tiles. While the object is inactive, a refresh is
 * only noted in a flag and made up for later. A click on an unlocked emote raises an event; other
 * clicks end in a notice or a logged error.
 */
#include "engine/ui/Layout.h"
#include "game/features/collections/sets/ISetView.h"
#include "game/features/collections/sets/SeasonNotice.h"
#include "game/features/collections/sets/SetRewards.h"
#include "game/features/collections/tiles/CollectableMenuItem.h"
#include "game/localization/LocKey.h"
#include "game/player/inventory/BattlePassRepresentation.h"
#include "game/player/inventory/items/CollectableManager.h"
#include "game/player/inventory/items/CollectionSets.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/motion/FadeInOut.h"

namespace kivo {

// One set in the choice of emotes: a row of those that move, and below it the still ones.
class SetViewEmoteInGame : public KivoBehaviour, public ISetView {
public:
    void Describe(Fields& f) override {
        f("_animatedEmoteContainer", animatedRow).Required()("_notAnimatedEmoteContainer", stillRow).Required();
        f("_spawnableItem", tileTemplate).Required()("_fade", fade).Required();
    }
    void Inject(Container& c) override {
        container = &c;
        c(battlePass);
    }
    // Catches up on a change that arrived while the object was inactive, when Refresh only left
    // the flag set.
    void OnEnable() override {
        if (dirty)
            Refresh();
    }

    void Set(const std::string& collection, int set) override {
        collectionId = collection;
        setId = set;
        // Both services are looked up by collection id, so they cannot come from Inject, which
        // runs before the collection is known. Until this line they are null, which is what Show
        // and Hide test for.
        container->WithId(owned, collectionId).WithId(sets, collectionId);
        owned->OnOwnedCollectableInfoChange.Subscribe(this, &SetViewEmoteInGame::Refresh);
        sets->OnMostRecentMostUsedReset.Subscribe(this, &SetViewEmoteInGame::Refresh);
        // The view starts out faded; its content appears only with Show.
        fade->FadeOut(0.25f);
    }
    void Show() override {
        if (!owned)
            throw std::logic_error("Show called before Set");
        // Marking the content stale before the fade covers both ways it can be redrawn. If fading
        // in activates the object, OnEnable refreshes and clears the flag; if it was active
        // already, the check below does it. Either way the rows are filled once.
        dirty = true;
        fade->FadeIn(0.25f);
        if (dirty)
            Refresh();
        container->Get<ISetsNewMark>()->MarkAsKnown(collectionId, setId);
    }
    void Hide() override {
        if (!owned)
            throw std::logic_error("Hide called before Set");
        fade->FadeOut(0.25f);
    }
    void Ping() override {}

private:
    using Tiles = std::vector<Ref<EmoteCollectableMenuItem>>;

    // Compares the ranks from left to right, with false before true: the default item leads,
    // legendary ones go last, higher tier values come before lower ones, and items that gift boxes
    // can drop precede those they cannot. Of two other items with tier values 2 and 1, the first
    // wins because -2 is less than -1.
    static bool ComesBefore(const CollectablePtr& first, const CollectablePtr& second) {
        const auto rank = [](const Collectable& item) {
            return std::tuple(item.Id != CollectableManager::DEFAULT_COLLECTABLE_ID,
                              item.Tier == SelectableItemTier::Legendary, -static_cast<int>(item.Tier),
                              !item.CanDropFromGiftbox);
        };
        if (rank(*first) != rank(*second))
            return rank(*first) < rank(*second);
        // Equal ranks fall back to the name and then to the id, so that two different items never
        // tie and the order stays the same from one refresh to the next.
        const int order = first->CompareName(*second);
        return order != 0 ? order < 0 : first->Id < second->Id;
    }

    bool IsOfPlayedSeason(const Collectable& item) const {
        return item.IsFromOldOrCurrentSeasonPass(battlePass->HighestPlayedSeasonPassNumber);
    }

    // Picks the items of one row: the still row takes the common tier, the animated row takes the
    // other tiers. Sets that are not real keep the order in which their items came.
    std::vector<CollectablePtr> ItemsOfRow(bool animated) const {
        const SetInfo set = sets->GetSet(setId);
        const bool isFirstSet = setId == Collectable::DefaultSetId;
        const std::size_t most = !animated ? 10 : isFirstSet ? 6 : 5;
        std::vector<CollectablePtr> items;
        for (const CollectablePtr& item : set.Items) {
            // An emote counts as obtainable if gift boxes are shown to drop it, if it is owned
            // already, or if its season was played.
            const bool canBeHad =
                item->DisplayAsIfCanDropFromGiftbox() || owned->IsUnlocked(item->Id) || IsOfPlayedSeason(*item);
            // Only the default set leaves items out. Other sets also list emotes that this client
            // does not know or that cannot be had, and OnTileClick has to deal with those.
            const bool isListed = !isFirstSet || (item->IsKnownToClient() && canBeHad);
            // The limit applies before the sorting below, so the set's own order decides which
            // items are dropped from an overfull row.
            if (isListed && animated == (item->Tier != SelectableItemTier::Common) && items.size() < most)
                items.push_back(item);
        }
        if (!set.IsRealSet)
            return items;
        std::ranges::sort(items, ComesBefore);
        const auto legendary = std::ranges::find(items, SelectableItemTier::Legendary, &Collectable::Tier);
        if (legendary != items.end()) {
            // The pointer is copied first because erase invalidates the iterator. The first
            // legendary item then goes to the middle: of five items four remain, and 4 / 2 puts it
            // at index 2, with two on each side. With six it lands at index 2 as well, the third
            // place.
            const CollectablePtr finest = *legendary;
            items.erase(legendary);
            items.insert(items.begin() + std::ssize(items) / 2, finest);
        }
        return items;
    }

    void Refresh() {
        // An inactive view does no work but remembers that it owes a refresh, which also makes
        // this safe to call straight from the change events.
        dirty = !Owner().IsActive();
        if (dirty)
            return;
        LogUtil::Log("doing refresh for {0}-{1}", collectionId, setId);
        const std::vector<CollectablePtr> animated = ItemsOfRow(true), still = ItemsOfRow(false);
        // Six tiles, which only the default set can reach, are set closer together than five or
        // fewer.
        animatedRow->spacing = Vec2(animated.size() <= 5 ? 50 : 10, 0);
        Fill(animatedTiles, *animatedRow, animated);
        Fill(stillTiles, *stillRow, still);
        for (const auto& [isAnimated, items] : {std::pair(true, &animated), std::pair(false, &still)})
            LogUtil::Log("setId: {0}, animated: {1}, itemsInPrefab.Count: {2}, setItemsSorted.Count: {3}", setId,
                         isAnimated, items->size(), items->size());
    }

    void Fill(Tiles& tiles, GridLayout& row, const std::vector<CollectablePtr>& items) {
        // Tiles are only ever added. When a row needs fewer than before, the surplus is
        // deactivated below and kept for later, so each tile is subscribed to once, on creation.
        while (tiles.size() < items.size()) {
            tiles.push_back(
                container->Instantiate(tileTemplate, &row.GetTransform())->GetComponent<EmoteCollectableMenuItem>());
            tiles.back()->Clicked.Subscribe(this, &SetViewEmoteInGame::OnTileClick);
        }
        for (std::size_t i = 0; i < tiles.size(); i++) {
            tiles[i]->SetActive(i < items.size());
            if (i < items.size())
                Fill(*tiles[i], items[i]);
        }
    }

    void Fill(EmoteCollectableMenuItem& tile, const CollectablePtr& item) const {
        tile.Owner().SetName(Format("Emote_{0}", item->Id));
        // Both branches are needed because a reused tile may still carry the background of the
        // item it showed before.
        if (item->Tier == SelectableItemTier::Legendary)
            tile.TryShowLegendaryBackgroundEmoteSelection();
        else
            tile.TryHideLegendaryBackgroundEmoteSelection();
        tile.Set(item, owned->GetCardsToUnlock(item->Id));
        tile.HideUnlockedFragments();
    }

    // Reads the item from the tile at the time of the click, since a refresh may have given the
    // tile another one. The order of the checks matters: an emote unknown to this client asks for
    // an update even if it is owned, and the season notice is left for items that gift boxes do
    // not offer.
    void OnTileClick(const Ref<CollectableMenuItem>& tile) {
        const CollectablePtr item = tile->CurrentSelectable();
        if (!item->IsKnownToClient())
            Banners::DisplayNotification(Translator::T(LocKey::UNKNOWN_ITEM_UPDATE_GAME_PLZ));
        else if (owned->IsUnlocked(item->Id))
            OnUnlockedItemClicked.Raise(item->Id);
        else if (item->DisplayAsIfCanDropFromGiftbox())
            Banners::DisplayNotification(Translator::T(LocKey::OPEN_MORE_GIFTBOX_TO_UNLOCK_THIS_ITEM),
                                         {.autoHideAll = true});
        else if (IsOfPlayedSeason(*item))
            TellOfSeason(item->BoundSeasonPassNumber == battlePass->HighestPlayedSeasonPassNumber,
                         Translator::T(LocKey::COLLECTION_DIALOG_SEASONAL_ITEM_CLICKED_NOTIFICATION,
                                       item->BoundSeasonPassNumber));
        else
            LogUtil::LogError("Dont know how to handle item {0} {1}. Nothing will happen after click.", item->Id,
                              collectionId);
    }

    Container* container = nullptr;
    BattlePassRepresentation* battlePass = nullptr;
    ICollectableManager* owned = nullptr;
    ICollectionSets* sets = nullptr;
    Ref<GridLayout> animatedRow, stillRow;
    Ref<SceneObject> tileTemplate;
    Ref<FadeInOut> fade;

    std::string collectionId;
    int setId = -1;
    Tiles animatedTiles, stillTiles;
    // True while the tiles may lag behind the data; Refresh settles it.
    bool dirty = false;
};

KIVO_COMPONENT(SetViewEmoteInGame)

}
