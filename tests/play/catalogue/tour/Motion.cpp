// The page of moving things.
#include "engine/core/SceneObject.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"

namespace kivo {

// Runs to and fro, after one of the eases.
class Runner : public Component {
public:
    void Describe(Fields& f) override { f("ease", ease)("way", way)("seconds", seconds); }
    void OnEnable() override {
        // Starts each run from the same place, whatever point the last one was killed at.
        GetRect().SetAnchoredPosition({0, 0});
        run = Tween::AnchoredX(&GetRect(), way, seconds).Ease(ease).Delay(0.3f).Loops(-1, LoopType::Yoyo);
    }
    void OnDisable() override { run.Kill(); }

private:
    Ease ease = Ease::Linear;
    float way = 300, seconds = 1.5f;
    Tween run;
};
KIVO_COMPONENT(Runner)

// Panels come in one after the other, stay a while, and make room for the next round.
class Parade : public Component {
public:
    void Describe(Fields& f) override { f("panels", panels)("stay", stay); }
    void OnEnable() override {
        // The homes are noted only once: by the next enabling a panel may stand away from its
        // home, and that place would be taken for it.
        if (homes.empty())
            for (const Ref<CanvasGroup>& panel : panels)
                homes.push_back(panel->GetRect().AnchoredPosition());
        for (const Ref<CanvasGroup>& panel : panels)
            panel->alpha = 0;
        StartRoutine(March());
    }

private:
    Routine March() {
        for (;;) {
            for (std::size_t i = 0; i < panels.size(); ++i) {
                const float delay = 0.12f * static_cast<float>(i);
                const Ref<CanvasGroup>& panel = panels[i];
                RectTransform* rect = &panel->GetRect();
                Tween::Fade(panel, 1, 0.25f).Delay(delay);
                // The start is given outright, because from the second round on the panel stands
                // 60 units off its home.
                Tween::AnchoredPosition(rect, homes[i], 0.5f)
                    .Delay(delay)
                    .Ease(Ease::OutBack)
                    .From(homes[i] + Vec2(260, 0));
                Tween::Scale(rect, 1, 0.5f).Delay(delay).Ease(Ease::OutBack).From(Vec3(0.7f));
            }
            // Counted from the start of the entrance. With five panels the last sets off after
            // 0.48 s and is home at 0.98 s, so the default 4 leaves about three seconds of rest.
            co_await Seconds(stay);
            for (std::size_t i = 0; i < panels.size(); ++i) {
                const float delay = 0.06f * static_cast<float>(i);
                Tween::Fade(panels[i], 0, 0.3f).Delay(delay);
                Tween::AnchoredPosition(&panels[i]->GetRect(), homes[i] + Vec2(0, -60), 0.3f)
                    .Delay(delay)
                    .Ease(Ease::InQuad);
            }
            // Must cover the leaving, or the next round meets panels still on their way: the last
            // of n is done after 0.06 * (n - 1) + 0.3 s, which fits for up to eleven.
            co_await Seconds(0.9f);
        }
    }

    std::vector<Ref<CanvasGroup>> panels;
    std::vector<Vec2> homes;
    float stay = 4;
};
KIVO_COMPONENT(Parade)

}
