#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// A text further down, found by its tag. Without one, reading answers nothing and writing changes nothing.
class TextExtension : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("LookupTag", LookupTag); }
    Tags LookupTag = Tags::None;

    Ref<Text> Underlying();
    std::string text() { return Underlying() ? found->GetText() : std::string(); }
    void SetText(std::string value);
    Color GetColor() { return Underlying() ? found->GetColor() : Color(); }
    void SetColor(Color value);
    std::shared_ptr<Font> GetFont() { return Underlying() ? found->GetStyle().font : nullptr; }
    void SetFont(std::shared_ptr<Font> value);

private:
    Ref<Text> found;
};

// One way to reach a text with marks in it, wherever the template keeps it.
class RichTextTextExtension : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("underlyingText", underlyingText); }
    const Ref<Text>& UnderlyingText() const { return underlyingText; }
    const std::string& text() const { return underlyingText->GetText(); }
    void SetText(std::string value) { underlyingText->SetText(std::move(value)); }

private:
    Ref<Text> underlyingText;
};

class ButtonExtension : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("underlying", underlying); }
    const Ref<Button>& Underlying() const { return underlying; }
    WidgetEvent<>& onClick() const { return underlying->click; }
    bool interactable() const { return underlying->IsSelfInteractable(); }
    void SetInteractable(bool value) { underlying->SetInteractable(value); }

private:
    Ref<Button> underlying;
};

}
