#pragma once
#include "engine/draw/Mesh.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Wipes from one picture to another on the mesh beside it, then stays on the new one.
class TextureTransition : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Set(const Material& materialFrom, std::shared_ptr<Material> materialTo, float transitionTime,
             float widthMultiplier, bool leftToRight);
    void Update() override;
    void FinalizeTransition();

private:
    std::string shaderTransition = "World/Wipe", shaderTransitionRightToLeft = "World/Wipe",
                shaderDefault = "World/Picture";
    std::shared_ptr<Material> _materialTo, _createdMaterial;
    double _animStartTime = 0;
    float _transitionTime = 0;
};

}
