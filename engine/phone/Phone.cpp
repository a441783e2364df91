/*
 * Keeps a chain of phones in which the newest is the current one and its end brings back the one
 * before, so phones must go in the reverse order of their making.
 */
#include "engine/phone/Phone.h"
#include "engine/core/World.h"

namespace kivo {

static Phone* current = nullptr;

Phone::Phone()
    : previous(std::exchange(current, this)) {
    if (World::Exists())
        World::Current().Hook(Phase::Input, {this, &Phone::Update});
}

Phone::~Phone() {
    current = previous;
}

Phone& Phone::Current() {
    if (!current) {
        static std::unique_ptr<Phone> spare;
        spare = std::make_unique<Phone>();
    }
    return *current;
}

void Phone::Update() {
    notifications.Update();
    links.Update();
}

}
