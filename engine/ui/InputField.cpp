/*
 * Edits one or several lines of text with keyboard and pointer and draws the caret and the
 * selection. The text is UTF-8; `caret` and `anchor` are byte offsets into it, and the selection
 * lies between them. Typing, pasting and erasing end in Replace, which changes the text, calls
 * Show to refresh the label and raises `changed`. Show also fills `letters`, through which ToShown
 * and FromShown translate between text and label. LateUpdate slides the label to the caret and
 * lays the rectangle of InputCaret over it. Editing lasts from Activate to Deactivate.
 */
#include "engine/ui/InputField.h"
#include "engine/core/Input.h"
#include "engine/core/Time.h"
#include "engine/core/Utf.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"

namespace kivo {

KIVO_COMPONENT(InputField)
KIVO_COMPONENT(InputCaret)

static constexpr std::string_view dot = "•";

void InputField::Describe(Fields& f) {
    Selectable::Describe(f);
    f("text", text)("label", label)("placeholder", placeholder)("characterLimit", characterLimit);
    f("contentKind", contentKind)("lineKind", lineKind)("readOnly", readOnly)("caretColor", caretColor);
    f("selectionColor", selectionColor)("caretWidth", caretWidth)("changed", changed)("endEdit", endEdit);
    f("submitted", submitted)("drawnCaret", drawnCaret)("Activate", &InputField::Activate)("SetText",
                                                                                           &InputField::SetText);
}

void InputCaret::Describe(Fields& f) {
    Graphic::Describe(f);
    f("field", field); // copies of a field in use find their own
}

void InputField::OnEnable() {
    Selectable::OnEnable();
    // A caret that is already there is kept; otherwise an object is made under the label's parent,
    // which takes no pointer hits and no room in the layout.
    if (label && !drawnCaret) {
        const auto object = SceneObject::CreateRect("Caret", label->GetTransform().Parent());
        object->GetTransform().SetSiblingIndex(label->GetTransform().SiblingIndex());
        drawnCaret = object->AddComponent<InputCaret>();
        drawnCaret->field = this;
        drawnCaret->raycastTarget = false;
        drawnCaret->drawsOutside = label->drawsOutside = true; // a long text slides
        object->AddComponent<LayoutElement>()->SetIgnoreLayout(true);
    }
    Show();
}

void InputField::OnDisable() {
    Deactivate();
    Selectable::OnDisable();
}

void InputField::OnFieldsChanged() {
    Selectable::OnFieldsChanged();
    // The text may have become shorter, and an offset behind its end would break the next
    // insertion.
    caret = anchor = std::min(caret, text.size());
    Show();
}

// --- the text

void InputField::Set(std::string value, bool withEvent) {
    if (value == text)
        return;
    // The limit counts UTF-16 units while the string holds bytes, so the allowed prefix is
    // measured and its byte length used.
    if (characterLimit > 0)
        value.resize(Utf16Prefix(value, static_cast<std::size_t>(characterLimit)).size());
    // Escape returns to `before`, so a text set from outside becomes the one to return to.
    before = text = std::move(value);
    caret = anchor = text.size();
    Show();
    if (withEvent)
        changed.Raise(text);
}

void InputField::Replace(std::size_t from, std::size_t to, std::string_view with) {
    if (from == to && with.empty())
        return;
    // Limit and `readOnly` are left to the callers. Replacing 1 to 4 of "hello" with "a" gives
    // "hao" with the caret at 2.
    text.replace(from, to - from, with);
    caret = anchor = from + with.size();
    Show();
    changed.Raise(text);
}

bool InputField::Accepts(char32_t character, std::string_view into, std::size_t at) const {
    const bool digit = character >= '0' && character <= '9';
    const bool letter = (character | 32) >= 'a' && (character | 32) <= 'z';
    const bool sign = character == '-' && at == 0 && !into.starts_with('-');
    switch (contentKind) {
    case ContentKind::WholeNumber:
        return digit || sign;
    case ContentKind::DecimalNumber:
        return digit || sign || (character == '.' && into.find('.') == std::string_view::npos);
    case ContentKind::Pin:
        return digit;
    case ContentKind::Alphanumeric:
        return digit || letter;
    case ContentKind::EmailAddress:
        // The test for less than 128 comes before the cast: U+0121 cut down to a char would pass
        // as an exclamation mark.
        return digit || letter || (character == '@' && into.find('@') == std::string_view::npos) ||
            (character < 128 &&
             std::string_view(".!#$%&'*+-/=?^_`{|}~").find(static_cast<char>(character)) != std::string_view::npos);
    case ContentKind::Name:
        // A typed space is refused at the beginning and right after another space.
        return !digit && character != '\n' && character != '\t' &&
            !(character == ' ' && (at == 0 || into[at - 1] == ' '));
    default:
        return character == '\n' ? lineKind != LineKind::SingleLine : character >= ' ' && character != 127;
    }
}

void InputField::Insert(std::string_view typed) {
    if (readOnly)
        return;
    const std::size_t from = std::min(caret, anchor), to = std::max(caret, anchor);
    // `into` is the text as it would become, without the selection and with what was accepted so
    // far: pasting "1.2.3" into an empty DecimalNumber field leaves "1.23".
    std::string fitting, into = text;
    into.erase(from, to - from);
    const std::size_t kept = Utf16Length(into), limit = static_cast<std::size_t>(characterLimit);
    const bool joinsLines = lineKind == LineKind::SingleLine;
    // Trailing line breaks are dropped, while those inside become spaces. If there is nothing
    // else, npos + 1 wraps to 0 and leaves an empty view.
    if (joinsLines)
        typed = typed.substr(0, typed.find_last_not_of("\r\n") + 1);
    for (char32_t character : CodePoints(typed)) {
        if (joinsLines && character == '\n')
            character = ' ';
        const std::size_t at = from + fitting.size();
        // A refused character gets a second chance as a plain digit, and the assignment keeps that
        // digit for the insertion.
        if (!Accepts(character, into, at) && !Accepts(character = ToPlainDigit(character), into, at))
            continue;
        std::string one;
        AppendUtf8(one, character);
        into.insert(from + fitting.size(), one);
        fitting += one;
    }
    std::string_view added = fitting;
    // With a limit of 10 and 8 units of which 3 are selected, 5 are kept and 5 more fit.
    if (characterLimit > 0)
        added = Utf16Prefix(added, limit > kept ? limit - kept : 0);
    if (!added.empty())
        Replace(from, to, added);
}

std::size_t InputField::Step(bool forwards, bool word) const {
    std::size_t at = caret;
    const auto blank = [&](std::size_t byte) { return text[byte] == ' ' || text[byte] == '\n'; };
    // Goes at least one character. By words it stops behind a blank and before a letter: in "ab
    // cd" both 0 forwards and 5 backwards lead to 3.
    do
        at = forwards ? NextCharacter(text, at) : PreviousCharacter(text, at);
    while (word && at > 0 && at < text.size() && !(blank(at - 1) && !blank(at)));
    return at;
}

void InputField::Erase(bool forwards, bool word) {
    if (readOnly)
        return;
    // Without a selection, the character or word beside the caret becomes one, and Replace takes
    // it out.
    if (caret == anchor)
        anchor = Step(forwards, word);
    Replace(std::min(caret, anchor), std::max(caret, anchor), {});
}

// --- the keyboard

void InputField::Activate() {
    if (focused || !IsActiveAndEnabled() || !IsInteractable())
        return;
    // Set before Select, which can lead back here through OnSelect and must then find the field in
    // use.
    focused = true;
    before = text;
    blink = 0;
    Rect place;
    if (const Ref<Canvas> canvas = GetComponentInParent<Canvas>()) {
        const auto corners = GetRect().WorldCorners();
        const auto eye = canvas->EventCamera();
        place.min = ScreenSpace::FromWorld(eye.Get(), corners[0]);
        place.size = ScreenSpace::FromWorld(eye.Get(), corners[2]) - place.min;
    }
    Input::BeginTextInput(place);
    if (!isSelected)
        Select();
    Show();
}

void InputField::Deactivate() {
    // Several ways lead here, such as Escape and a later deselection; the exchange lets endEdit be
    // raised once for each editing.
    if (!std::exchange(focused, false))
        return;
    Input::EndTextInput();
    composition.clear();
    anchor = caret;
    Show();
    endEdit.Raise(text);
}

void InputField::OnSelect(EventData& event) {
    Selectable::OnSelect(event);
    Activate();
}
void InputField::OnDeselect(EventData& event) {
    Selectable::OnDeselect(event);
    Deactivate();
}

void InputField::SelectAll() {
    anchor = 0;
    caret = text.size();
    Show();
}

void InputField::SetCaretPosition(std::size_t byte) {
    MoveCaret(std::min(byte, text.size()), false);
}

void InputField::MoveCaret(std::size_t to, bool selecting) {
    caret = to;
    if (!selecting)
        anchor = caret;
    // A blink of 0 lies in the lit half, so the caret is visible while it moves.
    blink = 0;
    followCaret = true;
    if (drawnCaret)
        drawnCaret->MarkDirty();
}

void InputField::HandleArrows() {
    const bool shift = Input::IsShiftDown(), word = Input::IsControlDown();
    const std::size_t low = std::min(caret, anchor), high = std::max(caret, anchor);
    // An arrow without shift first collapses a selection to its edge. Where text runs from the
    // right the two keys change roles, since Step counts along the text and not across the screen.
    const bool leavesSelection = low != high && !shift, turned = ReadsLeftwards();
    if (Input::WasKeyTyped(turned ? Key::Right : Key::Left))
        MoveCaret(leavesSelection ? low : Step(false, word), shift);
    if (Input::WasKeyTyped(turned ? Key::Left : Key::Right))
        MoveCaret(leavesSelection ? high : Step(true, word), shift);
    const bool lines = lineKind != LineKind::SingleLine && label;
    const bool up = Input::WasKeyTyped(Key::Up), down = Input::WasKeyTyped(Key::Down);
    if (up || down) {
        if (!lines)
            return MoveCaret(up ? 0 : text.size(), shift);
        const TextLayout& layout = label->GetLayout();
        const Rect at = CaretBefore(caret);
        // Looks one caret height above or below the middle of the caret and takes the character
        // there.
        MoveCaret(FromShown(layout.CharacterAt({at.min.x, at.Center().y + (up ? 1 : -1) * at.size.y})), shift);
    }
    // The beginning and the end of the line.
    const std::size_t begin = lines && caret > 0 ? text.rfind('\n', caret - 1) : std::string::npos;
    const std::size_t end = lines ? text.find('\n', caret) : std::string::npos;
    // Lines end at line breaks, not where the label wraps: in "ab\ncd" with the caret at 4, Home
    // goes to 3 and End to 5.
    if (Input::WasKeyTyped(Key::Home))
        MoveCaret(begin == std::string::npos ? 0 : begin + 1, shift);
    if (Input::WasKeyTyped(Key::End))
        MoveCaret(std::min(end, text.size()), shift);
}

void InputField::HandleKeys() {
    // With control held the typed text is ignored, so a shortcut does not write its letter.
    if (Input::IsControlDown()) {
        const auto letter = [](char c) { return Input::WasKeyTyped(static_cast<Key>(c)); };
        if (letter('a'))
            SelectAll();
        const std::size_t from = std::min(caret, anchor), to = std::max(caret, anchor);
        // Masked text is neither copied nor cut. In a read-only field the key for cutting still
        // copies.
        if ((letter('c') || letter('x')) && from != to && !IsMasked())
            Input::SetClipboard(text.substr(from, to - from));
        if (letter('x') && !readOnly && !IsMasked())
            Replace(from, to, {});
        if (letter('v'))
            Insert(ToValidUtf8(Input::Clipboard()));
    } else if (!Input::TypedText().empty())
        Insert(Input::TypedText());
    if (Input::WasKeyTyped(Key::Backspace))
        Erase(false, Input::IsControlDown());
    if (Input::WasKeyTyped(Key::Delete))
        Erase(true, Input::IsControlDown());
    HandleArrows();

    if (Input::WasKeyPressed(Key::Escape)) {
        Set(before, true); // the dialog around closes by the same stroke: who gives up writing gives up both
        Deactivate();
    } else if (Input::WasKeyPressed(Key::Return) || Input::WasKeyPressed(Key::KeypadEnter)) {
        if (lineKind == LineKind::MultiLineNewline)
            return Insert("\n");
        const Ref<InputField> hold(this);
        // Raised while the field is still in use, so its listeners come before those of endEdit.
        submitted.Raise(text);
        Deactivate();
    }
}

void InputField::OnUpdateSelected(EventData& event) {
    // The field can stay selected after editing ended. Text typed in this frame goes on to
    // HandleKeys and is not lost.
    if (!focused) {
        if (Input::WasKeyPressed(Key::Return) || !Input::TypedText().empty())
            Activate(); // writing goes on where it ended
        else
            return;
    }
    event.Use();
    // A composition is shown but is not yet part of the text, so its change calls Show and does
    // not raise `changed`.
    if (Input::Composition() != composition) {
        composition = Input::Composition();
        Show();
    }
    HandleKeys();
}

// --- the pointer

std::size_t InputField::AtPointer(const PointerEvent& event) const {
    if (!label)
        return 0;
    const auto point = ScreenSpace::ToLocal(label->GetRect(), event.position, event.PressCamera());
    // The layout measures from the corner of the label's rectangle, hence the subtraction; without
    // a point on the label the caret stays where it is.
    return point ? FromShown(label->GetLayout().CharacterAt(*point - label->GetRect().GetRect().min)) : caret;
}

void InputField::OnPointerDown(PointerEvent& event) {
    Selectable::OnPointerDown(event);
    if (event.button != PointerButton::Left || !IsInteractable())
        return;
    Activate();
    const std::size_t at = AtPointer(event);
    // Compared before the caret moves: on the second press of a double click it tells that both
    // hit the same place, which OnPointerClick needs to select all.
    pressedAtCaret = at == caret;
    MoveCaret(at, Input::IsShiftDown());
}

void InputField::OnPointerClick(PointerEvent& event) {
    if (event.button == PointerButton::Left && event.clickCount == 2 && pressedAtCaret && !event.dragging && focused)
        SelectAll();
}

void InputField::OnDrag(PointerEvent& event) {
    if (focused)
        MoveCaret(AtPointer(event), true);
}

// --- how it looks

std::size_t InputField::ToShown(std::size_t byte) const {
    if (!letters.empty()) {
        const ShownLetter* letter = LetterAt(byte);
        return letter ? letter->shown : std::string::npos;
    }
    // The composition stands at the caret and pushes back what follows: with the caret at 2 and 3
    // bytes composed, 1 stays 1 and 2 becomes 5.
    if (!IsMasked())
        return byte + (byte >= caret ? composition.size() : 0);
    std::size_t dots = 0;
    for (std::size_t at = 0; at < byte; at = NextCharacter(text, at))
        ++dots;
    // The dot takes 3 bytes in UTF-8, so byte 2 of "abc" becomes 6.
    return dots * dot.size();
}

const ShownLetter* InputField::LetterAt(std::size_t byte) const {
    // The sources count in the text with the composition put in, as Show hands it to
    // ShapeForWriting, so the offset is moved there first.
    byte += byte >= caret ? composition.size() : 0;
    const auto found = std::find_if(letters.begin(), letters.end(), [&](const ShownLetter& letter) {
        return byte >= letter.source && byte < letter.source + letter.length;
    });
    return found == letters.end() ? nullptr : &*found;
}

bool InputField::ReadsLeftwards() const {
    // The letter before the caret decides, or the first one when the caret is at the beginning.
    const ShownLetter* letter = letters.empty() ? nullptr : LetterAt(caret > 0 ? PreviousCharacter(text, caret) : 0);
    return letter && letter->rightToLeft;
}

// Before a letter is on its right side where the text runs from the right.
Rect InputField::CaretBefore(std::size_t byte) const {
    const TextLayout& layout = label->GetLayout();
    if (letters.empty())
        return layout.Caret(ToShown(byte));
    const auto beside = [&](const ShownLetter& letter, bool isBefore) {
        // Before a letter that runs from the right and after one that runs from the left both mean
        // its right side.
        const bool isRight = letter.rightToLeft == isBefore;
        const Rect box = layout.CharacterBox(letter.shown); // its neighbour may stand on another line
        return box.Height() > 0 ? Rect{{isRight ? box.Max().x : box.min.x, box.min.y}, {0, box.Height()}}
                                : layout.Caret(letter.shown + (isRight ? letter.shownLength : 0));
    };
    const ShownLetter* next = LetterAt(byte);
    if (next && text[byte] != '\n')
        return beside(*next, true);
    // At a line break or the end, the caret goes behind the nearest earlier letter of the same
    // line; characters without an entry are passed over.
    for (std::size_t at = byte; at > 0 && text[at - 1] != '\n';) {
        at = PreviousCharacter(text, at);
        if (const ShownLetter* last = LetterAt(at))
            return beside(*last, false);
    }
    return layout.Caret(next ? next->shown : label->GetText().size());
}

std::size_t InputField::FromShown(std::size_t byte) const {
    if (!letters.empty()) {
        // Takes the first letter that ends behind the byte, which relies on `letters` standing in
        // the order shown.
        const auto next = std::find_if(letters.begin(), letters.end(), [&](const ShownLetter& letter) {
            return byte < letter.shown + letter.shownLength;
        });
        const std::string& shown = label->GetText();
        // A line break counts as the end of the letter before it, unless that is a break too, so a
        // point past a line's end stays on that line.
        const bool isEnd = next == letters.end() ||
            (shown[next->shown] == '\n' && next != letters.begin() && shown[std::prev(next)->shown] != '\n');
        const ShownLetter& letter = isEnd ? *std::prev(next) : *next;
        // A letter from the right with source 4 and length 2 gives 6 for its left edge and 4 for
        // its right one; a letter from the left gives them the other way round.
        return std::min<std::size_t>(letter.source + (letter.rightToLeft != isEnd ? letter.length : 0), text.size());
    }
    if (!IsMasked())
        return std::min(byte, text.size());
    std::size_t at = 0;
    for (std::size_t dots = byte / dot.size(); dots > 0 && at < text.size(); --dots)
        at = NextCharacter(text, at);
    return at;
}

void InputField::Show() {
    followCaret = true;
    if (drawnCaret)
        drawnCaret->MarkDirty();
    // Hidden through the tint, which needs no new build.
    if (placeholder)
        placeholder->SetTint(placeholder->GetTint().WithAlpha(text.empty() && composition.empty() ? 1.0f : 0.0f));
    if (!label)
        return;
    std::string shown = text;
    // Left empty for masked text, which sends ToShown and FromShown to the counting of dots.
    letters.clear();
    if (IsMasked()) {
        shown.clear();
        for (std::size_t at = 0; at < text.size(); at = NextCharacter(text, at))
            shown += dot;
    } else {
        shown.insert(caret, composition);
        shown = ShapeForWriting(shown, letters);
    }
    label->SetText(std::move(shown));
}

// Where a text longer than its room stands, so that the caret between `from` and `to` is in sight, and no room stays
// empty behind the text's end.
static float Follow(float slid, float from, float to, float length, float room) {
    // With a text of 300 in a room of 100, slid by 50, a caret from 180 to 182 moves it to 82 and
    // one at 20 moves it to 20, while one already in sight leaves 50.
    return length <= room ? 0 : std::max(std::min({slid, from, length - room}), to - room);
}

void InputField::LateUpdate() {
    if (!drawnCaret || !label)
        return;
    constexpr float half = 0.5f; // seconds on, seconds off
    const bool lit = std::fmod(blink, 2 * half) < half;
    blink = focused ? blink + Time::UnscaledDelta() : 0;
    // Compares the state before and after the step, so the caret is rebuilt when it flips and not
    // in every frame.
    if (lit != (std::fmod(blink, 2 * half) < half))
        drawnCaret->MarkDirty();
    if (!std::exchange(followCaret, false))
        return;

    // A line slides along, several lines slide up.
    RectTransform& rect = label->GetRect();
    const Vec2 room = rect.GetRect().size;
    if (room.x > 0 && room.y > 0) {
        const bool isLine = lineKind == LineKind::SingleLine;
        const Vec2 length = label->GetLayout().Size();
        const Rect at = CaretBefore(caret);
        // Several lines are measured from the top: in a room of 100 a caret from -60 to -40 spans
        // 140 to 160, which slides a text of 160 up by 60.
        const float wanted = !focused ? 0
            : isLine                  ? Follow(scrolled, at.min.x, at.min.x + caretWidth, length.x + caretWidth, room.x)
                                      : Follow(scrolled, room.y - at.Max().y, room.y - at.min.y, length.y, room.y);
        // Applies just the difference, so the label keeps its own position and returns to it once
        // editing ends and `wanted` is 0.
        rect.SetAnchoredPosition(rect.AnchoredPosition() + (wanted - scrolled) * (isLine ? Vec2(-1, 0) : Vec2(0, 1)));
        scrolled = wanted;
    }
    RectTransform& own = drawnCaret->GetRect();
    // InputCaret adds layout positions to its own corner, so its rectangle has to match the
    // label's after the slide.
    own.SetAnchors(rect.AnchorMin(), rect.AnchorMax());
    own.SetPivot(rect.Pivot());
    own.SetSizeDelta(rect.SizeDelta());
    own.SetAnchoredPosition(rect.AnchoredPosition());
    drawnCaret->MarkDirty();
}

void InputCaret::BuildMesh(MeshData& mesh, float) {
    if (!field || !field->focused || !field->label)
        return;
    const TextLayout& layout = field->label->GetLayout();
    const Vec2 origin = GetRect().GetRect().min;
    const AtlasPiece white = Atlas::White();
    const auto add = [&](Rect rect, const Color& color) {
        rect.min += origin;
        mesh.AddQuad(rect, white.uv, white.page, color);
    };
    const std::size_t low = std::min(field->caret, field->anchor), high = std::max(field->caret, field->anchor);
    for (std::size_t at = low; at < high; at = NextCharacter(field->text, at))
        add(layout.CharacterBox(field->ToShown(at)), field->selectionColor);
    Rect caret = field->CaretBefore(field->caret);
    if (caret.size.y <= 0)
        return;
    caret.size.x = field->caretWidth;
    if (field->lineKind != LineKind::SingleLine) // at the end of a full line, too
        caret.min.x = std::min(caret.min.x, GetRect().GetRect().Width() - field->caretWidth);
    // The same rhythm as in LateUpdate; if one changes without the other, the caret is not rebuilt
    // at the moment it should flip.
    if (std::fmod(field->blink, 1.0f) < 0.5f)
        add(caret, field->caretColor);
}

}
