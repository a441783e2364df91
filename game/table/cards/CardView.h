/*
 * Gives game code one way to handle a card, whether it shows its face, its back or nothing. The
 * common base does picking, layers and highlights, which the face-up view widens with picture,
 * flash effect and shadows. The card back and the mock answer calls that mean nothing to them with
 * empty bodies, so callers need not ask which kind they hold.
 */
#pragma once
#include "engine/draw/Raycast.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/table/cards/CardHighlight.h"
#include "game/table/cards/CardMeshGenerator.h"

namespace kivo {

// What face-up and face-down cards have in common.
class CardViewBase : public KivoBehaviour, public ICardView {
public:
    // In world units, measured along the ray.
    static constexpr float reach = 1000; // of rays

    void Describe(Fields& f) override { f("collider", _collider).Required()("highlight", highlight); }

    void SetLayer(CardLayer layer) override;
    SceneObject& GetSceneObject() const override { return Owner(); }
    bool CheckCollision(const Ray& ray) const override;
    void SetCardHighlight(Color color, CardHighlightType highlightType, bool instant) override {
        highlight.Set(color, highlightType, instant);
    }
    void FlashCardHighlight(Color color) override { highlight.Flash(color); }
    void ClearCardHighlight(bool instant, float delay) override { highlight.Clear(instant, delay); }
    // Turns false as soon as clearing begins, even while the light is still fading or waiting out
    // a delay.
    bool HasActiveHighlight() const override { return highlight.IsActive(); }
    Color GetHighlightColor() const override { return highlight.GetColor(); }

private:
    // Required, because every collision check reads it.
    Ref<Collider> _collider;
    CardHighlight highlight;
};

// A card that shows its face.
class CardView : public CardViewBase {
public:
    static constexpr char INDICATE_FLASH_ON[] = "INDICATE_FLASH_ON"; // of the card's shader

    void Describe(Fields& f) override;
    // Must run before SetCard, which asks the generator for mesh and material.
    void Inject(Container& c) override { c(cardMeshGenerator); }
    void Awake() override;

    void SetLayer(CardLayer layer) override;
    void SetCard(const Card& card) override;
    const Card& GetCard() const { return card; }
    void SetIndicateFlashEffect(bool on) override;
    // Fades the bulb along with the highlight, with the same delay.
    void ClearCardHighlight(bool instant, float delay) override;
    void ToggleShadow(CardViewShadow shadow) override;

private:
    void TryRevertToSharedMaterial();

    Ref<CardSurface> meshRenderer, _bulbRenderer;
    Ref<SceneObject> _fullShadowObject, _slightShadowObject;
    ICardMeshGenerator* cardMeshGenerator = nullptr;
    Card card;
    // The shared material of the present card, to return to when the flash effect ends.
    std::shared_ptr<Material> currentMaterial;
    bool indicateFlashOn = false;

    // The lying position is taken from the full shadow in Awake; the raised one is authored.
    Vec3 lyingShadowPosition{0, 0, 0}, raisedShadowPosition{0, 0, 0}; // a lifted card's shadow falls further away
    // The state the full shadow was last sent to; it stays false on a card without that shadow.
    bool raised = false;
};

// A card that lies on its face.
class CardBackView : public CardViewBase {
public:
    // Starts without a light, even if the template was saved with one visible.
    void Awake() override { ClearCardHighlight(true, 0); }
    void SetCard(const Card& card) override;
    void SetIndicateFlashEffect(bool) override {}
    void ToggleShadow(CardViewShadow) override {}
};

// Stands for a card where nobody looks.
class CardViewMock : public KivoBehaviour, public ICardView {
public:
    void SetCard(const Card&) override {}
    void SetIndicateFlashEffect(bool) override {}
    void SetLayer(CardLayer) override {}
    SceneObject& GetSceneObject() const override { return Owner(); }
    // No ray ever hits it, so a mock cannot be picked.
    bool CheckCollision(const Ray&) const override { return false; }
    void SetCardHighlight(Color, CardHighlightType, bool) override {}
    void FlashCardHighlight(Color) override {}
    void ClearCardHighlight(bool, float) override {}
    bool HasActiveHighlight() const override { return false; }
    Color GetHighlightColor() const override { return Color::Clear(); }
    void ToggleShadow(CardViewShadow) override {}
};

}
