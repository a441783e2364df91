/*
 * Offers three sprites to choose from and writes the picked name, and moves the window's safe
 * insets to one side while a strip covers the same width there.
 */
#include "tests/play/catalogue/pages/FittingShowroom.h"
#include "engine/draw/Screen.h"
#include "engine/phone/Device.h"
#include "engine/ui/Canvas.h"

namespace kivo {

KIVO_COMPONENT(FittingShowroom)

void FittingShowroom::Describe(Fields& f) {
    f("notch", notch)("choice", choice)("chosen", chosen)("tagged", tagged);
    f("SetNotch", &FittingShowroom::SetNotch);
}

void FittingShowroom::Start() {
    std::vector<SelectItemFromGroup::ItemData> items;
    // The list is still empty just for Crown, so items.empty() marks the first item alone.
    for (const char* name : {"Icons/Crown", "Icons/Gem", "Icons/Key"})
        items.push_back({Sprite::Load(name), Callback<>(this, [this, name] { chosen->SetText(name); }), items.empty()});
    choice->Set(items);
    tagged->SetText("Written below, found by its tag");
}

// "none" gives a width of 0, which clears both insets and hides the strip; whatever is neither
// "none" nor "right" counts as left.
void FittingShowroom::SetNotch(std::string side) {
    const float width = side == "none" ? 0 : static_cast<float>(Screen::Width()) * 0.05f;
    const bool right = side == "right";
    Screen::SetSafeInsets(right ? Vec4(0, 0, width, 0) : Vec4(width, 0, 0, 0));
    Device::Current().orientation = right ? ScreenOrientation::LandscapeRight : ScreenOrientation::LandscapeLeft;
    if (!notch)
        return;
    const Vec2 edge(right ? 1.0f : 0.0f, 0.5f);
    notch->SetAnchors(edge, edge);
    notch->SetPivot(edge);
    // The inset is in window pixels, the strip in canvas units: a window 2000 wide gives 100
    // pixels, at a scale factor of 2 a strip of 50.
    notch->SetSizeDelta({width / notch->GetComponentInParent<Canvas>()->ScaleFactor(), 460});
    notch->SetActive(width > 0);
}

}
