#pragma once
#include "engine/core/Container.h"
#include "engine/ui/Image.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/foundation/content/DelayedAssets.h"

namespace kivo {

// The badges of the clash: five divisions of three tiers, from rank 1 to 15. Rank 0 is that of a club without one.
class ClubClashRankImages : public Asset {
public:
    static constexpr char resource[] = "ClubClashRankImages";
    void Describe(Fields& f) override;
    std::shared_ptr<Sprite> Get(int rank) const;

private:
    std::array<DelayedAsset, 16> sprites;
};

// <ClubRank id="rank" size="96 96"/>, then rank->Set(club->ClubClashRank).
class ClubClashRankView : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { c(_clubClashRankImages); }
    void Set(int rank) { _rankImage->SetSprite(_clubClashRankImages->Get(rank)); }

private:
    ClubClashRankImages* _clubClashRankImages = nullptr;
    Ref<Image> _rankImage;
};

}
