#include "game/services/banners/InGameNotification.h"
#include "game/services/banners/ShowInGameNotificIfAppNotUnfocused.h"

namespace kivo::install {

void Banners(Container& project) {
    project.Bind<InGameNotificationManager>().As<INoticeBanner>().OnNewObject().Eager();
    project.Bind<ShowInGameNotificIfAppNotUnfocused>().OnNewObject();
}

}
