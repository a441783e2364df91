#pragma once

namespace kivo {

// The names of all events; each stands for itself.
struct AnalyticsEvents {
#define EVENT(name) static constexpr const char* name = #name;
#include "game/services/analytics/AnalyticsEvents.inc"
#undef EVENT
};

}
