#pragma once
#include "engine/core/Component.h"
#include "engine/core/Math.h"

namespace kivo {

class Button;

// The tabs of an editor in which an avatar is put together part by part. Placed in a layout, they work by themselves.
class AvatarDialogTabs : public Component {
public:
    void Describe(Fields& f) override;
    void Awake() override;

    void ShowHeadTab() { Show(&head); }
    void ShowHairTab() { Show(&hair); }
    void ShowFaceTab() { Show(&face); }
    void ShowGlassesTab() { Show(&glasses); }
    void ShowFacialHairTab() { Show(&facialHair); }
    void ShowFemaleAccessoriesTab() { Show(&accessories); }
    void ShowHatsTab() { Show(&hats); }
    void DisableTabs() { Show(nullptr); }
    void ShowGenderSpecific(std::string gender); // "M" is offered beards, anybody else accessories

private:
    struct Tab {
        Ref<Button> button;
        Ref<SceneObject> male, female;
    };

    std::array<const Tab*, 7> Tabs() const { return {&head, &hair, &face, &glasses, &facialHair, &accessories, &hats}; }
    void Show(const Tab* wanted);

    Tab head, hair, face, glasses, facialHair, accessories, hats;
    const Tab* shown = nullptr;
    Color enabledColor{1, 1, 1, 1}, disabledColor{0.64f, 0.64f, 0.64f, 1};
};

}
