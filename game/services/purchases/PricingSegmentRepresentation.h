#pragma once
#include "protocol/records/shared/PricingSegment.h"

namespace kivo {

// Which products the server wants this player to be offered.
class PricingSegmentRepresentation {
public:
    using Data = Shared<DataMainServer::PricingSegment::IAPPricingSegmentData>;

    const Data& PricingSegmentData() const { return data; } // may be none
    void SetPricingSegmentData(Data newData) { data = std::move(newData); }
    Shared<DataMainServer::PricingSegment::OfferPricingSegmentData> Offer() const { // may be none
        if (!data)
            return nullptr;
        return data->OfferPricingSegmentData;
    }

private:
    Data data;
};

}
