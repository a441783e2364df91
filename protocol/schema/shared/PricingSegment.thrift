namespace cpp DataMainServer.PricingSegment

struct OfferPricingSegmentData {
  1: optional string ProductId
  2: optional string ProductIdBeforeDiscount // its price is shown as the old one; blank means no discount
  3: optional double ExtraCoinsMultiplier = 0.0
}

struct DeluxeSpinTheWheelPriceStep {
  1: optional string ProductId
  2: optional double EarningsMultiplier
}

struct DeluxeSpinTheWheelData {
  1: optional list<DeluxeSpinTheWheelPriceStep> PriceSteps
  2: optional list<DeluxeSpinTheWheelPriceStep> SpinomaniaPriceSteps
}

// The player's price segment, part of the log-in answer.
struct IAPPricingSegmentData {
  1: optional OfferPricingSegmentData OfferPricingSegmentData
  2: optional DeluxeSpinTheWheelData DeluxeSpinTheWheelData
}
