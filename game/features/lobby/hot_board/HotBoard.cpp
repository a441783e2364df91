/*
 * Chooses one bet room as the hot board of an event, marks its button in the lobby and reports
 * wins and resets to the server. The menu draws the room and saves it in the player prefs; the
 * claimer reads the same entry to tell whether a finished game counts. Win counts come from the
 * server and land in the shared storage. An owed reset is flagged in the prefs until it is
 * settled, and a new win waits behind it, since their order decides the count.
 */
#include "game/features/lobby/hot_board/HotBoard.h"
#include "engine/core/Random.h"
#include "game/features/lobby/BetRoomButton.h"
#include "game/features/lobby/RoomPanel.h"
#include "game/features/match/AfterTheGame.h"
#include "game/foundation/behaviours/Run.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/time/IsoDate.h"
#include "game/net/MainServerConnection.h"
#include "game/net/NetworkGameData.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/calendar/GameEventsManager.h"
#include "game/table/results/WinCounters.h"
#include "game/ui/text/Countdowns.h"
#include "protocol/clients/HotBoardService.h"

#include <nlohmann/json.hpp>

namespace kivo {

namespace hot_records = DataMainServer::HotBoardService;

namespace {

// Saved at once, so that a debt outlives an app that is closed right after the game.
void NoteResetOwed(bool owed) {
    KivoPlayerPrefs::SetBool(HotBoardRewardClaimer::HOT_BOARD_RESET_FLAG_KEY, owed);
    KivoPlayerPrefs::Save();
}

}

std::optional<HotBoardData> HotBoard::Data() const {
    // Text that doesn't parse, lacks a field or has one of the wrong type ends in the catch, which
    // deletes the entry. Callers then see no offer and can store a new one.
    try {
        const auto json = nlohmann::json::parse(KivoPlayerPrefs::GetString(PREFS_KEY));
        return HotBoardData{json.at("BetId"), json.at("GroupId"), json.at("GameEventId"),
                            IsoDate::Parse(json.at("OfferEndTime"))};
    } catch (const std::exception&) {
        KivoPlayerPrefs::DeleteKey(PREFS_KEY);
        return std::nullopt;
    }
}

void HotBoard::SetData(const HotBoardData& offer) {
    try {
        // These names and the date's text form must match what Data reads, or the offer is thrown
        // away at the next read.
        const nlohmann::ordered_json json{{"BetId", offer.BetId},
                                          {"GroupId", offer.GroupId},
                                          {"GameEventId", offer.GameEventId},
                                          {"OfferEndTime", IsoDate::Text(offer.OfferEndTime)}};
        KivoPlayerPrefs::SetString(PREFS_KEY, json.dump());
        KivoPlayerPrefs::Save();
    } catch (const std::exception& problem) {
        Log::Error(std::string("Couldnt save ") + problem.what());
    }
}

int HotBoard::GetBattlePassPoints(int winCount) {
    // At 50 points a win, two wins give 100, provided the maximum is at least two. Wins above the
    // maximum add nothing, and a negative count gives 0.
    return std::clamp(winCount, 0, WinsToGetMaxRewards) *
        FirebaseRemote::Int(FirebaseRemoteKeys::HotBoardSeasonPassPointsPerWin, 50);
}

void HotBoardMenu::Inject(Container& c) {
    scene = &c;
    c(rooms, user, hotBoard, calendar, storage);
}

void HotBoardMenu::Initialize() {
    Run::NextFrame({this, &HotBoardMenu::MarkRoom});
    calendar->OnGameEventInfoChanged.Subscribe(this, &HotBoardMenu::MarkRoom);
}

void HotBoardMenu::MarkRoom() {
    // The ids of -1 stand for no offer. Each button is told, hot or not, so a mark from an earlier
    // offer is replaced.
    const HotBoardData offer = IsOfferActive().value_or(HotBoardData{.BetId = -1, .GroupId = -1});
    for (const Ref<RoomPage>& page : scene->Get<RoomPanel>()->RoomPages())
        for (const Ref<BetRoomButton>& button : page->GetComponentsInChildren<BetRoomButton>(true))
            button->SetHotBoard(offer.GroupId, offer.BetId);
}

// More than a question: if no stored offer holds, this draws a room and saves it.
std::optional<HotBoardData> HotBoardMenu::IsOfferActive() {
    const Shared<GameEvent> event = calendar->GetActiveEvent(GameEventId::HOT_BOARD);
    if (!event || !storage->HotBoardState)
        return std::nullopt;
    // A board whose successor the server hasn't named yet keeps its room, or every question would draw another.
    const DateTime boardEnds = UtcMoment(storage->HotBoardState->CurrentBoardEndTimeTicks);
    // Say the stored offer ended at 12:00 and it is 12:05. While the server still names 12:00 as
    // the end, the smaller time is 12:00 and the offer stays. Once it names 18:00, the smaller
    // time is 12:05 and a new room is drawn. Another event's guid ends the offer at once.
    if (const auto stored = hotBoard->Data();
        stored && stored->GameEventId == event->Guid && stored->OfferEndTime >= std::min(DateTime::UtcNow(), boardEnds))
        return stored;
    const Room room = PickRoom();
    if (!room)
        return std::nullopt;
    const HotBoardData offer{room->BetId, room->GroupId, event->Guid, boardEnds};
    hotBoard->SetData(offer);
    return offer;
}

HotBoardMenu::Room HotBoardMenu::PickRoom() const {
    if (!rooms->RoomInfos || rooms->RoomInfos->BetRooms.empty())
        return nullptr;
    // Works on a copy, because the rooms that don't fit are erased from it.
    std::vector<Room> playable = rooms->RoomInfos->BetRooms;
    std::erase_if(playable, [this](const Room& room) {
        // Coins equal to the bet are enough to stay in the list.
        return !rooms->IsUnlockedByLevel(room) || user->UserRepData()->Coins < room->BetCoins;
    });
    // If no room is open to the player, the first of the server's list is taken, so there is still
    // a board to show.
    return playable.empty() ? rooms->RoomInfos->BetRooms.front() : PickAmong(std::move(playable), Random::Shared());
}

HotBoardMenu::Room HotBoardMenu::PickAmong(std::vector<Room> playable, Random& chance) {
    // With bets of 500, 100 and 50, the draw gives 100 in 31 of 100 cases and otherwise 500; 50 is
    // never chosen. A single room is taken without a draw.
    std::ranges::sort(playable, [](const Room& a, const Room& b) { return a->BetCoins > b->BetCoins; });
    return playable.at(playable.size() > 1 && chance.Below(100) < 31 ? 1 : 0);
}

void HotBoardMenu::DEBUG_ResetLocalData() {
    KivoPlayerPrefs::DeleteKey(HotBoard::PREFS_KEY);
    KivoPlayerPrefs::Save();
}

void HotBoardRewardClaimer::Inject(Container& c) {
    project = &c;
    c(storage, user, mainServer, rooms, hotBoard, calendar);
}

void HotBoardRewardClaimer::Initialize() {
    project->Get<UserWinCountTracker>()->OnGameWonByPlayer.Subscribe(this, &HotBoardRewardClaimer::GameWon);
    project->Get<MatchEvents>()->OnGameAbandoned.Subscribe(this, &HotBoardRewardClaimer::ResetWinCount);
}

bool HotBoardRewardClaimer::IsHotGame(const NetworkGameData& game) const {
    // MatchData is tested first because the conditions after it, and the room lookup below, read
    // through it.
    if (!game.MatchData || game.MatchData->FromInvite || game.GameJoinData()->PlayersWereFriendsAtGameStartTime ||
        !calendar->IsEventActive(GameEventId::HOT_BOARD))
        return false;
    const auto room = rooms->FindBetRoomInfo(game.MatchData->RoomId);
    const auto offer = hotBoard->Data();
    return room && offer && offer->IsFor(*room);
}

void HotBoardRewardClaimer::GameWon(const std::string& winnerId, const NetworkGameData& game) {
    if (!IsHotGame(game))
        return;
    HasUnseenResults = true;
    if (winnerId != user->UserId())
        return ResetWinCount();
    // The bet is copied because the claim may run only after the reset's answer, when the game
    // passed in here may be gone.
    const Callback<> claim(this, [this, bet = game.MatchData->BetCoins] { ClaimWin(bet); });
    if (KivoPlayerPrefs::GetBool(HOT_BOARD_RESET_FLAG_KEY)) // a lost game comes first
        SendReset(claim);
    else
        claim();
}

void HotBoardRewardClaimer::ClaimWin(std::int64_t bet) {
    hot_records::ClaimWinReq request;
    request.BetCoins = bet;
    const auto take = [this](const ClaimWinRes& answer) {
        // An answer without a state leaves the storage as it was, but listeners still hear of the
        // claim.
        if (answer.HotBoardState)
            storage->Set(answer.HotBoardState);
        OnClaimed.RaiseGuarded("a win on the hot board", answer);
    };
    const auto winsNow = [this] {
        return storage->HotBoardState ? static_cast<int>(storage->HotBoardState->SelfCurrentWins) : 0;
    };
    // Rebuilds a claim's answer from the storage. The count before sending is captured here: if it
    // was 2 and is now 3, the win has been counted, and a bet of 100 with a multiplier of 1.5
    // gives 150 coins, fractions cut off. If the count hasn't risen, the null result says there is
    // nothing to recall.
    const auto recall = [this, bet, winsNow, before = winsNow()] {
        const int wins = winsNow();
        if (wins <= before)
            return Shared<ClaimWinRes>();
        const auto& multipliers = storage->HotBoardState->CoinMultiplierByCurrentWinAmount;
        ClaimWinRes answer;
        answer.HotBoardState = storage->HotBoardState;
        if (multipliers.contains(wins))
            answer.CoinsEarned = static_cast<std::int64_t>(bet * multipliers.at(wins));
        return Shared<ClaimWinRes>(answer);
    };
    mainServer->SendChange(mainServer->HotBoardService->ClaimWin(request), {take, recall});
}

void HotBoardRewardClaimer::ResetWinCount() {
    // The debt is noted before anything is sent, so a reset that never gets through is still known
    // at the next login.
    NoteResetOwed(true);
    MakeUpForFailedReset();
}

void HotBoardRewardClaimer::MakeUpForFailedReset() {
    mainServer->RunAfterAuthentication({this, [this] {
                                            // The flag is read after authentication and not
                                            // before, as another reset may have settled the debt
                                            // during the wait.
                                            if (KivoPlayerPrefs::GetBool(HOT_BOARD_RESET_FLAG_KEY))
                                                SendReset();
                                        }});
}

void HotBoardRewardClaimer::SendReset(Callback<> then) {
    // Without a running event the debt is dropped, nothing is sent and the continuation isn't
    // called.
    if (!calendar->IsEventActive(GameEventId::HOT_BOARD))
        return NoteResetOwed(false);
    const auto take = [this](const hot_records::ResetWinCountRes& answer) {
        NoteResetOwed(false);
        if (answer.HotBoardState)
            storage->Set(answer.HotBoardState);
    };
    // If no win waits, the flag stays set and MakeUpForFailedReset can try again.
    const auto failed = [this, then] {
        if (then) // the win that waits is claimed all the same, and no later reset may undo it
            NoteResetOwed(false);
        then();
    };
    // A reset can be repeated because doing it twice leaves the same count as once, whereas a
    // repeated claim could add a win. The continuation runs on completion, so a waiting claim is
    // sent after the reset.
    mainServer->SendChange(mainServer->HotBoardService->ResetWinCount(hot_records::ResetWinCountReq()).RetryUponLoss(),
                           {.take = take, .onComplete = [then] { then(); }, .onFail = failed});
}

}
