#pragma once
#include "engine/core/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/ui/dialogs/DialogSimple.h"

namespace kivo {

// The frame round a dialog's contents: title bar, tip line, mask, close button, and the area beside the panel. It
// stands in the shared part DialogPaper; what is inside may take it from the dialog's container and steer it.
class NotificationContainer : public Installer {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { c.Optional(dialogBase); } // none where the frame fades as a whole
    void InstallBindings(Container& dialogScope) override { dialogScope.BindInstance(this); }

    bool ClickOutsideToClose() const { return clickOutsideButton->IsEnabled(); }
    void SetClickOutsideToClose(bool value) { clickOutsideButton->SetEnabled(value); }
    bool CloseButtonEnabled() const { return closeButtonObject->IsActiveSelf(); }
    void SetCloseButtonEnabled(bool value) { closeButtonObject->SetActive(value); }
    bool MaskEnabled() const { return maskMask->IsEnabled(); }
    void SetMaskEnabled(bool value);
    void SetDrawContentsOverTitleBar(bool value) { maskRoot->SetSiblingIndex(value ? 3 : 1); }
    const std::string& Title() const { return titleTextPlain->GetText(); }
    void SetTitle(const std::string& title) { titleTextPlain->SetText(title); }
    bool TipTextEnabled() const { return tip->IsActiveSelf(); }
    void SetTipTextEnabled(bool value) { tip->SetActive(value); }
    const std::string& TipText() const { return tipText->GetText(); }
    void SetTipText(const std::string& text) { tipText->SetText(text); }
    const Ref<RectTransform>& ContentsArea() const { return contentsArea; }

    void UI_CloseButton() { dialogBase->UI_Quit(); }
    void UI_ClickOutside();

private:
    Ref<DialogSimple> dialogBase;
    Ref<Text> titleTextPlain, tipText; // one kind of text shows every language, so the title is always seen
    Ref<Mask> maskMask;
    Ref<Image> maskImage;
    Ref<Transform> maskRoot;
    Ref<Button> clickOutsideButton;
    Ref<SceneObject> closeButtonObject, tip; // the tip with its ground
    Ref<RectTransform> contentsArea;
};

// On a dialog's contents: how the frame is set when they start. Texts are keys, or written out.
class NotificationContents : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { c(notificationContainer); }
    void Start() override;

    Ref<RectTransform> ContentsInside;
    bool MaskEnabled = true, DrawOverTitleBar = false, ClickOutsideToClose = true, CloseButtonEnabled = false;

protected:
    virtual void setTitle();
    virtual void setTipText();

    std::string titleText = "DIALOG TITLE", tipText = "tip text";
    NotificationContainer* notificationContainer = nullptr;
};

}
