/*
 * Fills a row of a player board. SetPlayerInfo passes rank and score to the shared SetStanding,
 * which calls back into SetTop3Rank for the first places, then sets the user view and the optional
 * frame. The user kept by that view is the one whose profile a press opens.
 */
#include "game/features/leaderboards/LeaderboardUser.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/ui/Entrances.h"

namespace kivo {

KIVO_COMPONENT(LeaderboardUser)

void LeaderboardRow::Describe(Fields& f) {
    f("bgImage", bgImage)("scoreDisplay", scoreDisplay)("placeText", placeText)("placeTextTop3", placeTextTop3);
}

void LeaderboardRow::Inject(Container& c) {
    c(entrances);
}

void LeaderboardRow::SetStanding(int rank, double score, Color bgColor) {
    // Casting a double beyond the range of a 64-bit integer, which ends near 9.22e18, is
    // undefined. A score such as 1e19 is shown as 0 instead, and so is a NaN, since its comparison
    // is false.
    constexpr double largest = 9e18;
    bgImage->SetColor(bgColor);
    scoreDisplay->SetText(GameUtil::FormatChips(std::abs(score) < largest ? static_cast<std::int64_t>(score) : 0));
    placeText->SetText("#" + std::to_string(rank));
    // Ranks 1 to 3 swap the "#" text for the special look; 0, negative ranks and 4 upward keep it.
    const bool isTop = rank >= 1 && rank <= topPlaces;
    placeText->SetActive(!isTop);
    if (isTop)
        SetTop3Rank(rank);
}

void LeaderboardUser::Describe(Fields& f) {
    LeaderboardRow::Describe(f);
    f("userView", _userView)("frameImage", _frameImg)("placeImage", placeImage)("placeSprites", placeSprites);
    f("ShowPlayerProfile", &LeaderboardUser::ShowPlayerProfile);
}

void LeaderboardUser::SetTop3Rank(int rank) {
    placeImage->SetActive(true);
    // Rank 1 takes sprite 0, so the sprites must be in order of place; at() throws if one is
    // missing.
    placeImage->SetSprite(placeSprites.at(rank - 1));
    placeTextTop3->SetText(std::to_string(rank));
}

void LeaderboardUser::SetPlayerInfo(const DataMainServer::Leaderboards::LeaderboardItem& item, Color bgColor,
                                    std::optional<Color> frameColor) {
    SetStanding(item.Rank, item.Score, bgColor);
    Shared<DataMainServer::UserRep> user = item.User;
    // The view and the profile press both need a user, so an entry without one gets a new record,
    // and the item itself stays unchanged.
    if (!user) {
        user = Shared<DataMainServer::UserRep>::New();
        user->Name = "?";
        user->UserId = UserRepExtensions::FakeUserId;
    }
    _userView->Set(user);
    // The frame is optional in a row. Where it exists it is set on each call, so a call without a
    // colour hides it.
    if (!_frameImg)
        return;
    _frameImg->SetActive(frameColor.has_value());
    _frameImg->SetColor(frameColor.value_or(Color()));
}

void LeaderboardUser::ShowPlayerProfile() {
    entrances->ProfileOf(_userView->User(),
                         {.canReport = false, .canAdd = false, .canBlock = false, .canEditSelfProfile = false});
}

}
