#pragma once
#include "protocol/wire/Schema.h"

// A service's messages, for its client and for a server.

namespace kivo::wire {

struct ServiceMessage {
    int id;
    const char* name;           // "ClubService.CreateClub"
    const RecordInfo* body;     // of the request, the event or the one-way message
    const RecordInfo* response; // of a call
};

// Each group in the order of the schema.
struct ServiceInfo {
    const char* name;
    std::span<const ServiceMessage> events, calls, oneWays;
};

}
