#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/foundation/device/KivoInput.h"
#include "game/player/inventory/giftboxes/GiftboxManager.h"

namespace kivo {

// Lies over what a dialog sells. It is there only while somebody taps through gifts, and goes once the finger rests,
// or when it must be clear by now that the taps are meant for the dialog.
class CoverWhileTapping : public KivoBehaviour {
    void Inject(Container& c) override { c(gifts); }
    void Awake() override { SetActive(gifts->IsBeingTapped()); }
    void Update() override {
        const bool isTapping = KivoInput::GetMouseButton(0) || KivoInput::GetMouseButtonUp(0);
        restingFor = isTapping ? 0 : restingFor + Time::Delta();
        shownFor += Time::Delta();
        SetActive(restingFor < 1.2f && shownFor < 3);
    }

    GiftboxOpeningObserver* gifts = nullptr;
    float restingFor = 0, shownFor = 0;
};
KIVO_COMPONENT(CoverWhileTapping)

}
