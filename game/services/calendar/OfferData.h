#pragma once
#include "engine/core/Enum.h"

#include <optional>
#include <string>

// What an offer of the calendar says of itself in its ExtraDataJSON. Texts that are absent there are empty here.

namespace kivo {

KIVO_ENUM(BuyButtonColor, GREEN, RED)
KIVO_ENUM(BreakButtonColor, GREEN, RED)

struct CommonOfferData {
    bool showAtStart = true, showEachTime = true;
};

struct CommonWebImageOfferData : CommonOfferData {
    std::string imageUrl, analyticsOfferName = "?";
};

struct WebImageOfferData : CommonWebImageOfferData {
    std::string productId, productIdOld;
    BuyButtonColor buyButtonColor = BuyButtonColor::GREEN;
    bool showTimer = true;
    float extraCoinsMultiplier = 0;
};

struct WebImagePiggyBankData : CommonWebImageOfferData {
    BreakButtonColor buttonColor = BreakButtonColor::GREEN;
};

struct WebImageFriendInviteData : CommonWebImageOfferData {};

struct SpecialOfferData : CommonOfferData {
    std::string productId, productIdOld;
    float extraCoinsMultiplier = 0;
};

struct OfferDataSerialization {
    // For each record above. None for a blank text, and with a line in the log for one that can't be read.
    template <class Data> static std::optional<Data> FromJson(const std::string& text);
};

}
