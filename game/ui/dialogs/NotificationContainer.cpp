/*
 * Connects a dialog's frame with the contents inside it. The contents hold the wanted settings and
 * hand them to the frame in their Start, with the texts translated where they are keys. The frame
 * passes its clicks on to the dialog through UI_Quit.
 */
#include "game/ui/dialogs/NotificationContainer.h"
#include "game/localization/Translator.h"

namespace kivo {

KIVO_COMPONENT(NotificationContainer)
KIVO_COMPONENT(NotificationContents)

void NotificationContainer::Describe(Fields& f) {
    f("titleTextPlain", titleTextPlain)("tip", tip)("tipText", tipText)("maskMask", maskMask)("maskImage", maskImage);
    f("maskRoot", maskRoot)("clickOutsideButton", clickOutsideButton)("closeButtonObject", closeButtonObject);
    f("contentsArea", contentsArea);
    f("UI_CloseButton", &NotificationContainer::UI_CloseButton);
    f("UI_ClickOutside", &NotificationContainer::UI_ClickOutside);
}

// The mask and its picture are switched together, but only the mask is asked by MaskEnabled.
void NotificationContainer::SetMaskEnabled(bool value) {
    maskMask->SetEnabled(value);
    maskImage->SetEnabled(value);
}

void NotificationContainer::UI_ClickOutside() {
    // The button's enabled state is the setting itself. The dialog's own flag for clicks outside
    // is not asked on this way.
    if (ClickOutsideToClose())
        dialogBase->UI_Quit();
}

void NotificationContents::Describe(Fields& f) {
    f("ContentsInside", ContentsInside)("MaskEnabled", MaskEnabled)("DrawOverTitleBar", DrawOverTitleBar);
    f("ClickOutsideToClose", ClickOutsideToClose)("CloseButtonEnabled", CloseButtonEnabled);
    f("titleText", titleText)("tipText", tipText);
}

void NotificationContents::Start() {
    notificationContainer->SetClickOutsideToClose(ClickOutsideToClose);
    // False leaves the close button as the frame has it and does not hide it.
    if (CloseButtonEnabled)
        notificationContainer->SetCloseButtonEnabled(true);
    notificationContainer->SetMaskEnabled(MaskEnabled);
    notificationContainer->SetDrawContentsOverTitleBar(DrawOverTitleBar);
    setTitle();
    setTipText();
}

void NotificationContents::setTitle() {
    notificationContainer->SetTitle(Translator::TranslateIfKey(titleText));
}

void NotificationContents::setTipText() {
    // An empty tip is never looked up as a key, and its ground is hidden with it.
    notificationContainer->SetTipText(tipText.empty() ? "" : Translator::TranslateIfKey(tipText));
    notificationContainer->SetTipTextEnabled(!tipText.empty());
}

}
