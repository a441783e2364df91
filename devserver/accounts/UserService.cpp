/*
 * Serves the player's own data: coins, experience, name, picture, settings and reports. The
 * handlers of Users work on GetPlayer() and call TellFriends after a change that others can see.
 * ChangeCoins and EarnXp are the entry points for other services: they change the player first and
 * then push an event if the player is online. Refusals come as an exception or as a result code in
 * the answer.
 */
#include "devserver/accounts/UserService.h"

#include "devserver/Client.h"
#include "devserver/Pages.h"
#include "devserver/Texts.h"
#include "devserver/accounts/AuthService.h"
#include "devserver/accounts/Profiles.h"
#include "devserver/clubs/Clubs.h"
#include "devserver/collections/Items.h"
#include "devserver/friends/FriendsService.h"
#include "devserver/services/DataUploadService.h"
#include "devserver/services/PersistentNotificationsService.h"
#include "engine/core/Utf.h"
#include "protocol/server/UserService.h"

namespace kivo::devserver {

using namespace DataMainServer::User;

namespace {

struct Wallet {
    std::vector<Shared<CoinLogItem>> log; // newest first
    KIVO_KEPT(Wallet, log)
};

struct UserChoices {
    Shared<PushNotificationConfig> pushes; // none until the player changes something
    std::int64_t consentTime = 0, lastReportTime = 0, uploadsBlockedUntil = 0;
    KIVO_KEPT(UserChoices, pushes, consentTime, uploadsBlockedUntil)
};

constexpr std::size_t longestUserName = 24, longestAvatar = 64, coinLogLength = 500;
constexpr double secondsBetweenReports = 60;
constexpr std::int64_t coinsPerLevel = 100;

class Users : public Service<DevServer::MainServer::UserServiceHandler> {
    // Runs after Login has given the client its player. MaxCoinsReached is simply the present
    // balance.
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        answer.UserRep = GetPlayer().rep;
        answer.UserXPInfo = GetPlayer().xp;
        answer.MaxCoinsReached = GetPlayer().rep.Coins;
    }

    GetCoinLogRes GetCoinLog(const GetCoinLogReq& request) override {
        const auto& log = GetPlayer().Get<Wallet>().log;
        // Negative numbers become 0 before the change to size_t, where they would turn huge. With
        // 30 entries, skipping 20 and asking for 25 gives begin 20 and count 10; skipping 40 gives
        // begin 30 and count 0.
        const std::size_t begin = std::min<std::size_t>(std::max(0, +request.SkipItems), log.size());
        const std::size_t count = std::min<std::size_t>(std::max(0, +request.LogCount), log.size() - begin);
        GetCoinLogRes answer;
        answer.Logs = std::vector(log.begin() + begin, log.begin() + begin + count);
        return answer;
    }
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
        if (!IsCountryCode(request.CountryCode2Chars))
            throw std::runtime_error("this is no country's code");
        GetPlayer().rep.CountryCode = request.CountryCode2Chars;
        TellFriends(GetPlayer());
        return {};
    }
    GetCountryCodeByIpRes GetCountryCodeByIp(const GetCountryCodeByIpReq&) override {
        GetCountryCodeByIpRes answer;
        answer.CountryCode2Chars = "DE";
        return answer;
    }

    SetAvatarDataRes SetAvatarData(const SetAvatarDataReq& request) override {
        if (request.AvatarData.size() > longestAvatar || ToValidUtf8(request.AvatarData) != request.AvatarData)
            throw std::runtime_error("this is no avatar");
        // A negative id leaves the frame as it is. The frame comes before the other changes
        // because PutOnFrame throws for one the player doesn't own, and then nothing has been
        // altered.
        if (request.AvatarFrameId >= 0)
            PutOnFrame(request.AvatarFrameId);
        GetPlayer().rep.AvatarData = request.AvatarData;
        GetPlayer().rep.PictureURL = "";
        TellFriends(GetPlayer());
        return {};
    }
    GetAvatarDataRes GetAvatarData(const GetAvatarDataReq&) override {
        GetAvatarDataRes answer;
        answer.AvatarData = GetPlayer().rep.AvatarData;
        return answer;
    }
    SetAvatarFrameIdRes SetAvatarFrameId(const SetAvatarFrameIdReq& request) override {
        PutOnFrame(request.AvatarFrameId);
        TellFriends(GetPlayer());
        return {};
    }
    // Shared by SetAvatarData and SetAvatarFrameId. It leaves TellFriends to them, so that one
    // request tells the friends once.
    void PutOnFrame(int frameId) {
        if (!Owns(GetPlayer(), "AvatarFrames", frameId))
            throw std::runtime_error("the player doesn't own this frame");
        GetPlayer().rep.AvatarFrameId = frameId;
    }

    SetPictureDataRes SetPictureData(const SetPictureDataReq& request) override {
        Player& player = GetPlayer();
        SetPictureDataRes answer;
        // Checked before the bytes are copied; 0 or a past time lets the upload through.
        if (const std::int64_t until = player.Get<UserChoices>().uploadsBlockedUntil; until > World::UtcTicks()) {
            answer.Result = SetPictureDataResult::ADMIN_BLOCKED;
            answer.BlockedUntilUTC = until;
            return answer;
        }
        std::string jpeg(request.PictureDataJpg.begin(), request.PictureDataJpg.end());
        // JPEG files start with these three bytes; anything else throws before it is stored.
        if (!jpeg.starts_with("\xFF\xD8\xFF"))
            throw std::runtime_error("this is no photograph");
        // The game tells by the address where a picture came from.
        const char* source = request.Source == PictureDataSource::FACEBOOK ? "?from=/F/" : "";
        // jpeg is moved into the store and must not be used after this line.
        player.rep.PictureURL = StoreFile(GetWorld(), std::move(jpeg)) + source;
        answer.UserPictureURL = player.rep.PictureURL;
        TellFriends(player);
        return answer;
    }

    // Names that begin with "wait " or "no " meet a moderator.
    SetDisplayNameRes SetDisplayName(const SetDisplayNameReq& request) override {
        Player& player = GetPlayer();
        const std::string& name = request.Name;
        SetDisplayNameRes answer;
        answer.Result = SetDisplayNameResult::ACCEPTED;
        // Only an accepted name reaches the record; while one waits or is rejected, the old name
        // stays.
        if (!IsLine(name, longestUserName) || name.starts_with("no "))
            answer.Result = SetDisplayNameResult::REJECTED;
        else if (name.starts_with("wait "))
            answer.Result = SetDisplayNameResult::WAITING_FOR_VERIFICATION;
        else {
            player.rep.Name = name;
            TellFriends(player);
        }
        return answer;
    }
    SetUserLanguageRes SetUserLanguage(const SetUserLanguageReq&) override { return {}; }

    GetProfileInfoRes GetProfileInfo(const GetProfileInfoReq& request) override {
        Player& viewer = GetPlayer();
        // A deleted player can still be found by id, so this asks IsDeleted as well and answers as
        // for an unknown id.
        if (Player* shown = GetWorld().FindPlayer(request.UserId); shown && !IsDeleted(*shown))
            return ProfileOf(*shown, viewer);
        GetProfileInfoRes answer;
        answer.Result = GetProfileInfoResult::USER_NOT_FOUND;
        return answer;
    }
    ReportUserRes ReportUser(const ReportUserReq& request) override {
        const Player* reported = GetWorld().FindPlayer(request.TargetUserId);
        if (!reported || reported == &GetPlayer())
            throw std::runtime_error("there is no such other player");
        ReportUserRes answer;
        std::int64_t& last = GetPlayer().Get<UserChoices>().lastReportTime;
        World::BringWithin(0, last);
        // A refused report leaves the time alone, so it doesn't lengthen the wait: after one at
        // second 0, one at 30 is refused and one at 60 goes through.
        if (last > World::UtcTicks(-secondsBetweenReports))
            answer.Result = ReportResult::FAILED_TOO_FREQUENT;
        else {
            last = World::UtcTicks();
            World::Log(GetPlayer().rep.Name + " reports " + reported->rep.Name);
        }
        return answer;
    }
    ReportCheatingDetectedRes ReportCheatingDetected(const ReportCheatingDetectedReq&) override { return {}; }

    SetFirebaseInstanceIdRes SetFirebaseInstanceId(const SetFirebaseInstanceIdReq&) override { return {}; }
    GetPushNotificationConfigRes GetPushNotificationConfig(const GetPushNotificationConfigReq&) override {
        GetPushNotificationConfigRes answer;
        answer.Config = GetPlayer().Get<UserChoices>().pushes;
        // Without a stored choice everything is on. The set is made in the answer and not stored,
        // so pushes stays empty until the player sets it.
        if (!answer.Config) {
            PushNotificationConfig& all = answer.Config.Edit();
            all.PrivateMessage = all.FriendRequests = all.FacebookFriendJoined = all.FriendCameOnline = all.ClubClash =
                true;
        }
        return answer;
    }
    SetPushNotificationConfigRes SetPushNotificationConfig(const SetPushNotificationConfigReq& request) override {
        // Replaces the whole set, so the request has to bring the unchanged switches too.
        GetPlayer().Get<UserChoices>().pushes = request.Config;
        return {};
    }

    SetGDPRAcceptDateRes SetGDPRAcceptDate(const SetGDPRAcceptDateReq&) override {
        GetPlayer().Get<UserChoices>().consentTime = World::UtcTicks();
        return {};
    }
    GDPRDeleteAccountRes GDPRDeleteAccount(const GDPRDeleteAccountReq&) override {
        Player& player = GetPlayer();
        LeaveClubForGood(player);
        DeleteAccount(player);
        // The coin log belongs to Wallet, which DeleteAccount can't see, so it is cleared here.
        player.Get<Wallet>().log.clear();
        TellFriends(player);
        return {};
    }
};

const Page blockUploads("/debug/profile/block-uploads",
                        "?hours=N: nobody who is online may upload a photograph so long",
                        [](World& world, const HttpRequest& request) {
                            // 0 hours lifts a block: the time is then now, and SetPictureData asks
                            // for a later one.
                            const double hours = std::clamp(QueryNumber(request, "hours", 24), 0.0, 1e5);
                            for (const auto& player : world.Players())
                                if (player->client)
                                    player->Get<UserChoices>().uploadsBlockedUntil = World::UtcTicks(hours * 3600);
                        });

const Page setLevel("/debug/profile/level", "?level=30: everybody who is online has it from their next log-in",
                    [](World& world, const HttpRequest& request) {
                        const double level = std::clamp(QueryNumber(request, "level", 30), 1.0, 200.0);
                        for (const auto& player : world.Players())
                            if (player->client)
                                player->SetLevel(static_cast<int>(level));
                    });

// The game claims the reward when it has shown the news.
void AnnounceLevel(Player& player, int level) {
    namespace news = DataMainServer::PersistentNotifications;
    news::NotificationLeveledUp step;
    step.LevelBefore = level - 1;
    step.LevelAfter = level;
    news::PersistentNotificationReward reward;
    // Level 7 brings 700 coins. They go with the news and are not added to the balance here.
    reward.Coins = coinsPerLevel * level;
    Notify(player, news::PersistentNotificationType::LeveledUp, step, reward);
}

const MainService<Users> users;

}

void ChangeCoins(Player& player, std::int64_t difference, DataMainServer::CoinChangeReason reason) {
    // The balance is checked before anything changes, so a caller that gets the exception finds
    // the player untouched. A difference of 0 is booked like any other.
    if (player.rep.Coins + difference < 0)
        throw std::runtime_error("not enough coins");
    player.rep.Coins += difference;

    CoinLogItem entry;
    entry.Timestamp = World::UtcTicks();
    entry.CoinsDiff = difference;
    entry.CoinsAfter = player.rep.Coins;
    entry.Reason = reason;
    auto& log = player.Get<Wallet>().log;
    // Newest first, as GetCoinLog pages through it; past 500 entries the oldest goes.
    log.insert(log.begin(), entry);
    log.resize(std::min(log.size(), coinLogLength));

    CoinsChangedEvt changed;
    changed.CoinsDiff = difference;
    changed.CoinsAfter = player.rep.Coins;
    changed.Reason = reason;
    if (Users* service = Online<Users>(&player))
        service->PushCoinsChanged(changed);
    TellFriends(player, reason);
}

// toldAfter delays just the push to the game. The experience, the levels and the news of them are
// entered at once.
void EarnXp(Player& player, int amount, double toldAfter) {
    EarnedXPEvt earned;
    earned.EarnedXP = amount;
    earned.LevelBefore = player.xp.CurrentLevel;
    player.xp.CurrentXP += amount;
    // One gain can cross several levels, and the surplus carries over. At level 1 with 50 needed,
    // 160 points leave 110 at level 2, where 100 are needed, then 10 at level 3, where 150 are
    // needed.
    while (player.xp.CurrentXP >= player.xp.XPNeededToLevelUp) {
        player.xp.CurrentXP -= player.xp.XPNeededToLevelUp;
        ++player.xp.CurrentLevel;
        player.xp.XPNeededToLevelUp = 50 * player.xp.CurrentLevel;
    }
    // rep.Level is the copy that others see and has to follow xp.
    player.rep.Level = player.xp.CurrentLevel;
    // The gain and the old level are those of this call, held by value; the player is held by
    // reference and must outlive the delay. mutable lets the copy of earned be filled in when it
    // runs.
    auto tell = [&player, earned]() mutable {
        earned.UserXPInfo = player.xp; // with what has come since
        if (Users* service = Online<Users>(&player))
            service->PushEarnedXP(earned);
    };
    toldAfter > 0 ? player.world.schedule.Later(toldAfter, tell) : tell();
    // Going from level 1 to 3 sends news of 2 and of 3, with 200 and 300 coins. Residents get
    // none.
    for (int level = earned.LevelBefore + 1; !player.isResident && level <= player.rep.Level; ++level)
        AnnounceLevel(player, level);
    TellFriends(player);
}

}
