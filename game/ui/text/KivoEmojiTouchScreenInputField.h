#pragma once
#include "engine/ui/InputField.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/ui/text/KivoEmojiText.h"

namespace kivo {

// The panel that stands in for a phone's keyboard: a line to write on, OK and Cancel.
class FakeTouchScreenKeyboard : public KivoBehaviour {
public:
    static constexpr char resource[] = "P_FakeTouchScreenKeyboard";
    void Describe(Fields& f) override;
    static Ref<FakeTouchScreenKeyboard> Create(Container& instantiator, const std::string& text);
    void Destroy() { Owner().Destroy(); }

    const std::string& text() const { return inputField->GetText(); }
    void SetText(const std::string& value) { inputField->SetText(value); }
    bool IsDone() const { return done || !Owner().IsActiveSelf(); }
    bool wasCanceled = false, done = false;
    void OnBtnOk();
    void OnBtnCancel();

private:
    Ref<InputField> inputField;
};

// A line that is written on a keyboard of its own and shown when that closes, emoji and all.
class KivoEmojiTouchScreenInputField : public Selectable, public PointerClickHandler {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { instantiator = &c; }
    void OnFieldsChanged() override;
    void LateUpdate() override;

    const std::string& text() const { return m_Text; }
    void SetText(std::string value); // raises nothing
    void ActivateInputField();
    void DeactivateInputField(); // takes over what was written

    std::string ClampText(std::string_view str);
    std::string CheckRichStyleTags(std::string_view str) const { return KivoEmojiText::RemoveRichTextStyleTags(str); }

    WidgetEvent<std::string> onEndEdit;
    WidgetEvent<> m_OnNumCharExceedsEvent; // something was cut off
    bool excludeEmojiCharacters = false;   // each gives way to the replacement
    std::string m_EmojiReplaceChar = "?";
    int m_CharacterLimits = 0; // UTF-16 units; 0 for none

    void OnSelect(EventData& event) override;
    void OnPointerClick(PointerEvent& event) override;

private:
    void OpenKeyboard();
    void ShowPlaceholder();

    Container* instantiator = nullptr;
    Ref<KivoEmojiText> m_TextComponent;
    Ref<Graphic> m_Placeholder;
    Ref<FakeTouchScreenKeyboard> keyboard;
    std::string m_Text, originalText;
    bool allowInput = false, shouldActivateNextUpdate = false;
};

}
