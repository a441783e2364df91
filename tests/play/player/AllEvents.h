#pragma once
#include "tests/play/player/Venue.h"

#include <sstream>

namespace kivo::play {

// Every live event and offer that the server knows, at once.
inline void StartAllEvents(Venue& venue) {
    std::istringstream list(venue.Page("/debug/events"));
    for (std::string line; std::getline(list, line);)
        venue.Page("/debug/events/start?kind=" + line.substr(0, line.find_first_of(" :")));
}

}
