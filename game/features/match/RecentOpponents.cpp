#include "game/features/match/RecentOpponents.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/localization/LocText.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/Entrances.h"
#include "protocol/wire/Json.h"

#include <nlohmann/json.hpp>

namespace kivo {

std::vector<PlayLogsStorage::StoreModel> PlayLogsStorage::GetPlayLogs() const {
    std::vector<StoreModel> logs;
    try {
        for (const auto& entry : nlohmann::json::parse(KivoPlayerPrefs::GetString(PLAY_LOGS_KEY, "[]"))) {
            logs.push_back({Shared<DataMainServer::UserRep>::New(), entry.at("timeStamp").get<std::int64_t>()});
            wire::FromJson(entry.at("userRep").dump(), *logs.back().userRep);
        }
    } catch (const std::exception&) {
        return {};
    }
    return logs;
}

void PlayLogsStorage::StorePlayLog(const Shared<DataMainServer::UserRep>& userRep) {
    std::vector<StoreModel> logs = GetPlayLogs();
    if (std::ranges::any_of(logs, [&](const StoreModel& log) { return log.userRep->UserId == userRep->UserId; }))
        return;
    logs.push_back({userRep, DateTime::Now().Ticks()});
    std::string text;
    for (std::size_t i = logs.size() - std::min(logs.size(), LOGS_CAPACITY); i < logs.size(); ++i)
        text += (text.empty() ? "" : ",") + ("{\"userRep\":" + wire::ToJson(*logs[i].userRep)) +
            ",\"timeStamp\":" + std::to_string(logs[i].timeStamp) + "}";
    KivoPlayerPrefs::SetString(PLAY_LOGS_KEY, "[" + text + "]");
}

class RecentlyPlayedItem : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("view", view)
            .Required()("canvasGroup", canvasGroup)
            .Required()("ShowProfile", &RecentlyPlayedItem::ShowProfile);
    }
    void Inject(Container& c) override { c(entrances); }

    void Show(const Shared<DataMainServer::UserRep>& userRep) {
        SetActive(true);
        view->Set(userRep);
        Tween::Kill(canvasGroup);
        Tween::Fade(canvasGroup, 1, 0.2f).From(0.0f).Ease(Ease::InSine);
    }

private:
    void ShowProfile() {
        if (UserRepExtensions::IsFakeProfile(view->User()))
            return Banners::DisplayNotification(LocText::NOTIFICATION_ERROR_COMMON());
        entrances->Profile(view->User()->UserId, {.canReport = false, .canEditSelfProfile = false});
    }

    Ref<UserView> view;
    Ref<CanvasGroup> canvasGroup;
    Entrances* entrances = nullptr;
};
KIVO_COMPONENT(RecentlyPlayedItem)

class RecentlyPlayed : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("itemTemplate", itemTemplate).Required()("emptyList", emptyList).Required(); }
    void Inject(Container& c) override {
        container = &c;
        c(storage);
    }

    void Start() override {
        const auto logs = storage->GetPlayLogs();
        for (auto log = logs.rbegin(); log != logs.rend(); ++log)
            container->Instantiate(itemTemplate, itemTemplate->GetTransform().Parent())
                ->GetComponent<RecentlyPlayedItem>()
                ->Show(log->userRep);
        emptyList->SetActive(logs.empty());
    }

private:
    Ref<SceneObject> itemTemplate, emptyList;
    Container* container = nullptr;
    PlayLogsStorage* storage = nullptr;
};
KIVO_COMPONENT(RecentlyPlayed)

}
