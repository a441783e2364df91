/*
 * Binds the attribution wrapper, the component that starts its service and the general event
 * counter, all eagerly.
 */
#include "game/net/MainServerConnection.h"
#include "game/services/analytics/AppsFlyerWrapper.h"
#include "game/services/analytics/ProjectAnalytics.h"

namespace kivo::install {

void Analytics(Container& project) {
    project.Bind<AppsFlyerWrapper>().Eager();
    project.Bind<AppsFlyerIntegration>().OnNewObject().Eager();
    project.Bind<ProjectAnalytics>().As<IAnalytics>().Eager();
}

}
