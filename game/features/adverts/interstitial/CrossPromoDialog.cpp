/*
 * Binds a required package name and an action to the dialog's description, so the store page to
 * open is set as data and not in code.
 */
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/services/device/system/KivoUrlOpener.h"

namespace kivo {

// Leads to another game's page in the phone's store.
class CrossPromoDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("package", package).Required()("UI_OpenStorePage", &CrossPromoDialog::UI_OpenStorePage);
    }
    void UI_OpenStorePage() { AndroidAppStoreUrlOpener::Open(package); }

private:
    std::string package;
};

KIVO_COMPONENT(CrossPromoDialog)

}
