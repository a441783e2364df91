/*
 * Draws one item on a tile: SetSelectable stores the item, fills in name and icon, turns on the
 * objects of a single look and sets the lock. Glow and new-item effects are laid over that and are
 * reset by each SetSelectable, so callers add them afterwards. The emote, table and dice tiles run
 * the base version first and then put their own picture on top, the first two only when something
 * relevant has changed. Clicks leave through OnClick and the Clicked event. CreateTile and
 * FitTileIntoParent make tiles and place them.
 */
#include "game/features/collections/tiles/CollectableMenuItem.h"

#include "engine/core/Random.h"
#include "game/features/collections/previews/TableViews.h"
#include "game/features/collections/tiles/DiceImage.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/services/analytics/Analytics.h"
#include "game/ui/effects/ColorUtils.h"
#include "game/ui/effects/Highlighters.h"

namespace kivo {

KIVO_COMPONENT(CollectableMenuItem)
KIVO_COMPONENT(EmoteCollectableMenuItem)
KIVO_COMPONENT(TableCollectableMenuItem)
KIVO_COMPONENT(DiceCollectableMenuItem_WithMasking)
KIVO_COMPONENT(DiceMenuItem)

void CollectableMenuItem::Describe(Fields& f) {
    f("itemNameText", itemNameText)("itemImage", itemImage)("itemImagesExtra", itemImagesExtra);
    f("tier1Objects", tier1Objects)("tier2Objects", tier2Objects)("tier3Objects", tier3Objects);
    f("defaultObjects", defaultObjects)("unknownObjects", unknownObjects)("newSelectableObjects", newSelectableObjects);
    f("highlighterTier1", highlighterTier1)("highlighterTier2", highlighterTier2)("highlighterTier3", highlighterTier3);
    f("itemLock", itemLock)("itemLockExtras", itemLockExtras)("itemLockBarImages", itemLockBarImages);
    f("selectableButton", selectableButton)("animator", animator)("glowCanvas", glowCanvas);
    f("selfCanvasObject", selfCanvasObject)("unlockedFragmentsRootObj", unlockedFragmentsRootObj)("_equipBtn",
                                                                                                  _equipBtn);
}

std::array<Ref<SweepingHighlighter>, 3> CollectableMenuItem::Highlighters() const {
    return {highlighterTier1, highlighterTier2, highlighterTier3};
}

std::vector<Ref<Image>> CollectableMenuItem::IconImages() const {
    std::vector<Ref<Image>> images = itemImagesExtra;
    if (itemImage)
        images.push_back(itemImage);
    return images;
}

void CollectableMenuItem::Awake() {
    // New tiles gleam each in its own time.
    const float initialWait = Random::Shared().Range(0.5f, 4.f), loopWait = Random::Shared().Range(2.5f, 4.f);
    // All three highlighters of a tile share the same waits, so the rhythm doesn't depend on the
    // tier.
    for (const auto& highlighter : Highlighters())
        if (highlighter) {
            highlighter->autoHighlight_initialWait = initialWait;
            highlighter->autoHighlight_loopWait = loopWait;
        }
    if (selectableButton)
        selectableButton->OnClick(this, &CollectableMenuItem::OnClick);
}

// Skips null entries, which is why a single optional part can be passed as a list of one.
void CollectableMenuItem::Show(const Objects& objects, bool shown) {
    for (const Ref<SceneObject>& object : objects)
        if (object)
            object->SetActive(shown);
}

void CollectableMenuItem::SetSelectable(CollectablePtr item, int cardsToUnlock, bool known, bool isDefault) {
    currentSelectable = item;
    currentCardsToUnlock = cardsToUnlock;
    if (itemNameText)
        itemNameText->SetText(item->LocalizedNameUpper());
    // An item without an icon leaves the images with the sprite they had.
    if (item->HasIcon())
        for (const Ref<Image>& image : IconImages())
            image->SetSprite(item->Icon());
    HideGlow();

    const std::array tiers{&tier1Objects, &tier2Objects, &tier3Objects};
    // Default wins over known, and known over unknown. Tier 3 gives index 2 and so tier3Objects; a
    // tier outside 1 to 3 makes at() throw for a known item that isn't default.
    const Objects* look = isDefault ? &defaultObjects
        : known                     ? tiers.at(static_cast<int>(item->Tier) - 1)
                                    : &unknownObjects;
    // The chosen look is shown last, so an object listed under several looks ends up visible.
    // newSelectableObjects are hidden too, which means ShowNewEffect has to follow this call.
    for (const Objects* other : {tiers[0], tiers[1], tiers[2], &defaultObjects, &unknownObjects, &newSelectableObjects})
        if (other != look)
            Show(*other, false);
    Show(*look, true);
    // A default item is drawn unlocked whatever number came in, though currentCardsToUnlock keeps
    // that number.
    ToggleLock(isDefault ? 0 : cardsToUnlock);
}

void CollectableMenuItem::ToggleLock(int cardsToUnlock) {
    Show({itemLock}, cardsToUnlock > 0);
    Show(itemLockExtras, cardsToUnlock > 0);
    // With 5 bars and 2 cards missing, owned is 3: places 0 to 2 are bright, 3 and 4 dark. If more
    // cards are missing than there are bars, owned is negative and all of them are dark.
    const int owned = static_cast<int>(itemLockBarImages.size()) - cardsToUnlock;
    for (int place = 0; const Ref<Image>& bar : itemLockBarImages)
        bar->SetColor(place++ < owned ? Color{1, 1, 1, 0.7f} : Color{0.3f, 0.3f, 0.3f, 1});
}

void CollectableMenuItem::ShowGlow() {
    // The canvas exists only while the tile glows, so that its own sorting order applies just to
    // that time. A second call finds selfCanvas set and keeps it.
    if (!selfCanvas && selfCanvasObject && _allowSelectionSortingChange) {
        selfCanvas = selfCanvasObject->GetOrAddComponent<Canvas>();
        selfCanvas->overrideSorting = true;
        selfCanvas->sortingOrder = 11;
    }
    Show({glowCanvas}, true);
}

void CollectableMenuItem::HideGlow() {
    if (selfCanvas)
        SceneObject::DestroyComponent(*std::exchange(selfCanvas, nullptr));
    Show({glowCanvas}, false);
}

void CollectableMenuItem::SetSelected(bool on) {
    Selected = on;
    on ? ShowGlow() : HideGlow();
    // An inactive tile takes over the state and the glow but plays nothing.
    if (animator && Owner().IsActive())
        animator->Play(on ? "DiceBump" : "GoBackToScaleOne");
}

// Starts the bump again only if neither animation is running, so it can be called repeatedly
// without cutting one short.
void CollectableMenuItem::EnsureHighlightAnimationPlays() {
    if (animator && Owner().IsActive() && !animator->IsInState("DiceShine") && !animator->IsInState("DiceBump"))
        animator->Play("DiceBump");
}

// Stops later ShowGlow calls from making a canvas, and a canvas that is already there from
// overriding the order. The glow itself still shows.
void CollectableMenuItem::DisableNiceLookingCanvasHighlightingAndFixMasking() {
    _allowSelectionSortingChange = false;
    if (selfCanvas)
        selfCanvas->overrideSorting = false;
}

void CollectableMenuItem::ShowNewEffect() {
    Show(newSelectableObjects, true);
    // The highlighter is chosen by the tier of the current item, so without an item only the
    // objects are shown.
    if (currentSelectable)
        if (const auto highlighter = Highlighters().at(static_cast<int>(currentSelectable->Tier) - 1))
            highlighter->SetEnabled(true);
}

void CollectableMenuItem::HideNewEffect() {
    Show(newSelectableObjects, false);
    // Turns off the highlighters of all tiers, since the tile may have shown an item of another
    // tier before.
    for (const auto& highlighter : Highlighters())
        if (highlighter)
            highlighter->SetEnabled(false);
}

void CollectableMenuItem::HideUnlockedFragments() {
    Show({unlockedFragmentsRootObj}, false);
}

void CollectableMenuItem::DisableEquipBtn() {
    Show({_equipBtn}, false);
}

// --- emotes

void EmoteCollectableMenuItem::Describe(Fields& f) {
    CollectableMenuItem::Describe(f);
    f("_spawnRoot", _spawnRoot)("_forceUsingImageOverAnimatedTemplate", _forceUsingImageOverAnimatedTemplate);
    f("_legendaryBackgroundEmoteSelection", _legendaryBackgroundEmoteSelection);
    f("ScaleFactorAnimated", ScaleFactorAnimated)("ScaleFactorSprite", ScaleFactorSprite);
}

void EmoteCollectableMenuItem::ShowLegendaryBackground(bool shown) {
    if (_legendaryBackgroundEmoteSelection)
        _legendaryBackgroundEmoteSelection->SetActive(shown);
}

void EmoteCollectableMenuItem::SetSelectable(CollectablePtr item, int cardsToUnlock, bool known, bool isDefault) {
    // Both values are read before the base call, which overwrites them. The animation is rebuilt
    // if the item or its lock has changed; the lock counts because Spawn darkens a locked emote.
    const int idBefore = CurrentId();
    const bool wasLocked = IsLockImageShown();
    CollectableMenuItem::SetSelectable(item, cardsToUnlock, known, isDefault);
    const auto emote = ItemAs<CollectableEmote>(item);
    if (!emote || (_spawnedItem && idBefore == item->Id && wasLocked == IsLockImageShown()))
        return;
    if (_spawnedItem) {
        _spawnedItem->SetActive(false);
        _spawnedItem->Destroy();
    }
    const bool moves = emote->HasLoopedEmoteTemplate() && !_forceUsingImageOverAnimatedTemplate;
    // The sprite factor multiplies the current scale, so it may be applied only once: 0.8 taken
    // twice would give 0.64. An animated emote doesn't use up that one time, because moves is
    // tested first.
    const float scale = moves || std::exchange(scaleApplied, true) ? 1 : ScaleFactorSprite;
    for (const Ref<Image>& image : IconImages()) {
        image->SetActive(!moves);
        image->GetTransform().SetLocalScale(image->GetTransform().LocalScale() * scale);
    }
    if (moves)
        Spawn(*emote);
}

void EmoteCollectableMenuItem::Spawn(const CollectableEmote& emote) {
    _spawnedItem =
        instantiator->Instantiate(emote.LoopedEmoteTemplate_Loaded(), _spawnRoot ? _spawnRoot.Get() : &GetTransform());
    _spawnedItem->SetLayer(Owner().Layer(), true);
    Transform& place = _spawnedItem->GetTransform();
    // The factors multiply the template's own scale. For a template at 1, id 10 and
    // ScaleFactorAnimated 0.5 this gives 0.8; id 16 would give 0.65.
    place.SetLocalScale(place.LocalScale() * (emote.Id <= 15 ? 1.6f : 1.3f) * ScaleFactorAnimated);
    if (IsLockImageShown())
        ColorUtils::ColorAllImagesAndParticlesInside(_spawnedItem, Color{0.3f, 0.3f, 0.3f});
    if (!_legendaryBackgroundEmoteSelection)
        return;
    // The background outlives the emotes shown on it, so the tint of an earlier locked one is
    // taken off first. The spawned emote is new and needs no such step.
    ColorUtils::RevertColorAllImagesAndParticlesInside(_legendaryBackgroundEmoteSelection);
    if (IsLockImageShown())
        ColorUtils::ColorAllImagesAndParticlesInside(_legendaryBackgroundEmoteSelection, Color::FromHex("#410E50FF"));
}

// --- tables and dice

void TableCollectableMenuItem::Describe(Fields& f) {
    CollectableMenuItem::Describe(f);
    f("_tableRenderSingleFrameUI", _tableRenderSingleFrameUI)("_tableRenderUI", _tableRenderUI);
}

void TableCollectableMenuItem::SetSelectable(CollectablePtr item, int cardsToUnlock, bool known, bool isDefault) {
    const int idBefore = CurrentId();
    CollectableMenuItem::SetSelectable(item, cardsToUnlock, known, isDefault);
    const auto table = ItemAs<SelectableTable>(item);
    // The same item with another card count keeps its table, which saves loading the materials
    // again. A tile that was empty has id -1 before.
    if (!table || idBefore == item->Id)
        return;
    if (_tableRenderSingleFrameUI)
        _tableRenderSingleFrameUI->Set(table->LoadMaterialsSource());
    if (_tableRenderUI)
        _tableRenderUI->Set(table->LoadMaterialsSource());
}

void DiceCollectableMenuItem_WithMasking::Describe(Fields& f) {
    CollectableMenuItem::Describe(f);
    f("_diceImage", _diceImage).Required();
}

void DiceCollectableMenuItem_WithMasking::SetSelectable(CollectablePtr item, int cardsToUnlock, bool known,
                                                        bool isDefault) {
    CollectableMenuItem::SetSelectable(item, cardsToUnlock, known, isDefault);
    // Anything but dice is logged, and the dice picture stays as it was.
    if (ItemAs<Dice>(item))
        _diceImage->Set(item->Id);
    else
        LogUtil::LogError("Expected dice for id{0} {1}", item->Id, item->CollectionId);
}

void DiceMenuItem::SetDice(CollectablePtr dice, int cardsToUnlock, bool knownDice, bool defaultDice, std::string from) {
    origin = std::move(from);
    // The id is read here, before the pointer is moved away in the next call.
    Owner().SetName(Format("Dice id: {0}", dice->Id));
    SetSelectable(std::move(dice), cardsToUnlock, knownDice, defaultDice);
}

void DiceMenuItem::OnClick() {
    // Logged before the click is passed on, because a handler of Clicked could put other dice on
    // this tile.
    Analytics::Event("DiceMenuItem_Click", {{"Origin", origin}, {"DiceId", CurrentId()}});
    CollectableMenuItem::OnClick();
}

Ref<CollectableMenuItem> CreateTile(Container& container, const TemplatePath& ofCollection,
                                    const Ref<CollectableMenuItem>& otherwise, Transform& parent) {
    // The fallback is touched only if the path is empty, so it may be null when the collection has
    // its own template.
    const Ref<SceneObject> original =
        ofCollection.IsEmpty() ? Ref<SceneObject>(&otherwise->Owner()) : ofCollection.Load();
    const Ref<SceneObject> copy = container.Instantiate(original, &parent);
    copy->SetLayer(parent.Owner().Layer(), true);
    // The original may be an inactive template in the scene, so the copy is switched on
    // explicitly.
    copy->SetActive(true);
    return copy->GetComponent<CollectableMenuItem>();
}

void FitTileIntoParent(CollectableMenuItem& tile) {
    RectTransform& place = tile.GetRect();
    // Measured before the anchors change, since a stretched tile gets its size from them.
    const Vec2 fit = place.Parent()->GetRect().GetRect().size / place.GetRect().size;
    place.SetAnchors(Vec2(0.5f), Vec2(0.5f));
    place.SetPivot(Vec2(0.5f));
    place.SetAnchoredPosition(Vec2(0));
    // The smaller ratio keeps the whole tile inside: a 100 x 100 tile in a 300 x 200 parent is
    // scaled by 2. The limits come first, though: a 40 x 40 parent asks for 0.4 and gets 0.5.
    place.SetLocalScale(Vec3(std::clamp(std::min(fit.x, fit.y), 0.5f, 5.f)));
}

}
