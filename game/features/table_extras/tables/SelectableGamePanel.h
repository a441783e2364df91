#pragma once
#include "game/features/table_extras/tables/CollectableGamePanelContainer.h"
#include "game/features/table_extras/tables/TableSwitcher.h"

namespace kivo {

class CollectableMenuItem;
class ScrollView;
class Text;

// One collection's items in a row, of which the player picks one and puts it to use. While that isn't possible, a cover
// says why. The charges are only compared here; whoever shows the change takes them.
class SelectableGamePanel : public CollectablePanel {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Update() override;
    void OnDestroy() override { filling.Stop(); }

    void Show() override;
    void Hide() override;
    void TryEquipCurrentlySelected();
    int GetUseChargesCost() const;

private:
    using Tile = Ref<CollectableMenuItem>;

    void Initialize();
    Routine Fill();
    Tile AddCollectableToPanel(const CollectablePtr& item); // the one it has, if it has one
    Ref<SceneObject> AddHeading(const std::string& text);
    Tile TileOf(int itemId) const;
    void ShowActiveItem();
    void MoveToRecentlyUsed(const Tile& tile);
    void OnTileClick(const Tile& tile);
    void ShowSelection(const Tile& tile);
    void UpdateEquipBtnVisibility();
    std::string Obstacle() const; // empty: none
    void RefreshConditionalBlockerTexts();

    Ref<ScrollView> scrollRect;
    Ref<RectTransform> listRoot;
    TemplatePath itemTemplate;
    Ref<SceneObject> horizontalTextHolderTemplate, endTextTemplate, panelFade;
    Ref<Text> blockerText;
    Ref<SelectableChangesLimiter> changesLimiter;
    Ref<TableSwitcher> _boardSwitcher;
    Ref<FadeInOut> _fadeInOut;
    Ref<FadeInOutBase> _equipBtnFade;
    std::string _selectableId;
    bool _resetToDefaultSelectableOnStartWithoutReportingToServer = false;
    bool _blockPanelUntilGameStarts = false, _blockPanelWhenItsNotUrTurn = false;

    std::vector<Tile> selectableItems;
    std::deque<Tile> _recentlyUsed; // as they stand in the row
    Tile selectedItem;
    RoutineHandle filling;
    bool initialized = false;
    bool awaitsChoice = false; // shown, and nothing put to use since

    Container* container = nullptr;
    GameController* game = nullptr;
    ISelectableManager* manager = nullptr;
    ICollectableManager* owned = nullptr;
    ICollectableList* list = nullptr;
    ICollectableUsageTracker* usage = nullptr;
};

}
