#pragma once
#include "engine/motion/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/player/inventory/items/Collectable.h"

namespace kivo {

class DiceImage;
class SweepingHighlighter;
class TableRenderSingleFrameUI;
class TableRenderUI;

// The one tile that shows an item, everywhere: its picture and name in the colours of its rarity, and the pieces that
// are still missing. Every part is optional; content/ui/collections/tiles has one for each kind of item.
class CollectableMenuItem : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Awake() override;

    void Set(CollectablePtr item, int cardsToUnlock) { SetSelectable(std::move(item), cardsToUnlock, true, false); }
    void SetAsDefault(CollectablePtr item) { SetSelectable(std::move(item), 0, true, true); }
    void SetAsUnknown(CollectablePtr item, int cardsToUnlock) {
        SetSelectable(std::move(item), cardsToUnlock, false, false);
    }
    virtual void SetSelectable(CollectablePtr item, int cardsToUnlock, bool knownSelectable, bool defaultSelectable);

    void SetSelected(bool animationEnabled);
    void EnsureHighlightAnimationPlays();
    void ShowGlow();
    void HideGlow();
    void ToggleLock(int cardsToUnlock);
    void ShowNewEffect();
    void HideNewEffect();
    void HideUnlockedFragments();
    void DisableEquipBtn();
    void DisableNiceLookingCanvasHighlightingAndFixMasking(); // for tiles in a mask: selected, they stay inside it

    int CurrentId() const { return currentSelectable ? currentSelectable->Id : -1; }
    const CollectablePtr& CurrentSelectable() const { return currentSelectable; }
    std::string CurrentSelectableName() const { return currentSelectable ? currentSelectable->LocalizedName() : ""; }
    std::string CurrentSelectableNameUpper() const {
        return currentSelectable ? currentSelectable->LocalizedNameUpper() : "";
    }
    int CurrentCardsToUnlock() const { return currentCardsToUnlock; }
    bool IsDisplayedAsUnlocked() const { return currentCardsToUnlock == 0; }
    bool IsLockImageShown() const { return itemLock && itemLock->IsActiveSelf(); }
    const Ref<Button>& SelectableButton() const { return selectableButton; }

    Event<Ref<CollectableMenuItem>> Clicked;
    bool Selected = false;

protected:
    virtual void OnClick() { Clicked.Raise(this); }
    std::vector<Ref<Image>> IconImages() const;

private:
    using Objects = std::vector<Ref<SceneObject>>;
    static void Show(const Objects& objects, bool shown);
    std::array<Ref<SweepingHighlighter>, 3> Highlighters() const;

    Ref<Text> itemNameText;
    Ref<Image> itemImage;
    std::vector<Ref<Image>> itemImagesExtra, itemLockBarImages;
    Objects tier1Objects, tier2Objects, tier3Objects, defaultObjects, unknownObjects, newSelectableObjects,
        itemLockExtras;
    Ref<SweepingHighlighter> highlighterTier1, highlighterTier2, highlighterTier3;
    Ref<SceneObject> itemLock, glowCanvas, selfCanvasObject, unlockedFragmentsRootObj, _equipBtn;
    Ref<Button> selectableButton;
    Ref<Animator> animator;

    Ref<Canvas> selfCanvas; // lifts the selected tile over its neighbours
    CollectablePtr currentSelectable;
    int currentCardsToUnlock = -1;
    bool _allowSelectionSortingChange = true;
};

// An emote moves on its tile, in the dark while it is locked.
class EmoteCollectableMenuItem : public CollectableMenuItem {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { instantiator = &c; }
    void SetSelectable(CollectablePtr item, int cardsToUnlock, bool knownSelectable, bool defaultSelectable) override;
    void TryShowLegendaryBackgroundEmoteSelection() { ShowLegendaryBackground(true); }
    void TryHideLegendaryBackgroundEmoteSelection() { ShowLegendaryBackground(false); }

    float ScaleFactorAnimated = 1, ScaleFactorSprite = 1;

private:
    void ShowLegendaryBackground(bool shown);
    void Spawn(const CollectableEmote& emote);

    Container* instantiator = nullptr;
    Ref<Transform> _spawnRoot;
    Ref<SceneObject> _legendaryBackgroundEmoteSelection, _spawnedItem;
    bool _forceUsingImageOverAnimatedTemplate = false, scaleApplied = false;
};

class TableCollectableMenuItem : public CollectableMenuItem {
public:
    void Describe(Fields& f) override;
    void SetSelectable(CollectablePtr item, int cardsToUnlock, bool knownSelectable, bool defaultSelectable) override;

private:
    Ref<TableRenderSingleFrameUI> _tableRenderSingleFrameUI;
    Ref<TableRenderUI> _tableRenderUI;
};

class DiceCollectableMenuItem_WithMasking : public CollectableMenuItem {
public:
    void Describe(Fields& f) override;
    void SetSelectable(CollectablePtr item, int cardsToUnlock, bool knownSelectable, bool defaultSelectable) override;

private:
    Ref<DiceImage> _diceImage;
};

// The tile of dice that are offered, which counts its clicks: "UI/Collections/Tiles/OfferedDice".
class DiceMenuItem : public CollectableMenuItem {
public:
    void SetDice(CollectablePtr dice, int cardsToUnlock, bool knownDice, bool defaultDice, std::string origin);
    void SetDice(CollectablePtr dice, int cardsToUnlock, std::string from) {
        SetDice(dice, cardsToUnlock, true, false, from);
    }
    void SetDiceAsDefault(CollectablePtr dice, std::string from) { SetDice(dice, 0, true, true, from); }
    void SetDiceAsUnknown(CollectablePtr dice, int cardsToUnlock, std::string from) {
        SetDice(dice, cardsToUnlock, false, false, from);
    }
    const CollectablePtr& CurrentDice() const { return CurrentSelectable(); }

protected:
    void OnClick() override;

private:
    std::string origin;
};

// A copy of a collection's tile, or of the screen's own where the collection names none.
Ref<CollectableMenuItem> CreateTile(Container& container, const TemplatePath& ofCollection,
                                    const Ref<CollectableMenuItem>& otherwise, Transform& parent);
// Scales a tile to the size of its parent, in whose middle it then stands.
void FitTileIntoParent(CollectableMenuItem& tile);

}
