/*
 * Fills the showcase of a profile with a tab and a page for each collection that may be shown, and
 * a last one for trophies. Set filters and sorts the collections, gathers the owned items, and has
 * AddPage clone the templates. Routines then create the tiles over several frames, so a large
 * collection doesn't stall a single one. The caller learns through a callback when the trophies
 * are done; the item pages report nothing.
 */
#include "game/features/profile/ProfileShowcase.h"
#include "engine/core/Input.h"
#include "engine/core/Random.h"
#include "engine/phone/Device.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "game/features/collections/previews/TrophyViews.h"
#include "game/features/collections/tiles/CollectableMenuItem.h"
#include "game/localization/LocText.h"
#include "game/player/inventory/items/CollectableConfig.h"
#include "game/player/inventory/items/CollectableList.h"
#include "game/player/inventory/items/CollectableManager.h"
#include "protocol/records/UserService.h"

namespace kivo {

KIVO_COMPONENT(ShowcasePage)
KIVO_COMPONENT(ProfileShowcase)

constexpr int showpiecesPerFrame = 5, framesForTrophies = 15;
constexpr Vec2 tileWithoutName{154, 137};

void ShowcasePage::Describe(Fields& f) {
    f("grid", grid)("emptyNotice", emptyNotice)("emptyPicture", emptyPicture);
}

void ProfileShowcase::Describe(Fields& f) {
    f("tabTemplate", tabTemplate)("pageTemplate", pageTemplate)("trophyTemplate", trophyTemplate);
    f("cellTemplate", cellTemplate);
}

void ProfileShowcase::Set(const Profile& profile, Callback<> onTrophiesShown) {
    std::vector<ICollectableManager*> collections =
        container->Get<AllCollectionResolver>()->ResolveAll<ICollectableManager>();
    // Without collection data in the profile every collection is dropped here, which leaves just
    // the trophies. OwnedItems relies on this, as it reads that data without checking it.
    std::erase_if(collections, [&](const ICollectableManager* collection) {
        return !profile.UserCollectionsAuthInfo || !collection->Config()->SupportsDisplayingInUserProfileDialog;
    });
    // Higher importance comes first. The stable sort keeps equals in the order the resolver gave
    // them.
    std::ranges::stable_sort(collections, std::greater(), [](const ICollectableManager* collection) {
        return collection->Config()->OrderImportanceInMenuCollectionsDialog;
    });
    for (const ICollectableManager* collection : collections) {
        const CollectableConfigData& config = *collection->Config();
        std::vector<CollectablePtr> items = OwnedItems(profile, collection->CollectionId());
        const Ref<ShowcasePage> page =
            AddPage(collection->CollectionId(), config.Translated_CollectionName(), items.empty());
        page->emptyPicture->SetSprite(config.NoItemsSpriteInUserProfileDialog());
        // The emptiness of the list had to be read before this line, since the items are moved
        // into the routine.
        StartRoutine(CreateItems(page, std::move(items), config.TemplateForCollectionsMenu_Item.Load()));
    }
    Trophies trophies = OrderedTrophies(profile);
    const Ref<ShowcasePage> page = AddPage("Trophies", LocText::PROFILE_TROPHIES(), trophies.empty());
    StartRoutine(CreateTrophies(page, std::move(trophies), std::move(onTrophiesShown)));
    // The trophies tab is added in every case, so there is always a first one. It is the most
    // important collection, or the trophies if no collection is left.
    tabs.front()->SetOn(true);
}

ProfileShowcase::Trophies ProfileShowcase::OrderedTrophies(const Profile& profile) const {
    Trophies trophies;
    // In a debug build, holding left shift fills the page with every known trophy and random
    // counts, for a look at a full page.
    if (Device::Current().isDebugBuild && Input::IsKeyDown(Key::LeftShift))
        for (const std::string& id : TrophyRenderManager::GetAllTrophies())
            trophies.emplace_back(id, Random::Shared().Range(1, 5));
    else
        for (const auto& [id, count] : profile.EarnedTrophies)
            trophies.emplace_back(id, count);
    // Trophies won most often come first; equal counts keep their order.
    std::ranges::stable_sort(trophies, std::greater(), &Trophies::value_type::second);
    return trophies;
}

std::vector<CollectablePtr> ProfileShowcase::OwnedItems(const Profile& profile, const std::string& collectionId) const {
    const auto& states = profile.UserCollectionsAuthInfo->Collections;
    const auto state = std::ranges::find_if(states, [&](const auto& one) { return one->CollectionId == collectionId; });
    // The player may have no entry for this collection, or an entry without a state. Both count as
    // owning nothing, and the page shows its empty notice.
    if (state == states.end() || !(*state)->UserState)
        return {};
    const auto* list = container->Get<ICollectableList>(collectionId);
    std::vector<CollectablePtr> items;
    for (const auto& [id, pieces] : (*state)->UserState->OwnedPiecesByItemId)
        if (pieces >= CollectableManager::CARDS_TO_UNLOCK && list->ContainsItem(id))
            items.push_back(list->GetItemById(id));
    std::ranges::stable_sort(items, std::greater(), &Collectable::Tier);
    return items;
}

// Clones are placed beside their templates, under the same parent. The page isn't switched on
// here; that is left to its tab.
Ref<ShowcasePage> ProfileShowcase::AddPage(const std::string& name, const std::string& caption, bool isEmpty) {
    const Ref<SceneObject> page = container->Instantiate(pageTemplate, pageTemplate->GetTransform().Parent());
    const Ref<SceneObject> tab = container->Instantiate(tabTemplate, tabTemplate->GetTransform().Parent());
    tab->SetName("tab_" + name);
    tab->SetActive(true);
    tab->GetComponentInChildren<Text>(true)->SetText(Translator::LocalizedToUpper(caption));
    tabs.push_back(tab->GetComponent<Toggle>());
    // The page is captured by value, as the local reference is gone when the toggle changes.
    tabs.back()->OnChanged(this, [page](bool on) { page->SetActive(on); });
    page->GetComponent<ShowcasePage>()->emptyNotice->SetActive(isEmpty);
    return page->GetComponent<ShowcasePage>();
}

// The arguments are taken by value because the routine goes on after Set has returned and its
// locals are gone.
Routine ProfileShowcase::CreateTrophies(Ref<ShowcasePage> page, Trophies trophies, Callback<> onDone) {
    // At least 5 are made per frame, and more for long lists so that they need no more than 15
    // frames. For 30 trophies, 30 / 15 + 1 = 3 is raised to 5; for 150 it is 11, which takes 14
    // frames.
    const int perFrame = std::max<int>(showpiecesPerFrame, trophies.size() / framesForTrophies + 1);
    for (int made = 0; const auto& [id, count] : trophies) {
        const Ref<SceneObject> trophy = container->Instantiate(trophyTemplate, page->grid.Get());
        trophy->SetName("trophy_" + id);
        trophy->SetActive(true);
        trophy->GetComponentInChildren<TrophyPreviewButton>(true)->SetTrophy(id, count);
        if (++made % perFrame == 0)
            co_await NextFrame();
    }
    // The callback comes one frame after the last trophy, and also when there are none.
    co_await NextFrame();
    onDone();
}

Routine ProfileShowcase::CreateItems(Ref<ShowcasePage> page, std::vector<CollectablePtr> items, Ref<SceneObject> tile) {
    page->grid->GetComponent<GridLayout>()->cell = tileWithoutName; // nobody could read that in this size
    for (int made = 0; const CollectablePtr& item : items) {
        // The pause comes before each group of five, the first included. Seven items wait before
        // the first and the sixth.
        if (made++ % showpiecesPerFrame == 0)
            co_await NextFrame();
        const Ref<SceneObject> cell = container->Instantiate(cellTemplate, page->grid.Get());
        cell->SetActive(true);
        // The tile is put into the cell's first child, so the cell template must have one.
        const Ref<SceneObject> shown = container->Instantiate(tile, &cell->GetTransform().Child(0));
        shown->GetComponent<CollectableMenuItem>()->Set(item, 0);
        // The name is hidden if the tile has one at this path; tiles built otherwise are left as
        // they are.
        if (Transform* name = shown->GetTransform().FindChild("body/Card/name"))
            name->Owner().SetActive(false);
    }
}

}
