#pragma once
#include "game/player/contacts/club/ClubInfoRepresentation.h"

namespace kivo {

// Tells players whose application was accepted, wherever in the game that finds them.
class ClubInGameNotifications : public Initializable, public Mortal {
public:
    void Inject(Container& c) { c(clubInfo); }
    void Initialize() override;

private:
    ClubInfoRepresentation* clubInfo = nullptr;
};

}
