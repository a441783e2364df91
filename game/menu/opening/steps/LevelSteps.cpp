/*
 * Turns the waiting level-up notifications into a run of queue entries. LevelUps sorts them by
 * level and queues a single dialog for all of them. Then it goes through the levels twice, first
 * to mark the new rooms and then to announce what each level opens, so all marks come before the
 * first announcement.
 */
#include "game/features/lobby/UnlockDialogs.h"
#include "game/features/login/SaveYourProgressPromoDialog.h"
#include "game/features/profile/LevelUpDialog.h"
#include "game/foundation/configuration/Constants.h"
#include "game/localization/LocText.h"
#include "game/menu/opening/OpeningTasks.h"
#include "game/menu/opening/steps/Steps.h"
#include "game/menu/tutorials/MenuLessons.h"
#include "protocol/NetworkUtil.h"

namespace kivo {

static void MarkRoomsOfLevel(MenuOpening& o, int level) {
    const RoomInfosRepresentation& rooms = *o.Get<RoomInfosRepresentation>();
    const Shared<RoomInfoBet> betRoom = rooms.FindBetRoomInfoByLevel(level);
    const Shared<RoomInfoArena> arena = rooms.FindArenaInfoByLevel(level);
    if (betRoom)
        o.queue->Add(std::make_shared<BehaviourShowBetRoomAsNew>(betRoom));
    if (arena)
        o.queue->Add(std::make_shared<BehaviourShowArenaRoomAsNew>(arena));
    // Set while the queue is built, long before the marks appear, so that steps after this one
    // already see it.
    if (betRoom || arena)
        o.findClosestBet = false;
}

// Whoever has leapt to the tournament's level at once is spared its lesson and the suggestions on the way.
static void AnnounceLevel(MenuOpening& o, int level, bool leapt) {
    // The inner lambda copies the three texts, as the dialog opens after this function has
    // returned.
    const auto announce = [&o](std::string title, std::string text, std::string picture) {
        o.queue->AddDialog(o.Dialog<ModeUnlockedDialog>(
            "UI/ModeUnlockedDialog", [=](ModeUnlockedDialog& dialog) { dialog.SetDialog(title, text, picture); }));
    };
    // Only the room with bet 0 announces its group; a level that opens another bet of the group
    // just gets the mark.
    if (const auto room = o.Get<RoomInfosRepresentation>()->FindBetRoomInfoByLevel(level); room && room->BetId == 0) {
        o.queue->AddDialog(
            o.Dialog<RoomGroupUnlockedDialog>("UI/RoomGroupUnlockedDialog", [room](RoomGroupUnlockedDialog& dialog) {
                dialog.SetBetRoomGroup(room->GroupId);
            }));
        o.queue->AddDelay(1);
    }
    // Equality keeps levels above the limit from announcing the feature again.
    if (level == Constants::LEADERBOARD_MIN_REQUIRED_LEVEL)
        announce(LocText::LEADERBOARDS_UNLOCKED_TITLE(), LocText::LEADERBOARDS_UNLOCKED_TEXT(), "Icons/Leaderboard");
    if (level == Constants::QUESTS_MIN_REQUIRED_LEVEL)
        announce(LocText::CHALLENGES_UNLOCKED_TITLE(), LocText::CHALLENGES_UNLOCKED_TEXT(), "Icons/Quests");
    if (level == Constants::TOURNAMENTS_MIN_REQUIRED_LEVEL) {
        o.queue->AddDialog("UI/TournamentUnlockedDialog");
        // The lesson holds the queue until its steps are done, but lets menu clicks through.
        if (!leapt)
            o.queue->Add(std::make_shared<BehaviourRunTutorial>(o.Get<MenuLessons>()->GetFullTournamentTutorial(),
                                                                "TournamentFull", true, true));
    }
    if (!leapt && SaveYourProgressPromoDialog::ShouldShowPromoV2(*o.scene, level))
        o.queue->AddDialog(SaveYourProgressPromoDialog::levelUpResource);
}

// New levels, and the rooms and features that they open.
void opening::LevelUps(MenuOpening& o) {
    // Sorted by level, and keeps both when two notifications name the same one. Data that can't be
    // read is left out.
    std::multimap<int, Shared<PersistentNotification>> byLevel;
    for (const auto& news : o.Notifications(PersistentNotificationType::LeveledUp))
        if (const auto levelUp =
                NetworkUtil::TryDeserializeThrift<DataMainServer::PersistentNotifications::NotificationLeveledUp>(
                    news->Data))
            byLevel.emplace(levelUp->LevelAfter, news);
    if (byLevel.empty())
        return;

    const int highest = byLevel.rbegin()->first;
    // Levels 5, 3, 4 become 3, 4, 5, so the last entry belongs to the highest. The dialog depends
    // on that notification alone: if it has been claimed by then, the dialog is skipped, but the
    // marks and announcements still run.
    std::vector<Shared<PersistentNotification>> levelUps;
    for (const auto& [level, news] : byLevel)
        levelUps.push_back(news);
    o.queue->AddDialog(o.DialogFor<LevelUpDialog>(levelUps.back(), LevelUpDialog::resource,
                                                  [=](LevelUpDialog& dialog) { dialog.Set(levelUps, highest); }));
    for (const auto& [level, news] : byLevel)
        MarkRoomsOfLevel(o, level);
    // A leap takes at least three notifications that end exactly at the tournament's level. If
    // that were 6, then 4, 5, 6 would count, but neither 5, 6 nor 5, 6, 7. The answer holds for
    // every level in the loop.
    for (const auto& [level, news] : byLevel)
        AnnounceLevel(o, level, byLevel.size() >= 3 && highest == Constants::TOURNAMENTS_MIN_REQUIRED_LEVEL);
}

}
