#pragma once

namespace kivo {

// Starts whatever sells adverts on this device.
class IAdManager {
public:
    virtual ~IAdManager() = default;
    virtual void KivoGDPRAccepted() = 0; // the player has accepted the game's own privacy dialog, now or earlier
};

class AdManagerUnsupported : public IAdManager {
public:
    void KivoGDPRAccepted() override {}
};
class AdManagerEditor : public AdManagerUnsupported {};

}
