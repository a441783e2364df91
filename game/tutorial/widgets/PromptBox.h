#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// What the hostess says at the card table: a prompt stays until the player closes it, a hint until the tutorial does.
class PromptBox : public KivoBehaviour {
public:
    enum class ArrowStyle { NONE, ONE, TWO };
    static constexpr std::size_t MAX_LINE_LEN_CHARS = 28;
    static constexpr char resource[] = "UI/Tutorial/PromptBox";

    void Describe(Fields& f) override;
    void Start() override;

    // Places are counted from the middle of the box's parent.
    void ShowPrompt(const std::string& text, Vec2 position, ArrowStyle arrowStyle, Callback<> onHidden);
    void ShowHint(const std::string& text, Vec2 position);
    void HideHint() { OnCloseRequested(); }
    void OnCloseRequested();
    void ToggleButtons(bool toggle);
    RectTransform* PlaceOf(std::string_view id) const; // one of the template's places; throws for others
    bool IsShown() const { return state == State::SHOWN; }

private:
    enum class State { UNUSED, SHOWN, CLOSED }; // closed as soon as it begins to fade

    void Open(const std::string& text, Vec2 position, ArrowStyle arrowStyle, bool closable);
    void Appear();
    static std::string ToLines(const std::string& text);

    Ref<CanvasGroup> _promptCanvasGroup;
    Ref<RectTransform> _boxTransform;
    Ref<Transform> places;
    Ref<Text> _boxText;
    std::vector<Ref<Button>> _closeButtons;
    Ref<Button> _buttonToDisable;
    Ref<Transform> _buttonToHide, _oneArrowRoot, _twoArrowsRoot;
    State state = State::UNUSED;
    Callback<> _onHidden;
    DelayedCall fitting;
};

}
