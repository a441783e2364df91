/*
 * Lets a player invite a friend to a game and brings both to a table once the friend is ready. An
 * invitation goes into GameInvitations through Invite and leaves it through Take, whether it is
 * withdrawn, declined or started. The guest's answers arrive in DeclareIntent and are passed on to
 * the host. Since either side may lose the connection meanwhile, TellHowItStands repeats the
 * present state to a guest who logs in.
 */
#include "protocol/server/FriendsGameService.h"

#include "devserver/Client.h"
#include "devserver/Pages.h"
#include "devserver/friends/FriendsService.h"
#include "devserver/matchmaking/Rooms.h"
#include "devserver/tables/Tables.h"

namespace kivo::devserver {

namespace {

namespace Inviting = DataMainServer::FriendsGame;

// Taking an invitation out of the list destroys its timer along with it.
struct GameInvitation {
    MatchRequest match; // who invites sits on the first seat
    Timer answer;       // a resident's, or a no from somebody who doesn't come back
    bool isAccepted = false;
};
struct GameInvitations {
    std::vector<GameInvitation> open; // nobody is part of two

    // Seat 0 looks for the invitation that the player has sent, seat 1 for the one received.
    auto Of(const Player& player, int seat) {
        return std::ranges::find_if(open,
                                    [&](const GameInvitation& one) { return one.match.players[seat] == &player; });
    }
    bool Involve(const Player& player) { return Of(player, 0) != open.end() || Of(player, 1) != open.end(); }
    // Removes the invitation and returns its match, or nothing if there is none, so callers can
    // use it without asking first. The match is copied before the erasure makes the iterator
    // invalid.
    std::optional<MatchRequest> Take(const Player& player, int seat) {
        const auto found = Of(player, seat);
        if (found == open.end())
            return std::nullopt;
        const MatchRequest match = found->match;
        open.erase(found);
        return match;
    }
};

class FriendGames : public Service<DevServer::MainServer::FriendsGameServiceHandler> {
public:
    // Used by the call of the game and by the debug page. Wrong rooms, stakes or points are
    // exceptions, while anything to do with the friend is an ordinary result that the game can
    // show.
    static Inviting::InviteFriendResult Invite(Player& host, Player* guest, const std::string& roomId,
                                               int targetPoints) {
        using enum Inviting::InviteFriendResult;
        constexpr int mostPoints = 200;
        constexpr double residentThinks = 3;
        const Room room = FindRoom(roomId, RoomKind::Bet);
        CheckCoins(host, room);
        if (targetPoints < 1 || targetPoints > mostPoints)
            throw std::runtime_error("no game is played for so many points");
        auto& invitations = host.world.Get<GameInvitations>();
        // An unknown user id arrives here as null and is answered like a stranger's.
        if (!guest || !AreFriends(host, guest->Id()))
            return FAIL_NOT_FRIENDS;
        if (!IsOnline(*guest))
            return FAIL_NOT_ONLINE;
        // These two checks keep the rule that nobody is part of two invitations, on which Of
        // relies when it returns the first match that it finds.
        if (invitations.Involve(host))
            return FAIL_EXISTING_INVITE_SELF;
        if (invitations.Involve(*guest))
            return FAIL_EXISTING_INVITE_FRIEND;

        GameInvitation& invitation = invitations.open.emplace_back();
        invitation.match = {{&host, guest}, room.id, room.bet, false, true, targetPoints};
        // A resident has no game to answer with, so the timer says yes after three seconds and
        // goes straight to Start.
        if (guest->isResident)
            invitation.answer = host.world.schedule.After(residentThinks, [guest] { Start(*guest); });
        TellHowItStands(*guest);
        return SENT_ONLINE_INVITE;
    }

    // Acts on an invitation that the player has sent; one that they have received stays open.
    // Without one it does nothing, so it can be called on any occasion.
    static void Withdraw(Player& host) {
        if (const auto match = host.world.Get<GameInvitations>().Take(host, 0))
            TellCancelled(*match);
    }

private:
    // A game that was started again has forgotten everything, one whose connection was cut may have missed an end.
    void AddToLogin(DataMainServer::Auth::AuthenticateRes&) override {
        Player* player = &GetPlayer();
        if (GetClient().isPlayerNew) // else the game still waits for the friend
            Withdraw(*player);
        // The guest gets either the open invitation again or a cancellation, which clears away one
        // whose end they have missed. The player is captured instead of the service, and the
        // service is looked up when the message is due.
        GetWorld().schedule.Later(0, [player] { TellHowItStands(*player); }); // after the answer
    }

    Inviting::InviteFriendRes InviteFriend(const Inviting::InviteFriendReq& request) override {
        Inviting::InviteFriendRes answer;
        answer.Result = Invite(GetPlayer(), GetWorld().FindPlayer(request.FriendUserId), request.BetRoomId,
                               request.TargetGamePoints);
        return answer;
    }

    Inviting::CancelInvitationRes CancelInvitation(const Inviting::CancelInvitationReq&) override {
        Player& host = GetPlayer();
        // The game may take an answer before the start that came with it: a yes would leave the friend alone there.
        if (!GetWorld().Get<GameInvitations>().Involve(host) && TableOf(host))
            throw std::runtime_error("the game has begun");
        Withdraw(host);
        return {};
    }

    Inviting::DeclareIntentRes DeclareIntent(const Inviting::DeclareIntentReq& request) override {
        using enum Inviting::InviteResponseIntent;
        auto& invitations = GetWorld().Get<GameInvitations>();
        const auto invitation = invitations.Of(GetPlayer(), 1);
        // Declining comes first because it needs neither coins nor an invitation that still
        // exists. The later branches read the invitation, so the test for the end of the list has
        // to precede them.
        if (request.Intent == DECLINE)
            Decline(GetPlayer());
        else if (invitation == invitations.open.end()) // withdrawn at this moment
            TellHowItStands(GetPlayer());
        else if (GetPlayer().rep.Coins < invitation->match.bet)
            throw std::runtime_error("not enough coins for this game");
        else if (request.Intent == ACCEPT) {
            // Nothing starts yet: the host is told, and the table waits for READY. The mark
            // matters in Closed, where it gives the guest time to come back.
            invitation->isAccepted = true;
            TellIntent(invitation->match, ACCEPT);
        } else if (request.Intent == READY)
            Start(GetPlayer());
        return {};
    }

    void Closed() override {
        Player* player = GetClient().player;
        // If the player has a client, a newer connection has taken over, and the end of this one
        // means nothing.
        if (!player || player->client)
            return;
        constexpr double returnsWithin = 60; // from a cut during the match after which they want to play
        Withdraw(*player);
        auto& invitations = GetWorld().Get<GameInvitations>();
        const auto invitation = invitations.Of(*player, 1);
        // An invitation that hasn't been accepted is declined at once. Decline does nothing if
        // there was none.
        if (invitation == invitations.open.end() || !invitation->isAccepted)
            return Decline(*player);
        // An accepted one is kept for a minute. The timer isn't stopped when the guest returns, so
        // it asks on expiry whether they are online.
        invitation->answer = GetWorld().schedule.After(returnsWithin, [player] {
            if (!IsOnline(*player))
                Decline(*player);
        });
    }

    // Sends the guest the invitation that is open for them, or a cancellation without a sender if
    // there is none. A guest who isn't connected gets nothing now and is told at the next login.
    static void TellHowItStands(Player& guest) {
        FriendGames* service = Online<FriendGames>(&guest);
        if (!service)
            return;
        auto& invitations = guest.world.Get<GameInvitations>();
        const auto invitation = invitations.Of(guest, 1);
        if (invitation == invitations.open.end())
            return service->PushInvitationCancelled({});
        Inviting::InvitationReceivedEvt received;
        received.SenderUser = invitation->match.players[0]->rep;
        received.BetRoomId = invitation->match.roomId;
        // Invite sets the points for every invitation, so the value is there.
        received.TargetGamePoints = invitation->match.targetPoints.value();
        service->PushInvitationReceived(received);
    }

    static void Decline(Player& guest) {
        if (const auto match = guest.world.Get<GameInvitations>().Take(guest, 1))
            TellIntent(*match, Inviting::InviteResponseIntent::DECLINE);
    }

    // Needs an invitation for this guest, as value() throws without one. Taking it out first means
    // that a second READY finds none and can't open another table.
    static void Start(Player& guest) {
        const MatchRequest match = guest.world.Get<GameInvitations>().Take(guest, 1).value();
        // The host's coins were checked when the invitation was sent and may have been spent
        // since. The game is then called off for both: the host sees a no, the guest a
        // cancellation. Hosts who are residents are exempt.
        if (!match.players[0]->isResident && match.players[0]->rep.Coins < match.bet) {
            TellIntent(match, Inviting::InviteResponseIntent::DECLINE);
            return TellCancelled(match);
        }
        // The host hears that the guest is ready before the start itself is pushed.
        TellIntent(match, Inviting::InviteResponseIntent::READY);
        const auto joinData = OpenTable(guest.world, match);
        for (const int seat : {0, 1})
            if (FriendGames* service = Online<FriendGames>(match.players[seat])) {
                Inviting::GameStartEvt start;
                start.OpponentUserRep = match.players[1 - seat]->rep;
                start.GameStartData = joinData[seat];
                service->PushGameStart(start);
            }
    }

    // Goes to the host, since intents are the guest's.
    static void TellIntent(const MatchRequest& match, Inviting::InviteResponseIntent intent) {
        Inviting::IntentReceivedEvt received;
        received.Intent = intent;
        if (FriendGames* service = Online<FriendGames>(match.players[0]))
            service->PushIntentReceived(received);
    }

    // Goes to the guest; the host has either cancelled or is told by TellIntent.
    static void TellCancelled(const MatchRequest& match) {
        Inviting::InvitationCancelledEvt cancelled;
        cancelled.SenderUser = match.players[0]->rep;
        if (FriendGames* service = Online<FriendGames>(match.players[1]))
            service->PushInvitationCancelled(cancelled);
    }
};

const MainService<FriendGames> friendGames;
// A host who is turned away gives up the invitation they have sent, while one that they have
// received stays.
const WhenTurningAway hostsWithdraw(FriendGames::Withdraw);
const AwaitsMatch invitationsWait([](Player& player) { return player.world.Get<GameInvitations>().Involve(player); });

const Page inviteToGame("/debug/friends/invite",
                        "a resident befriends everybody who is online and invites them to a game",
                        [](World& world, const HttpRequest&) {
                            const std::vector<Player*> residents = world.Residents();
                            std::size_t next = 0;
                            // Each connected player gets a different resident as host, because a
                            // resident can't have two invitations open. When the residents run
                            // out, the remaining players get none.
                            for (const auto& player : world.Players())
                                if (player->client && next < residents.size()) {
                                    Player& host = *residents[next++];
                                    // Invite refuses those who aren't friends, so this has to come
                                    // first.
                                    MakeFriends(host, *player);
                                    FriendGames::Invite(host, player.get(), Rooms().BetRooms.front()->RoomId, 30);
                                }
                        });

}

}
