/*
 * Fetches the player's coin log from the server and lists it, one row per change. CoinLogDialog
 * sends the request when it starts; the answer fades out the spinner and makes a copy of the row
 * template for each entry. CoinLogItemUI then fills that copy and works out the balance before the
 * change from the balance after it and the difference.
 */
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/ui/motion/FadeInOut.h"
#include "protocol/clients/UserService.h"

namespace kivo {

class CoinLogItemUI : public Component {
public:
    void Describe(Fields& f) override {
        f("dateText", dateText)("coinsBefore", coinsBefore)("coinsDiff", coinsDiff)("coinsAfter", coinsAfter);
        f("reasonText", reasonText)("bgImage", bgImage);
    }

    void SetLogData(const DataMainServer::User::CoinLogItem& item, Color bgColor) {
        // A change of 0 does not count as a gain, so it gets no plus sign and the red colour.
        const bool isGain = item.CoinsDiff > 0;
        // The balance before is the balance after minus the change: 500 after a change of -200
        // gives 700. Subtracting as unsigned lets extreme values wrap round, where signed overflow
        // would be undefined behaviour.
        const auto before = static_cast<std::int64_t>(std::uint64_t(item.CoinsAfter) - std::uint64_t(item.CoinsDiff));
        coinsDiff->SetText((isGain ? "+" : "") + GameUtil::FormatChips(item.CoinsDiff));
        coinsDiff->SetColor(isGain ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1});
        coinsBefore->SetText(GameUtil::FormatChips(before));
        coinsAfter->SetText(GameUtil::FormatChips(item.CoinsAfter));
        reasonText->SetText(Translator::T(GetReason(item.Reason)));
        // Keeps the server's ticks within what a DateTime can hold before they are converted to
        // local time; a timestamp of -5 becomes 0.
        dateText->SetText(
            GameUtil::ToLocalTime(std::clamp<std::int64_t>(item.Timestamp, 0, DateTime::Max().Ticks()), DateKind::Utc));
        bgImage->SetColor(bgColor);
    }

private:
    static const char* GetReason(DataMainServer::CoinChangeReason reason) {
        using enum DataMainServer::CoinChangeReason;
        // Built once, at the first call. A reason without an entry ends up as COIN_LOG_OTHER
        // below, so a new reason still gets a text until it is added here.
        static const std::map<DataMainServer::CoinChangeReason, const char*> keys = {
            {ACCOUNT_CREATION, "COIN_LOG_ACCOUNT_CREATED"},
            {TUTORIAL_REWARD, "COIN_LOG_TUTORIAL"},
            {ADMIN_MODIFICATION, "COIN_LOG_ADMIN_MODIFICATION"},
            {IN_APP_PURCHASE, "COIN_LOG_IAP"},
            {BET_GAME_START, "COIN_LOG_BET_START"},
            {BET_GAME_WIN, "COIN_LOG_WIN"},
            {BET_GAME_LOSE, "COIN_LOG_LOSE"},
            {BET_GAME_DOUBLE_BET, "COIN_LOG_DOUBLE_BET"},
            {TOURNAMENT_RANK_START, "COIN_LOG_RANK_START"},
            {TOURNAMENT_RANK_COMPLETE_REWARD, "COIN_LOG_RANK_COMPLETE_REWARD"},
            {ARENA_START, "COIN_LOG_ARENA_START"},
            {ARENA_COMPLETE_REWARD, "COIN_LOG_ARENA_COMPLETE_REWARD"},
            {HOURLY_BONUS_REWARD, "COIN_LOG_HOURLY_BONUS_REWARD"},
            {COIN_PROMO_CODE, "COIN_LOG_COIN_PROMO_CODE"},
            {QUEST_REWARD, "COIN_LOG_QUEST_REWARD"},
            {FACEBOOK_LOGIN_BONUS, "COIN_LOG_FACEBOOK_LOGIN_BONUS"},
        };
        const auto key = keys.find(reason);
        return key == keys.end() ? "COIN_LOG_OTHER" : key->second;
    }

    Ref<Text> dateText, coinsBefore, coinsDiff, coinsAfter, reasonText;
    Ref<Image> bgImage;
};
KIVO_COMPONENT(CoinLogItemUI)

// The last hundred changes of the player's coins.
class CoinLogDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("loadingSpinner", loadingSpinner)("logTemplate", logTemplate)("barColors", barColors).Required();
    }
    void Inject(Container& c) override { container = &c; }

    void Start() override {
        DataMainServer::User::GetCoinLogReq request;
        request.LogCount = 100;
        container->Get<MainServerConnection>()
            ->UserService->GetCoinLog(request)
            .SetTarget(this)
            .OnComplete(this, &CoinLogDialog::CreateCoinLog)
            .OnFailed([] { Log::Error("Failed to download coin logs."); });
    }

private:
    void CreateCoinLog(const DataMainServer::User::GetCoinLogRes& answer) {
        loadingSpinner->FadeOut(0.4f);
        for (std::size_t i = 0; i < answer.Logs.size(); ++i) {
            // Copies go under the template's own parent in the order of the answer. Each is
            // switched on explicitly, so the template itself can stay inactive.
            const Ref<SceneObject> row = container->Instantiate(logTemplate, logTemplate->GetTransform().Parent());
            row->SetActive(true);
            // Colours repeat along the rows: with two of them, rows 0, 1, 2 and 3 take colours 0,
            // 1, 0 and 1. The list must hold at least one, as its size is the divisor.
            row->GetComponent<CoinLogItemUI>()->SetLogData(*answer.Logs[i], barColors[i % barColors.size()]);
        }
    }

    Container* container = nullptr;
    Ref<FadeInOut> loadingSpinner;
    Ref<SceneObject> logTemplate;
    std::vector<Color> barColors;
};
KIVO_COMPONENT(CoinLogDialog)

}
