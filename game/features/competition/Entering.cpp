/*
 * Freezes the coin counter while an entry fee is being settled, then sends the coins to the enter
 * button or lets the counter go again. Offer has to come first, because it stores the scene and
 * the button that Paid and Refused use unchecked, and one of those two must follow or the counter
 * stays paused. Apart from that, two components fill a feed with the faces of recent entrants;
 * they differ just in message type and channel name.
 */
#include "game/features/competition/Entering.h"

#include "engine/motion/Tween.h"
#include "game/localization/LocText.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/earning/EarningAnimations.h"
#include "game/ui/earning/EarningAnimatorManager.h"
#include "game/ui/layout/RectTransformUtils.h"
#include "game/ui/lists/LiveFeed.h"
#include "protocol/records/ArenaService.h"
#include "protocol/records/RankedTournamentService.h"

namespace kivo {

void EntryFee::Offer(Container& newScene, const Ref<Button>& enterButton) {
    scene = &newScene;
    button = enterButton;
    // Neither Paid nor Refused enables the button again, so that is left to the caller.
    button->SetInteractable(false);
    scene->Get<EarningAnimatorManager>()->TogglePause(&scene->Get<EarningKinds>()->Coins, true);
}

void EntryFee::Paid(std::int64_t coins, Callback<> onArrived) {
    // The pause outlasts this call: unpauseAfterAnim ends it with the animation, not when the
    // server answers.
    scene->Get<EarningAnimatorManager>()->PlaySpending(
        {.earningKind = &scene->Get<EarningKinds>()->Coins,
         .count = coins,
         .targetScreenPosition = RectTransformUtils::GetRectCenterScreenPosition(button->GetRect()),
         .onDone = std::move(onArrived),
         .animationToUse = scene->Get<EarningAnimations>()->SmallCircleCoinsAnimation(),
         .unpauseAfterAnim = true});
}

void EntryFee::Refused() {
    Banners::DisplayNotification(LocText::NOTIFICATION_ERROR_COMMON());
    // No coins fly after a refusal, so the pause from Offer has to be lifted by hand.
    scene->Get<EarningAnimatorManager>()->TogglePause(&scene->Get<EarningKinds>()->Coins, false);
}

// The faces of those who have entered lately.
template <class Entered> class RecentEntrants : public KivoBehaviour {
public:
    explicit RecentEntrants(const char* channel)
        : channel(channel) {}
    void Describe(Fields& f) override { f("feed", feed).Required()("preloadedItemCount", preloadedItemCount); }
    void Start() override {
        feed->template Follow<Entered, UserView>(
            channel, preloadedItemCount, [](const Entered& entered, UserView& face) {
                face.Set(entered.UserRep);
                // Each face starts fully transparent and fades in over 0.2 seconds.
                Tween::Fade(face.GetComponent<CanvasGroup>(), 1, 0.2f).From(0.0f).Ease(Ease::InSine);
            });
    }

private:
    Ref<LiveFeedView> feed;
    const char* channel;
    int preloadedItemCount = 12;
};

struct TournamentRecentPlayers : RecentEntrants<DataMainServer::RankedTournament::BroadcastRankEnteredEvt> {
    TournamentRecentPlayers()
        : RecentEntrants("tournamentRankEntered") {}
};
KIVO_COMPONENT(TournamentRecentPlayers)

struct ArenaRecentPlayers : RecentEntrants<DataMainServer::Arena::BroadcastPlayerEnteredEvt> {
    ArenaRecentPlayers()
        : RecentEntrants("arenaEnter") {}
};
KIVO_COMPONENT(ArenaRecentPlayers)

}
