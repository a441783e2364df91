/*
 * Fetches one board of players and turns the answer into rows. The base class decides when to ask;
 * a good answer goes to CreateUsers, which adds a row for each entry in the order received and
 * ends in Loaded. Own and friends' rows get their own colours, and the other rows take turns with
 * the bar colours.
 */
#include "game/features/leaderboards/LeaderboardList.h"
#include "game/features/leaderboards/LeaderboardUser.h"
#include "game/net/MainServerConnection.h"
#include "game/net/WireEnumFields.h"
#include "game/player/contacts/FriendsManager.h"
#include "game/services/account/UserRepStorage.h"
#include "protocol/clients/LeaderboardsService.h"

namespace kivo {

// A board of players: the best, those around the player, and the player's friends.
class LeaderboardDisplay : public LeaderboardList {
public:
    void Describe(Fields& f) override {
        LeaderboardList::Describe(f);
        f("leaderboardId", leaderboardId)("friendMarkColor", friendMarkColor)("ownFrameColor", ownFrameColor);
    }

private:
    using Answer = DataMainServer::Leaderboards::GetLeaderboardsRes;

    void LoadLeaderboard() override {
        using Country = DataMainServer::Leaderboards::GetLeaderboardsCountry;
        DataMainServer::Leaderboards::GetLeaderboardsReq request;
        request.Id = leaderboardId;
        request.TopCount = TopCount;
        request.AroundCountHalf = AroundCountHalf;
        request.IncludeFriends = true;
        request.Target = countrySpecific ? Country::SELF_COUNTRY : Country::GLOBAL;
        container->Get<MainServerConnection>()
            ->LeaderboardsService->GetLeaderboards(request)
            .SetTarget(this)
            .OnComplete(this, &LeaderboardDisplay::CreateUsers)
            .OnFailed([this] {
                // Clears the request mark, so the next OnEnable asks again. A board that is hidden
                // when the failure arrives shows no error and logs nothing, and simply retries
                // when it comes back.
                AskAgainWhenShown();
                if (IsActiveAndEnabled())
                    Failed(Format("Failed to load leaderboard {0} with country specific = {1}", leaderboardId,
                                  countrySpecific));
            });
    }

    void CreateUsers(const Answer& answer) {
        const std::string ownId = container->Get<UserRepStorage>()->UserId();
        const auto* friends = container->Get<FriendsManager>();
        for (const auto& item : answer.Scores) {
            // The filler must stand being run more than once: AddOwnRow uses it for the row in the
            // list and again for the bar at the window's edge.
            const auto look = [&](Color background, std::optional<Color> frame = {}) {
                return [=](SceneObject& row) {
                    row.GetComponent<LeaderboardUser>()->SetPlayerInfo(*item, background, frame);
                };
            };
            // An entry without a user counts neither as the own row nor as a friend's.
            // NextBarColor runs only for the remaining rows, so with two bar colours the sequence
            // stranger, friend, stranger gives colour 0, the friend colour, colour 1.
            if (item->User && item->User->UserId == ownId)
                AddOwnRow(look(ownMarkColor, ownFrameColor));
            else
                AddRow(
                    look(item->User && friends->IsYourFriend(item->User->UserId) ? friendMarkColor : NextBarColor()));
        }
        Loaded(answer.ResetTicksUTC, answer.Rewards);
    }

    DataMainServer::Leaderboards::LeaderboardId leaderboardId =
        DataMainServer::Leaderboards::LeaderboardId::DAILY_COINS;
    Color friendMarkColor, ownFrameColor;
};
KIVO_COMPONENT(LeaderboardDisplay)

}
