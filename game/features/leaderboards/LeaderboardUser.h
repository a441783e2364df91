#pragma once
#include "engine/core/Container.h"
#include "protocol/records/LeaderboardsService.h"

namespace kivo {

class Image;
class Sprite;
class Text;
class UserView;
struct Entrances;

// Place and score, as every row of a board shows them: the first three places have a medal.
class LeaderboardRow : public Component {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;

protected:
    void SetStanding(int rank, double score, Color bgColor);

    Entrances* entrances = nullptr;

private:
    Ref<Image> bgImage, placeImage;
    Ref<Text> scoreDisplay, placeText, placeTextTop3;
    std::vector<std::shared_ptr<Sprite>> placeSprites;
};

// The template "UI/Leaderboards/PlayerRow". A press opens the profile.
class LeaderboardUser : public LeaderboardRow {
public:
    void Describe(Fields& f) override;
    void SetPlayerInfo(const DataMainServer::Leaderboards::LeaderboardItem& item, Color bgColor,
                       std::optional<Color> frameColor = {});
    void ShowPlayerProfile();

private:
    Ref<UserView> _userView;
    Ref<Image> _frameImg;
};

}
