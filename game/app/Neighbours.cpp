#include "game/app/Neighbours.h"

#include "game/net/Neighbours.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/table/interfaces/PlayerServices.h"
#include "game/table/interfaces/PointingHand.h"
#include "game/table/interfaces/TableServices.h"
#include "game/ui/earning/EarningKind.h"
#include "game/ui/rewards/RewardServices.h"

namespace kivo {

namespace {

template <class... Interfaces> struct Required : Initializable {
    void Inject(Container& c) { scene = &c; }
    void Initialize() override { ((scene->Has<Interfaces>() || scene->Get<Interfaces>()), ...); } // which throws
    Container* scene = nullptr;
};

}

void RequireNeighbours(Container& project) {
    using OfTheToolkit = Required<IAnalytics, IDebugConsole, IHapticFeedback, INoticeBanner, IBannerConversations,
                                  IFreeChargeLimit, ICollectableProvider, ITrophyEarningAnimator>;
    using OfTheTable = Required<IPlayerPictures, IConversationPanels, IPlayLogsStorage, IPointingHand, IJustGinMode>;
    ForScene(project, "MainMenu", [](Container& scene) { scene.Bind<OfTheToolkit>(); });
    ForScene(project, "Game", [](Container& scene) {
        scene.Bind<OfTheToolkit>();
        scene.Bind<OfTheTable>();
    });
}

}
