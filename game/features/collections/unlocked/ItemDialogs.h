/*
 * Declares the dialogs that show an item, celebrate it or let the player pick one. They share a
 * pattern: Describe binds the parts of the layout, Inject, where present, keeps what later
 * look-ups need, and a call of Play, Set or SetDice supplies the content. SelectableUnlockedDialog
 * extends CollectableUnlockedDialog and fills the inherited tile through the base method.
 */
#pragma once
#include "game/features/collections/tiles/CollectableMenuItem.h"
#include "game/ui/motion/FadeInOut.h"
#include "game/ui/motion/ShowHide.h"

// Dialogs about one item.
namespace kivo {

class IDialog;

// Celebrates an item, and puts it to use or asks whether it shall.
class CollectionItemUnlockedDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/CollectionItemUnlockedDialog";
    struct Course {
        bool autoSelectItem = false, autoHideAfterAnimation = false; // neither: the player is asked
        // Both are seconds counted from the call of Play, not one after the other.
        float fireworksShowDelay = 0.25f, hideOrMoveAfterSeconds = 2;
    };

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Play(const std::string& collectionId, int collectionItemId, const Course& course);

private:
    void Equip();
    // Takes both buttons so that one method serves either press; the first one decides whether the
    // item is equipped.
    void Answer(const Ref<Button>& pressed, const Ref<Button>& other);

    Container* container = nullptr;
    Ref<IDialog> dialog;
    Ref<FadeInOut> animationRoot;
    Ref<SceneObject> fireworks;
    std::shared_ptr<AudioClip> fireworkSound;
    // Marks the place: it is switched off, and a tile from the collection's template is created
    // under the same parent.
    Ref<CollectableMenuItem> defaultTile;
    Ref<RectTransform> animatedSection;
    Ref<FadeInOutBase> equipSection;
    Ref<Button> equipButton, cancelButton;
    // Empty until Play has found the collection's manager; Equip reads it.
    CollectablePtr item;
    // Set by the first answer and not reset, so one instance takes one answer.
    bool hiding = false;
};

class DicePreviewDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/DicePreview";
    void Describe(Fields& f) override;
    void SetDice(CollectablePtr dice);

private:
    Ref<DiceMenuItem> _diceMenuItem;
};

class CollectablePreviewDialog : public KivoBehaviour, public ICollectablePreview {
public:
    static constexpr char resource[] = "UI/CollectablePreview";
    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    // The item must be a Collectable underneath, since it is cast down to one.
    void Set(std::shared_ptr<const ICollectable> item) override;

private:
    Container* container = nullptr;
    Ref<CollectableMenuItem> defaultTile;
    Ref<Text> rarityText;
};

// Only shows a new item.
class CollectableUnlockedDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("tile", tile).Required(); }
    void Inject(Container& c) override { container = &c; }
    virtual void Set(int itemId, const std::string& collectionId);

protected:
    Container* container = nullptr;
    // Filled by the base Set; SelectableUnlockedDialog reads the current item back from it.
    Ref<CollectableMenuItem> tile;
};

// The same with a button that puts it to use.
class SelectableUnlockedDialog : public CollectableUnlockedDialog {
public:
    static constexpr char resource[] = "UI/DiceDialogs/SelectableUnlockedDialog";
    void Describe(Fields& f) override;
    void Set(int itemId, const std::string& collectionId) override;

private:
    Ref<Button> useButton;
    Ref<Text> titleText, footerText;
};

// The player picks one of a few items as a gift.
class CollectableSelectionDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/DiceDialogs/CollectableSelectionDialog";
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    // The callback gets none where the player has them all.
    void Set(const std::string& collectionId, SelectableItemTier targetTier, int itemsCount,
             const std::string& callToActionText, const std::string& allOwnedText,
             Callback<const CollectablePtr&> onCollectableSelected);

private:
    void Select(const Ref<CollectableMenuItem>& tile);
    void Claim();

    Container* container = nullptr;
    Ref<IDialog> dialog;
    Ref<Transform> itemsParent;
    Ref<Button> claimButton;
    Ref<Text> callToAction, allOwned;
    // Set stores the collection, tier, count and callback for Start, which draws the choices from
    // them.
    std::string _collectionId;
    SelectableItemTier tier = SelectableItemTier::Common;
    int count = 0;
    Callback<const CollectablePtr&> onSelected;
    // Null until the first tap; Claim reads it only if canObtainNew is true.
    Ref<CollectableMenuItem> selected;
    // Taken from GiftChoices: true if at least one eligible item of the tier was not yet owned.
    bool canObtainNew = false;
};

}
