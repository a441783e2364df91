/*
 * Fills the console's list of cheats. List() adds its own entries and then calls ListFriends,
 * ListCollections and ListEvents, so the order of these calls is the order in which entries are
 * added. Actions read the number and text members when they are pressed, not when they are listed.
 * Many of them send a request through a service of MainServerConnection; where the answer brings
 * new state, the callback hands it to the local manager or representation, and the simpler ones go
 * through LogOutcome and just log how it went. Other cheats work on local managers directly.
 */
#include "game/debug/options/Options.h"
#include "game/features/battle_pass/BattlePassHelper.h"
#include "game/features/battle_pass/SeasonEnd.h"
#include "game/features/events/collect/UniversalEventManager.h"
#include "game/features/events/key_event/KeyGameEvent.h"
#include "game/features/events/leaderboard/LeaderboardGameEventManager.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/rewards/lucky_box/LuckyBoxClaim.h"
#include "game/features/rewards/welcome_bonus/WelcomeBonusManager.h"
#include "game/features/store/free_coins/FreeRewardsInfoRepresentation.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/contacts/FriendsManager.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/player/inventory/giftboxes/CollectionGiftboxTracker.h"
#include "game/player/inventory/giftboxes/WinPointManager.h"
#include "game/player/inventory/items/CollectableManager.h"
#include "game/player/inventory/items/CollectionSets.h"
#include "game/player/inventory/items/UsageStatistics.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/device/gates/DebugSwitches.h"
#include "protocol/clients/BattlePassService.h"
#include "protocol/clients/ChargesService.h"
#include "protocol/clients/CollectablesService.h"
#include "protocol/clients/DebugService.h"
#include "protocol/clients/FreeRewardsService.h"
#include "protocol/clients/FriendsService.h"
#include "protocol/clients/GiftboxesService.h"
#include "protocol/clients/LeaderboardGameEventService.h"
#include "protocol/clients/PiggyBankService.h"
#include "protocol/clients/RankedTournamentService.h"

namespace kivo {

namespace {

namespace Server = DataMainServer;

// A request with one field.
template <class Request, class Field, class Value> Request Asking(Field Request::*field, Value value) {
    // The pointer to member tells both which request to build and which field to fill; the other
    // fields keep their defaults. Callers that need a second field set it on the returned request.
    Request request;
    request.*field = value;
    return request;
}

// For calls whose answer isn't needed, only its success or failure. The two texts are kept as bare
// pointers until the answer arrives, so pass string literals. What is given as then runs after a
// success only.
template <class Call> void LogOutcome(Call call, const char* success, const char* failure, Callback<> then = {}) {
    call.NotSettingTargetOnPurpose()
        .OnComplete([success, then](const auto&) {
            Log::Info(success);
            then();
        })
        .OnFailed([failure] { Log::Error(failure); });
}

void Befriend(FriendsManager& friends, const Server::Friends::DEBUG_AddFriendRes& answer, const char* otherwise) {
    // A call can succeed and still bring no friend. That case ends here with the caller's own
    // message, before anything in the answer is used.
    if (!answer.Friend)
        return Log::Error(otherwise);
    friends.AddOrUpdate(answer.Friend, true);
    Banners::DisplayNotification("DEBUG - added friend " + answer.Friend->UserRep->Name + ".");
}

}

void DebugConsoleCheats::List() {
    using namespace Server::DebugService;
    // The actions keep this reference for as long as they are listed, so the connection has to
    // outlive them.
    auto& server = The<MainServerConnection>();
    Category("Debug").Action("AddCoins", [this, &server] {
        LogOutcome(server.DebugService->DEBUG_AddCoins(Asking(&AddCoinsReq::CoinChangeAmount, CoinsAmount)),
                   "Added coins (DebugConsole).", "Failed to add coins (DebugConsole).");
    });
    Number("CoinsAmount", CoinsAmount).Action("AddXP", [this, &server] {
        LogOutcome(server.DebugService->DEBUG_AddXP(Asking(&AddXPReq::XPChangeAmount, ExperienceAmount)),
                   "Added XP (DebugConsole).", "Failed to add XP (DebugConsole).");
    });
    Number("ExperienceAmount", ExperienceAmount).Action("SetLevel", [this, &server] {
        LogOutcome(server.DebugService->DEBUG_AddLevel(Asking(&AddLevelReq::LevelChangeAmount, DesiredLevel)),
                   "Set level (DebugConsole).", "Failed to set level (DebugConsole).");
    });
    Number("DesiredLevel", DesiredLevel);

    // The bound is -INT32_MAX because the action negates the amount, and the negative of INT32_MIN
    // doesn't fit into an int.
    Category("Charges").Number("ChargesAmount", ChargesAmount, -INT32_MAX).Action("AddCharges", [this, &server] {
        // Zero and below is taken from the local manager, anything above is asked of the server:
        // -3 consumes 3 charges here, 5 sends a request to add 5.
        if (ChargesAmount < 1)
            The<ChargesManager>().ConsumeCharges(-ChargesAmount);
        else
            LogOutcome(server.ChargesService->DEBUG_AddCharge(
                           Asking(&Server::Charges::AddChargeReq::ChargeCount, ChargesAmount)),
                       "Added charges success (DebugConsole).", "Failed to add charges (DebugConsole).");
    });

    Category("Reset").Action("FreeStoreReward", [this, &server] {
        server.FreeRewardsService->DEBUG_ResetReward(Server::FreeRewards::DEBUG_ResetRewardReq())
            .SetTarget(this)
            .OnComplete([this](const Server::FreeRewards::DEBUG_ResetRewardRes& answer) {
                Log::Info("DEBUG Resetting free store reward.");
                // The answer carries the reward's state after the reset; storing it brings the
                // local copy in line without another request.
                The<FreeRewardsInfoRepresentation>().SetFreeRewardsInfo(answer.RewardsInfo);
            })
            .OnFailed([] { Log::Error("DEBUG Resetting free reward failed. This only works on staging."); });
    });

    // Shared by the two actions below, which hold copies of it, since this local is gone by the
    // time they are pressed.
    const auto feedPiggy = [&server](std::int64_t coins) {
        LogOutcome(server.PiggyBankService->DEBUG_AddPiggyBankCoins(
                       Asking(&Server::PiggyBank::DEBUG_AddPiggyBankCoinsReq::CoinsAmount, coins)),
                   "DEBUG Added coins to piggy.", "DEBUG Adding piggy bank coins failed. This only works on staging.");
    };
    Category("PiggyBank").Number("PiggyBankCoins", PiggyBankCoins);
    Action("AddPiggyBankCoins", [this, feedPiggy] { feedPiggy(PiggyBankCoins); });
    // Asks for the largest possible amount, so the bank's size needn't be known here; how much of
    // it is credited is for the server to decide.
    Action("FillPiggyBankToFull", [feedPiggy] { feedPiggy(INT64_MAX); });

    Category("Tournament").Number("TournamentRank", TournamentRank).Action("SetTournamentRank", [this, &server] {
        LogOutcome(server.RankedTournamentService->DEBUG_SetStage(
                       Asking(&Server::RankedTournament::DEBUG_SetStageReq::RankNumber, TournamentRank)),
                   "DEBUG SetTournamentRankAndPoints success.", "DEBUG SetTournamentRankAndPoints failed..");
    });

    Category("Quests").Action(
        "MakeAllQuestsClaimable",
        [this] {
            auto& quests = The<QuestManager>();
            // Each filled slot causes ten events of its quest's type, so 30 at most; empty slots
            // are skipped. The events name a type and not a slot. The shared pointer keeps the
            // quest alive through the loop, whatever the manager does on an event.
            for (const int slot : {1, 2, 3})
                if (const Shared<Quest> quest = quests.GetQuest(slot))
                    for (int i = 0; i < 10; ++i)
                        quests.HandleQuestEvent(quest->QuestType);
        },
        "Shift+A+Q");

    // These three continue the same list, each starting with a category of its own.
    ListFriends();
    ListCollections();
    ListEvents();
}

void DebugConsoleCheats::ListFriends() {
    Category("Friend").Action(
        "AddRandomFriend", [this] { AddRandomFriends(1); }, "Shift+F");
    Action(
        "AddLotsOfFriends", [this] { AddRandomFriends(200); }, "Shift + F7");
    Text("FriendUserId", FriendUserId).Text("FriendName", FriendName);
    Action("AddById", [this] { AddFriend(FriendUserId, {}, "Didnt add. You sure the provided id is good?"); });
    Action("AddByName", [this] {
        AddFriend("00000000-0000-0000-0000-000000000000", FriendName, "Didnt add. You sure the provided name is good?");
    });
}

void DebugConsoleCheats::AddFriend(const std::string& userId, const std::string& name, const char* otherwise) {
    auto request = Asking(&Server::Friends::DEBUG_AddFriendReq::TargetUserGuid, userId);
    // The name is filled in only when there is one, so a search by id leaves that field at its
    // default.
    if (!name.empty())
        request.FriendName = name;
    The<MainServerConnection>().FriendsService->DEBUG_AddFriend(request).SetTarget(this).OnComplete(
        [this, otherwise](const Server::Friends::DEBUG_AddFriendRes& answer) {
            Befriend(The<FriendsManager>(), answer, otherwise);
        });
}

// Adds friends one after another: each answer starts the next request with the count lowered by
// one, and a count of 0 ends the chain. With 3, three requests go out, never two at once. An
// answer without a friend uses up one of the count and the chain goes on, while a failed call ends
// it.
void DebugConsoleCheats::AddRandomFriends(int count) {
    if (count < 1)
        return;
    Server::Friends::DEBUG_AddFriendReq request;
    // Built anew for every request, so that friends added earlier in the chain are on it as well.
    for (const Shared<FriendRep>& known : The<FriendsManager>().GetAll())
        request.AvoidThesesUserIds.push_back(known->UserRep->UserId);
    The<MainServerConnection>()
        .FriendsService->DEBUG_AddFriend(request)
        .SetTarget(this)
        .OnComplete([this, count](const Server::Friends::DEBUG_AddFriendRes& answer) {
            // Has to come before the next request, which reads the friends list to know whom to
            // avoid.
            Befriend(The<FriendsManager>(), answer, "Didnt add. You're the only player in db or sth went wrong.");
            AddRandomFriends(count - 1);
        })
        .OnFailed([] { Log::Error("Didnt add. No more players in DB? Skipping the rest."); });
}

void DebugConsoleCheats::ListCollections() {
    auto& server = The<MainServerConnection>();
    Category("Giftboxes");
    for (const int tier : {1, 2, 3})
        Action(
            Format("AddTicketTier{0}", tier),
            [this, &server, tier] {
                auto request = Asking(&Server::Giftboxes::AddGiftboxTicketReq::BoxCount, BoxAmount);
                // Tiers are counted from 1 and the enum's values from 0, so tier 1 is sent as 0
                // and tier 3 as 2. A change in the enum's order would change what these buttons
                // give.
                request.TypeToGive = static_cast<Server::Giftboxes::GiftboxType>(tier - 1);
                LogOutcome(server.GiftboxesService->DEBUG_AddGiftboxTicket(request),
                           "Added giftbox ticket (DebugConsole).", "Failed to add giftbox ticket (DebugConsole).",
                           [this] { Hide(); });
            },
            Format("Shift+G+{0}", tier));
    Number("BoxAmount", BoxAmount).Action("AddWinPoint", [this, &server] {
        // Keeps a deduction from going below zero. With 5 points in hand, -8 becomes max(-8, -5) =
        // -5, while -3 and any positive amount go through unchanged.
        const int points = std::max(WinPointsAmount, -The<WinPointManager>().WinPoints);
        LogOutcome(server.GiftboxesService->DEBUG_AddWinPoints(
                       Asking(&Server::Giftboxes::AddWinPointsReq::WinPointCount, points)),
                   "Added giftbox win point (DebugConsole).", "Failed to add giftbox win point (DebugConsole).");
    });
    Number("WinPointsAmount", WinPointsAmount);

    using namespace Server::CollectablesService;
    // Takes any call whose answer has a StateAfter, hence the auto parameters; both marking as
    // collected and as uncollected fit.
    const auto takeState = [this](auto call) {
        // The id is fixed when the request is sent. If another collection is chosen before the
        // answer arrives, the state still goes to the one it was asked for.
        call.SetTarget(this).OnComplete([this, id = EnumName(CollectionId)](const auto& answer) {
            The<CollectableManagerAuthInfoProvider>().Set(answer.StateAfter, id);
        });
    };
    // Covers one set per request. It holds its own copy of takeState, because both are locals and
    // the actions outlive this method.
    const auto unlock = [this, &server, takeState](int setId) {
        auto request = Asking(&DEBUG_MarkAllAsCollectedReq::CollectionId, EnumName(CollectionId));
        request.SetId = setId;
        takeState(server.CollectablesService->DEBUG_MarkAllAsCollected(request));
    };
    Category("Collectables").Choice("CollectionId", CollectionId);
    Action("RemoveStatsData", [this] { The<ICollectableUsageTracker>(EnumName(CollectionId)).RemoveLocalData(); });
    Action("PrintOpenedGiftboxes", [this] { The<CollectionGiftboxTracker>(EnumName(CollectionId)).Print(); });
    Action("UnlockAllCollectables", [this, unlock] {
        // Sends a separate request for each set, without waiting for the answers in between.
        for (const SetInfo& set : The<ICollectionSets>(EnumName(CollectionId)).GetAllRealSets())
            unlock(set.Id);
    });
    Number("SetId", SetId).Action("UnlockAllCollectablesWithSet", [this, unlock] { unlock(SetId); });
    Action("LockAllCollectables", [this, &server, takeState] {
        takeState(server.CollectablesService->DEBUG_MarkAllAsUncollected(
            Asking(&DEBUG_MarkAllAsUncollectedReq::CollectionId, EnumName(CollectionId))));
    });
}

void DebugConsoleCheats::ListEvents() {
    auto& server = The<MainServerConnection>();
    // Hands over the setting itself, so no action is needed to apply it.
    Category("LuckyBox").Switch("ForceLuckyBoxJackpot", DebugSwitches::Current().ForceLuckyBoxJackpot);
    Number("LuckyBoxTier", LuckyBoxTier).Action("SetLuckyBoxTier", [this] {
        The<LuckyBoxRepresentation>().DEBUG_SetTier(LuckyBoxTier);
    });
    Category("Advent").Number("AdventKeys", AdventKeys).Action("AdventAddKeys", [this] {
        The<KeyGameEvent>().DEBUG_AddKeys(AdventKeys);
    });

    Category("WelcomeBonus").Action("ResetWelcomeBonus", [this] {
        // The comma runs both calls in order: first the reset, then the closing of the panel.
        The<WelcomeBonusManager>().DEBUG_ResetWelcomeBonus(), Hide();
    });
    for (const int seconds : {5, 30})
        Action(Format("AdvanceWelcomeBonus{0}s", seconds),
               [this, seconds] { The<WelcomeBonusManager>().DEBUG_SkipTimeToNextTier(seconds), Hide(); });

    Category("Debug").Action("EarnCollectionItem", [this] {
        auto events = container->GetAll<UniversalEventManager>();
        // Inactive events are dropped first, so the check for an empty list further down means
        // that none is active, not that none exists.
        std::erase_if(events, [](const UniversalEventManager* event) { return !event->IsEventActive(); });
        for (UniversalEventManager* event : events) {
            // Both callbacks hold a copy of the name, as the answer comes after this loop has
            // ended.
            const std::string name = EnumName(event->GameEventId());
            event->SendEarnCollectionItemRequest(
                1, [name] { Log::Info(name + " earn success"); }, [name] { Log::Info(name + " earn fail"); });
        }
        if (events.empty())
            Log::Info("No events active");
    });
    Category("DiceRollEvents").Number("PointsToAdd", PointsToAdd);
    // The first entry spells out the pair type, and the braced ones after it take the same type.
    // Keep it that way when changing the order.
    for (const auto& [name, kind] : {std::pair("AddPoints_DiceMadness", GameEventId::DICE_MADNESS_COLLECTION),
                                     {"AddPoints_DoubleBlast", GameEventId::DOUBLE_BLAST_COLLECTION},
                                     {"AddPoints_LuckySeven", GameEventId::LUCKY_SEVEN_COLLECTION}})
        Action(name, [this, kind = kind] {
            // An event that isn't registered gives null, and the press then does nothing.
            if (auto* event = container->TryGet<UniversalEventManager>(kind))
                event->SendEarnCollectionItemRequest(PointsToAdd);
        });

    Category("BoardBrawl").Number("BoardBrawlPointsToAdd", BoardBrawlPointsToAdd);
    Action("AddBoardBrawlPoints", [this] { The<LeaderboardGameEventManager>().AddPoints(BoardBrawlPointsToAdd); });
    Action("JoinBoardBrawl", [this, &server] {
        // Joins with 0 points. The room from the answer is stored before the notification appears,
        // so the local state is already up to date when the player reads it.
        server.LeaderboardGameEventService
            ->JoinLeaderboardEvent(Asking(&Server::LeaderboardEvent::JoinLeaderboardEventReq::InitialPointsCount, 0))
            .SetTarget(this)
            .OnComplete([this](const Server::LeaderboardEvent::JoinLeaderboardEventRes& answer) {
                The<LeaderboardEventInfoRepresentation>().SetRoomInfo(answer.SelfRoomInfo);
                Banners::DisplayNotification(LocText::BOARD_BRAWL_QUALIFICATION_SUCCESS());
            });
    });

    Category("BattlePass").Number("BPPoints", BPPoints).Action("AddBPPoints", [this, &server] {
        auto request = Asking(&Server::BattlePassService::EarnPointsReq::Points, BPPoints);
        // Set for this request on top of the points, so it has to be assigned after Asking has
        // built it.
        request.AllowInfiniteLevelUps = true;
        server.BattlePassService->EarnPoints(request).SetTarget(this).OnComplete(
            [this](const Server::BattlePassService::EarnPointsRes& answer) {
                // The pass is updated from the server's answer and not by adding the points
                // locally, so levels gained along the way come with it.
                The<BattlePassRepresentation>().Set(answer.UserInfo);
            });
    });
    Action("ClaimAllUnlockedRewards", [this] {
        auto& pass = The<BattlePassHelper>();
        // Tries levels 0 to 99, the paid reward before the free one, which makes up to 200 checks.
        // CanClaim is asked right before each claim, so it sees the effect of the claims before
        // it.
        for (int level = 0; level < 100; ++level)
            for (const bool isPaid : {true, false})
                if (pass.CanClaim(level, isPaid))
                    pass.ClaimReward(level, isPaid ? PassType::PAID : PassType::FREE, false);
        // Comes after the loop and deals with the rewards that the season-end dialog handles.
        BattlePassUncollectedRewardsDialog::ClaimAllRewards(*container);
    });
}

}
