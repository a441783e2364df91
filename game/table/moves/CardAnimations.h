#pragma once
#include "engine/core/Templates.h"
#include "engine/sound/AudioClip.h"
#include "game/table/cards/ICardView.h"

namespace kivo {

// How a card flies from where it lies to where it belongs.
class IGameCardAnimation {
public:
    virtual ~IGameCardAnimation() = default;
    virtual float GetAnimTime(const GameCard& gameCard, Vec3 targetPos) const = 0; // seconds
    // Answers the seconds of the move without the delay. The callback runs once the card lies there, unless another
    // move has taken the card over.
    virtual float Animate(const GameCardRef& gameCard, Vec3 targetPos, const Quat& worldRot, float animDelay,
                          Callback<> onDone) const = 0;
};

class GameCardAnimationAsset : public Asset, public IGameCardAnimation {};
void ReadField(AssetRef<GameCardAnimationAsset>& field, const FieldSource& source); // its file, whatever its kind

// A flight along curves.
class GameCardAnimationData : public GameCardAnimationAsset,
                              public std::enable_shared_from_this<GameCardAnimationData> {
public:
    void Describe(Fields& f) override;
    float GetAnimTime(const GameCard& gameCard, Vec3 targetPos) const override;
    float Animate(const GameCardRef& gameCard, Vec3 targetPos, const Quat& worldRot, float animDelay,
                  Callback<> onDone) const override;

    float animDelayExtra = 0, animTime = 0.35f;
    float animTravelSpeed = 10;                       // units a second, for a duration after the distance
    float animTimeSpeedBasedMovementLerp = 0.5f;      // 0: always animTime, 1: after the distance alone
    Curve easeCurveXY = Curve::EaseInOut(0, 0, 1, 1); // along the table
    Curve easeCurveZ = Curve::EaseInOut(0, 0, 1, 1);  // height
    Curve additiveZ = Curve::Linear(0, 0, 1, 0);      // height on top of that
    Curve scaleMult = Curve::Linear(0, 1, 1, 1);
    Curve easeRotation = Curve::EaseInOut(0, 0, 1, 1);
    Curve rotationTowardsMovement = Curve::Linear(0, 0, 1, 0); // quarter turns
    bool applyScale = true;
};

class GameCardAnimationInstant : public IGameCardAnimation {
public:
    float GetAnimTime(const GameCard&, Vec3) const override { return 0; }
    float Animate(const GameCardRef& gameCard, Vec3 targetPos, const Quat& worldRot, float animDelay,
                  Callback<> onDone) const override;
};

// Shows the card off before the camera first.
class GameCardAnimationWinByPlayer : public GameCardAnimationAsset {
public:
    void Describe(Fields& f) override;
    float GetAnimTime(const GameCard&, Vec3) const override {
        return moveToCamTime + rotateInFrontOfCamTime + moveCloserToCamTime + moveToTableTime;
    }
    float Animate(const GameCardRef& gameCard, Vec3 targetPos, const Quat& worldRot, float animDelay,
                  Callback<> onDone) const override;

private:
    float moveToCamTime = 0.45f, rotateInFrontOfCamTime = 0.95f, moveCloserToCamTime = 0.177f, moveToTableTime = 0.15f;
    Vec3 rotation1{-1.995f, -12.227f, 21.651f}, rotation2{11.548f, 39.71f, 0.966f};
    float distanceFromCam = 2.29838f, distanceFromCamBehindTile = 2.49838f;
    TemplatePath backgroundFadeTemplate, closeToCamParticlesTemplate, placeToTableParticlesTemplate;
    std::shared_ptr<AudioClip> closeToCamSound;
};

// The preset of each kind of move.
class GameCardAnimationSet : public Asset {
public:
    void Describe(Fields& f) override;
    AssetRef<GameCardAnimationAsset> PlayerDropToBoard, CheckerMove, Revert, CardFade, CardAppear, CardFadeDealing,
        CardCenterToStock, CardStockToDiscard, CardSummaryMove, CardSummarySlide;
};

}
