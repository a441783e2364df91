// Whole matches over real WebSockets: scripted players against each other, through the generated clients only.
#include "devserver/tables/Tables.h"
#include "engine/core/Random.h"
#include "game/cards/CardSetGrouper.h"
#include "game/cards/GameCardGroupHelper.h"
#include "game/cards/HandArrangement.h"
#include "game/cards/ServerCardExtensions.h"
#include "game/net/GameServerConnection.h"
#include "protocol/clients/GameService.h"
#include "protocol/clients/JoinService.h"
#include "protocol/clients/MatchmakingService.h"
#include "tests/devserver/LiveServer.h"

using namespace kivo;
using namespace DataGameServer;
using namespace DataMainServer::Matchmaking;

namespace {

using Scores = std::vector<std::int32_t>;
using WireCard = DataGameServer::NetworkCard::NetworkCard;

CardList ToCards(const std::vector<Shared<WireCard>>& received) {
    CardList cards;
    for (const auto& card : received)
        cards.push_back(ToClientCard(*card));
    return cards;
}

std::vector<Shared<WireCard>> ToWire(const CardList& cards) {
    std::vector<Shared<WireCard>> sent;
    for (const Card& card : cards)
        sent.push_back(ToServerCard<WireCard>(card));
    return sent;
}

// Knows only what the server tells its seat.
class ScriptedPlayer : public Mortal {
public:
    // The listener for found matches is in place before the first search is queued, so an early
    // match is not missed.
    ScriptedPlayer(const std::string& address, Ref<GameServerConnectionManager> manager, int matches)
        : services(address)
        , manager(manager)
        , matchesLeft(matches) {
        services.connection->MatchmakingService->OnMatchFound.Subscribe(this, [this](const MatchFoundEvt& found) {
            joinData = found.StartData;
            Join();
        });
        services.connection->RunAfterAuthentication({this, [this] { Seek(); }});
    }

    std::map<std::string, Scores> results; // by game id
    std::string refusals;
    int rejoins = 0, turns = 0;
    bool IsDone() const { return matchesLeft == 0; }

private:
    // A failed search is simply started again, so the player keeps asking until it is seated.
    void Seek() {
        StartMatchmakingBetReq request;
        request.RoomId = "room0-0";
        services.connection->MatchmakingService->StartMatchmakingBet(request).NotSettingTargetOnPurpose().OnFailed(
            [this] { Seek(); });
    }

    // Serves the first join and each rejoin alike: the old connection is given up, a new one made,
    // and the seat claimed with the same game id, seat id and token.
    void Join() {
        if (game)
            manager->RemoveConnection(game);
        game = manager->CreateConnection();
        // Listening comes before connecting, so no event can arrive on the new connection unheard.
        Listen();
        game->Connect(joinData->GameServerURL,
                      {this, [this](bool connected) {
                           // A connection that never came about is treated like one that broke.
                           if (!connected)
                               return Again();
                           JoinGameReq request;
                           request.GameId = joinData->GameId;
                           request.SeatId = joinData->SeatId;
                           request.ConnectionToken = joinData->GameConnectToken;
                           game->JoinService->JoinGame(request).NotSettingTargetOnPurpose().OnComplete(
                               this, [this](const JoinGameRes& r) { Joined(r); });
                       }});
        game->OnUnexpectedDisconnection.Subscribe(this, [this] { Again(); });
    }
    void Again() {
        ++rejoins;
        // Joining removes the connection whose callback may still be running, so it waits for the
        // end of the frame. By then the match may be finished and its data cleared, and nothing is
        // left to rejoin.
        World::Current().AfterThisFrame({this, [this] {
                                             if (joinData)
                                                 Join();
                                         }});
    }

    // Rebuilds what the player knows from the server's snapshot, since events sent while it was
    // away are lost. A game just created needs the ready message, a won one yields its scores
    // here, and between rounds the next round's start brings the cards.
    void Joined(const JoinGameRes& answer) {
        ASSERT_TRUE(answer.Success);
        const GameState& state = *answer.GameState;
        hand = ToCards(answer.GamePrivateSeatState->HandCards);
        if (state.CurrentGameState == GameRunningState::CREATED)
            return game->GameService->ReadyForGame(ReadyForGameMsg());
        if (state.CurrentGameState == GameRunningState::WON)
            return Finish(state.PointsSnapshots);
        if (!state.RunningRound)
            return;
        const RunningRoundState& round = *state.RunningRound;
        discards = ToCards(round.DiscardPileCards);
        SetStock(round.NextStockPileCard);
        // If the break came after drawing, the hand from the server has eleven cards, and the turn
        // goes on with the discard.
        BeginTurn(round.ActiveSeatId == joinData->SeatId, round.PassAllowed, round.DrawFromDiscardPileAllowed);
    }

    // The draw and turn handlers treat their events as the other seat's: the player's own draws
    // and discards are applied to the piles when it makes them, and the end of a turn here means
    // that this player is next.
    void Listen() {
        auto& events = *game->GameService;
        events.OnRoundStarted.Subscribe(this, [this](const RoundStartedEvt& round) {
            hand = ToCards(round.HandCards);
            discards = {ToClientCard(*round.DiscardPileCard)};
            SetStock(round.NextStockPileCard);
            BeginTurn(round.StartingSeatId == joinData->SeatId, true, true);
        });
        events.OnCardDrawn.Subscribe(this, [this](const CardDrawnEvt& drawn) {
            // A draw from the stock changes nothing here, as the next stock card comes with the
            // end of the turn.
            if (drawn.Source == CardPile::DISCARD)
                discards.pop_back();
        });
        events.OnTurnEndedDiscardCard.Subscribe(this, [this](const TurnEndedDiscardCardEvt& ended) {
            discards.push_back(ToClientCard(*ended.DiscardedCard));
            SetStock(ended.NextStockPileCard);
            // After a discard the next player may take that card but may no longer pass.
            BeginTurn(true, false, true);
        });
        events.OnTurnEndedPass.Subscribe(this, [this](const TurnEndedPassEvt& ended) {
            SetStock(ended.NextStockPileCard);
            BeginTurn(true, ended.NextAllowPass, ended.NextDrawFromDiscardPileAllowed);
        });
        events.OnRoundEnded.Subscribe(this, [this](const RoundEndedEvt& ended) {
            // A round that does not win the game needs no action, as the next start replaces hand,
            // piles and stock.
            if (ended.GameWon)
                Finish(ended.PointsSnapshots);
        });
        // Recorded as a refusal, which fails the test at the end, because the scores are expected
        // with the last round.
        events.OnGameWon.Subscribe(this, [this] { refusals += "a match ended without its last round; "; });
        events.OnDEBUG_ServerGameException.Subscribe(
            this, [this](const DebugServerGameExceptionMsg& told) { refusals += std::string(told.Message) + "; "; });
    }

    void SetStock(const Shared<WireCard>& card) { stock = CardOrNone(card); }

    void BeginTurn(bool isMine, bool mayPass, bool mayTakeDiscard) {
        if (!isMine)
            return;
        // Ten cards mean that the draw is still due, eleven that it was made before a break. A
        // pass ends the turn inside the draw, so nothing may be discarded after it.
        if (hand.size() == 10 && !Draw(mayPass, mayTakeDiscard))
            return;
        EndTurn();
    }

    // Returns false if the player passed, true if a card was drawn and a discard must follow.
    bool Draw(bool mayPass, bool mayTakeDiscard) {
        const auto deadwood = [](const CardList& cards, auto method) {
            const auto result = CardSetGrouper::CreateDefault().GroupCards(cards, method);
            return CardSetGrouper::GetDeadwoodPointsForMethod(result, method);
        };
        CardList withDiscard = hand;
        if (mayTakeDiscard)
            withDiscard.push_back(discards.back());
        // The discard is taken only if it strictly lowers the deadwood: 20 with it against 25
        // without takes it, 25 against 25 does not.
        const bool takes = mayTakeDiscard &&
            deadwood(withDiscard, CardSetGrouper::ResultChooseMethod::FOR_KNOCK_OR_GIN) <
                deadwood(hand, CardSetGrouper::ResultChooseMethod::MINIMIZE_DEADWOOD);
        if (!takes && mayPass) {
            game->GameService->EndTurnPass(EndTurnPassMsg());
            return false;
        }
        DrawCardMsg drawn;
        drawn.Source = takes ? CardPile::DISCARD : CardPile::STOCK;
        // The server names the next stock card in advance, so the hand can be completed without
        // waiting for a reply. Without a known card, value() throws.
        hand.push_back(takes ? discards.back() : stock.value());
        if (takes)
            discards.pop_back();
        game->GameService->DrawCard(drawn);
        return true;
    }

    // Ends the round as soon as the deadwood allows it, otherwise discards the card that the
    // declaration picked out.
    void EndTurn() {
        ++turns;
        hand = ArrangeHand(hand);
        const auto declared = GameCardGroupHelper::Declare(hand).value();
        if (GameCardGroupHelper::CanKnockOrGin(GameCardGroupHelper::SumValues(declared.deadwood), false)) {
            EndRoundMsg message;
            // The hand is not trimmed on this path: the next round's start or a rejoin replaces it
            // whole.
            message.DiscardedCard = ToServerCard<WireCard>(declared.discarded);
            message.ValidGroups.Edit();
            for (const CardList& group : declared.groups)
                message.ValidGroups.push_back(ToWire(group));
            message.Deadwood = ToWire(declared.deadwood);
            return game->GameService->EndRound(message);
        }
        EndTurnDiscardCardMsg message;
        message.DiscardedCard = ToServerCard<WireCard>(declared.discarded);
        // Brings the hand back to ten cards, which is how the next turn knows that it has to draw.
        std::erase(hand, declared.discarded);
        discards.push_back(declared.discarded);
        game->GameService->EndTurnDiscardCard(message);
    }

    // Reached from the event of the last round or, if a break swallowed that, from the snapshot of
    // a won game.
    void Finish(const std::vector<Shared<PointsSnapshot>>& snapshots) {
        results[joinData->GameId] = snapshots.back()->SeatPoints;
        // Cleared so that a break after the end does not lead back into the finished match.
        joinData = nullptr;
        if (--matchesLeft > 0)
            services.connection->RunAfterAuthentication({this, [this] { Seek(); }});
    }

    PlayerServices services;
    Ref<GameServerConnectionManager> manager;
    Ref<GameServerConnection> game;
    // Set from the moment a match is found until its scores are in, and null otherwise.
    Shared<GameJoinData> joinData;
    CardList hand, discards;
    // The card that the next draw from the stock will give, as last told by the server.
    std::optional<Card> stock;
    int matchesLeft;
};

}

// Twenty players play five matches each, fifty in all, while game connections are cut at random.
// Both players of a match must end with the scores that the server itself recorded.
TEST(Matches, EndWithTheSameScoreEverywhereThoughConnectionsBreak) {
    constexpr int pairs = 10, matchesEach = 5;
    devserver::Options options;
    options.seed = 5;
    options.computerAfter = -1;
    options.timing = devserver::Timing().FasterBy(2000);
    // Set back after the speeding up, so that a player who has to rejoin does not run out of time.
    options.timing.turn = options.timing.reserve = options.timing.waitForPlayers = 60;
    LiveServer live(options);

    Container container;
    container.Bind<KivoRpcSocketConnectionFactory>();
    container.Bind<GameServerConnectionManager>().OnNewObject();
    const Ref<GameServerConnectionManager> manager = container.Get<GameServerConnectionManager>();
    std::vector<std::unique_ptr<ScriptedPlayer>> players;
    for (int i = 0; i < 2 * pairs; ++i)
        players.push_back(std::make_unique<ScriptedPlayer>(live.server.Address(), manager, matchesEach));

    Random chance(3);
    int nextBreak = 20;
    const bool areDone = live.StepUntil(
        [&] {
            int turns = 0;
            for (const auto& player : players)
                turns += player->turns;
            // Breaks are counted in turns played, not in time. At turn 20 with a draw of 35, the
            // next one is due at turn 55.
            if (turns >= nextBreak) {
                nextBreak = turns + chance.Range(10, 60);
                // The pick is copied because the action runs later, on the server's thread. The
                // search starts there and goes round once to the first game connection: with five
                // clients and a pick of 8 it looks at 3, 4, 0, 1, 2. If there is none, nothing is
                // dropped.
                live.server.Post([pick = chance.Next()](devserver::World& world) {
                    for (std::size_t i = 0; i < world.clients.size(); ++i)
                        if (devserver::Client* client = world.clients[(pick + i) % world.clients.size()];
                            client->kind == devserver::Client::Kind::Game)
                            return client->Drop();
                });
            }
            return std::all_of(players.begin(), players.end(), [](const auto& player) { return player->IsDone(); });
        },
        100);
    EXPECT_TRUE(areDone);
    // Joins the server's thread, so the tables below can be read from here.
    live.Stop();

    const auto& finished = live.server.GetWorld().Get<devserver::Tables>().finished;
    EXPECT_EQ(finished.size(), static_cast<std::size_t>(pairs * matchesEach));
    int told = 0, rejoins = 0;
    for (const auto& report : finished)
        for (const auto& player : players)
            if (const auto own = player->results.find(report.id); own != player->results.end()) {
                // Counts each player who holds a result for the match, so a match known to one
                // side only shows up in the total.
                ++told;
                EXPECT_THAT(own->second, testing::ElementsAreArray(report.scores.back()));
            }
    for (const auto& player : players) {
        EXPECT_EQ(player->refusals, "");
        rejoins += player->rejoins;
    }
    // Two players for each of fifty matches make 100.
    EXPECT_EQ(told, 2 * pairs * matchesEach);
    // Failed attempts to connect count as well as broken connections.
    EXPECT_GT(rejoins, 10) << "the test is about broken connections";
}
