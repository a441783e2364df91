/*
 * Reads an offer's JSON text into one of several records. FromJson handles blank and failing
 * input, ReadOffer picks the members that the record has, and ReadMember copies those that are
 * present.
 */
#include "game/services/calendar/OfferData.h"
#include "engine/core/Log.h"
#include "game/foundation/helpers/StringExtensions.h"

#include <nlohmann/json.hpp>

namespace kivo {

namespace {

// An absent or null member keeps the record's default; one of the wrong type throws, which gives
// up the whole offer.
template <class T> void ReadMember(const nlohmann::json& json, const char* name, T& value) {
    if (const auto found = json.find(name); found != json.end() && !found->is_null())
        found->get_to(value);
}

template <class Data> Data ReadOffer(const nlohmann::json& json) {
    if (!json.is_object())
        throw std::invalid_argument("the data of an offer is no JSON object");
    Data data;
// The requires test drops members that Data lacks, so one list serves all records. The JSON key is
// the member's own name, so renaming a member changes the format that is read.
#define MEMBER(name)                                                                                                   \
    if constexpr (requires { data.name; })                                                                             \
        ReadMember(json, #name, data.name);
    MEMBER(showAtStart)
    MEMBER(showEachTime)
    MEMBER(imageUrl)
    MEMBER(analyticsOfferName)
    MEMBER(productId)
    MEMBER(productIdOld)
    MEMBER(buyButtonColor)
    MEMBER(buttonColor)
    MEMBER(showTimer)
    MEMBER(extraCoinsMultiplier)
#undef MEMBER
    return data;
}

}

template <class Data> std::optional<Data> OfferDataSerialization::FromJson(const std::string& text) {
    std::optional<Data> data;
    if (!IsBlank(text))
        Guard("reading an offer", [&] {
            // The text "null" gives none without an error. data is assigned only after ReadOffer
            // returns, so a failure leaves no half-read record.
            if (const auto json = nlohmann::json::parse(text); !json.is_null())
                data = ReadOffer<Data>(json);
        });
    return data;
}

// The template's body is visible only here, so a new record needs its own line or its callers
// won't link.
template std::optional<CommonOfferData> OfferDataSerialization::FromJson(const std::string&);
template std::optional<CommonWebImageOfferData> OfferDataSerialization::FromJson(const std::string&);
template std::optional<WebImageOfferData> OfferDataSerialization::FromJson(const std::string&);
template std::optional<WebImagePiggyBankData> OfferDataSerialization::FromJson(const std::string&);
template std::optional<WebImageFriendInviteData> OfferDataSerialization::FromJson(const std::string&);
template std::optional<SpecialOfferData> OfferDataSerialization::FromJson(const std::string&);

}
