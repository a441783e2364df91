#pragma once
#include "engine/ui/Image.h"
#include "game/features/rewards/lucky_box/LuckyBoxShuffle.h"
#include "game/foundation/audio/AudioUnit.h"

namespace kivo {

// The three pictures of one box; any may be missing.
class BoxImages : public KivoBehaviour {
public:
    void Describe(Fields& f) override;

    Ref<Image> Lid, BottomPart, UpperPart; // the lower part is its front, the upper one its inside
};

class LuckyBoxAssets : public Asset {
public:
    static constexpr char resource[] = "LuckyBox/LuckyBoxAssets";
    struct BoxTierAssets {
        std::shared_ptr<Sprite> Lid, BottomPart, UpperPart;
        void Describe(Fields& f);
    };
    void Describe(Fields& f) override;
    void ApplyAssetsForTier(int tier, const BoxImages& images) const;

private:
    std::vector<BoxTierAssets> _tierAssets;
};

// Where the boxes stand, and all their movements. Places count from the left.
class LuckyBoxStage : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Awake() override;

    int BoxCount() const { return static_cast<int>(boxes.size()); }
    Vec2 PlaceOf(int box) const { return places.at(box); }
    void Dress(const LuckyBoxAssets& assets, int tier) const;

    Routine Enter();
    Routine HideClover(int place);
    Routine Swap(LuckyBoxShuffle::Move move, float seconds);
    Routine Open(int place, bool holdsClover);
    Routine ShowWhereCloverWas(int place);
    Routine Leave();
    void Stand(); // all closed and in their places, at once

private:
    void LiftLid(int place, bool lifted) const;
    void PutCloverIn(int place);
    void RaiseClover(int place);

    std::vector<Ref<BoxImages>> boxes;
    Ref<RectTransform> clover;
    AssetRef<AudioUnit> landSound, swapSound, openSound, cloverSound;

    std::vector<Vec2> places;
    Vec2 lidPlace{0, 0};
};

}
