/*
 * Answers requests about the player's own profile and provides the functions through which coins
 * and experience change. Both functions take any player: they update the stored state first and
 * then push an event if that player is online. Each change of coins also goes into the player's
 * Wallet, from which GetCoinLog reads its pages.
 */
#include "devserver/services/UserService.h"

#include "devserver/Client.h"
#include "protocol/server/UserService.h"

namespace kivo::devserver {

using namespace DataMainServer::User;

namespace {

struct Wallet {
    std::vector<Shared<CoinLogItem>> log; // newest first
    KIVO_KEPT(Wallet, log)
};

class Users : public Service<DevServer::MainServer::UserServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        answer.UserRep = GetPlayer().rep;
        answer.UserXPInfo = GetPlayer().xp;
        // No separate maximum is kept; the present balance is reported.
        answer.MaxCoinsReached = GetPlayer().rep.Coins;
    }

    GetCoinLogRes GetCoinLog(const GetCoinLogReq& request) override {
        const auto& log = GetPlayer().Get<Wallet>().log;
        // Both numbers come from the game, so they are clamped to the log. Negative ones count as
        // 0, and a start beyond the end gives an empty page. With 10 entries, skipping 8 and
        // asking for 5 gives begin 8 and count 2.
        const std::size_t begin = std::min<std::size_t>(std::max(0, +request.SkipItems), log.size());
        // Relies on begin being at most the size; otherwise this unsigned subtraction would wrap
        // around.
        const std::size_t count = std::min<std::size_t>(std::max(0, +request.LogCount), log.size() - begin);
        GetCoinLogRes answer;
        answer.Logs = std::vector(log.begin() + begin, log.begin() + begin + count);
        return answer;
    }
    // Accepted without storing anything, as is the language below.
    SetGDPRAcceptDateRes SetGDPRAcceptDate(const SetGDPRAcceptDateReq&) override { return {}; }

    GetSelfUserRepRes GetSelfUserRep(const GetSelfUserRepReq&) override {
        GetSelfUserRepRes answer;
        answer.UserRep = GetPlayer().rep;
        return answer;
    }
    GetCurrentXPRes GetCurrentXP(const GetCurrentXPReq&) override {
        GetCurrentXPRes answer;
        answer.UserXPInfo = GetPlayer().xp;
        return answer;
    }
    SetCountryCodeRes SetCountryCode(const SetCountryCodeReq& request) override {
        GetPlayer().rep.CountryCode = request.CountryCode2Chars;
        return {};
    }
    GetCountryCodeByIpRes GetCountryCodeByIp(const GetCountryCodeByIpReq&) override {
        GetCountryCodeByIpRes answer;
        // The same answer for everybody; no address is looked up.
        answer.CountryCode2Chars = "DE";
        return answer;
    }
    SetAvatarDataRes SetAvatarData(const SetAvatarDataReq& request) override {
        GetPlayer().rep.AvatarData = request.AvatarData;
        // New avatar data replaces the picture, so its URL is cleared.
        GetPlayer().rep.PictureURL = "";
        // A negative frame id leaves the present frame as it is.
        if (request.AvatarFrameId >= 0)
            GetPlayer().rep.AvatarFrameId = request.AvatarFrameId;
        return {};
    }
    GetAvatarDataRes GetAvatarData(const GetAvatarDataReq&) override {
        GetAvatarDataRes answer;
        answer.AvatarData = GetPlayer().rep.AvatarData;
        return answer;
    }
    SetAvatarFrameIdRes SetAvatarFrameId(const SetAvatarFrameIdReq& request) override {
        GetPlayer().rep.AvatarFrameId = request.AvatarFrameId;
        return {};
    }
    // Names that begin with "wait " or "no " meet a moderator.
    SetDisplayNameRes SetDisplayName(const SetDisplayNameReq& request) override {
        const std::string name = request.Name;
        SetDisplayNameRes answer;
        // The name is stored only in the last branch; a rejected or waiting one leaves the old
        // name in place. The prefixes include the blank, so "nora" is accepted and "no ra" is not.
        answer.Result = SetDisplayNameResult::ACCEPTED;
        if (name.empty() || name.starts_with("no "))
            answer.Result = SetDisplayNameResult::REJECTED;
        else if (name.starts_with("wait "))
            answer.Result = SetDisplayNameResult::WAITING_FOR_VERIFICATION;
        else
            GetPlayer().rep.Name = name;
        return answer;
    }
    SetUserLanguageRes SetUserLanguage(const SetUserLanguageReq&) override { return {}; }
};

const MainService<Users> users;

}

// A negative difference spends coins. With 300 coins, -300 leaves 0 and passes, while -500 throws
// before the balance, the log or the game has seen anything.
void ChangeCoins(Player& player, std::int64_t difference, DataMainServer::CoinChangeReason reason) {
    if (player.rep.Coins + difference < 0)
        throw std::runtime_error("not enough coins");
    player.rep.Coins += difference;

    CoinLogItem entry;
    entry.Timestamp = World::UtcTicks();
    entry.CoinsDiff = difference;
    entry.CoinsAfter = player.rep.Coins;
    entry.Reason = reason;
    auto& log = player.Get<Wallet>().log;
    // Inserted at the front to keep the newest entry first, the order in which GetCoinLog counts
    // its pages.
    log.insert(log.begin(), entry);

    CoinsChangedEvt changed;
    changed.CoinsDiff = difference;
    changed.CoinsAfter = player.rep.Coins;
    changed.Reason = reason;
    // A player who is offline gets no event, but the balance and the log are already up to date.
    if (Users* service = Online<Users>(&player))
        service->PushCoinsChanged(changed);
}

void EarnXp(Player& player, int amount) {
    EarnedXPEvt earned;
    earned.EarnedXP = amount;
    // Must be read before the loop raises the level.
    earned.LevelBefore = player.xp.CurrentLevel;
    player.xp.CurrentXP += amount;
    // One gain can cross several levels, and the remainder carries over. At level 1 with 40 of 50
    // points, 120 more make 160: 50 go for level 2, which needs 100, another 100 for level 3, and
    // 10 of 150 remain.
    while (player.xp.CurrentXP >= player.xp.XPNeededToLevelUp) {
        player.xp.CurrentXP -= player.xp.XPNeededToLevelUp;
        ++player.xp.CurrentLevel;
        player.xp.XPNeededToLevelUp = 50 * player.xp.CurrentLevel;
    }
    // The level is held in both records, so the profile has to follow the experience.
    player.rep.Level = player.xp.CurrentLevel;
    earned.UserXPInfo = player.xp;
    if (Users* service = Online<Users>(&player))
        service->PushEarnedXP(earned);
}

}
