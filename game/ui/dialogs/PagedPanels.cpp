/*
 * Clones pages and fills them with items in one component, and steps through ready-made pages in
 * the other. In the panel, Start makes an indicator for each page, and both buttons lead to GoTo,
 * which moves the scroll view, the indicators and the text together. GoTo indexes pageIndicators
 * by page number, so Start has to run before it.
 */
#include "game/ui/dialogs/PagedPanels.h"
#include "game/localization/LocKey.h"
#include "game/localization/Translator.h"

namespace kivo {

KIVO_COMPONENT(DynamicPageFiller)
KIVO_COMPONENT(PanelWithPages)

void DynamicPageFiller::Describe(Fields& f) {
    f("pagesRoot", pagesRoot)("pageTemplateObject", pageTemplateObject)("toggleTemplateObject", toggleTemplateObject);
    f("maxElementsPerPage", maxElementsPerPage);
}

Ref<SceneObject> DynamicPageFiller::Spawn(const Ref<SceneObject>& original, Transform& parent) {
    const Ref<SceneObject> copy = instantiator->Instantiate(original, &parent);
    copy->SetActive(true);
    return copy;
}

void DynamicPageFiller::SpawnItems(const std::vector<TemplateWithInitialization>& items) {
    // The template must not show as a page of its own; Spawn switches its copies on.
    pageTemplateObject->SetActive(false);
    Ref<SceneObject> page = Spawn(pageTemplateObject, *pagesRoot);
    int onPage = 0;
    for (const TemplateWithInitialization& entry : items) {
        // Tested before an item is placed, so a full last page is not followed by an empty one:
        // with 4 per page, 4 items give one page, and 9 give three pages and two new toggles. An
        // empty list still leaves one blank page.
        if (onPage == maxElementsPerPage) {
            page = Spawn(pageTemplateObject, *pagesRoot);
            Spawn(toggleTemplateObject, *toggleTemplateObject->GetTransform().Parent());
            onPage = 0;
        }
        const Ref<SceneObject> item = Spawn(entry.Template, page->GetTransform());
        entry.OnSpawned(item);
        ItemsAndPages.push_back({item, page});
        ++onPage;
    }
}

void PanelWithPages::Describe(Fields& f) {
    f("pages", pages)("pageIndicatorTemplate", pageIndicatorTemplate)("scrollRectPosition", scrollRectPosition);
    f("leftButton", leftButton)("rightButton", rightButton)("pagesText", pagesText);
}

void PanelWithPages::Start() {
    SceneObject& original = pageIndicatorTemplate->Owner();
    for (std::size_t i = 0; i < pages.size(); ++i) {
        const Ref<SceneObject> copy = instantiator->Instantiate(&original, original.GetTransform().Parent());
        copy->SetActive(true);
        pageIndicators.push_back(copy->GetComponent<OnOffFadableCanvasGroup>());
        pageIndicators.back()->TurnOffInstantly();
    }
    // It is not in pageIndicators, so nothing would ever turn it off: left active, it would be one
    // dot too many.
    original.SetActive(false);
    if (!pageIndicators.empty())
        pageIndicators.front()->TurnOn();
    ShowPosition();
    leftButton->OnClick(this, &PanelWithPages::GoLeft);
    rightButton->OnClick(this, &PanelWithPages::GoRight);
}

void PanelWithPages::GoTo(int page) {
    // Also stops an empty panel here, before pageIndicators is indexed.
    if (page < 0 || page >= static_cast<int>(pages.size()))
        return;
    pageIndicators[static_cast<std::size_t>(currentPageIndex)]->TurnOff();
    currentPageIndex = page;
    const auto index = static_cast<std::size_t>(page);
    scrollRectPosition->ScrollTo(&pages[index]->GetRect(), true, {}, 0, 0.5f, Ease::InOutSine);
    pageIndicators[index]->TurnOn();
    ShowPosition();
}

void PanelWithPages::ShowPosition() {
    const int count = static_cast<int>(pages.size());
    // The index starts at 0 and the text at 1, so index 1 of 5 reads 2/5. Without pages it reads
    // 0/0 and both buttons are disabled.
    pagesText->SetText(Translator::T("PART_X_TEXT", Format("{0}/{1}", std::min(currentPageIndex + 1, count), count)));
    leftButton->SetInteractable(currentPageIndex > 0);
    rightButton->SetInteractable(currentPageIndex < count - 1);
}

}
