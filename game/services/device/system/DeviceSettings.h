/*
 * Gives the rest of the game one shared set of the makers' addresses, filled through Describe.
 */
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

}
