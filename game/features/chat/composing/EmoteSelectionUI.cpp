/*
 * Slides the emote sheet in and out over a background, shows what an animated emote costs, and
 * passes on the picked emote only while the sheet is open.
 */
#include "game/features/chat/composing/EmoteSelectionUI.h"

#include "game/features/table_extras/chat/EmotePicker.h"
#include "game/foundation/device/FrameRateControl.h"
#include "game/player/contacts/ChargesCostProvider.h"

namespace kivo {

KIVO_COMPONENT(EmoteSelectionUI)

void EmoteSelectionUI::Describe(Fields& f) {
    f("background", background).Required()("sheet", sheet).Required()("picker", picker).Required();
    f("costText", costText).Required()("Close", &EmoteSelectionUI::Close);
}

void EmoteSelectionUI::Inject(Container& c) {
    container = &c;
    c(frameRateControl);
}

void EmoteSelectionUI::Start() {
    costText->SetText(std::to_string(container->Get<ChargesCostProvider>()->ChatAnimatedEmoteCost()));
    picker->OnEmoteSelected.Subscribe(this, [this](const CollectableEmote& emote) {
        if (isOpen) // it can be touched again while it slides away
            OnEmoteSelected.Raise(emote);
    });
}

void EmoteSelectionUI::Update() {
    // Asks for a tenth of a second at a time and renews it each frame, so the high rate ends by
    // itself soon after closing.
    if (isOpen)
        frameRateControl->BurstToHighFPS(0.1f);
}

void EmoteSelectionUI::Open() {
    isOpen = true;
    background->FadeIn(0.25f);
    sheet->FadeIn(0.25f);
}

void EmoteSelectionUI::Close() {
    // A second touch during the fade finds isOpen already false and doesn't start the fades again.
    if (!std::exchange(isOpen, false))
        return;
    background->FadeOut(0.25f);
    sheet->FadeOut(0.25f);
}

}
