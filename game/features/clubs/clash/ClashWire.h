#pragma once
#include "game/player/contacts/club/ClubClashState.h"
#include "protocol/records/ClubClashService.h"

namespace kivo {

namespace ClashWire = DataMainServer::ClubClashService;

}
