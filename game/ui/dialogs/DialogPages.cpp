/*
 * Cross-fades between pages held as canvas groups, and steps through them with two buttons. Awake
 * fills a map from id to page, in which each switch looks up its target; the button part turns its
 * index into an id and hands that to the switcher. A switch made directly on the switcher doesn't
 * reach that index or the counter.
 */
#include "game/ui/dialogs/DialogPages.h"
#include "engine/core/Format.h"
#include "engine/motion/Tween.h"

#include <algorithm>

namespace kivo {

KIVO_COMPONENT(DialogPageSwitcher)
KIVO_COMPONENT(DialogPageSwitcherUIButtons)
KIVO_COMPONENT(Dialog2D)

void DialogPageSwitcher::Describe(Fields& f) {
    f("pages", pages)("fadeTime", fadeTime)("fadeEase", fadeEase)("startPageID", startPageID);
    f("SwitchToPage", &DialogPageSwitcher::SwitchToPage)("SwitchToPageInstant",
                                                         &DialogPageSwitcher::SwitchToPageInstant);
}

void DialogPageSwitcher::Awake() {
    for (const PageDefinition& page : pages) {
        pagesById[page.Id] = page.Item;
        page.Item->alpha = page.Id == startPageID ? 1 : 0;
        page.Item->SetActive(page.Id == startPageID);
    }
    currentPageID = startPageID;
}

CanvasGroup* DialogPageSwitcher::Find(const std::string& pageId) const {
    const auto found = pagesById.find(pageId);
    return found == pagesById.end() ? nullptr : found->second.Get();
}

void DialogPageSwitcher::Hide(const std::string& pageId) {
    if (CanvasGroup* page = Find(pageId)) {
        page->alpha = 0;
        page->SetActive(false);
    }
}

void DialogPageSwitcher::SwitchToPage(std::string pageId) {
    // An unknown id makes at() throw before anything has changed.
    const Ref<CanvasGroup> next = pagesById.at(pageId), old = Find(currentPageID);
    if (next == old)
        return;
    // A fade-out still running on this page would switch it off at its end.
    Tween::Kill(next);
    next->SetActive(true);
    Tween::Fade(next, 1, fadeTime).Ease(fadeEase);
    if (old) {
        Tween::Kill(old);
        Tween::Fade(old, 0, fadeTime).Ease(fadeEase).OnComplete(this, [old] { old->SetActive(false); });
    }
    currentPageID = std::move(pageId);
}

void DialogPageSwitcher::SwitchToPageInstant(std::string pageId) {
    const Ref<CanvasGroup> next = pagesById.at(pageId);
    // Running fades end first, or one would go on changing the alpha set below.
    for (const auto& [id, page] : pagesById)
        Tween::Kill(page);
    for (const auto& [id, page] : pagesById)
        if (page != next)
            Hide(id);
    next->alpha = 1;
    next->SetActive(true);
    currentPageID = std::move(pageId);
}

void DialogPageSwitcherUIButtons::Describe(Fields& f) {
    f("buttonPrev", buttonPrev)("buttonNext", buttonNext)("pageNumbers", pageNumbers)("pages", pages);
    f("startPageIndex", startPageIndex);
    f("UI_NextPage", &DialogPageSwitcherUIButtons::UI_NextPage)("UI_PrevPage",
                                                                &DialogPageSwitcherUIButtons::UI_PrevPage);
}

void DialogPageSwitcherUIButtons::Start() {
    currentPageIndex = startPageIndex;
    // Needs the map that the switcher fills in its Awake, hence in Start. This replaces the
    // switcher's own start page, without a fade.
    switcher->SwitchToPageInstant(pages.at(static_cast<std::size_t>(startPageIndex)));
    ShowPosition();
}

void DialogPageSwitcherUIButtons::SwitchToPage(int pageNo) {
    // Past the ends the index stays put: with three pages, 3 becomes 2, and the switcher returns
    // at once if that page is already current.
    currentPageIndex = std::clamp(pageNo, 0, static_cast<int>(pages.size()) - 1);
    switcher->SwitchToPage(pages.at(static_cast<std::size_t>(currentPageIndex)));
    ShowPosition();
}

void DialogPageSwitcherUIButtons::ShowPosition() {
    const int count = static_cast<int>(pages.size());
    // On the first of three pages this reads 1/3 and the previous button is off; at 3/3 the next
    // one is.
    pageNumbers->SetText(Format("{0}/{1}", currentPageIndex + 1, count));
    buttonPrev->SetInteractable(currentPageIndex > 0);
    buttonNext->SetInteractable(currentPageIndex < count - 1);
}

}
