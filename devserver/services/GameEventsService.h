#pragma once
#include "protocol/records/shared/GameEvents.h"

#include <string>

namespace kivo::devserver {

// Names the running occurrence of an event; other features' data refer to it.
std::string EventGuid(DataMainServer::GameEvents::GameEventId event);

}
