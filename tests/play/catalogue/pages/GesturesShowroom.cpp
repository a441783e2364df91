/*
 * Wires swipes to a page switcher, a question to its answers and a slider to a number that fades
 * away, and replays the entrance of a group of rows on request.
 */
#include "tests/play/catalogue/pages/GesturesShowroom.h"
#include "game/localization/Translator.h"

namespace kivo {

KIVO_COMPONENT(GesturesShowroom)

void GesturesShowroom::Describe(Fields& f) {
    f("swipes", swipes)("pages", pages)("options", options)("rows", rows)("waiting", waiting)("steps", steps)("reached",
                                                                                                              reached);
    f("Again", &GesturesShowroom::Again)("Reach", &GesturesShowroom::Reach);
}

void GesturesShowroom::Start() {
    swipes->OnLeftSwipe.Subscribe(pages.Get(), &DialogPageSwitcherUIButtons::UI_NextPage);
    swipes->OnRightSwipe.Subscribe(pages.Get(), &DialogPageSwitcherUIButtons::UI_PrevPage);
    options->Set(this, Translator::T("R_U_SURE_YOU_WANT_TO_LOG_OUT"));
    steps->RefreshObjects();
    Again();
}

// The slider's float is rounded to a whole stage, and the number shown is read back from steps
// instead of taken from the argument.
void GesturesShowroom::Reach(float step) {
    steps->SetStage(static_cast<int>(std::lround(step)));
    reached->GetComponentInChildren<Text>(true)->SetText(std::to_string(steps->Stage()));
    reached->FadeIn(0.15f);
    // Without this, the timer of an earlier step would fade out the number that has just been
    // shown.
    hiding.Stop();
    hiding = RunAfter(0.8f, [this] { reached->FadeOut(0.3f); });
}

void GesturesShowroom::Again() {
    for (const Ref<SceneObject>& row : rows)
        row->SetActive(false);
    waiting->Show(0, 0.2f);
    RunAfter(0.5f, [this] {
        waiting->Hide(0.2f);
        float delay = 0.15f;
        for (const Ref<SceneObject>& row : rows) {
            row->SetActive(true);
            // The delay grows before it is used, so the rows start after 0.23, 0.31, 0.39 seconds
            // and so on.
            row->GetOrAddComponent<ScaleInAtEnable>()->Set(delay += 0.08f);
        }
    });
}

// Start hands this object to options as the provider of these two answers.
TooltipWithOptions::Options GesturesShowroom::GetOptions() {
    using Color = OptionButtonItem::ButtonColor;
    return {{Color::Green, {}, Translator::T("YES_BUTTON")}, {Color::Red, {}, Translator::T("NO_BUTTON")}};
}

}
