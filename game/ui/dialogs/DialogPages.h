/*
 * Offers paging: one component shows a page by its id, another steps through a list of such ids.
 * The second keeps an index and passes ids on to the first, which runs the fades and knows the
 * current page. Both belong on the same object, since the one looks for the other there in Awake.
 */
#pragma once
#include "engine/motion/Ease.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

#include <map>

namespace kivo {

// Shows one of several named pages and cross-fades between them.
//   <DialogPageSwitcher startPageID="main"><pages><page Id="main" Item="#main"/> …</pages></DialogPageSwitcher>
class DialogPageSwitcher : public KivoBehaviour {
public:
    struct PageDefinition {
        std::string Id;
        Ref<CanvasGroup> Item;
        void Describe(Fields& f) { f("Id", Id)("Item", Item); }
    };
    void Describe(Fields& f) override;
    void Awake() override;

    void SwitchToPage(std::string pageId);
    void SwitchToPageInstant(std::string pageId);
    // Changes as soon as a switch begins, while the old page is still fading out.
    const std::string& CurrentPageID() const { return currentPageID; }

private:
    CanvasGroup* Find(const std::string& pageId) const; // none where no page was shown yet
    void Hide(const std::string& pageId);

    std::vector<PageDefinition> pages;
    std::string startPageID, currentPageID;
    float fadeTime = 0.2f;
    Ease fadeEase = Ease::Linear;
    // Filled in Awake; before that, switching throws.
    std::map<std::string, Ref<CanvasGroup>> pagesById;
};

// Leads through the pages of the switcher beside it with two buttons and a counter.
class DialogPageSwitcherUIButtons : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Awake() override { switcher = GetComponent<DialogPageSwitcher>(); }
    void Start() override;
    void UI_NextPage() { SwitchToPage(currentPageIndex + 1); }
    void UI_PrevPage() { SwitchToPage(currentPageIndex - 1); }
    void SwitchToPage(int pageNo);

private:
    void ShowPosition();
    Ref<DialogPageSwitcher> switcher;
    Ref<Button> buttonPrev, buttonNext;
    Ref<Text> pageNumbers;
    // Ids of the switcher's pages, in the order in which the buttons lead through them.
    std::vector<std::string> pages;
    // Counted from 0; the counter shows one more.
    int startPageIndex = 0, currentPageIndex = 0;
};

// Holds a flag and two positions that are set by name, and has no behaviour of its own.
class Dialog2D : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("isOn", isOn)("popPositionFrom", popPositionFrom)("popPositionTo", popPositionTo);
    }
    bool isOn = false;
    Vec3 popPositionFrom{0, 0, 0}, popPositionTo{0, 0, 0};
};

}
