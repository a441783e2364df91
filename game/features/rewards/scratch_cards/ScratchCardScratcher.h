#pragma once
#include "engine/draw/Particles.h"
#include "engine/ui/Events.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/features/rewards/scratch_cards/ScratchFoil.h"
#include "game/foundation/audio/AudioUnit.h"
#include "protocol/records/ScratchCardService.h"

namespace kivo {

class AudioSource;

// One square: a prize under foil.
class ScratchableItem : public KivoBehaviour {
public:
    enum class CoinImageSize { Small, Medium, Large };
    static CoinImageSize SizeOf(std::int64_t coins, const std::vector<std::int64_t>& allSquares);

    void Describe(Fields& f) override;
    void Awake() override;

    void PrepareForBeingScratched(std::int64_t coins, CoinImageSize size);
    bool Rub(Vec2 fromOnScreen, Vec2 toOnScreen);  // answers whether foil came off
    bool IsUncovered() const { return uncovered; } // nearly all of it is bare, or half of its number
    std::int64_t Coins() const { return prize; }

    void FullyDiscover();
    void TurnRewardGold();

private:
    std::string cover;
    Ref<RawImage> foilImage;
    Ref<Text> _coinsText;
    std::vector<Ref<SceneObject>> coinPictures; // by size
    Ref<SceneObject> gold;
    float brushRadius = 0.17f;

    std::optional<ScratchFoil> foil;
    std::int64_t prize = 0;
    bool uncovered = false;
};

// The squares of a card, under the player's finger. It is complete once every square with the won amount lies open.
class ScratchCardScratcher : public KivoBehaviour,
                             public PointerDownHandler,
                             public PointerUpHandler,
                             public PotentialDragHandler,
                             public DragHandler {
public:
    void Describe(Fields& f) override;

    // False for an answer that can't be scratched to an end.
    bool Scratch(const DataMainServer::ScratchCardService::ClaimScratchCardRes& answer, Callback<> onComplete);
    bool IsScratchable() const { return scratchable; }
    const std::vector<Ref<ScratchableItem>>& Squares() const { return _scratchableItems; }

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent&) override { coin->SetActive(false); }
    void OnInitializePotentialDrag(PointerEvent& event) override { event.useDragThreshold = false; }
    void OnDrag(PointerEvent& event) override { RubTo(event.position); }

private:
    void RubTo(Vec2 screenPoint);
    void PlayScratchLoop();
    void ShowWinners();

    std::vector<Ref<ScratchableItem>> _scratchableItems;
    Ref<SceneObject> _handTooltip;
    Ref<RectTransform> coin; // scratches
    Ref<ParticleSystem> crumbs;
    std::shared_ptr<AudioClip> _scratchLoop;
    AssetRef<AudioUnit> _win1;

    Callback<> _onComplete;
    std::int64_t won = 0;
    Vec2 lastPoint{0, 0};
    Ref<AudioSource> scratchSound;
    bool _isScratching = false, scratchable = false;
};

}
