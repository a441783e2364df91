#include "engine/core/Container.h"
#include "game/services/device/system/KivoUrlOpener.h"

namespace kivo {

// The scene that an outdated version gets no further than.
class AppUpdateUI : public Component {
public:
    void Describe(Fields& f) override { f("OpenStorePage", &AppUpdateUI::OpenStorePage); }
    void Inject(Container& c) override { c(storePage); }

private:
    void OpenStorePage() { storePage->OpenStorePage(); }

    INativeAppStoreUrlOpener* storePage = nullptr;
};
KIVO_COMPONENT(AppUpdateUI)

// The same as an offer in the menu, which may be declined.
class UpdateGameDialog : public AppUpdateUI {};
KIVO_COMPONENT(UpdateGameDialog)

}
