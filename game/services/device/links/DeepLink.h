#pragma once
#include "engine/core/DateTime.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace kivo {

// An address that reached the game, with what its query asks for.
class DeepLink {
public:
    using Values = std::map<std::string, std::string>;

    static std::shared_ptr<DeepLink> TryCreateFromUrl(std::string_view url); // none for what is no absolute address
    DeepLink(std::string url, Values parameters);

    const std::string& Url() const { return url; }
    const Values& Parameters() const { return parameters; }
    bool HasParameter(const std::string& name) const { return parameters.contains(name); }
    std::optional<std::string> TryGetParameter(const std::string& name) const;
    std::string GetParameter(const std::string& name, std::string otherwise = {}) const {
        return TryGetParameter(name).value_or(std::move(otherwise));
    }
    std::optional<std::string> DeepLinkValue() const { return TryGetParameter("deep_link_value"); }

    bool IsFresh() const;
    bool MightItBeTheSameLink(const DeepLink& other) const; // one link may arrive by several roads
    std::string ToString() const;                           // for the log

    const DateTime FirstSeenTimeUtc;
    bool Consumed = false;

private:
    std::string url;
    Values parameters;
};

// Finds one kind of request in a link.
struct LinkParser {
    struct AppsflyerParam {
        std::string DeepLinkValue, ParameterName;
    };
    std::vector<std::string> paramNames;
    std::vector<AppsflyerParam> appsflyerParams;

    std::optional<std::string> TryParseValue(const DeepLink& link) const;
    bool CanParse(const DeepLink& link) const { return TryParseValue(link).has_value(); }
};

struct DeepLinkParsers {
    static const LinkParser PromoCode, FriendInvite, EmailLoginCode;
};

// For the log: addresses and link data may carry a log-in code.
std::string WithoutLoginCodes(std::string text);

}
