/*
 * Builds a list of people from the stored play logs, once, when the list starts. RecentlyPlayed
 * clones the item template for each log and hands the log's user to RecentlyPlayedItem::Show. The
 * item keeps that user in its view alone, and ShowProfile reads it back from there, so Show has to
 * come before a tap on the item.
 */
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "game/localization/LocText.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/table/results/PlayLogsStorage.h"
#include "game/ui/Entrances.h"

namespace kivo {

// The part "RecentOpponents": the people whom the player has last met at a table.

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
        // A fade still running from an earlier Show would work on the same alpha as the new one.
        Tween::Kill(canvasGroup);
        Tween::Fade(canvasGroup, 1, 0.2f).From(0.0f).Ease(Ease::InSine);
    }

private:
    void ShowProfile() {
        // A fake profile has no page to open, so the tap ends with the general error banner.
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
        // Walks from the back, so logs stored as A, B, C give items in the order C, B, A.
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
