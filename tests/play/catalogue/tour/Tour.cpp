/*
 * Turns pages by their tabs, widens a camera's view in narrow windows, and shapes a sentence for
 * right-to-left text. A page change goes through the toggles: Show switches a tab on, the tab's
 * handler calls Turn, and Turn swaps the page and the scenery behind it. While shown equals the
 * number of pages, none counts as shown.
 */
#include "tests/play/catalogue/tour/Tour.h"
#include "engine/app/Arguments.h"
#include "engine/core/Container.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Tween.h"
#include "engine/text/RightToLeft.h"
#include "engine/ui/Text.h"

namespace kivo {

KIVO_COMPONENT(Tour)
KIVO_COMPONENT(KeepInSight)
KIVO_COMPONENT(Sentence)

void Tour::Describe(Fields& f) {
    f("pages", pages).Required()("tabs", tabs).Required();
    f("table", table)("ground", ground)("voice", voice)("Show", &Tour::Show);
}

void Tour::Inject(Container& container) {
    container.Optional(arguments);
}

void Tour::Start() {
    for (std::size_t i = 0; i < tabs.size(); ++i)
        tabs[i]->OnChanged(this, [this, i](bool on) {
            if (on && i != shown)
                Turn(i);
        });
    shown = pages.size(); // none yet
    Show(0);
    if (!arguments || !arguments->Has("page"))
        return;
    // Back to none, so that this page too appears without fade or sound.
    shown = pages.size();
    // The argument counts from 1: 3 opens index 2, and 0 is raised to 1.
    Show(std::clamp(static_cast<int>(arguments->Number("page", 1)), 1, static_cast<int>(pages.size())) - 1);
}

void Tour::Show(int page) {
    const Ref<Toggle>& tab = tabs.at(static_cast<std::size_t>(page));
    if (tab->IsOn())
        Turn(static_cast<std::size_t>(page));
    else
        tab->SetOn(true);
}

void Tour::Turn(std::size_t page) {
    const bool first = shown == pages.size();
    shown = page;
    for (std::size_t i = 0; i < pages.size(); ++i)
        pages[i]->SetActive(i == page);
    table->SetActive(page == 0);
    ground->SetActive(page != 0);
    if (first)
        return;
    pages[page]->alpha = 0;
    Tween::Fade(pages[page], 1, 0.25f);
    Tween::Scale(&pages[page]->GetTransform(), 1, 0.25f).From(Vec3(0.97f));
    if (voice)
        voice->Play();
}

void KeepInSight::Awake() {
    Screen::SizeChanged().Subscribe(this, &KeepInSight::Fit);
    Fit();
}

void KeepInSight::Fit() {
    const Ref<Camera> camera = GetComponent<Camera>();
    // Keeps the composed width in sight by growing the height: 40 degrees made for 16:9 become
    // about 51.8 in a 4:3 window. Wider windows keep the 40.
    const float half = std::tan(glm::radians(fieldOfView) / 2) * std::max(1.0f, aspect / camera->Aspect());
    camera->fieldOfView = glm::degrees(2 * std::atan(half));
}

void Sentence::Awake() {
    GetComponent<Text>()->SetText(ShapeRightToLeft(sentence));
}

}
