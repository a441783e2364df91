#include "game/tutorial/widgets/PromptBox.h"
#include "engine/core/Utf.h"
#include "engine/motion/Tween.h"
#include "engine/text/RightToLeft.h"
#include "game/foundation/device/KivoInput.h"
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
    if (state == State::UNUSED)
        SetActive(false);
}

// A touch after which she still waits wasn't what she meant: she moves, so that her words are read again.
void PromptBox::Update() {
    if (!KivoInput::GetMouseButtonUp(0) || !IsShown())
        return;
    nudging.Stop();
    nudging = RunAfter(0.25f, Callback<>(this, &PromptBox::Nudge));
}

void PromptBox::Nudge() {
    if (!IsShown())
        return;
    Tween::Kill(_boxTransform);
    _boxTransform->SetLocalScale(Vec3(1));
    Tween::PunchScale(_boxTransform, Vec3(0.05f), 0.4f, 5, 0.5f);
}

RectTransform* PromptBox::PlaceOf(std::string_view id) const {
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
        while (begin > 0 && (text[begin] & 0xC0) == 0x80)
            --begin;
        reversed.append(text, begin, end - begin);
        end = begin;
    }
    return reversed;
}

// As many lines as the longest ones need, but of about the same length: no word stands alone at the end.
static std::string ToEvenLines(const std::string& text) {
    std::size_t length = PromptBox::MAX_LINE_LEN_CHARS;
    std::string lines = StringExtensions::SplitToLinesWithMaxLineLength(text, length);
    const auto count = std::count(lines.begin(), lines.end(), '\n');
    while (--length > 0) {
        std::string shorter = StringExtensions::SplitToLinesWithMaxLineLength(text, length);
        if (std::count(shorter.begin(), shorter.end(), '\n') != count)
            break;
        lines = std::move(shorter);
    }
    return lines;
}

// Texts written from right to left come in display order, in which the first letters are the last ones.
std::string PromptBox::ToLines(const std::string& text) {
    const std::u32string codes(CodePoints(text).begin(), CodePoints(text).end());
    if (!ReadsRightToLeft(codes))
        return ToEvenLines(text);
    std::string lines;
    std::istringstream backwards(ToEvenLines(Reversed(text)));
    for (std::string line; std::getline(backwards, line);)
        lines += (lines.empty() ? "" : "\n") + Reversed(line);
    return lines;
}

void PromptBox::Appear() {
    Tween::Kill(_promptCanvasGroup);
    Tween::Fade(_promptCanvasGroup, 1, 0.5f);
}

void PromptBox::Open(const std::string& text, Vec2 position, ArrowStyle arrowStyle, bool closable) {
    const bool speaksOn = state != State::UNUSED && Owner().IsActive(); // then only her words change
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
    Tween::Kill(_boxText);
    _boxText->SetAlpha(speaksOn ? 0.0f : 1.0f);
    if (speaksOn)
        Tween::Fade(_boxText, 1, 0.25f);
    else
        _promptCanvasGroup->alpha = 0;
    SetActive(true);
    Canvas::UpdateAll();
    nudging.Stop();
    fitting.Stop();
    fitting = RunNextFrame(Callback<>(this, [this, position] {
        Appear();
        RectTransformExtensionsKivo::ChangePositionToEnsureItemFitsInRect(
            *_boxTransform, position, dynamic_cast<const RectTransform&>(*_boxTransform->Parent()));
    }));
}

void PromptBox::ShowPrompt(const std::string& text, Vec2 position, ArrowStyle arrowStyle, Callback<> onHidden) {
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
    fitting.Stop();
    Tween::Kill(_promptCanvasGroup);
    Tween::Fade(_promptCanvasGroup, 0, 0.5f).OnComplete(this, [this] {
        const Callback<> onHidden = std::exchange(_onHidden, {});
        SetActive(false);
        onHidden();
    });
}

}
