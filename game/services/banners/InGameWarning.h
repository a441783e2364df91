#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/Singletons.h"

namespace kivo {

// A few words in the middle of the screen that grow and fade. A new one replaces the last.
class InGameWarning : public KivoBehaviourList<InGameWarning> {
public:
    static void Create(const std::string& text, Color color, std::optional<float> totalTime = {});
    static void KillAll();

    void Describe(Fields& f) override;
    void Start() override;

private:
    Ref<Text> text;
    Ref<CanvasGroup> group;
    std::optional<float> totalTimeOverride;
};

}
