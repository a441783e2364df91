#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/ui/dialogs/DialogSimple.h"
#include "game/ui/dialogs/KeyInputHandler.h"

namespace kivo {

// Asks a question with one or two answers:
//
//   dialogManager->CreateDialog<ConfirmationDialog>()
//       ->Set(title, question, nullptr, no, Callback<>(this, &Menu::Leave), yes);
//
// The left answer is the safe one and green, the right one acts and is red. An answer closes the dialog first, so that
// what it opens comes while this one goes; from then on no other answer counts.
class ConfirmationDialog : public KivoBehaviour, public IKeyInputHandler {
public:
    static constexpr char resource[] = "UI/ConfirmationDialog";
    enum class ButtonColor { BLUE, GREEN, RED, GREY };

    void Describe(Fields& f) override;
    void Inject(Container& c) override { c(dialog, keyInputHandler); }
    void Awake() override;
    void Start() override { keyInputHandler->AddListener(10, this); }
    void OnDestroy() override;

    Ref<ConfirmationDialog> Set(const std::string& title, const std::string& content, Callback<> onLeftClick,
                                const std::string& leftText, Callback<> onRightClick, const std::string& rightText,
                                bool cancelable = true, Callback<> onCancel = {},
                                ButtonColor leftButtonColor = ButtonColor::GREEN,
                                ButtonColor rightButtonColor = ButtonColor::RED, bool canClickLeft = true,
                                bool canClickRight = true);
    Ref<ConfirmationDialog> Set(const std::string& title, const std::string& content, Callback<> onLeftClick,
                                const std::string& leftText, bool cancelable = true, Callback<> onCancel = {},
                                ButtonColor buttonColor = ButtonColor::GREEN);
    void ChangeContent(const std::string& content) { contentText->SetText(content); }

    bool CloseDialogOnLeftButtonClick = true, CloseDialogOnRightButtonClick = true; // asked at the click

    bool KeyDown(Key keycode) override;

private:
    void OnAnswer(const Ref<Button>& button, const bool* closes, Callback<> action);
    void SetCancel(bool cancelable, Callback<> onCancel);
    void SetColor(const Ref<Button>& button, ButtonColor color);

    Ref<DialogSimple> dialog;
    Ref<KeyInputHandler> keyInputHandler;
    Ref<Text> titleText, contentText, leftButtonText, rightButtonText;
    Ref<Button> leftButton, rightButton, clickOutsideButton;
    std::shared_ptr<Sprite> blueButtonImage, greenButtonImage, redButtonImage, greyButtonImage;
};

// Two answers whose texts stand in the template. Exactly one of the three actions runs, once: an answer's, or that for
// closing without one.
class ConfirmationDialogSimple : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("leftBtn", leftBtn)("rightBtn", rightBtn); }
    void Inject(Container& c) override { c(dialog); }

    void Set(Callback<> onLeftClick, Callback<> onRightClick, Callback<> onCloseDialogWithoutChosing);
    void LeftClick() { Choose(onLeftClick); }
    void RightClick() { Choose(onRightClick); }
    void ClearCallbacks();

private:
    void Choose(const Callback<>& action);
    void dialog_OnFadingOut();

    Ref<IDialog> dialog;
    Ref<Button> leftBtn, rightBtn;
    Callback<> onLeftClick, onRightClick, onCloseDialogWithoutChosing;
};

// Stays up with a title while something loads; whoever opens it closes it.
class LoadingProgressDialog : public Component {
public:
    static constexpr char resource[] = "UI/LoadingProgressDialog";
    void Describe(Fields& f) override { f("titleText", titleText); }
    void Inject(Container& c) override { c(dialog); }
    void Start() override;

    void Set(const std::string& title);
    void CloseDialog() { dialog->CloseDialog(); }

private:
    Ref<IDialog> dialog;
    Ref<Text> titleText;
    bool initialized = false;
};

}
