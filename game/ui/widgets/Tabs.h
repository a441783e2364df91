#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Lays a tinted copy of an image over it, and over what stands on it.
class StainedGlassEffectForImages : public KivoBehaviour {
public:
    void SetColor(Color color); // its alpha says how strong the tint is
    void Disable();

private:
    Ref<Image> stainedGlassImg;
};

class TabBar;

// One tab: a button and the page that it shows.
class TabUiItem : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("Page", Page)("Button", Button); }
    void Listen(TabBar& bar); // a click selects it there, from now on
    Ref<SceneObject> Page;
    Ref<kivo::Button> Button;

private:
    void Clicked();
    Ref<TabBar> tabBar;
};

// A tab with objects that show whether it is the selected one.
class TabUiItem2 : public TabUiItem {
public:
    void Describe(Fields& f) override;
    std::vector<Ref<SceneObject>> selectedBtnIndicators, unselectedBtnIndicators;
};

// A row of buttons of which one is selected. Its kinds differ in how the selected button looks.
class TabBar : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Start() override;

    int TabsCount() const { return static_cast<int>(tabs.size()); }
    int SelectedIndex() const { return selectedIndex; }
    void SelectTab(int index);
    void DisableTab(int index); // takes it out for good; the selected one stays
    // The page is shown or hidden in the next frame.
    void AddDynamically(const Ref<Button>& btn, const Ref<Transform>& root);

protected:
    virtual Ref<TabUiItem> AddItem() { return Owner().AddComponent<TabUiItem>(); }
    virtual void ShowButton(TabUiItem& tab, bool selected) = 0;

private:
    friend class TabUiItem;
    std::vector<Ref<TabUiItem>> tabs;
    int selectedIndex = 0;
    bool setSelectedTabAsLastChild = false, darkenUnselectedTabs = false, automaticallySetFirstTabSelected = true;
};

class TabsUi : public TabBar {
public:
    void Describe(Fields& f) override;

protected:
    void ShowButton(TabUiItem& tab, bool selected) override;

private:
    std::shared_ptr<Sprite> selectedButtonSprite, notSelectedButtonSprite;
};

class TabsUiEnablesSceneObjects : public TabBar {
protected:
    Ref<TabUiItem> AddItem() override { return Owner().AddComponent<TabUiItem2>(); }
    void ShowButton(TabUiItem& tab, bool selected) override;
};

// A pair of pages, each with any number of buttons that open it.
class TabsUiTwoTabs : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Start() override;
    void SelectLeft() { Select(true); }
    void SelectRight() { Select(false); }
    void SetOnlyOneTab(); // the marks give way to the one that says so

private:
    void Select(bool left);
    Ref<SceneObject> leftPage, rightPage, leftSelected, rightSelected, oneOption;
    std::vector<Ref<Button>> openLeftButton, openRightButton;
    bool selectedAnything = false;
};

}
