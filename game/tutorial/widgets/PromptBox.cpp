/*
 * Shows a text box that the player can close, or a hint without working buttons that the program
 * closes. Both go through Open, which fills the box while it is transparent and moves it into its
 * parent's bounds a frame later. Closing fades it out, switches it off and then runs the stored
 * callback. The state tells a shown box from one that is already fading, so a second request to
 * close does nothing.
 */
#include "game/tutorial/widgets/PromptBox.h"
#include "engine/core/Utf.h"
#include "engine/motion/Tween.h"
#include "engine/text/RightToLeft.h"
#include "game/foundation/helpers/Geometry.h"
#include "game/foundation/helpers/StringExtensions.h"
#include "game/tutorial/widgets/IsScreen4To3.h"

#include <sstream>

namespace kivo {

KIVO_COMPONENT(PromptBox)

void PromptBox::Describe(Fields& f) {
    f("_promptCanvasGroup", _promptCanvasGroup).Required()("_boxTransform", _boxTransform).Required();
    f("_boxText", _boxText).Required()("_closeButtons", _closeButtons).Required();
    f("_buttonToDisable", _buttonToDisable).Required()("_buttonToHide", _buttonToHide).Required();
    f("places", places).Required();
    f("_oneArrowRoot", _oneArrowRoot).Required()("_twoArrowsRoot", _twoArrowsRoot).Required();
}

void PromptBox::Start() {
    for (const Ref<Button>& button : _closeButtons)
        button->OnClick(this, &PromptBox::OnCloseRequested);
    // A box opened before its Start has run must stay on, so just an unused one is switched off.
    if (state == State::UNUSED)
        SetActive(false);
}

RectTransform* PromptBox::PlaceOf(std::string_view id) const {
    // The cast gives null both for a missing child and for one that is no RectTransform, so both
    // end in the exception.
    auto* place = dynamic_cast<RectTransform*>(places->FindChild(id));
    if (!place)
        throw std::invalid_argument("the prompt box has no place " + std::string(id));
    return place;
}

void PromptBox::ToggleButtons(bool toggle) {
    _buttonToDisable->SetEnabled(toggle);
    _buttonToHide->SetActive(toggle);
    _promptCanvasGroup->SetInteractable(toggle);
    _promptCanvasGroup->blocksRaycasts = toggle;
}

static std::string Reversed(const std::string& text) {
    std::string reversed;
    for (std::size_t end = text.size(); end > 0;) {
        std::size_t begin = end - 1;
        // Bytes of the form 10xxxxxx continue a UTF-8 character, so this walks back to its first
        // byte and keeps the character whole: the bytes 61 C3 A9 become C3 A9 61.
        while (begin > 0 && (text[begin] & 0xC0) == 0x80)
            --begin;
        reversed.append(text, begin, end - begin);
        end = begin;
    }
    return reversed;
}

// Texts written from right to left come in display order, in which the first letters are the last ones.
std::string PromptBox::ToLines(const std::string& text) {
    const std::u32string codes(CodePoints(text).begin(), CodePoints(text).end());
    if (!ReadsRightToLeft(codes))
        return StringExtensions::SplitToLinesWithMaxLineLength(text, MAX_LINE_LEN_CHARS);
    std::string lines;
    // Splitting display order directly would put the end of the sentence on the top line. So the
    // text is turned into reading order, split, and each line turned back: FED CBA becomes ABC
    // DEF, and split at the space it ends as CBA above FED.
    std::istringstream backwards(StringExtensions::SplitToLinesWithMaxLineLength(Reversed(text), MAX_LINE_LEN_CHARS));
    for (std::string line; std::getline(backwards, line);)
        lines += (lines.empty() ? "" : "\n") + Reversed(line);
    return lines;
}

void PromptBox::Appear() {
    Tween::Kill(_promptCanvasGroup);
    Tween::Fade(_promptCanvasGroup, 1, 0.5f);
}

void PromptBox::Open(const std::string& text, Vec2 position, ArrowStyle arrowStyle, bool closable) {
    state = State::SHOWN;
    Tween::Kill(_promptCanvasGroup); // one that closes would switch this box off
    ToggleButtons(closable);
    _oneArrowRoot->SetActive(arrowStyle == ArrowStyle::ONE);
    _twoArrowsRoot->SetActive(arrowStyle == ArrowStyle::TWO);
    // On screens of the old shape the hand lies lower, below other things.
    for (const Ref<Transform>& arrows : {_oneArrowRoot, _twoArrowsRoot})
        arrows->SetLocalPosition({0, IsScreen4To3() ? -100 : 0, 0});
    _boxTransform->SetAnchoredPosition(position);
    _boxText->SetText(ToLines(text));
    // Transparent before it is switched on, so the box isn't seen at its unfitted place.
    _promptCanvasGroup->alpha = 0;
    SetActive(true);
    Canvas::UpdateAll();
    // A fit still waiting from an earlier text would use that text's position.
    fitting.Stop();
    fitting = RunNextFrame(Callback<>(this, [this, position] {
        Appear();
        RectTransformExtensionsKivo::ChangePositionToEnsureItemFitsInRect(
            *_boxTransform, position, dynamic_cast<const RectTransform&>(*_boxTransform->Parent()));
    }));
}

void PromptBox::ShowPrompt(const std::string& text, Vec2 position, ArrowStyle arrowStyle, Callback<> onHidden) {
    // Replaces the callback of an earlier prompt, which then no longer runs, even if that prompt
    // was still fading out.
    _onHidden = std::move(onHidden);
    Open(text, position, arrowStyle, true);
}

void PromptBox::ShowHint(const std::string& text, Vec2 position) {
    _onHidden = {};
    Open(text, position, ArrowStyle::NONE, false);
    Appear();
}

void PromptBox::OnCloseRequested() {
    if (!IsShown())
        return;
    state = State::CLOSED;
    // A waiting fit also calls Appear, which would fade the closing box in again.
    fitting.Stop();
    Tween::Kill(_promptCanvasGroup);
    Tween::Fade(_promptCanvasGroup, 0, 0.5f).OnComplete(this, [this] {
        // Taken out of the member and run last, after the box is off, so that the callback can
        // open the next prompt without its box or callback being undone here.
        const Callback<> onHidden = std::exchange(_onHidden, {});
        SetActive(false);
        onHidden();
    });
}

}
