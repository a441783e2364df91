#pragma once
#include "engine/core/Enum.h"

#include <string>

// What the reward games remember on the device.

namespace kivo {

// From where a wheel, a card or a box was offered.
KIVO_ENUM(WheelOrigin, NONE, AFTER_COIN_IAP, AFTER_OFFER_IAP, DEBUGCONSOLE, BASIC_WHEEL, SPINOMANIA,
          BLACK_FRIDAY_SPINOMANIA, CHRISTMAS_SPINOMANIA, HALLOWEEN_SPINOMANIA, SPINNING_FRENZY, BASIC_WHEEL_NON_HOURLY,
          START_SEQUENCE, SPINSANITY)

class RemembersOrigin {
public:
    explicit RemembersOrigin(const char* key)
        : key(key) {}
    WheelOrigin Origin() const;
    void SetOrigin(WheelOrigin origin) const;

private:
    const char* key;
};

// Earned by watching an advert. It is on the disk before the server is asked, and stays until the server has paid.
class AdvertTickets {
public:
    explicit AdvertTickets(const char* key)
        : key(key) {}
    int Count() const;
    void Add() const { Store(Count() + 1); }
    void Take() const { Store(std::max(0, Count() - 1)); }

private:
    void Store(int count) const;
    const char* key;
};

// How far the player has climbed during one occurrence of an event.
struct RememberedTier {
    const char *tierKey, *eventKey;

    int Tier() const;
    void SetTier(int tier) const;
    std::string Event() const; // empty: none ran
    void SetEvent(const std::string& guid) const;
    void BeginAnewUnless(const std::string& runningEvent) const;

    static int Clamp(int tier, std::size_t tierCount); // to those that exist and are switched on
};

}
