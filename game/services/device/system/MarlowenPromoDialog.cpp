/*
 * Opens the makers' cross-promotion address when the dialog's button is clicked. The address is
 * read from DeviceSettings at the click and must pass KivoUrlOpener's check of schemes.
 */
#include "engine/ui/Button.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/services/device/system/DeviceSettings.h"
#include "game/services/device/system/KivoUrlOpener.h"

namespace kivo {

// Recommends another game of the same makers.
class MarlowenPromoDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("_btn", _btn).Required(); }
    void Start() override {
        _btn->OnClick(this, [] { KivoUrlOpener::Open(DeviceSettings::Current().URL_CROSS_PROMOTION); });
    }

private:
    Ref<Button> _btn;
};
KIVO_COMPONENT(MarlowenPromoDialog)

}
