/*
 * Fills dialogs with texts and callbacks and closes them once they are answered. In
 * ConfirmationDialog both buttons and the area outside go through OnAnswer, and Escape raises the
 * outside button's click, so cancelling has a single path. ConfirmationDialogSimple clears its
 * callbacks before it runs one, which keeps an answer and the fading out that follows from both
 * being reported. LoadingProgressDialog closes itself if it was not set up before its Start.
 */
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/ui/guidance/TutorialFilterTag.h"

namespace kivo {

KIVO_COMPONENT(ConfirmationDialog)
KIVO_COMPONENT(ConfirmationDialogSimple)
KIVO_COMPONENT(LoadingProgressDialog)

void ConfirmationDialog::Describe(Fields& f) {
    f("titleText", titleText)("contentText", contentText)("leftButton", leftButton)("rightButton", rightButton);
    f("leftButtonText", leftButtonText)("rightButtonText", rightButtonText)("clickOutsideButton", clickOutsideButton);
    f("blueButtonImage", blueButtonImage)("greenButtonImage", greenButtonImage)("redButtonImage", redButtonImage);
    f("greyButtonImage", greyButtonImage);
}

// It can be answered while a tutorial refuses all other clicks.
void ConfirmationDialog::Awake() {
    // A tag component already on the button is reused, and its FilterTag is replaced.
    for (const Ref<Button>& button : {leftButton, rightButton, clickOutsideButton})
        button->Owner().GetOrAddComponent<TutorialFilterTag>()->FilterTag = "ConfirmationDialog";
}

void ConfirmationDialog::OnDestroy() {
    // Takes the dialog off the handler, so that no key is passed to it after its end.
    if (keyInputHandler)
        keyInputHandler->RemoveListener(this);
}

Ref<ConfirmationDialog> ConfirmationDialog::Set(const std::string& title, const std::string& content,
                                                Callback<> onLeftClick, const std::string& leftText,
                                                Callback<> onRightClick, const std::string& rightText, bool cancelable,
                                                Callback<> onCancel, ButtonColor leftButtonColor,
                                                ButtonColor rightButtonColor, bool canClickLeft, bool canClickRight) {
    titleText->SetText(title);
    contentText->SetText(content);
    leftButton->SetInteractable(canClickLeft);
    rightButton->SetInteractable(canClickRight);
    leftButtonText->SetText(leftText);
    rightButtonText->SetText(rightText);
    // With both buttons refused, the left one is enabled after all, so a dialog that can't be
    // cancelled still has an answer.
    if (!canClickLeft && !canClickRight) {
        LogUtil::LogError("Cant disable both left and right");
        leftButton->SetInteractable(true);
    }
    // The address of the setting is passed, not its value, so a change made after Set still counts
    // at the moment of the click.
    OnAnswer(leftButton, &CloseDialogOnLeftButtonClick, std::move(onLeftClick));
    OnAnswer(rightButton, &CloseDialogOnRightButtonClick, std::move(onRightClick));
    SetCancel(cancelable, std::move(onCancel));
    SetColor(leftButton, leftButtonColor);
    SetColor(rightButton, rightButtonColor);
    return this;
}

Ref<ConfirmationDialog> ConfirmationDialog::Set(const std::string& title, const std::string& content,
                                                Callback<> onLeftClick, const std::string& leftText, bool cancelable,
                                                Callback<> onCancel, ButtonColor buttonColor) {
    titleText->SetText(title);
    contentText->SetText(content);
    leftButtonText->SetText(leftText);
    // This form has a single answer. It does not touch whether the left button is interactable,
    // and the form with two buttons does not show the right one again.
    rightButton->SetActive(false);
    OnAnswer(leftButton, &CloseDialogOnLeftButtonClick, std::move(onLeftClick));
    SetCancel(cancelable, std::move(onCancel));
    SetColor(leftButton, buttonColor);
    return this;
}

void ConfirmationDialog::OnAnswer(const Ref<Button>& button, const bool* closes, Callback<> action) {
    button->OnClick(this, [this, closes, action = std::move(action)] {
        if (dialog->CurrentState() == DialogState::FADING_OUT)
            return; // a double tap would leave the club twice
        // Closing is requested before the action runs. If the setting is off, the dialog stays
        // open and each further click runs the action again.
        if (*closes)
            dialog->CloseDialog();
        action();
    });
}

void ConfirmationDialog::SetCancel(bool cancelable, Callback<> onCancel) {
    // Static because the click handler keeps its address long after this method has returned.
    static constexpr bool always = true;
    clickOutsideButton->SetInteractable(cancelable);
    OnAnswer(clickOutsideButton, &always, std::move(onCancel));
}

void ConfirmationDialog::SetColor(const Ref<Button>& button, ButtonColor color) {
    // The order must match the values of ButtonColor, which serve as the index.
    const std::shared_ptr<Sprite> faces[] = {blueButtonImage, greenButtonImage, redButtonImage, greyButtonImage};
    const auto index = static_cast<std::size_t>(color);
    // The conversion to an unsigned type turns a negative value into a huge one, so this one test
    // covers both ends. An unknown colour leaves the button's face as it was.
    if (index >= std::size(faces))
        return LogUtil::Log("Unknown button color: {0}", static_cast<int>(color));
    // The cast is to a reference and throws if the button's target is no Image.
    dynamic_cast<Image&>(*button->Target()).SetSprite(faces[index]);
}

bool ConfirmationDialog::KeyDown(Key keycode) {
    if (keycode != Key::Escape)
        return false;
    // Escape works as a click outside, with the same guard against a second answer. If cancelling
    // is off nothing is raised, but the result is still true.
    if (clickOutsideButton->IsSelfInteractable())
        clickOutsideButton->click.Raise();
    return true;
}

void ConfirmationDialogSimple::Set(Callback<> left, Callback<> right, Callback<> closedWithoutChosing) {
    onLeftClick = std::move(left);
    onRightClick = std::move(right);
    onCloseDialogWithoutChosing = std::move(closedWithoutChosing);
    // Either button may be missing; the dialog then simply lacks that answer.
    if (leftBtn)
        leftBtn->OnClick(this, &ConfirmationDialogSimple::LeftClick);
    if (rightBtn)
        rightBtn->OnClick(this, &ConfirmationDialogSimple::RightClick);
    dialog->OnFadingOut.Subscribe(this, &ConfirmationDialogSimple::dialog_OnFadingOut);
}

void ConfirmationDialogSimple::ClearCallbacks() {
    onLeftClick = onRightClick = onCloseDialogWithoutChosing = nullptr;
}

void ConfirmationDialogSimple::Choose(const Callback<>& action) {
    // A copy, because the argument may refer to one of the very members that ClearCallbacks
    // empties.
    const Callback<> chosen = action;
    // Must come before CloseDialog: the fading out that follows would otherwise find
    // onCloseDialogWithoutChosing and run it after a real choice.
    ClearCallbacks();
    chosen.Run("an answer in a dialog");
    dialog->CloseDialog();
}

void ConfirmationDialogSimple::dialog_OnFadingOut() {
    // Empty after an answer through Choose, and filled if the dialog fades out in another way. It
    // is copied first because the members are cleared before it runs.
    const Callback<> action = onCloseDialogWithoutChosing;
    ClearCallbacks();
    action();
}

void LoadingProgressDialog::Set(const std::string& title) {
    initialized = true;
    titleText->SetText(title);
}

void LoadingProgressDialog::Start() {
    // Set has to be called before Start runs; otherwise the dialog logs an error and closes
    // instead of showing without a title.
    if (initialized)
        return;
    LogUtil::LogError("LoadingDialog not initialized, aborting showing the dialog.");
    CloseDialog();
}

}
