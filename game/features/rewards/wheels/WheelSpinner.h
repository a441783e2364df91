#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/foundation/audio/AudioUnit.h"

namespace kivo {

class GameEventsManager;

struct WheelPrize {
    std::int64_t Coins = 0;
    std::string CoinsPrefix = {};
    int SpinningFrenzyPoints = 0;
};

struct SpinTheWheelUtils {
    // A field for every amount, the first five twice, turned so that the highest stands under the pointer. Nothing for
    // fewer than five.
    static std::vector<WheelPrize> LayOut(const std::vector<std::int64_t>& amounts,
                                          const std::function<int(int slot)>& pointsOf);
    static void RotateHighestRewardFirst(std::vector<WheelPrize>& prizes);
    static int IndexOfNearest(const std::vector<WheelPrize>& prizes, std::int64_t coins);
};

// What one field says.
class WheelPrizeItem : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Set(const WheelPrize& prize, int index, bool mystery); // a mystery wheel hides every second amount

private:
    Ref<Text> coinsText, spinomaniaPointsText;
    Ref<SceneObject> mysteryMark, spinomaniaPointsRoot;
};

// The pointer: each peg pushes it aside with a tick, and it comes back.
class PrizeIndicatorAnim : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void FollowPegs(float fieldsTurned); // grows by one with every field; a peg passes at each half

private:
    void Hit();

    AssetRef<AudioUnit> hitSound;
    float angle = 0;
    std::optional<int> lastPeg;
};

// The part that turns. It builds its fields for as many prizes as it is given.
class WheelSpinner : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;

    void SetPrizes(const std::vector<WheelPrize>& newPrizes);
    void UpdateAndAnimatePrizes(const std::vector<WheelPrize>& newPrizes); // the same number of them
    void Spin(int targetIndex, Callback<> onComplete);                     // nothing while it spins
    float GetTargetAngle(int targetIndex) const { return 360 - FieldAngle() * targetIndex; }
    int IndexUnderPointer() const;
    const std::vector<WheelPrize>& Prizes() const { return prizes; }

private:
    float FieldAngle() const { return 360.0f / prizes.size(); }
    Ref<SceneObject> Place(const Ref<SceneObject>& original, float degrees);
    void TurnTo(float degrees);
    void Stopped(int index);

    Container* instantiator = nullptr;
    GameEventsManager* calendar = nullptr;
    Ref<SceneObject> fieldTemplate, spokeTemplate, prizeItemTemplate;
    Ref<Image> winnerLight;
    Ref<Transform> rotatingWheel;
    Ref<PrizeIndicatorAnim> pointer;
    std::vector<Color> fieldColors;
    Color highestColor;
    float rotationTime = 8;
    int rotationSpinCount = 10;
    Ease spinEase = Ease::OutCubic;
    AssetRef<AudioUnit> rollSound;

    std::vector<WheelPrize> prizes;
    std::vector<Ref<SceneObject>> pieces;
    std::vector<Ref<WheelPrizeItem>> prizeItems;
    float angle = 0;
    bool isSpinning = false;
};

// Flashes now and then: a few of its pictures in quick succession.
class LightningEffect : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void OnEnable() override { StartRoutine(Flash()); }
    void OnDisable() override { StopRoutines(); }

private:
    Routine Flash();

    std::vector<Ref<SceneObject>> lightningEffectImages;
    float lightningAnimFrameTime = 0.03f, lightningAnimWaitTime = 1.3f, lightningAnimInitialWaitTime = 0.3f;
};

}
