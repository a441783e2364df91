#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Shadow.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// A drop shadow whose offset has a depth and grows with a text that fits itself into its rectangle.
class UiDropShadowZ : public KivoBehaviour, public MeshEffect {
public:
    void Describe(Fields& f) override;
    void OnEnable() override { MarkGraphic(); }
    void OnDisable() override { MarkGraphic(); }
    void OnFieldsChanged() override { MarkGraphic(); }

    const Color& effectColor() const { return m_EffectColor; }
    const Vec3& effectDistance() const { return m_EffectDistance; }
    bool useGraphicAlpha() const { return m_UseGraphicAlpha; }
    void SetEffectColor(Color value);
    void SetEffectDistance(Vec3 value);
    void SetUseGraphicAlpha(bool value);

    void Modify(MeshData& mesh) override;

    // Turns the corners from start up to end into their shadow, and puts the corners themselves behind all others.
    void ApplyShadow(std::vector<Vertex>& verts, std::uint32_t color, std::size_t start, std::size_t end, float x,
                     float y, float z) const;
    // The same where the list has room enough.
    void ApplyShadowZeroAlloc(std::vector<Vertex>& verts, std::uint32_t color, std::size_t start, std::size_t end,
                              float x, float y, float z) const;

private:
    void MarkGraphic();
    Color m_EffectColor{0, 0, 0, 0.5f};
    Vec3 m_EffectDistance{0, 0, 1};
    bool m_UseGraphicAlpha = true; // the shadow fades with the graphic
};

// Grows or shrinks a text until it just fits, and its shadow with it, whenever another text is set.
class BetterTextBestFit : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("MaxSize", MaxSize)("MinSize", MinSize); }
    void Awake() override;
    void LateUpdate() override;

    int MaxSize = 100, MinSize = 10;

private:
    Ref<Text> text;
    Ref<Shadow> shadow;
    float initialFontSize = 30;
    Vec2 shadowDist{0, 0};
    std::optional<std::string> lastText;
};

// A text of a template that code reads and writes; without one, writing does nothing.
class UiText {
public:
    void Describe(Fields& f) { f("text", component); }
    const std::string& text() const { return Get().GetText(); }
    Color color() const { return Get().GetColor(); }
    void SetText(std::string value) const;
    void SetColor(Color value) const;

private:
    Text& Get() const;
    Ref<Text> component;
};

// Presses a button's content down with the button.
class ButtonContentMoverOnPush : public KivoBehaviour,
                                 public PointerDownHandler,
                                 public PointerUpHandler,
                                 public PointerEnterHandler,
                                 public PointerExitHandler {
public:
    void Describe(Fields& f) override { f("buttonContent", buttonContent).Required()("pushOffset", pushOffset); }
    void Start() override;
    void OnDisable() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerEnter(PointerEvent& event) override;
    void OnPointerExit(PointerEvent& event) override;

private:
    void Move(bool down);
    Ref<Transform> buttonContent;
    float pushOffset = 0;
    Vec3 initPos{0, 0, 0}; // within the button, so it may be moved or scrolled
    bool isButtonPushed = false;
};

// Dims a button's text, and takes its shadows away, while the button can't be used.
class ButtonInteractableTextColor : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Awake() override;
    void LateUpdate() override;

private:
    Ref<Button> button;
    Ref<Text> targetText;
    Color defaultColor, noninteractiveColorMultiplier{0.7f, 0.7f, 0.7f, 1};
    bool disableTextShadows = false;
    std::vector<Ref<Shadow>> shadows;
    std::optional<bool> lastInteractable;
};

// Marks a button that silences something, and names its pictures. Whoever handles the click shows them.
class UiMuteButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override;

    Ref<Image> icon;
    std::shared_ptr<Sprite> sprite_active, sprite_muted;
};

// Marks a button that has other contents while it can't be used.
class ButtonInteractableContentSwapper : public KivoBehaviour {};

// On a toggle: hides the image beside it while it is on.
class DisableImageWhenToggled : public KivoBehaviour {
public:
    void Awake() override;
    void toggled(bool on);
};

// Fades its state's colour on every image below it. Images that come later keep theirs.
class ButtonWithAllChildrenImagesAsTargets : public Button {
protected:
    void DoStateTransition(SelectionState state, bool instant) override;
    virtual Routine TweenColorFromCurrent(Color color, float duration);

private:
    std::vector<Ref<Image>> targetImgs;
};

}
