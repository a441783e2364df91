/*
 * Shows one short warning at a time: Create clears the old ones, instantiates a new one and fills
 * it in, and Start then reads that text and time to run the tweens.
 */
#include "game/services/banners/InGameWarning.h"

#include "engine/core/Scenes.h"
#include "engine/core/Utf.h"
#include "engine/motion/Tween.h"

namespace kivo {

KIVO_COMPONENT(InGameWarning)

void InGameWarning::Describe(Fields& f) {
    f("text", text).Required()("group", group).Required();
}

void InGameWarning::Create(const std::string& text, Color color, std::optional<float> totalTime) {
    KillAll();
    const auto warning = Scenes::Project().Instantiate<InGameWarning>("InGameWarning");
    warning->text->SetText(text);
    warning->text->SetColor(color);
    warning->totalTimeOverride = totalTime;
}

void InGameWarning::KillAll() {
    // Goes over a copy, so the loop holds even if a destroyed warning leaves All().
    for (InGameWarning* warning : std::vector(All()))
        warning->Owner().Destroy();
}

void InGameWarning::Start() {
    constexpr float fadeIn = 0.3f, fadeOut = 0.5f;
    // Up to 15 UTF-16 units last 1.8 seconds, 30 or more last 3; 24 units give 0.6 and so 2.52
    // seconds.
    const float length = std::clamp((static_cast<float>(Utf16Length(text->GetText())) - 15) / 15, 0.0f, 1.0f);
    const float total = totalTimeOverride.value_or(1.8f + 1.2f * length);
    Tween::Fade(group, 1, fadeIn).From(0.0f).Ease(Ease::Linear);
    Tween::Scale(text->Owner(), 1.2f, total).Ease(Ease::Linear);
    Tween::Fade(group, 0, fadeOut).Delay(total - fadeOut).Ease(Ease::Linear).OnComplete(this, [this] {
        Owner().Destroy();
    });
}

}
