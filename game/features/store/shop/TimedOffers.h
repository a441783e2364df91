/*
 * Declares the list of offers, the provider that finds the current one, and the panel and timer
 * that show it. The list and the length of a turn come from an asset; everything else follows from
 * the clock. The panel passes the end time to the timer, which has nothing to show until then.
 */
#pragma once
#include "engine/core/Container.h"
#include "engine/core/DateTime.h"
#include "engine/core/Templates.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

// Offers that take turns by the clock alone, the same for every player.

namespace kivo {

class TimedOfferConfiguration : public Asset {
public:
    void Describe(Fields& f) override;

    std::vector<TemplatePath> _offers;
    // The length of one turn, two days or 172800 seconds by default.
    int _offerTotalSeconds = 48 * 3600;
};

class TimedOfferProvider : public Initializable {
public:
    void Initialize() override;

    // Ask this first: the two methods below use the configuration without testing it.
    bool IsAvailable() const;
    const TemplatePath& GetCurrentOffer() const;
    DateTime GetCurrentOfferEndTime() const;

private:
    int GetOfferDuration() const;
    std::int64_t CurrentPeriod() const; // counted from 1970

    // Null until Initialize has run, and after it if loading failed.
    std::shared_ptr<TimedOfferConfiguration> _timedOfferConfiguration;
};

// Shows the offer that is current when it starts, or nothing.
class TimedOfferPanel : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void Start() override;

private:
    Container* container = nullptr;
    Ref<RectTransform> _timedOfferAnchor;
};

class TimedOfferTimer : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Update() override;
    void SetEndTime(DateTime endTime) { _endTime = endTime; }

private:
    Ref<Text> _timerText;
    std::optional<DateTime> _endTime;
    // No real second is -1, so the first comparison always finds a change.
    std::int64_t _lastUpdateSecond = -1;
};

}
