#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Fireworks round what was bought. They call back when they stop, and remove themselves soon after.
class PurchasedAnimation : public KivoBehaviour {
protected:
    void Play(Callback<> onDone);
    void EndSoon(Callback<> onDone);
};

class AllRoomsPurchasedAnimation : public PurchasedAnimation {
public:
    static constexpr char resource[] = "UI/Misc/AllRoomsPurchasedAnimation";
    void StartAnim(Callback<> onDone) { Play(std::move(onDone)); }
};

class CoinsPurchasedAnimation : public PurchasedAnimation {
public:
    static constexpr char resource[] = "UI/Misc/CoinsPurchasedAnimation";
    void Describe(Fields& f) override;
    void StartAnim(std::int64_t chips, std::shared_ptr<Sprite> image, Callback<> onDone); // no image: its own

private:
    Ref<Text> textChipCount;
    Ref<Image> chipImage;
};

class ChargesPurchasedAnimation : public PurchasedAnimation {
public:
    static constexpr char resource[] = "UI/Misc/ChargesPurchasedAnimation";
    void Describe(Fields& f) override;
    void StartAnim(std::int64_t charges, std::shared_ptr<Sprite> sprite, Callback<> onComplete);

private:
    Ref<Text> countText;
    Ref<Image> chargesImage;
};

}
