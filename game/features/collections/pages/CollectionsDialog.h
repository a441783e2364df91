/*
 * Declares the collections dialog, which switches pages by tab number, its tab component, and a
 * separate promo dialog with a stored seen flag. Tabs are kept in a list in display order and
 * pages in a map by collection id, so a number is first turned into a tab and then into a page.
 */
#pragma once
#include "game/features/collections/pages/CollectionView.h"
#include "game/features/collections/pages/CollectionsDialogSidePanel.h"
#include "game/features/collections/pages/TrophyCollectionView.h"

namespace kivo {

class DialogManager;
class IFrameRateControl;

// A collection's tab.
class TopCollectionSelectBtn : public Component {
public:
    void Describe(Fields& f) override;

    Ref<SceneObject> NotSelectableState; // shown on the current tab
    Ref<Image> BtnIcon;
    Ref<Text> Name;
    Ref<Button> TabButton;
    // Key of the tab's page in CollectionViews; it must be set before AddTab, which names the
    // object after it.
    std::string CollectionId;
};

// All that the player collects: a tab and a page for each collection, the trophies last.
class CollectionsDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/DiceDialogs/CollectionsMainMenuDialog";
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

    // The number must be a valid index into CollectionSelectBtns, else at() throws. With instant
    // the old page hides in 0 s; the new one still takes 0.5 s.
    void ShowCollection(int number, bool instant);
    void UI_ShowChances();
    static ICollectionView::Direction GetDirection(std::optional<int> before, int after);

private:
    void AddTab(const Ref<TopCollectionSelectBtn>& tab);
    Ref<ICollectionView> PageOf(const TopCollectionSelectBtn& tab);

    Container* container = nullptr;
    IFrameRateControl* frameRateControl = nullptr;
    Ref<CollectionsDialogSidePanel> _collectionsDialogSidePanel;
    Ref<CollectionView> _collectionViewTemplate;
    Ref<TrophyCollectionView> _trophyCollectionView;
    Ref<TopCollectionSelectBtn> _topCollectionSelectBtn, _trophyCollectionBtn;

    std::vector<Ref<TopCollectionSelectBtn>> CollectionSelectBtns;
    std::map<std::string, Ref<ICollectionView>> CollectionViews;
    // Empty until the first ShowCollection, which therefore hides nothing.
    std::optional<int> _lastShownCollectionNumber;
    DelayedCall _switchRoutine;
};

// Tells once what collections are.
class CollectionsPromoDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/CollectionsPopupDialog", PrefsKey[] = "CollectionsPromoDialog_pk";
    static bool WasSeenBefore();
    void Start() override;
};

}
