#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Celebrates the charges that a purchase has brought, and removes itself.
class ChargesPurchasedAnimation : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/Misc/ChargesPurchasedAnimation";
    void Describe(Fields& f) override;
    void StartAnim(std::int64_t charges, std::shared_ptr<Sprite> sprite, Callback<> onComplete);

private:
    Ref<Text> countText;
    Ref<Image> chargesImage;
};

}
