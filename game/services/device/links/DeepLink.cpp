/*
 * Turns an address into a DeepLink with decoded parameters, and lets a LinkParser pick one kind of
 * request out of it. TryCreateFromUrl checks the scheme, cuts off the fragment and passes the
 * query to ParseQuery, which undoes HTML references, splits at the ampersands and then undoes the
 * percent escapes. The links can also say whether they are recent and whether they resemble
 * another one, which is how repeats are recognized. Text meant for the log goes through
 * WithoutLoginCodes, which masks codes.
 */
#include "game/services/device/links/DeepLink.h"
#include "engine/core/Utf.h"
#include "engine/phone/Records.h"
#include "game/foundation/helpers/StringExtensions.h"
#include "game/foundation/time/TimeGetter.h"

namespace kivo {

const LinkParser DeepLinkParsers::PromoCode{{"promocode"}, {{"promocode1", "code"}}};
const LinkParser DeepLinkParsers::FriendInvite{{"invitationid"}, {{"friendinvite1", "id"}}};
const LinkParser DeepLinkParsers::EmailLoginCode{{"logincode", "emaillogincode"}, {}};

namespace {

// Only ASCII letters change and the length stays the same, so a position found in the lowered copy
// also fits the original text. WithoutLoginCodes relies on this.
std::string AsciiLower(std::string text) {
    for (char& c : text)
        c = c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
    return text;
}

std::optional<char32_t> WholeNumber(std::string_view digits, int base) {
    unsigned number = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number, base);
    // The digits must be used up to the last one: in base 16 "26" gives 38, while "2g" and an
    // empty text give nothing.
    return error == std::errc() && end == digits.data() + digits.size() ? std::optional<char32_t>(number)
                                                                        : std::nullopt;
}

// "amp", "#38" or "#x26".
std::optional<char32_t> CharacterOf(std::string_view reference) {
    constexpr std::pair<std::string_view, char32_t> named[] = {{"amp", '&'},  {"lt", '<'},    {"gt", '>'},
                                                               {"quot", '"'}, {"apos", '\''}, {"nbsp", 0xA0}};
    for (const auto& [name, character] : named)
        if (name == reference)
            return character;
    if (!reference.starts_with('#'))
        return std::nullopt;
    const bool hex = reference.starts_with("#x") || reference.starts_with("#X");
    const auto number = WholeNumber(reference.substr(hex ? 2 : 1), hex ? 16 : 10);
    // Zero and numbers beyond the last Unicode code point are refused, and the reference then
    // stays in the text as written.
    return number && *number > 0 && *number <= 0x10FFFF ? number : std::nullopt;
}

// Links that were copied out of a mail come as the page wrote them.
std::string WithoutHtmlReferences(std::string_view text) {
    // Counts the ampersand and the semicolon: "&#x10FFFF;" is exactly ten characters long.
    constexpr std::size_t longestReference = 10;
    std::string plain;
    for (std::size_t at = 0; at < text.size(); ++at) {
        const std::size_t length = text[at] == '&' ? text.substr(at, longestReference).find(';') : text.npos;
        if (const auto character = length == text.npos ? std::nullopt : CharacterOf(text.substr(at + 1, length - 1))) {
            AppendUtf8(plain, *character);
            // For "&amp;" the length is 4, which moves to the semicolon; the loop's own step then
            // passes it.
            at += length;
        } else
            plain += text[at];
    }
    return plain;
}

std::string UrlDecoded(std::string_view text) {
    std::string plain;
    for (std::size_t at = 0; at < text.size(); ++at) {
        // Two characters must follow the percent sign. A cut-off or malformed escape such as "%4"
        // or "%zz" is kept literally.
        const bool escape = text[at] == '%' && at + 2 < text.size();
        if (const auto byte = escape ? WholeNumber(text.substr(at + 1, 2), 16) : std::nullopt) {
            plain += static_cast<char>(*byte);
            at += 2;
        } else
            plain += text[at] == '+' ? ' ' : text[at];
    }
    // The bytes are checked only once they are all together, because one character may span
    // several escapes, as "%C3%A9" does.
    return ToValidUtf8(plain);
}

DeepLink::Values ParseQuery(std::string_view written) {
    // HTML references must go before the split, so that "a=1&amp;b=2" yields two parameters.
    // Percent escapes are undone after it, so that "%26" inside a value doesn't cut the value in
    // two.
    const std::string query = WithoutHtmlReferences(written);
    DeepLink::Values values;
    std::map<std::string, std::string> firstSpelling;
    for (std::size_t from = 0; from < query.size();) {
        const std::size_t to = std::min(query.find('&', from), query.size());
        const std::string_view part(query.data() + from, to - from);
        from = to + 1;
        const std::size_t sign = part.find('=');
        if (sign == part.npos)
            continue;
        const std::string name = UrlDecoded(part.substr(0, sign));
        // Names that differ only in ASCII case share one entry under the spelling that came first:
        // "Code=a&code=b" becomes Code with the value "a,b".
        const auto [spelling, isNew] = firstSpelling.emplace(AsciiLower(name), name);
        values[spelling->second] += (isNew ? "" : ",") + UrlDecoded(part.substr(sign + 1));
    }
    return values;
}

}

std::string WithoutLoginCodes(std::string text) {
    constexpr std::string_view mask = "****"; // also over gift codes, which are worth coins
    for (const std::string_view name : {"logincode", "promocode=", "promocode\":", "\"code\":", "&code=", "?code="})
        for (std::size_t at = 0; (at = AsciiLower(text).find(name, at)) != text.npos;) {
            at += name.size();
            // Skips the signs between name and value, both in a query and in JSON.
            // "logincode=1234&x=1" becomes "logincode=****&x=1".
            const std::size_t value = std::min(text.find_first_not_of("=\": ", at), text.size());
            const std::size_t end = std::min(text.find_first_of("&\"", value), text.size());
            text.replace(value, end - value, mask);
        }
    return text;
}

std::shared_ptr<DeepLink> DeepLink::TryCreateFromUrl(std::string_view url) {
    url = Trimmed(url);
    const std::size_t colon =
        url.find_first_not_of("abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789+-.");
    // The first character that can't belong to a scheme must be the colon. "promo?id=1" stops at
    // the question mark and is refused. An empty text ends the test before url[0] is read.
    if (colon == url.npos || url[colon] != ':' || !std::isalpha(static_cast<unsigned char>(url[0])))
        return nullptr;
    std::size_t fragment = url.find('#');
    // The scheme and its colon come before any fragment sign, so the index minus one stays in
    // range.
    while (fragment != url.npos && url[fragment - 1] == '&') // "&#38;" is a character
        fragment = url.find('#', fragment + 1);
    const std::string_view address = url.substr(0, fragment);
    const std::size_t query = address.find('?');
    return std::make_shared<DeepLink>(std::string(url),
                                      query == url.npos ? Values() : ParseQuery(address.substr(query + 1)));
}

DeepLink::DeepLink(std::string url, Values parameters)
    : FirstSeenTimeUtc(TimeGetter::UtcNow())
    , url(std::move(url))
    , parameters(std::move(parameters)) {}

std::optional<std::string> DeepLink::TryGetParameter(const std::string& name) const {
    const auto found = parameters.find(name);
    return found == parameters.end() ? std::nullopt : std::optional(found->second);
}

bool DeepLink::IsFresh() const {
    return FirstSeenTimeUtc.AddSeconds(10) > TimeGetter::UtcNow();
}

bool DeepLink::MightItBeTheSameLink(const DeepLink& other) const {
    // Without parameters on either side only the address can decide. Otherwise one shared name
    // with the same trimmed value is enough, whatever else differs, and a link with parameters
    // never matches one without.
    if (parameters.empty() && other.parameters.empty())
        return url == other.url;
    return std::ranges::any_of(parameters, [&](const auto& mine) {
        const auto theirs = other.TryGetParameter(mine.first);
        return theirs && Trimmed(*theirs) == Trimmed(mine.second);
    });
}

std::string DeepLink::ToString() const {
    return Format("Link {0}: {1}", WithoutLoginCodes(url), WithoutLoginCodes(ToJson(parameters)));
}

std::optional<std::string> LinkParser::TryParseValue(const DeepLink& link) const {
    // Direct names win, in their listed order. Only then do the pairs count: with
    // "deep_link_value=promocode1&code=X" the promo code parser returns X.
    for (const std::string& name : paramNames)
        if (auto value = link.TryGetParameter(name))
            return value;
    for (const AppsflyerParam& param : appsflyerParams)
        if (link.DeepLinkValue() == param.DeepLinkValue && link.HasParameter(param.ParameterName))
            return link.TryGetParameter(param.ParameterName);
    return std::nullopt;
}

}
