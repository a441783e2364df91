#pragma once
#include "engine/core/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/ui/motion/OnOffFadableCanvasGroup.h"
#include "game/ui/widgets/ScrollRectPosition.h"

namespace kivo {

// Spreads items over as many pages as they need, with a toggle for each page.
class DynamicPageFiller : public KivoBehaviour {
public:
    struct TemplateWithInitialization {
        Ref<SceneObject> Template;
        std::function<void(const Ref<SceneObject>&)> OnSpawned;
    };
    struct ItemAndPage {
        Ref<SceneObject> Item, Page;
    };

    void Describe(Fields& f) override;
    void Inject(Container& c) override { instantiator = &c; }
    void SpawnItems(const std::vector<TemplateWithInitialization>& items);
    std::vector<ItemAndPage> ItemsAndPages; // in the order of their making

private:
    Ref<SceneObject> Spawn(const Ref<SceneObject>& original, Transform& parent);

    Container* instantiator = nullptr;
    Ref<Transform> pagesRoot;
    Ref<SceneObject> pageTemplateObject, toggleTemplateObject; // the toggle is the first page's
    int maxElementsPerPage = 4;
};

// Fixed pages in a scroll view, with two buttons, a dot for each page and "Part 2/5".
class PanelWithPages : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { instantiator = &c; }
    void Start() override;
    void GoLeft() { GoTo(currentPageIndex - 1); }
    void GoRight() { GoTo(currentPageIndex + 1); }

private:
    void GoTo(int page);
    void ShowPosition();

    Container* instantiator = nullptr;
    std::vector<Ref<CanvasGroup>> pages;
    Ref<OnOffFadableCanvasGroup> pageIndicatorTemplate;
    Ref<ScrollRectPosition> scrollRectPosition;
    Ref<Button> leftButton, rightButton;
    Ref<Text> pagesText;
    std::vector<Ref<OnOffFadableCanvasGroup>> pageIndicators;
    int currentPageIndex = 0;
};

}
