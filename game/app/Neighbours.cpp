/*
 * Makes a missing service show when a scene opens instead of at its first use. RequireNeighbours
 * adds an object to the menu and the table scene whose type lists the services needed there. That
 * object is handed its scene's container, then looks up each listed service while it is
 * initialised.
 */
#include "game/app/Neighbours.h"

#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/foundation/audio/InterfaceSounds.h"
#include "game/foundation/device/FrameRateControl.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/foundation/storage/SettingsService.h"
#include "game/net/Neighbours.h"
#include "game/net/NetworkGameData.h"
#include "game/services/account/SafeMainMenuSceneOpener.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/rooms/RoomInfosRepresentation.h"
#include "game/services/rooms/TournamentRepresentation.h"
#include "game/table/interfaces/PlayerServices.h"
#include "game/table/interfaces/PointingHand.h"
#include "game/table/interfaces/TableServices.h"
#include "game/table/results/WinCounters.h"
#include "game/ui/earning/EarningKind.h"
#include "game/ui/layout/SafeArea.h"
#include "game/ui/layout/TagAllower.h"
#include "game/ui/rewards/RewardServices.h"

namespace kivo {

namespace {

// Carries its list in its type alone. Inject must run before Initialize, which uses the pointer
// unchecked.
template <class... Interfaces> struct Required : Initializable {
    void Inject(Container& c) { scene = &c; }
    // Goes through the list from left to right. Get is reached only when Has finds nothing, so the
    // first missing service ends the check with an error that concerns it.
    void Initialize() override { ((scene->Has<Interfaces>() || scene->Get<Interfaces>()), ...); } // which throws
    Container* scene = nullptr;
};

}

void RequireNeighbours(Container& project) {
    using OfTheToolkit = Required<IAnalytics, IDebugConsole, IHapticFeedback, IBannerConversations, IFreeChargeLimit,
                                  ICollectableProvider, ITrophyEarningAnimator, IFrameRateControl, IDialogAudioPlayer,
                                  SafeAreaHelper, KivoProjectName>;
    using OfTheTable =
        Required<IPlayerPictures, IConversationPanels, IPlayLogsStorage, IPointingHand, IJustGinMode,
                 IInGameAudioPlayer, ILocalUser, SettingsService, LocalStatsService, NetworkGameDataProvider,
                 SingleplayerGameData, RoomInfosRepresentation, TournamentRepresentation, SafeMainMenuSceneOpener,
                 CardHandlingOptions, GameAmbientSoundPlayer>;
    ForScene(project, "MainMenu", [](Container& scene) { scene.Bind<OfTheToolkit>(); });
    // The table needs the toolkit's services as well as its own, the menu only the toolkit's.
    ForScene(project, "Game", [](Container& scene) {
        scene.Bind<OfTheToolkit>();
        scene.Bind<OfTheTable>();
    });
}

}
