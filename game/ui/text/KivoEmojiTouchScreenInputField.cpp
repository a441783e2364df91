/*
 * Lets a line be written on a keyboard panel of its own and takes the result over when that panel
 * closes. A selection or left click asks for the panel, LateUpdate opens it with the present text
 * and from then on checks each frame whether it is done or gone. Closing cuts the text, takes out
 * its tags and, if wanted, its emoji, then shows it and raises onEndEdit. A cancel takes the same
 * way with the text from before.
 */
#include "game/ui/text/KivoEmojiTouchScreenInputField.h"
#include "engine/core/Container.h"
#include "engine/core/Utf.h"
#include "engine/ui/EventSystem.h"
#include "game/foundation/configuration/MonkeyTester.h"
#include "game/localization/ArabicSupportUtils.h"

namespace kivo {

KIVO_COMPONENT(FakeTouchScreenKeyboard)
KIVO_COMPONENT(KivoEmojiTouchScreenInputField)

// --- the keyboard

void FakeTouchScreenKeyboard::Describe(Fields& f) {
    f("inputField", inputField).Required();
    f("OnBtnOk", &FakeTouchScreenKeyboard::OnBtnOk)("OnBtnCancel", &FakeTouchScreenKeyboard::OnBtnCancel);
}

Ref<FakeTouchScreenKeyboard> FakeTouchScreenKeyboard::Create(Container& instantiator, const std::string& text) {
    const Ref<FakeTouchScreenKeyboard> keyboard = instantiator.Instantiate<FakeTouchScreenKeyboard>(resource);
    keyboard->SetText(text);
    keyboard->inputField->Activate();
    return keyboard;
}

// Marks and hides the panel but does not destroy it, as the field still reads its text in
// DeactivateInputField.
void FakeTouchScreenKeyboard::OnBtnOk() {
    done = true;
    SetActive(false);
}

void FakeTouchScreenKeyboard::OnBtnCancel() {
    wasCanceled = true;
    OnBtnOk();
}

// --- the field

void KivoEmojiTouchScreenInputField::Describe(Fields& f) {
    Selectable::Describe(f);
    f("textComponent", m_TextComponent).Required()("placeholder", m_Placeholder)("text", m_Text);
    f("excludeEmojiCharacters", excludeEmojiCharacters)("emojiReplaceChar", m_EmojiReplaceChar);
    f("characterLimit", m_CharacterLimits)("endEdit", onEndEdit)("tooLong", m_OnNumCharExceedsEvent);
}

void KivoEmojiTouchScreenInputField::OnFieldsChanged() {
    Selectable::OnFieldsChanged();
    // SetText uses the text component without a check, so fields set before it is bound must not
    // get there.
    if (m_TextComponent)
        SetText(m_Text);
}

void KivoEmojiTouchScreenInputField::SetText(std::string value) {
    m_Text = std::move(value);
    // Only the shown copy goes through FixIfRtl; text(), the keyboard and onEndEdit get m_Text as
    // it was written.
    m_TextComponent->SetText(ArabicSupportUtils::FixIfRtl(m_Text));
    ShowPlaceholder();
}

void KivoEmojiTouchScreenInputField::ShowPlaceholder() {
    if (m_Placeholder)
        m_Placeholder->SetEnabled(m_Text.empty());
}

void KivoEmojiTouchScreenInputField::ActivateInputField() {
    if (!m_TextComponent || !IsActiveAndEnabled() || !IsInteractable())
        return;
    if (allowInput)
        keyboard->SetText(m_Text);
    else
        shouldActivateNextUpdate = true;
}

void KivoEmojiTouchScreenInputField::OpenKeyboard() {
    const Ref<EventSystem> events = EventSystem::Current();
    if (!events || MonkeyTester::MonkeyTesterActive)
        return;
    if (events->Selected() != &Owner())
        events->SetSelected(&Owner());
    keyboard = FakeTouchScreenKeyboard::Create(*instantiator, m_Text);
    allowInput = true;
    originalText = m_Text;
}

void KivoEmojiTouchScreenInputField::LateUpdate() {
    // A request that comes while OpenKeyboard is still selecting the field is cleared here later,
    // and !allowInput keeps it from opening a second panel.
    if (std::exchange(shouldActivateNextUpdate, false) && !allowInput)
        OpenKeyboard();
    else if (allowInput && (!keyboard || keyboard->IsDone())) {
        DeactivateInputField();
        // Gives up the selection only if it is still this field's, so that one which has moved on
        // is left alone.
        if (const Ref<EventSystem> events = EventSystem::Current(); events && events->Selected() == &Owner())
            events->SetSelected(nullptr);
    }
}

void KivoEmojiTouchScreenInputField::DeactivateInputField() {
    // A second call ends here, so onEndEdit is raised at most once for each opening.
    if (!std::exchange(allowInput, false))
        return;
    const Ref<FakeTouchScreenKeyboard> closed = std::exchange(keyboard, nullptr);
    std::string written = originalText;
    if (closed && !closed->wasCanceled) {
        // The cut comes before the tags go, so tags count towards the limit: with 7, "<b>word</b>"
        // goes on as "<b>word".
        written = CheckRichStyleTags(ClampText(closed->text()));
        if (excludeEmojiCharacters) {
            std::string plain;
            ScanEmoji(written, [&](std::string_view character, bool isEmoji) {
                plain += isEmoji ? std::string_view(m_EmojiReplaceChar) : character;
            });
            written = std::move(plain);
        }
    }
    if (closed)
        closed->Destroy();
    // A field that can't be used by now keeps its old text and raises nothing, though its panel is
    // gone.
    if (IsInteractable()) {
        SetText(std::move(written));
        onEndEdit.Raise(m_Text);
    }
}

std::string KivoEmojiTouchScreenInputField::ClampText(std::string_view str) {
    if (m_CharacterLimits <= 0)
        return std::string(str);
    // The limit counts UTF-16 units and size() counts bytes, but comparing the two sizes only asks
    // whether something was cut off.
    const std::string_view clamped = Utf16Prefix(str, static_cast<std::size_t>(m_CharacterLimits));
    if (clamped.size() < str.size())
        m_OnNumCharExceedsEvent.Raise();
    return std::string(clamped);
}

void KivoEmojiTouchScreenInputField::OnSelect(EventData& event) {
    Selectable::OnSelect(event);
    ActivateInputField();
}

void KivoEmojiTouchScreenInputField::OnPointerClick(PointerEvent& event) {
    if (event.button == PointerButton::Left)
        ActivateInputField();
}

}
