/*
 * Queues dialogs for what game events have brought the player: calendar dice and giftboxes,
 * leaderboard prizes and hot board results. Each step checks its source while the queue is built
 * and adds one dialog per find. Those made from notifications go through DialogFor, which looks
 * again when their turn comes.
 */
#include "game/features/events/hot_board/HotBoardInfoDialog.h"
#include "game/features/events/key_event/KeyEventDialog.h"
#include "game/features/events/key_event/KeyEventViews.h"
#include "game/features/events/leaderboard/BoardBrawlMenuDialog.h"
#include "game/localization/Translator.h"
#include "game/menu/opening/steps/Steps.h"
#include "game/services/rooms/RoomInfosRepresentation.h"

namespace kivo {

// Dice that the calendar of keys has unlocked, and a giftbox of its that arrived too late to be fetched there.
void opening::CalendarDice(MenuOpening& o) {
    auto* calendar = o.Get<KeyGameEvent>();
    // The exchange empties the field as it reads it, so the same dice isn't queued again on the
    // next visit.
    if (const std::optional<int> dice = std::exchange(calendar->UnlockedDiceId, std::nullopt))
        o.queue->AddDialog([dialogs = o.dialogs, dice] { return KeyEventDialog::ShowUnlockedDice(*dialogs, *dice); });
    // While the calendar runs, its giftboxes are left alone here.
    if (o.Get<GameEventsManager>()->IsEventActive(GameEventId::ADVENT_CALENDAR))
        return;
    for (const auto& delivery : o.Notifications(PersistentNotificationType::KeyEventReward))
        o.queue->AddDialog(
            o.DialogFor<RewardGiftboxDialog>(delivery, RewardGiftboxDialog::resource, [delivery](auto& dialog) {
                dialog.Set(delivery, Translator::T("YOU_GOT_WINTER_GITBOX"));
            }));
}

// Prizes of the leaderboard events.
void opening::LeaderboardEventRewards(MenuOpening& o) {
    using Prize = BoardBrawlRewardsNotificationDialog;
    // All prizes of the first type are queued before those of the second.
    for (const auto type :
         {PersistentNotificationType::BoardBrawlReward, PersistentNotificationType::PeaceAndRollReward})
        for (const auto& prize : o.Notifications(type))
            o.queue->AddDialog(
                o.DialogFor<Prize>(prize, Prize::ResourceFor(*prize), [prize](Prize& dialog) { dialog.Set(prize); }));
}

// What the hot board has paid since the last look.
void opening::HotBoardResults(MenuOpening& o) {
    if (!o.Get<HotBoardRewardClaimer>()->HasUnseenResults)
        return;
    // Asked once for all rooms. Without an active offer no dialog is added; with one that covers
    // three bet rooms, three dialogs follow one another.
    const std::optional<HotBoardData> offer = o.Get<HotBoardMenu>()->IsOfferActive();
    for (const HotBoardMenu::Room& room : o.Get<RoomInfosRepresentation>()->RoomInfos->BetRooms)
        if (offer && offer->IsFor(*room))
            o.queue->AddDialog(
                o.Dialog<HotBoardInfoDialog>(HotBoardInfoDialog::resource, [room](auto& dialog) { dialog.Set(room); }));
}

}
