#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/ui/dialogs/KeyInputHandler.h"

namespace kivo {

// Fireworks round what was bought. They call back when they stop, and remove themselves soon after.
class PurchasedAnimation : public KivoBehaviour, public IKeyInputHandler {
public:
    void Inject(Container& c) override { c.Get<KeyInputHandler>()->AddListener(11, this); } // before the dialogs
    bool KeyDown(Key keycode) override; // the back key reaches no more of what lies beneath than the mouse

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

// On a banner: how many coins a purchase has brought.
class IAPSuccessNotification : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("chips", chips).Required(); }
    void SetPurchaseChips(std::int64_t coins) const;

private:
    Ref<Text> chips;
};

}
