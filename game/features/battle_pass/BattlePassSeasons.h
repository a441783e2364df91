#pragma once
#include "engine/core/Templates.h"
#include "engine/draw/Sprite.h"
#include "game/foundation/content/DelayedAssets.h"

namespace kivo {

class Image;

// The look of one season.
struct BattlePassSeasonData {
    TemplatePath Particles, InfoDialogBackground, MainDialogTopBackground, MainMenuAdvertPage;
    DelayedAssetAlwaysProxy<Sprite> Logo;
    void Describe(Fields& f);

    // Puts the logo into the image and the background behind all else in its root; both may be none.
    void Dress(Container& container, const Ref<Image>& logo, const Ref<Transform>& backgroundRoot) const;
    static void SpawnBehind(Container& container, const TemplatePath& part, Transform& parent);
};

// The seasons that this version can show, from the first on; never empty.
class BattlePassSeasonList : public Asset {
public:
    static constexpr char resource[] = "BattlePass/BattlePassSeasonList";
    void Describe(Fields& f) override;
    int Count() const { return static_cast<int>(Seasons.size()); }
    const BattlePassSeasonData& Nearest(int seasonNumber) const;

    std::vector<BattlePassSeasonData> Seasons;
};

}
