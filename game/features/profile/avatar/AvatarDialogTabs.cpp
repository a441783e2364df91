/*
 * Switches between seven tabs, each a button with up to two panels. A press leads to Show, which
 * remembers the wanted tab and then repaints every button and sets every panel, so that at most
 * one tab is open. The gender decides which of two buttons is offered, and may move the open tab
 * along with it. Until the first call of Show, colours and panels stay as the layout has them.
 */
#include "game/features/profile/avatar/AvatarDialogTabs.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"

namespace kivo {

KIVO_COMPONENT(AvatarDialogTabs)

void AvatarDialogTabs::Describe(Fields& f) {
    f("headTabButton", head.button)("maleHeadTab", head.male)("femaleHeadTab", head.female);
    f("hairTabButton", hair.button)("maleHairTab", hair.male)("femaleHairTab", hair.female);
    f("faceTabButton", face.button)("maleFaceTab", face.male)("femaleFaceTab", face.female);
    f("glassesButton", glasses.button)("maleGlassesTab", glasses.male)("femaleGlassesTab", glasses.female);
    f("facialHairButton", facialHair.button)("facialHairTab", facialHair.male);
    f("femaleAccessoriesButton", accessories.button)("femaleAccessoriesTab", accessories.female);
    f("hatsButton", hats.button)("maleHatsTab", hats.male)("femaleHatsTab", hats.female);
    f("enabledColor", enabledColor)("disabledColor", disabledColor);
    f("ShowGenderSpecific", &AvatarDialogTabs::ShowGenderSpecific);
}

void AvatarDialogTabs::Awake() {
    // Each handler keeps a pointer to a Tab that is a member of this component, so the tabs must
    // stay at their address as long as the buttons can call.
    for (const Tab* tab : Tabs())
        tab->button->OnClick(this, [this, tab] { Show(tab); });
}

// Null matches no tab, so all buttons take the disabled colour and all panels close.
void AvatarDialogTabs::Show(const Tab* wanted) {
    shown = wanted;
    for (const Tab* tab : Tabs()) {
        tab->button->GetComponent<Image>()->SetColor(tab == shown ? enabledColor : disabledColor);
        // Facial hair has no female panel and the accessories have no male one, so an empty
        // reference is normal here and is skipped.
        for (const Ref<SceneObject>& panel : {tab->male, tab->female})
            if (panel)
                panel->SetActive(tab == shown);
    }
}

void AvatarDialogTabs::ShowGenderSpecific(std::string gender) {
    // The pair is the offered tab, then the hidden one. Any text but "M", an empty one included,
    // takes the second branch.
    const auto [offered, hidden] =
        gender == "M" ? std::pair(&facialHair, &accessories) : std::pair(&accessories, &facialHair);
    offered->button->SetActive(true);
    hidden->button->SetActive(false);
    // Otherwise the panel of a tab without a visible button would stay open. For example, "M"
    // while the accessories are open leads to facial hair; any other open tab stays as it is.
    if (shown == hidden)
        Show(offered);
}

}
