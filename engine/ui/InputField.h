#pragma once
#include "engine/text/RightToLeft.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

namespace kivo {

KIVO_ENUM(ContentKind, Standard, WholeNumber, DecimalNumber, Alphanumeric, Name, EmailAddress, Password, Pin)
KIVO_ENUM(LineKind, SingleLine, MultiLineSubmit,
          MultiLineNewline) // what the return key does in a text of several lines

// A line or a page of text that the player writes. Setting the text by code raises the change event too.
class InputField : public Selectable,
                   public PointerClickHandler,
                   public DragHandler,
                   public BeginDragHandler,
                   public UpdateSelectedHandler {
public:
    void Describe(Fields& f) override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsChanged() override;
    void LateUpdate() override;

    const std::string& GetText() const { return text; }
    void SetText(std::string value) { Set(std::move(value), true); }
    void SetTextWithoutEvent(std::string value) { Set(std::move(value), false); }

    void Activate(); // takes the keyboard
    void Deactivate();
    bool IsFocused() const { return focused; }
    void SelectAll();
    void SetCaretPosition(std::size_t byte); // of the text

    WidgetEvent<std::string> changed;
    WidgetEvent<std::string> endEdit;   // the field was left, or return was pressed
    WidgetEvent<std::string> submitted; // only the latter
    template <class Owner, class Action>
    void OnChanged(Owner* owner, Action action, std::source_location where = std::source_location::current()) {
        changed.Subscribe(owner, std::move(action), where);
    }
    template <class Owner, class Action>
    void OnEndEdit(Owner* owner, Action action, std::source_location where = std::source_location::current()) {
        endEdit.Subscribe(owner, std::move(action), where);
    }

    int characterLimit = 0; // UTF-16 units; 0 for none
    ContentKind contentKind = ContentKind::Standard;
    LineKind lineKind = LineKind::SingleLine;
    bool readOnly = false;
    Color caretColor{0.2f, 0.2f, 0.2f, 1}, selectionColor{0.35f, 0.6f, 0.95f, 0.45f};
    float caretWidth = 3;

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent&) override {}
    void OnDrag(PointerEvent& event) override;
    void OnSelect(EventData& event) override;
    void OnDeselect(EventData& event) override;
    void OnUpdateSelected(EventData& event) override;
    void OnMove(AxisEvent&) override {} // the arrow keys move the caret

protected:
    // Whether a character may be written into this text at this byte.
    virtual bool Accepts(char32_t character, std::string_view into, std::size_t at) const;

private:
    friend class InputCaret;
    void Set(std::string value, bool withEvent);
    void Replace(std::size_t from, std::size_t to, std::string_view with);
    void Insert(std::string_view typed);
    void Erase(bool forwards, bool word);
    void MoveCaret(std::size_t to, bool selecting);
    void HandleKeys();
    void HandleArrows();
    std::size_t Step(bool forwards, bool word) const;
    std::size_t AtPointer(const PointerEvent& event) const;
    std::size_t FromShown(std::size_t byte) const; // dots of a password stand for characters
    std::size_t ToShown(std::size_t byte) const;
    Rect CaretBefore(std::size_t byte) const;
    const ShownLetter* LetterAt(std::size_t byte) const;
    bool ReadsLeftwards() const; // where the caret stands
    bool IsMasked() const { return contentKind == ContentKind::Password || contentKind == ContentKind::Pin; }
    void Show();

    std::string text, before; // what the escape key returns to: as the editing began, or as code wrote it since
    Ref<Text> label;
    Ref<Graphic> placeholder;
    Ref<class InputCaret> drawnCaret;
    std::size_t caret = 0, anchor = 0; // the selection lies between them
    bool focused = false, followCaret = false;
    bool pressedAtCaret = false; // the latest press was where the one before had put the caret
    std::string composition;
    std::vector<ShownLetter> letters; // of texts in which some run from right to left
    float blink = 0, scrolled = 0;
};

// The caret and what is selected, below the letters.
class InputCaret : public Graphic {
public:
    void Describe(Fields& f) override;
    Ref<InputField> field;

protected:
    void BuildMesh(MeshData& mesh, float pixelsPerUnit) override;
};

}
