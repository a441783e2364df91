/*
 * Keeps the players' results and builds the profile that others see. After a match RecordMatch
 * feeds PlayRecord; at the start, residents without games get an invented history through the same
 * Add, so that totals, streak and last games agree. ProfileOf then joins the record with trophies,
 * collections and the friendship as the viewer sees it.
 */
#include "devserver/accounts/Profiles.h"

#include "devserver/collections/Items.h"
#include "devserver/friends/FriendsService.h"
#include "devserver/tables/Tables.h"

namespace kivo::devserver {

namespace {

struct PlayRecord {
    int wins = 0, losses = 0, winsInARow = 0, knocks = 0, gins = 0;
    std::vector<int> lastGames; // 1 for a win; the newest first
    KIVO_KEPT(PlayRecord, wins, losses, winsInARow, knocks, gins, lastGames)

    void Add(bool hasWon) {
        constexpr std::size_t remembered = 10;
        ++(hasWon ? wins : losses);
        winsInARow = hasWon ? winsInARow + 1 : 0;
        lastGames.insert(lastGames.begin(), hasWon);
        // The min keeps resize from padding a short list with zeros, which would read as losses.
        // An eleventh game drops the oldest.
        lastGames.resize(std::min(lastGames.size(), remembered));
    }
};

void RecordMatch(World&, const MatchReport& report) {
    for (const int seat : {0, 1})
        if (Player* player = report.request.players[seat]) {
            PlayRecord& record = player->Get<PlayRecord>();
            record.Add(seat == report.winner);
            record.knocks += report.knocks[seat];
            record.gins += report.gins[seat];
        }
}

const AfterMatch recordsMatches(RecordMatch);

// Residents have a past that fits their level, and the best of them something to show.
const AtStart inventPasts([](World& world) {
    for (Player* resident : world.Residents()) {
        PlayRecord& record = resident->Get<PlayRecord>();
        // Whoever has games already is left alone, so a kept record isn't inflated at the next
        // start.
        if (record.wins + record.losses > 0)
            continue;
        const int level = resident->rep.Level;
        // Level 10 gives 120 games, of which about 64 are won.
        for (int game = 0; game < 12 * level; ++game)
            record.Add(world.Chance() < 0.53);
        record.knocks = record.wins * world.Number(2, 4);
        record.gins = record.wins * world.Number(4, 12) / 10;
        constexpr const char* trophies[] = {"arena_cup_a", "ring_star", "arena_cup_b", "ring_fire", "arena_cup_c"};
        // One trophy per four levels, none below level 4. The first is the first name in the list,
        // and each later draw can reach one name further until the list ends, so the early names
        // are the common ones.
        for (int won = 0; won < level / 4; ++won)
            GiveTrophy(*resident, trophies[world.Number(0, std::min<int>(won, std::size(trophies) - 1))]);
        for (const CatalogueItem& item : Catalogue())
            if (item.drops && world.Chance() < level / 150.0)
                GivePieces(*resident, item.collection, item.id);
    }
});

// The first match wins, so the order is part of the result: a blocked friend shows as BLOCKED. It
// is all seen from the viewer's side; SENT means that the viewer has asked.
DataMainServer::User::ProfileFrienshipState FriendshipOf(Player& player, Player& viewer) {
    using enum DataMainServer::User::ProfileFrienshipState;
    return &player == &viewer             ? SELF_PLAYER
        : HasBlocked(viewer, player.Id()) ? BLOCKED
        : AreFriends(viewer, player.Id()) ? ALREADY_FRIENDS
        : HasAsked(viewer, player.Id())   ? SENT_FRIEND_REQUEST_PENDING
        : HasAsked(player, viewer.Id())   ? RECEIVED_FRIEND_REQUEST
                                          : NONE;
}

}

DataMainServer::User::GetProfileInfoRes ProfileOf(Player& player, Player& viewer) {
    const PlayRecord& record = player.Get<PlayRecord>();
    DataMainServer::User::GetProfileInfoRes profile;
    profile.UserRep = player.rep;
    profile.FrienshipState = FriendshipOf(player, viewer);
    profile.GameWinCount = record.wins;
    profile.GameLoseCount = record.losses;
    profile.GameConsecutiveWinCount = record.winsInARow;
    profile.GameRoundKnockCount = record.knocks;
    profile.GameRoundGinCount = record.gins;
    for (const int hasWon : record.lastGames)
        profile.GameWinHistory.push_back(hasWon != 0);
    for (const auto& [trophy, count] : TrophiesOf(player))
        profile.EarnedTrophies[trophy] = count;
    profile.UserCollectionsAuthInfo = CollectionsOf(player);
    return profile;
}

}
