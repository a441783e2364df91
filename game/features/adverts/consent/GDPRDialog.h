/*
 * Declares the dialog that asks for consent and hands the acceptance to the callback given through
 * Set. Set has to come before the player can press accept, since that is when the callback is run.
 */
#pragma once
#include "game/ui/dialogs/IDialog.h"
#include "game/ui/dialogs/KeyInputHandler.h"

namespace kivo {

class LocalStatsService;
class MainServerConnection;

// Asked once on a device, before anything else. There is no way past it but to accept.
class GDPRDialog : public KivoBehaviour, public IKeyInputHandler {
public:
    static constexpr char resource[] = "UI/GDPRDialog";

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void OnEnable() override { keyInputHandler->AddListener(10, this); }
    void OnDisable() override;
    // Claims Escape without acting on it, so the key doesn't close the dialog from here.
    bool KeyDown(Key keycode) override { return keycode == Key::Escape; }

    void Set(Callback<> onAccept) { accept = std::move(onAccept); }

private:
    void OpenPolicy();
    void OpenTermsOfService();
    void Accept();

    Ref<IDialog> dialog;
    Ref<KeyInputHandler> keyInputHandler;
    LocalStatsService* localStatsService = nullptr;
    MainServerConnection* mainServer = nullptr;
    Callback<> accept;
};

}
