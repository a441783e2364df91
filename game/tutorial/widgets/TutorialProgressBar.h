#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// How far a lesson has come: the name of its present stage, and an item for each of them.
class TutorialProgressBar : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/Tutorial/TutorialProgressBar";

    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void Awake() override;

    void SetStageCount(int stageCount); // adds so many items
    void SetStage(int id, const std::string& text);

private:
    Ref<Text> stageName;
    Ref<Image> barItem; // what the items are copied from
    std::shared_ptr<Sprite> itemSprite_done, itemSprite_current, itemSprite_empty;
    std::vector<Ref<Image>> items;
    int stageCount = 0; // of the lesson for which the template was made
    Container* container = nullptr;
};

}
