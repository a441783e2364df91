#pragma once
#include "devserver/store/Products.h"
#include "protocol/records/shared/PricingSegment.h"

namespace kivo::devserver {

void DescribePricingSegment(DataMainServer::PricingSegment::IAPPricingSegmentData& segment);

// The share of coins that a sale gets on top: what the game asks for, as far as an offer ever promises it.
double PromisedExtraCoins(const Sale& sale);

}
