/*
 * Orders the menu's small buttons, hides those beyond the limit and sizes a spacer that pushes one
 * chosen button to the middle. The first pass runs a frame after ReorderNextFrame. From then on
 * AdjustSpacer answers children that come or go, first with a width reckoned from their sizes and
 * a frame later by measuring the bar again. Which button a configured entry means is settled in
 * GetSceneObjectToModify for both steps.
 */
#include "game/features/store/offers/MiniOfferOrderer.h"
#include "engine/ui/Layout.h"
#include "game/features/store/offers/MenuOfferCoordinator.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/net/WireEnumFields.h"

#include <ranges>

namespace kivo {

KIVO_COMPONENT(MiniOfferOrderer)

void MiniOfferButton::Describe(Fields& f) {
    f("_gameEventId", _gameEventId)("_buttonTemplate", _buttonTemplate)("_priority", _priority);
}

void MiniOfferOrderer::Describe(Fields& f) {
    f("MAX_OFFERS_TO_SHOW", MAX_OFFERS_TO_SHOW)("PredefinedButtonOrder", PredefinedButtonOrder);
    f("DisplayAtHalfAtLeastItems", DisplayAtHalfAtLeastItems)("_spacerRect", _spacerRect).Required();
}

RectTransform& MiniOfferOrderer::Content() const {
    return GetTransform().Children().at(0)->GetRect();
}

Ref<SceneObject> MiniOfferOrderer::GetSceneObjectToModify(const Buttons& buttons, const MiniOfferButton& offer) {
    // An entry with a template doesn't look at its event kind. Null means that the event has no
    // button at present, and callers skip the entry.
    if (offer._buttonTemplate)
        return offer._buttonTemplate;
    for (const Ref<SpecialOfferButton>& button : buttons)
        if (button->Event->EventId == offer._gameEventId)
            return &button->Owner();
    return nullptr;
}

void MiniOfferOrderer::ReorderNextFrame(const Buttons& buttons) {
    // The list is copied, as the caller's may change before the next frame. Hiding comes first
    // because the spacer is reckoned from the buttons still shown, and the flag comes last to keep
    // AdjustSpacer idle until then.
    RunNextFrame([this, buttons] {
        ApplyPredefinedOrder(buttons);
        ApplyDisplayedAtHalfAtLeast(buttons);
        _isInitialOrderSet = true;
    });
}

void MiniOfferOrderer::ApplyPredefinedOrder(const Buttons& buttons) {
    struct Placed {
        Ref<SceneObject> object;
        int priority;
    };
    std::vector<Placed> placed;
    // Entries are moved from last to first. A, B, C, each sent to the end, finish as C, B, A with
    // A at the very end; X, Y, each sent to the front, finish as X, Y.
    const auto place = [&](const std::vector<MiniOfferButton>& entries, void (Transform::*move)()) {
        for (const MiniOfferButton& entry : entries | std::views::reverse)
            if (const Ref<SceneObject> object = GetSceneObjectToModify(buttons, entry)) {
                std::invoke(move, object->GetTransform());
                placed.push_back({object, entry._priority});
            }
    };
    place(PredefinedButtonOrder, &Transform::SetAsLastSibling);
    place(DisplayAtHalfAtLeastItems, &Transform::SetAsFirstSibling);

    // Sorts this list and not the bar, so places on screen stay as set above. Inactive buttons use
    // up no place: with a limit of 6 and eight active ones, the two of lowest priority are hidden.
    // On a tie the one placed earlier stays.
    std::ranges::stable_sort(placed, std::greater(), &Placed::priority);
    int shown = 0;
    for (const Placed& button : placed)
        if (button.object->IsActive())
            button.object->SetActive(++shown <= MAX_OFFERS_TO_SHOW);

    if (!Device::Current().isDebugBuild)
        return;
    // A child that no entry names is neither moved nor counted against the limit, hence the error.
    // The spacer is the one expected exception.
    for (const Ref<Transform>& child : Content().Children())
        if (child.Raw() != _spacerRect.Raw() &&
            std::ranges::none_of(placed, [&](const Placed& p) { return p.object.Raw() == &child->Owner(); }))
            LogUtil::LogError("Mini offer button does not have config: {0}", child->Name());
}

std::vector<Ref<SceneObject>> MiniOfferOrderer::ShownInMiddle(const Buttons& buttons) const {
    std::vector<Ref<SceneObject>> shown;
    for (const MiniOfferButton& entry : DisplayAtHalfAtLeastItems)
        if (const Ref<SceneObject> object = GetSceneObjectToModify(buttons, entry); object && object->IsActive())
            shown.push_back(object);
    return shown;
}

void MiniOfferOrderer::ApplyDisplayedAtHalfAtLeast(const Buttons& buttons) {
    const std::vector<Ref<SceneObject>> shown = ShownInMiddle(buttons);
    if (shown.size() > 1)
        LogUtil::LogError("Expected max 1 event to put in the middle. Nothing will be put in the middle.");
    if (shown.size() != 1)
        return;
    const RectTransform& middle = shown.front()->GetRect();
    const float own = middle.GetRect().size.x, others = Content().GetRect().size.x - own - SpacerWidth();
    // With the spacer hidden, a bar 1000 wide, content 500, a button of 200 and a spacing of 10,
    // the others take 300 and the spacer gets 400 - 300 - 10 = 90. If the content is 900 the
    // result is -310, and the spacer stays hidden.
    SetSpacerWidth((GetRect().GetRect().size.x - own) / 2 - others - Spacing());
    _spacerRect->SetSiblingIndex(middle.SiblingIndex() + 1);
}

void MiniOfferOrderer::AdjustSpacer(const Buttons& buttons, const Rects& removedChildren, const Rects& addedChildren) {
    if (!_isInitialOrderSet || ShownInMiddle(buttons).empty())
        return;
    const auto roomOf = [this](const Rects& children) {
        float room = 0;
        // The spacer is left out, or its own switching on and off would change its width again. An
        // empty Ref counts for nothing. A removed child 90 wide with a spacing of 10 frees 100.
        for (const Ref<RectTransform>& child : children)
            if (child && child != _spacerRect)
                room += child->GetRect().size.x + Spacing();
        return room;
    };
    const float freed = roomOf(removedChildren), taken = roomOf(addedChildren);
    if (freed == 0 && taken == 0)
        return;
    SetSpacerWidth(SpacerWidth() + freed - taken); // at once, so that nothing jumps for a frame
    RunNextFrame([this, buttons] { ApplyDisplayedAtHalfAtLeast(buttons); });
}

float MiniOfferOrderer::Spacing() const {
    return Content().GetComponent<HorizontalLayout>()->spacing;
}

// A spacer that is switched off takes no room, whatever size it still holds.
float MiniOfferOrderer::SpacerWidth() const {
    return _spacerRect->Owner().IsActiveSelf() ? _spacerRect->SizeDelta().x : 0;
}

void MiniOfferOrderer::SetSpacerWidth(float width) {
    // Switched off at 0 or below, so that it doesn't cost the layout a gap either.
    _spacerRect->SetActive(width > 0);
    _spacerRect->SetSizeDelta({std::max(width, 0.0f), 1});
}

}
