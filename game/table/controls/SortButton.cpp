/*
 * Checks, once the hand has been left alone for a while, whether sorting would lower the deadwood,
 * and shows or hides the hint.
 */
#include "game/table/controls/SortButton.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/picking/GameHeldCardController.h"

namespace kivo {

KIVO_COMPONENT(SortButton)

void SortButton::Describe(Fields& f) {
    f("imageHighlighter", _imageHighlighter).Required();
    f("sortWillYieldLessDeadwoodIndicator", _sortWillYieldLessDeadwoodIndicator).Required();
    f("highlightDelay", _highlightDelay)("highlightDuration", _highlightDuration);
}

void SortButton::Inject(Container& c) {
    c(hand, heldCards);
}

void SortButton::Start() {
    hand->OnCardsUpdated.Subscribe(this, &SortButton::OnCardsUpdated);
}

void SortButton::OnCardsUpdated() {
    // Each change drops the pending check and starts the wait anew: with a delay of 1 s, changes
    // at 0 and 0.4 s lead to one check at 1.4 s.
    StopRoutines();
    RunAfter(_highlightDelay, Callback<>(this, &SortButton::CheckHighlight));
}

void SortButton::CheckHighlight() {
    const bool show = !heldCards->IsCardBeingHeld() && hand->WillSortLowerDeadwood();
    if (show)
        _imageHighlighter->Highlight(_highlightDuration);
    _sortWillYieldLessDeadwoodIndicator->SetActive(show);
}

}
