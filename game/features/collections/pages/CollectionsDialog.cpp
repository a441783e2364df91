/*
 * Builds a tab for each collection whose config allows it, with the trophies last, and slides
 * between the pages behind them. Start fills the tab list, and a tab's place in that list is the
 * number its click handler passes to ShowCollection. ShowCollection marks the tab, hides the page
 * before and shows the new one, asking PageOf for both. PageOf makes or adopts a page on first
 * request and keeps it by collection id, so a later visit gets the same page.
 */
#include "game/features/collections/pages/CollectionsDialog.h"

#include "game/foundation/behaviours/Run.h"
#include "game/foundation/device/FrameRateControl.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(TopCollectionSelectBtn)
KIVO_COMPONENT(CollectionsDialog)
KIVO_COMPONENT(CollectionsPromoDialog)

void TopCollectionSelectBtn::Describe(Fields& f) {
    f("NotSelectableState", NotSelectableState).Required()("BtnIcon", BtnIcon).Required()("Name", Name).Required();
    f("TabButton", TabButton).Required();
}

void CollectionsDialog::Describe(Fields& f) {
    f("_collectionsDialogSidePanel", _collectionsDialogSidePanel)
        .Required()("UI_ShowChances", &CollectionsDialog::UI_ShowChances);
    f("_collectionViewTemplate", _collectionViewTemplate)
        .Required()("_trophyCollectionView", _trophyCollectionView)
        .Required();
    f("_topCollectionSelectBtn", _topCollectionSelectBtn)
        .Required()("_trophyCollectionBtn", _trophyCollectionBtn)
        .Required();
}

void CollectionsDialog::Inject(Container& c) {
    container = &c;
    c(frameRateControl);
}

void CollectionsDialog::Start() {
    std::vector<ICollectableManager*> collections =
        container->Get<AllCollectionResolver>()->ResolveAll<ICollectableManager>();
    // Highest importance comes first; collections of equal importance keep the order in which the
    // resolver gave them.
    std::ranges::stable_sort(collections, std::greater(),
                             [](auto* c) { return c->Config()->OrderImportanceInMenuCollectionsDialog; });
    for (const ICollectableManager* collection : collections) {
        const CollectableConfigData& config = *collection->Config();
        if (!config.SupportsDisplayingInMenuCollectionsDialog)
            continue;
        const auto tab =
            container->Instantiate(&_topCollectionSelectBtn->Owner(), _topCollectionSelectBtn->GetTransform().Parent())
                ->GetComponent<TopCollectionSelectBtn>();
        tab->CollectionId = collection->CollectionId();
        tab->BtnIcon->SetSprite(config.BtnIconInMenuCollectionsDialog());
        tab->SetActive(true);
        tab->Name->SetText(config.Translated_CollectionName());
        AddTab(tab);
    }
    _trophyCollectionBtn->CollectionId = "Trophy";
    AddTab(_trophyCollectionBtn);
    // Number 0 is the most important displayed collection, or the trophies if no other is
    // displayed.
    ShowCollection(0, true);
}

void CollectionsDialog::AddTab(const Ref<TopCollectionSelectBtn>& tab) {
    tab->Owner().SetName("Tab_" + tab->CollectionId);
    tab->GetTransform().SetAsLastSibling();
    // The number is taken before push_back, so it equals the index this tab is about to get.
    tab->TabButton->OnClick(
        this, [this, number = static_cast<int>(CollectionSelectBtns.size())] { ShowCollection(number, false); });
    CollectionSelectBtns.push_back(tab);
}

ICollectionView::Direction CollectionsDialog::GetDirection(std::optional<int> before, int after) {
    return before && after < *before ? ICollectionView::Direction::ToLeft : ICollectionView::Direction::ToRight;
}

Ref<ICollectionView> CollectionsDialog::PageOf(const TopCollectionSelectBtn& tab) {
    Ref<ICollectionView>& page = CollectionViews[tab.CollectionId];
    if (page)
        return page;
    // The trophy tab is told by its address, not its id. Its page already exists, whereas the
    // others are copied from the template.
    if (_trophyCollectionBtn == &tab)
        page = _trophyCollectionView;
    else
        page =
            container->Instantiate(&_collectionViewTemplate->Owner(), _collectionViewTemplate->GetTransform().Parent())
                ->GetComponent<CollectionView>();
    page->Set(tab.CollectionId, _collectionsDialogSidePanel);
    return page;
}

void CollectionsDialog::ShowCollection(int number, bool instant) {
    // Stops a Show still waiting from an earlier switch, so that its page doesn't come in after
    // its tab was left.
    _switchRoutine.Stop();
    const Ref<TopCollectionSelectBtn> current = CollectionSelectBtns.at(number);
    for (const auto& tab : CollectionSelectBtns)
        tab->NotSelectableState->SetActive(tab == current);
    frameRateControl->BurstToHighFPS(2);
    const std::optional<int> before = std::exchange(_lastShownCollectionNumber, number);
    // The swapped arguments send the old page out on the opposite side: from tab 1 to 3 it leaves
    // ToLeft while page 3 comes in ToRight. On the first call there is no page to hide.
    if (before)
        PageOf(*CollectionSelectBtns[*before])->Hide(GetDirection(number, *before), instant ? 0 : 0.4f);
    // The page is fetched or made right here, as the capture is evaluated at once; just its Show
    // waits.
    _switchRoutine = RunAfter(
        0, [page = PageOf(*current), direction = GetDirection(before, number)] { page->Show(direction, 0.5f); });
    Run::After(1.5f, [] { Sprite::ForgetUnused(); });
}

void CollectionsDialog::UI_ShowChances() {
    container->Get<DialogManager>()->CreateDialog("UI/DiceDialogs/GiftboxChancesDialog");
}

bool CollectionsPromoDialog::WasSeenBefore() {
    return KivoPlayerPrefs::GetBool(PrefsKey);
}

void CollectionsPromoDialog::Start() {
    // Set as the dialog starts, so it counts as seen however it is closed.
    KivoPlayerPrefs::SetBool(PrefsKey, true);
    KivoPlayerPrefs::Save();
}

class OpenCollectionsPromoDialogBtn : public KivoBehaviour {
public:
    void Inject(Container& c) override { c(dialogManager); }
    void Awake() override {
        GetComponent<Button>()->OnClick(this,
                                        [this] { dialogManager->CreateDialog(CollectionsPromoDialog::resource); });
    }

private:
    Ref<DialogManager> dialogManager;
};
KIVO_COMPONENT(OpenCollectionsPromoDialogBtn)

}
