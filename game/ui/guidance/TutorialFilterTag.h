#pragma once
#include "engine/core/SceneObject.h"

namespace kivo {

// Marks something that stays usable while a tutorial refuses all other clicks.
class TutorialFilterTag : public Component {
public:
    void Describe(Fields& f) override { f("FilterTag", FilterTag).Required(); }
    std::string FilterTag;
};

}
