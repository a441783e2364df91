#pragma once
#include "engine/core/Scenes.h"
#include "engine/ui/Text.h"
#include "game/tutorial/engine/TutorialStage.h"

namespace kivo {

// For whoever writes lessons: everything that a step can show, one after the other, over the card table.
//   kivo --scene Guidance                    all of it; what waits for the player waits here, too
//   kivo --scene Guidance --play Progress    one of them, over and over
class TutorialShowroom : public Installer {
public:
    void Describe(Fields& f) override;
    void InstallBindings(Container& scene) override;
    void Inject(Container& c) override;
    void Update() override;

    static std::vector<std::string> Names();
    const std::string& Caption() const { return caption->GetText(); } // what is shown now

private:
    Ref<Text> caption;
    class Arguments* arguments = nullptr;
    class TutorialState* tutorialState = nullptr;
};

}
