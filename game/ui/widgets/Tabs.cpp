/*
 * Switches between pages by means of buttons. In a TabBar, a click on a TabUiItem looks up its own
 * index and calls SelectTab, which shows one page, hides the others and lets ShowButton of the
 * derived class mark the buttons. Tabs can be added or taken out while it runs, and selectedIndex
 * is kept in step with the list. TabsUiTwoTabs does the same for a fixed pair, without the list.
 * StainedGlassEffectForImages is the shade that darkens unselected buttons.
 */
#include "game/ui/widgets/Tabs.h"
#include "game/foundation/audio/InterfaceSounds.h"

namespace kivo {

KIVO_COMPONENT(StainedGlassEffectForImages)
KIVO_COMPONENT(TabUiItem)
KIVO_COMPONENT(TabUiItem2)
KIVO_COMPONENT(TabsUi)
KIVO_COMPONENT(TabsUiEnablesSceneObjects)
KIVO_COMPONENT(TabsUiTwoTabs)

void StainedGlassEffectForImages::SetColor(Color color) {
    const Ref<Image> source = GetComponent<Image>();
    if (!stainedGlassImg) {
        const auto overlay =
            SceneObject::CreateRect("stainedGlassEffectFromCode on (" + Owner().Name() + ")", &GetTransform());
        // A layout group on the image's object would otherwise give the overlay a place of its
        // own.
        overlay->AddComponent<LayoutElement>()->SetIgnoreLayout(true);
        overlay->GetRect().FillParent();
        overlay->SetLayer(Owner().Layer());
        stainedGlassImg = overlay->AddComponent<Image>();
        // Presses have to reach the button under the shade.
        stainedGlassImg->raycastTarget = false;
    }
    // Copied at every call, since the source may have changed its sprite since the last one.
    stainedGlassImg->type = source->type;
    stainedGlassImg->pixelsPerUnitMultiplier = source->pixelsPerUnitMultiplier;
    stainedGlassImg->SetSprite(source->GetSprite());
    stainedGlassImg->SetColor(color);
    stainedGlassImg->SetActive(true);
}

void StainedGlassEffectForImages::Disable() {
    if (stainedGlassImg)
        stainedGlassImg->SetActive(false);
}

// --- tabs

void TabUiItem::Listen(TabBar& bar) {
    // Listening again must not make one click count twice.
    Button->click.Unsubscribe(this, &TabUiItem::Clicked);
    Button->click.Subscribe(this, &TabUiItem::Clicked);
    tabBar = &bar;
}

void TabUiItem::Clicked() {
    const auto& all = tabBar->tabs;
    // The index is looked up at each click because DisableTab moves the later tabs down. An item
    // that is no longer in the list gives the index past the end, which SelectTab refuses.
    tabBar->SelectTab(static_cast<int>(std::find(all.begin(), all.end(), this) - all.begin()));
}

void TabUiItem2::Describe(Fields& f) {
    TabUiItem::Describe(f);
    f("selectedBtnIndicators", selectedBtnIndicators)("unselectedBtnIndicators", unselectedBtnIndicators);
}

void TabBar::Describe(Fields& f) {
    f("tabs", tabs)("setSelectedTabAsLastChild", setSelectedTabAsLastChild);
    f("darkenUnselectedTabs", darkenUnselectedTabs);
    f("automaticallySetFirstTabSelected", automaticallySetFirstTabSelected);
}

void TabBar::Start() {
    if (automaticallySetFirstTabSelected)
        SelectTab(0);
    for (const Ref<TabUiItem>& tab : tabs)
        tab->Listen(*this);
}

void TabBar::SelectTab(int index) {
    // A wrong index leaves the present selection as it is.
    if (index < 0 || index >= TabsCount())
        return Log::Error("Invalid index: " + std::to_string(index));
    selectedIndex = index;
    for (int i = 0; i < TabsCount(); ++i) {
        TabUiItem& tab = *tabs[static_cast<std::size_t>(i)];
        const bool selected = i == index;
        tab.Page->SetActive(selected);
        // Comes before the shade below, which copies the sprite that this may set.
        ShowButton(tab, selected);
        // As the last sibling the button is drawn over its neighbours.
        if (selected && setSelectedTabAsLastChild)
            tab.Button->GetTransform().SetAsLastSibling();
        if (!darkenUnselectedTabs)
            continue;
        const auto glass = tab.Button->Owner().GetOrAddComponent<StainedGlassEffectForImages>();
        if (selected)
            glass->Disable();
        else
            glass->SetColor({0, 0, 0, 0.4f});
    }
}

void TabBar::DisableTab(int index) {
    if (index < 0 || index >= TabsCount())
        return Log::Error("Invalid index: " + std::to_string(index));
    // Taking out the selected tab would leave selectedIndex pointing at another one.
    if (index == selectedIndex)
        return Log::Error("Cant disable selected tab: " + std::to_string(index) + ". Select some other tab first.");
    tabs[static_cast<std::size_t>(index)]->Button->SetActive(false);
    tabs.erase(tabs.begin() + index);
    // The comparison counts as 1 or 0: with tab 2 selected, taking out tab 0 makes it 1, while
    // taking out tab 3 leaves it at 2.
    selectedIndex -= index < selectedIndex; // the same tab stays selected
}

void TabBar::AddDynamically(const Ref<Button>& btn, const Ref<Transform>& root) {
    const Ref<TabUiItem> tab = AddItem();
    tab->Button = btn;
    tab->Page = &root->Owner();
    tabs.push_back(tab);
    btn->RemoveListeners(); // it does nothing else from now on
    // The click sound may have gone with the other listeners, so it is asked to see to itself
    // again.
    if (const auto sound = btn->GetComponent<PlayButtonSoundOnClick>())
        sound->EnsureSoundAdded();
    tab->Listen(*this);
    // Selecting the current tab again hides the new page and marks its button as unselected. The
    // index is read when this runs, so a choice made in the meantime stands.
    RunNextFrame(Callback<>(this, [this] { SelectTab(selectedIndex); }));
}

void TabsUi::Describe(Fields& f) {
    TabBar::Describe(f);
    f("selectedButtonSprite", selectedButtonSprite)("notSelectedButtonSprite", notSelectedButtonSprite);
}

void TabsUi::ShowButton(TabUiItem& tab, bool selected) {
    tab.Button->GetComponent<Image>()->SetSprite(selected ? selectedButtonSprite : notSelectedButtonSprite);
}

void TabsUiEnablesSceneObjects::ShowButton(TabUiItem& tab, bool selected) {
    // The cast throws for any other kind of item, so this bar needs a TabUiItem2 in every place.
    const auto& marked = dynamic_cast<TabUiItem2&>(tab);
    for (const Ref<SceneObject>& indicator : marked.selectedBtnIndicators)
        indicator->SetActive(selected);
    for (const Ref<SceneObject>& indicator : marked.unselectedBtnIndicators)
        indicator->SetActive(!selected);
}

// --- a pair

void TabsUiTwoTabs::Describe(Fields& f) {
    f("leftPage", leftPage)("rightPage", rightPage)("leftSelected", leftSelected)("rightSelected", rightSelected);
    f("oneOption", oneOption)("openLeftButton", openLeftButton)("openRightButton", openRightButton);
}

void TabsUiTwoTabs::Start() {
    for (const Ref<Button>& button : openLeftButton)
        button->OnClick(this, &TabsUiTwoTabs::SelectLeft);
    for (const Ref<Button>& button : openRightButton)
        button->OnClick(this, &TabsUiTwoTabs::SelectRight);
    // A side chosen before Start is kept.
    if (!selectedAnything)
        SelectLeft();
}

void TabsUiTwoTabs::Select(bool left) {
    selectedAnything = true;
    // While oneOption is showing, only the pages change and the two markers stay as they are.
    if (!oneOption || !oneOption->IsActive()) {
        leftSelected->SetActive(left);
        rightSelected->SetActive(!left);
    }
    leftPage->SetActive(left);
    rightPage->SetActive(!left);
}

// Leaves the pages alone. The markers stay off through later selections only if there is a
// oneOption; without it the next Select turns one on again.
void TabsUiTwoTabs::SetOnlyOneTab() {
    leftSelected->SetActive(false);
    rightSelected->SetActive(false);
    if (oneOption)
        oneOption->SetActive(true);
}

}
