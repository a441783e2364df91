#pragma once
#include "engine/core/Templates.h"

namespace kivo {

// The makers' own addresses: content/settings/Makers.xml.
class DeviceSettings : public Asset {
public:
    static const DeviceSettings& Current();
    void Describe(Fields& f) override;

    std::string IP_CHECK_URL, OFFICE_IP_ADDRESS, URL_CROSS_PROMOTION, SUPPORT_EMAIL;
};

// Without the white space around it.
inline std::string_view Trimmed(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n\v\f";
    const std::size_t first = text.find_first_not_of(blanks);
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(blanks) + 1 - first);
}

}
