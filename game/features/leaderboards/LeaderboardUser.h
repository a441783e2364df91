#pragma once
#include "engine/core/Container.h"
#include "protocol/records/LeaderboardsService.h"

namespace kivo {

class Image;
class Sprite;
class Text;
class UserView;
struct Entrances;

// Place and score, as every row of a board shows them. The first three places look special.
class LeaderboardRow : public Component {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;

protected:
    static constexpr int topPlaces = 3;

    void SetStanding(int rank, double score, Color bgColor);
    virtual void SetTop3Rank(int rank) = 0; // in place of the usual text

    Entrances* entrances = nullptr;
    Ref<Text> placeTextTop3;

private:
    Ref<Image> bgImage;
    Ref<Text> scoreDisplay, placeText;
};

// The template "UI/Leaderboards/PlayerRow". A press opens the profile.
class LeaderboardUser : public LeaderboardRow {
public:
    void Describe(Fields& f) override;
    void SetPlayerInfo(const DataMainServer::Leaderboards::LeaderboardItem& item, Color bgColor,
                       std::optional<Color> frameColor = {});
    void ShowPlayerProfile();

private:
    void SetTop3Rank(int rank) override;

    Ref<UserView> _userView;
    Ref<Image> _frameImg, placeImage;
    std::vector<std::shared_ptr<Sprite>> placeSprites;
};

}
