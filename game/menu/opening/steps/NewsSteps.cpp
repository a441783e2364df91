#include "game/features/clubs/clash/ClashRooms.h"
#include "game/features/clubs/clash_news/ClashNews.h"
#include "game/features/clubs/dialog/ClubDialog.h"
#include "game/features/clubs/dialog/ClubEntryPoints.h"
#include "game/features/giftboxes/claims/NotificationDialogs.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/menu/feedback/RateUsDialog.h"
#include "game/menu/opening/steps/Steps.h"
#include "game/player/contacts/club/ClubClashState.h"
#include "game/services/notifications/PushMessages.h"

#include <ranges>

namespace kivo {

// Asks whether the game may send notifications, but not at the very first meeting.
void opening::NotificationsPermission(MenuOpening& o) {
    const auto knowsTheGame = [&o] {
        const LocalStats& stats = o.Get<LocalStatsService>()->Stats();
        return stats.TotalWinCount > 0 || stats.AppStartCount > 1 || o.level > 1;
    };
    o.Limiter().AddAction(
        [&o] { o.Get<IPushNotificationPermissionRequester>()->TryRequestPermission(); },
        {WhenToShow::OnFreshLaunch_OrUntilFirstShowInAppSession, "notificationsPermission", knowsTheGame, false});
}

// Messages from us, the last one first.
void opening::AdminMessages(MenuOpening& o) {
    if (!o.fresh)
        return;
    const auto messages = o.Notifications(PersistentNotificationType::AdminMessage);
    for (const auto& message : messages | std::views::reverse)
        o.queue->AddDialog(
            o.Dialog<AdminMessageDialog>("UI/AdminMessageDialog", [message](auto& dialog) { dialog.Set(message); }));
}

// Introduces the clubs, and on a later visit their clash.
void opening::ClubIntroduction(MenuOpening& o) {
    if (ClubIntroductionDialog::WasEverSeen())
        o.Limiter().AddDialog("UI/ClubClashPromoDialog",
                              {WhenToShow::OncePerPhone, "clubClashPromoDialog", [&o] {
                                   return o.fresh && ClubClashPromoDialog::ShouldShow(*o.scene) &&
                                       o.Get<ClubClashMediumInfoRepStorage>()->ClashFeatureEnabledServerSide();
                               }});
    const auto isDue = [&o] {
        return ClubIntroductionDialog::ShouldShow(*o.scene, o.Get<LocalStatsService>()->AppStartCount());
    };
    o.Limiter().AddDialog(
        "UI/ClubIntroductionDialog",
        {WhenToShow::OnFreshLaunch_OrUntilFirstShowInAppSession, "clubIntroductionDialog", isDue, false});
}

// What has happened in the clash, and what happens while the menu is open.
void opening::ClubClashNews(MenuOpening& o) {
    const auto tell = [&o](const ClashNews::Notification& news) {
        o.queue->AddAction([&o, news] { // only a window is followed by a pause: of a month's news hardly any has one
            if (const Ref<IDialog> dialog = o.Get<ClashNews>()->Open(*o.dialogs, news))
                o.queue->InsertDialog(0, [dialog] { return dialog; });
        });
    };
    auto* notifications = o.Get<PersistentNotificationsManager>();
    for (const ClashNews::Notification& news : notifications->GetAll())
        if (ClashNews::Concerns(news))
            tell(news);
    notifications->OnNotificationReceived.Subscribe(o.queue.Get(), [&o, tell](const ClashNews::Notification& news) {
        if (ClashNews::Concerns(news))
            o.queue->StartRoutine(o.WhenAtLeisure([tell, news] { tell(news); }));
    });
}

// Who set out for a game from the clash's page comes back to it, unless its news have led there before.
void opening::BackToClubClash(MenuOpening& o) {
    auto* opener = o.Get<ClubClashOnStartSeqOpener>();
    if (opener->IsRequested())
        o.queue->AddDialog([&o, opener] {
            return opener->ShouldOpenNow() ? ClubDialog::OpenOnClashPage(*o.dialogs) : Ref<IDialog>();
        });
}

// Asks for a rating.
void opening::RateUs(MenuOpening& o) {
    o.Limiter().AddDialog("UI/RateUsDialog", {WhenToShow::OnFreshLaunch_OrUntilFirstShowInAppSession, "RateUs", [&o] {
                                                  return RateUsDialog::ShouldShow(*o.Get<LocalStatsService>(), o.fresh);
                                              }});
}

}
