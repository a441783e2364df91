#pragma once
#include "engine/core/Container.h"
#include "game/net/Neighbours.h"

namespace kivo {

// Stands in for those above the connection whom it tells what happens: they don't listen.
class Listeners : public IAnalytics, public IDebugConsole {
public:
    static void Bind(Container& project) { project.Bind<Listeners>().Only<IAnalytics, IDebugConsole>(); }
    void Event(const std::string&, const EventParameters&) override {}
    void WARNING_InitializeDebugConsole() override {}
};

}
