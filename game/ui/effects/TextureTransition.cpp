/*
 * Runs a timed wipe between two textures by swapping the material of the MeshRenderer on the same
 * object. Set builds a wipe material from both main textures and notes the start time, Update
 * feeds it the elapsed time, and FinalizeTransition replaces it with a plain material that shows
 * the target. A non-null _createdMaterial is the sign that a wipe is running.
 */
#include "game/ui/effects/TextureTransition.h"
#include "engine/core/Time.h"

namespace kivo {

KIVO_COMPONENT(TextureTransition)

void TextureTransition::Describe(Fields& f) {
    f("shaderTransition", shaderTransition)("shaderTransitionRightToLeft", shaderTransitionRightToLeft);
    f("shaderDefault", shaderDefault);
}

void TextureTransition::Set(const Material& materialFrom, std::shared_ptr<Material> materialTo, float transitionTime,
                            float widthMultiplier, bool leftToRight) {
    // Kept as a member because FinalizeTransition reads its texture again when the wipe is over;
    // it must not be null.
    _materialTo = std::move(materialTo);
    _transitionTime = transitionTime;
    _animStartTime = Time::Now();
    _createdMaterial = Material::Create(leftToRight ? shaderTransition : shaderTransitionRightToLeft);
    _createdMaterial->SetTexture("_SourceTex", materialFrom.GetTexture("_MainTex"));
    _createdMaterial->SetTexture("_MainTex", materialFrom.GetTexture("_MainTex"));
    _createdMaterial->SetTexture("_TargetTex", _materialTo->GetTexture("_MainTex"));
    _createdMaterial->SetFloat("_WidthMultiplier", widthMultiplier);
    _createdMaterial->SetFloat("_LeftToRight", leftToRight ? 0 : 1);
    _createdMaterial->SetFloat("_FullTransitionTime", transitionTime);
    GetComponent<MeshRenderer>()->SetSharedMaterial(_createdMaterial);
}

void TextureTransition::Update() {
    if (!_createdMaterial)
        return;
    // The subtraction is done in double and only the small difference becomes a float, so a long
    // running time costs no precision.
    const float time = static_cast<float>(Time::Now() - _animStartTime);
    // The shader never gets a time beyond the end: with a transition of 0.5 s, a frame at 0.52 s
    // still sends 0.5 and then finishes.
    _createdMaterial->SetFloat("_AnimTime", glm::clamp(time, 0.0f, _transitionTime));
    if (time >= _transitionTime)
        FinalizeTransition();
}

void TextureTransition::FinalizeTransition() {
    // Makes the next Update return at once, so the plain material stays. This also holds when a
    // caller ends the wipe early.
    _createdMaterial = nullptr;
    const std::shared_ptr<Material> plain = Material::Create(shaderDefault);
    plain->SetTexture("_MainTex", _materialTo->GetTexture("_MainTex"));
    GetComponent<MeshRenderer>()->SetSharedMaterial(plain);
}

}
