/*
 * Derives the price of the next immediate refill from the last one stored, kept as JSON with a UTC
 * time and a cost. StoreUsage moves the price on; GetCostForUsageNow changes nothing.
 */
#include "game/features/quests/QuestRefillCost.h"

#include "engine/core/Format.h"
#include "game/foundation/time/IsoDate.h"
#include "game/foundation/time/TimeGetter.h"

#include <nlohmann/json.hpp>

namespace kivo {

QuestRefillCost::QuestRefillCost()
    : stored(
          TimeSpan::FromDays(2), "QuestRefillCost", std::nullopt,
          [](const Data& data) {
              const DateTime& t = data.LastChangeTime;
              const std::string time = Format("{0:D4}-{1:D2}-{2:D2}T{3:D2}:{4:D2}:{5:D2}Z", t.Year(), t.Month(),
                                              t.Day(), t.Hour(), t.Minute(), t.Second());
              return nlohmann::ordered_json{{"t", time}, {"lc", data.LastCost}}.dump();
          },
          [](const std::string& text) {
              const auto json = nlohmann::json::parse(text);
              return Data{IsoDate::Parse(json.at("t").get<std::string>()), json.at("lc").get<int>()};
          }) {}

int QuestRefillCost::GetCostForUsageNow() {
    const std::optional<Data> last = stored.TryGet();
    if (!last || TimeGetter::UtcNow() - last->LastChangeTime >= TimeSpan::FromDays(1))
        return MinCost;
    // Clamping before the addition keeps the result between 20 and 100 whatever was stored: 40
    // gives 60, while 100 is cut to 80 and gives 100 again.
    return std::clamp(last->LastCost, MinCost - CostIncrement, MaxCost - CostIncrement) + CostIncrement;
}

void QuestRefillCost::StoreUsage(int cost) {
    stored.Set({TimeGetter::UtcNow(), cost});
    // Raised after the new cost is stored, so listeners that ask again get the raised price.
    OnCostChanged.RaiseGuarded("the price of a refill");
}

}
