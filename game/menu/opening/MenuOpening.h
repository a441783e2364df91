#pragma once
#include "game/services/menu_queue/StartSequence.h"
#include "game/services/notifications/PersistentNotificationsManager.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/dialogs/DialogSimple.h"
#include "game/ui/dialogs/LaterDialog.h"

namespace kivo {

// What the menu shows when it opens: MenuOpening.cpp has the order of the day, and each step gets this to work with.
// A step runs while the queue is built; what it hands to the queue runs when its turn comes. This lives with the scene.
//
//   for (const auto& gift : o.Notifications(PersistentNotificationType::GiftReceived))
//       o.queue->AddDialog(o.Dialog<ClaimGiftDialog>("UI/ClaimGiftDialog", [gift](auto& d) { d.Set(gift); }));
//   o.Limiter().AddDialog(o.FlyingDialog("UI/WatchAdDialog", button), {WhenToShow::OnEveryMenuEntry, "watchAdOffer"});
class MenuOpening : public IMenuOpening {
public:
    void Inject(Container& c) { scene = &c; }
    void CreateStartSequence() override;

    template <class Service> Service* Get(const BindingId& id = {}) const { return scene->Get<Service>(id); }
    StartSequenceRateLimiter& Limiter() const { return queue->RateLimitter(); }
    std::vector<Shared<PersistentNotification>> Notifications(PersistentNotificationType type) const;
    bool ShowsOffers() const; // the player's level allows them, and the device can buy

    // For the queue: opens the dialog and hands its component to `set`.
    template <class T, class Set> BehaviourDialog::Create Dialog(std::string resource, Set set) const {
        return LaterDialog<T>(*scene, std::move(set), std::move(resource));
    }
    // The same for a notification, unless that was claimed meanwhile: earlier in the queue, or on another device.
    template <class T, class Set>
    BehaviourDialog::Create DialogFor(Shared<PersistentNotification> news, std::string resource, Set set) const {
        return [open = Dialog<T>(std::move(resource), std::move(set)), id = news->Id,
                held = Get<PersistentNotificationsManager>()]() -> Ref<IDialog> {
            return held->Get(id) ? open() : nullptr;
        };
    }
    // For what arrives while the menu is open. The player isn't interrupted: it waits until every dialog is closed and
    // no lesson runs.
    Routine WhenAtLeisure(std::function<void()> tell) const;
    // One that closes by flying into a button.
    BehaviourDialog::Create FlyingDialog(std::string resource, Ref<RectTransform> target) const;

    Container* scene = nullptr;
    Ref<StartSequence> queue;
    Ref<DialogManager> dialogs;
    int level = 0;
    bool fresh = false;      // the first visit of this run
    int menuLaunchTimes = 0; // visits before this one

    // What steps tell later ones.
    bool hadDiceReceived = false, hasUncollectedPassRewards = false, findClosestBet = true;
    bool endsHere = false;
};

}
