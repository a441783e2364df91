/*
 * Loads a club leaderboard from the main server and builds a row for each score in the answer.
 * LoadLeaderboard puts the request together and CreateItems receives the result, or a failure is
 * reported with the board's id. The player's own club is looked up both times, first for its
 * country and then to mark its row. Set has to come before loading, since the request reads the
 * club id and the rows take over the callback that closes the surrounding dialog.
 */
#include "game/features/leaderboards/ClubLeaderboardDisplay.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/features/leaderboards/LeaderboardUser.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/net/MainServerConnection.h"
#include "game/net/WireEnumFields.h"
#include "game/player/contacts/club/ClubClashRankView.h"
#include "game/player/contacts/club/ClubEmblem.h"
#include "game/player/contacts/club/ClubInfoRepresentation.h"
#include "game/player/portraits/countries/FlagLoader.h"
#include "game/ui/Entrances.h"
#include "protocol/clients/ClubService.h"

namespace kivo {

class ClubLeaderboardItem : public LeaderboardRow {
public:
    void Describe(Fields& f) override {
        LeaderboardRow::Describe(f);
        f("emblemImage", _emblemImage)("nameText", nameText)("countryFlag", countryFlag);
        f("placeColors", placeColors);
        f("clubClashRankView", _clubClashRankView)("ShowClubDialog", &ClubLeaderboardItem::ShowClubDialog);
    }
    void Inject(Container& c) override {
        LeaderboardRow::Inject(c);
        c(flagLoader);
    }

    void SetPlayerInfo(const DataMainServer::ClubService::LeaderboardItem& item, Color bgColor,
                       Callback<> onDialogCloseRequested) {
        SetStanding(item.Rank, item.Score, bgColor);
        _onDialogCloseRequested = std::move(onDialogCloseRequested);
        const auto& club = item.BasicClubInfo;
        // The server may send a score without club details. Such a row keeps its rank and score,
        // shows a question mark as its name, and has no id to open.
        nameText->SetText(club ? ArabicSupportUtils::FixIfRtl(club->ClubName) : "?");
        if (!club)
            return;
        clubId = club->Id;
        _emblemImage->Set(club->EmblemData);
        _clubClashRankView->Set(club->ClubClashRank);
        countryFlag->SetSprite(flagLoader->GetFlag(club->CountryCode));
    }

private:
    void SetTop3Rank(int rank) override {
        placeTextTop3->SetActive(true);
        // Rank 1 takes colour 0. The list needs a colour for each rank that arrives here, as at()
        // throws beyond its end.
        placeTextTop3->SetColor(placeColors.at(rank - 1));
        placeTextTop3->SetText("#" + std::to_string(rank));
    }
    void ShowClubDialog() {
        // Stays empty for a row without club details, and a tap on it does nothing.
        if (clubId.empty())
            return;
        // The surrounding dialog is asked to close before the club opens.
        _onDialogCloseRequested();
        entrances->Club(clubId);
    }

    FlagLoader* flagLoader = nullptr;
    Ref<ClubEmblemImage> _emblemImage;
    Ref<ClubClashRankView> _clubClashRankView;
    Ref<Text> nameText;
    std::vector<Color> placeColors;
    Ref<Image> countryFlag;
    std::string clubId;
    Callback<> _onDialogCloseRequested;
};
KIVO_COMPONENT(ClubLeaderboardItem)
KIVO_COMPONENT(ClubLeaderboardDisplay)

Shared<DataMainServer::ClubService::BasicClubInfo> OwnClubOf(Container& container) {
    // Null while there is no information about an own club; both callers check for that.
    const auto& club = container.Get<ClubInfoRepresentation>()->SelfClubInfo();
    if (!club)
        return nullptr;
    return club->BasicClubInfo;
}

void ClubLeaderboardDisplay::Describe(Fields& f) {
    LeaderboardList::Describe(f);
    f("leaderboardId", leaderboardId);
}

void ClubLeaderboardDisplay::Set(std::string clubId, Callback<> onDialogCloseRequested) {
    _clubId = std::move(clubId);
    _onDialogCloseRequested = std::move(onDialogCloseRequested);
}

void ClubLeaderboardDisplay::LoadLeaderboard() {
    using Country = DataMainServer::ClubService::GetLeaderboardsCountry;
    DataMainServer::ClubService::GetClubLeaderboardsReq request;
    request.Id = leaderboardId;
    request.TopCount = TopCount;
    request.AroundCountHalf = AroundCountHalf;
    if (!_clubId.empty())
        request.ClubId = _clubId;
    // The country goes along whenever it is known, even for a board that isn't limited to one.
    if (const auto own = OwnClubOf(*container); own && !own->CountryCode.empty())
        request.TargetCountryCode = own->CountryCode;
    // A known country code is asked for as SPECIFIC_COUNTRY, and without one SELF_COUNTRY is used.
    // A board that isn't country specific leaves Target as it was.
    if (countrySpecific)
        request.Target = request.TargetCountryCode.empty() ? Country::SELF_COUNTRY : Country::SPECIFIC_COUNTRY;
    container->Get<MainServerConnection>()
        ->ClubService->GetClubLeaderboards(request)
        .SetTarget(this)
        .OnComplete(this, &ClubLeaderboardDisplay::CreateItems)
        .OnFailed([this] {
            Failed(Format("Failed to load club leaderboard {0} with country specific = {1}", leaderboardId,
                          countrySpecific));
        });
}

void ClubLeaderboardDisplay::CreateItems(const DataMainServer::ClubService::GetClubLeaderboardsRes& answer) {
    // Read anew, as it may have changed between request and answer.
    const auto own = OwnClubOf(*container);
    for (const auto& item : answer.Scores) {
        // Without an own club, or without details in the item, no row is marked.
        const bool isOwn = own && item->BasicClubInfo && item->BasicClubInfo->Id == own->Id;
        // The colour is fixed when the lambda is made. NextBarColor is asked only for the other
        // clubs, so the own row doesn't use up a step in the sequence of bar colours. The item is
        // captured by reference, and so the lambda is good only within this turn of the loop.
        const FillRow fill = [&, color = isOwn ? ownMarkColor : NextBarColor()](SceneObject& row) {
            row.GetComponent<ClubLeaderboardItem>()->SetPlayerInfo(*item, color, _onDialogCloseRequested);
        };
        isOwn ? AddOwnRow(fill) : AddRow(fill);
    }
    Loaded(answer.ResetTicksUTC, answer.Rewards);
}

}
