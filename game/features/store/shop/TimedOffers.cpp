/*
 * Picks an offer by dividing the time since 1970 into periods of equal length, so no state has to
 * be stored or sent. The provider loads the list and works out the current offer and its end; a
 * panel asks it once on starting, creates the offer and gives the end to its timer, which then
 * counts down. IsAvailable must have been true before the provider is asked for an offer or an end
 * time.
 */
#include "game/features/store/shop/TimedOffers.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/services/device/gates/DebugSwitches.h"
#include "game/ui/text/Countdowns.h"

namespace kivo {

KIVO_ASSET(TimedOfferConfiguration)
KIVO_COMPONENT(TimedOfferPanel)
KIVO_COMPONENT(TimedOfferTimer)

void TimedOfferConfiguration::Describe(Fields& f) {
    f("_offers", _offers)("_offerTotalSeconds", _offerTotalSeconds);
}

void TimedOfferProvider::Initialize() {
    _timedOfferConfiguration = Asset::Load<TimedOfferConfiguration>("TimedOfferConfiguration");
    if (!_timedOfferConfiguration)
        LogUtil::LogError("Failed to load timed offers configuration!");
}

bool TimedOfferProvider::IsAvailable() const {
    // The order matters: the asset is tested before its list and duration are read. A duration
    // above zero is what keeps the division in CurrentPeriod valid.
    return FirebaseRemote::Bool(FirebaseRemoteKeys::SegmentedStoreOffersEnabled, false) && _timedOfferConfiguration &&
        !_timedOfferConfiguration->_offers.empty() && GetOfferDuration() > 0;
}

int TimedOfferProvider::GetOfferDuration() const {
    return DebugSwitches::Current().AccelerateTimedOfferSwitching ? 20 : _timedOfferConfiguration->_offerTotalSeconds;
}

std::int64_t TimedOfferProvider::CurrentPeriod() const {
    // The division rounds down. With periods of 172800 seconds, second 1000000 lies in period 5.
    return static_cast<std::int64_t>(DateTime::UtcNow().ToUnixSeconds()) / GetOfferDuration();
}

const TemplatePath& TimedOfferProvider::GetCurrentOffer() const {
    const std::vector<TemplatePath>& offers = _timedOfferConfiguration->_offers;
    // The remainder goes round the list: period 5 of three offers gives index 2, the last one.
    return offers.at(CurrentPeriod() % offers.size());
}

DateTime TimedOfferProvider::GetCurrentOfferEndTime() const {
    // A period ends where the next begins: period 5 of 172800 seconds ends at second 1036800.
    return DateTime::FromUnixSeconds(static_cast<double>((CurrentPeriod() + 1) * GetOfferDuration()));
}

void TimedOfferPanel::Describe(Fields& f) {
    f("_timedOfferAnchor", _timedOfferAnchor).Required();
}

void TimedOfferPanel::Start() {
    const auto* provider = container->Get<TimedOfferProvider>();
    if (!provider->IsAvailable())
        return SetActive(false);
    container->Instantiate<TimedOfferTimer>(provider->GetCurrentOffer().Path(), _timedOfferAnchor.Get())
        ->SetEndTime(provider->GetCurrentOfferEndTime());
}

void TimedOfferTimer::Describe(Fields& f) {
    f("_timerText", _timerText).Required();
}

void TimedOfferTimer::Update() {
    const auto second = static_cast<std::int64_t>(Time::UnscaledNow());
    // Rewrites the text at most once a second. While there is no end time the second isn't
    // recorded either, so the first update after SetEndTime writes at once.
    if (_endTime && std::exchange(_lastUpdateSecond, second) != second)
        _timerText->SetText(TimeLeftText::Clock(*_endTime - DateTime::UtcNow()));
}

}
