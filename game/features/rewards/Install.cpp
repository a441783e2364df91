/*
 * Registers the reward features, such as bonuses, wheels, scratch cards and lucky boxes, with the
 * project's container and connects them to the rest of the game. Rewards binds the long-lived
 * classes first, then hooks them to the login answer and to finished purchases, and last adds what
 * each scene needs for itself. At login each feature is handed its own part of the answer. After a
 * purchase in the menu, an offer of the paid wheel may be put at the front of the scene's
 * sequence.
 */
#include "engine/core/SceneServices.h"
#include "game/features/rewards/frenzy/SpinningFrenzyEvent.h"
#include "game/features/rewards/lucky_box/LuckyBoxClaim.h"
#include "game/features/rewards/scratch_cards/ScratchCardClaim.h"
#include "game/features/rewards/scratch_cards/ScratchCardContainerDialog.h"
#include "game/features/rewards/welcome_bonus/WelcomeBonusManager.h"
#include "game/features/rewards/wheels/GenericRewardWheel.h"
#include "game/features/rewards/wheels/SpinTheWheelContainerDialog.h"
#include "game/features/rewards/wheels/menu/WheelButtons.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/net/LoginSteps.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/services/notifications/LocalPushNotificationScheduler.h"
#include "game/services/purchases/IAPProductIds.h"
#include "game/services/purchases/IAPSuccessHandlerGlobal.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo::install {

namespace {

// Keeps the local reminders in step with the hourly bonus by passing on the new info each time it
// changes, the first login included.
struct HourlyBonusReminder : Initializable, Mortal {
    void Inject(Container& c) { c(bonus, reminders); }
    void Initialize() override {
        bonus->OnInfoChanged.Subscribe(this,
                                       [this] { reminders->UpdateHourlyBonusNotifications(bonus->HourlyBonusInfo); });
    }
    BonusInfoRepresentation* bonus = nullptr;
    LocalPushNotificationScheduler* reminders = nullptr;
};

// Who has bought coins in the menu is offered the paid wheel.
void OfferWheelAfterPurchase(Container& scene, const PurchaseToShow& purchase) {
    const bool coins = IAPProductIdPrefixes::IsCoinPack(purchase->ProductId);
    // The offer needs a scene with a StartSequence and exactly one purchase waiting to be shown.
    // With two waiting, no wheel is offered. Coin packs and offer packs both qualify.
    if (!scene.Has<StartSequence>() || scene.Get<IAPSuccessHandlerGlobal>()->GetPurchasesToShow().size() != 1 ||
        !(coins || IAPProductIdPrefixes::IsOfferPack(purchase->ProductId)))
        return;
    // The remote setting is read when the action runs and not when the purchase completes. It
    // defaults to 1, so the wheel is offered unless the setting is brought below 1. The action
    // keeps a reference to the scene's container, which must therefore still exist when its turn
    // comes.
    scene.Get<SequenceRunner>()->InsertAction(0, [&scene, coins] {
        if (FirebaseRemote::Int(FirebaseRemoteKeys::SpinTheWheelOffer_AfterPurchaseVersion, 1) < 1)
            return;
        auto* offer = scene.Get<SpinTheWheelDeluxeManager>();
        // Done before the wheel opens, so that the dialog starts with a full offer time.
        offer->RefillRemainingOfferTime();
        SpinTheWheelContainerDialog::Open(*scene.Get<DialogManager>())
            ->ShowPremiumWheel(offer->CurrentWheelTier(), "AfterIAP",
                               coins ? WheelOrigin::AFTER_COIN_IAP : WheelOrigin::AFTER_OFFER_IAP, true);
    });
}

void TakeRewardsFromLogin(Container& project) {
    using Answer = const AuthenticateRes&;
    OnLogin<BonusInfoRepresentation>(project, 4,
                                     [](auto& bonus, Answer a) { bonus.SetHourlyBonusInfo(a.HourlyBonusInfo); });
    OnLogin<SpinTheWheelBasicNonHourlyClaim>(
        project, 17, [](auto& spins, Answer a) { spins.SetTickets(a.SpinTheWheelBaseSpinTickets); });
    OnLogin<ScratchCardRepresentation>(project, 23, [](auto& cards, Answer a) { cards.Set(a.ScratchCardInfo); });
    OnLogin<SpinTheWheelRepresentation>(project, 25,
                                        [](auto& wheels, Answer a) { wheels.SetFullInto(a.SpinTheWheelFullInfo); });
    // Takes no more than the user's id from the answer. The event's own state is fetched
    // separately once LoggedIn has run.
    OnLogin<SpinningFrenzyEvent>(project, 25, [](auto& frenzy, Answer a) { frenzy.LoggedIn(a.UserRep->UserId); });
    OnLogin<LuckyBoxRepresentation>(project, 38, [](auto& boxes, Answer a) { boxes.Set(a.LuckyBoxInfo); });
    OnLogin<WelcomeBonusManager>(project, 39, [](auto& week, Answer a) { week.Set(a.WelcomeBonusInfo); });
}

}

void Rewards(Container& project) {
    project.Bind<BonusInfoRepresentation>();
    project.Bind<HourlyBonusClaim>().Eager();
    project.Bind<HourlyBonusReminder>();

    project.Bind<SpinTheWheelRepresentation>();
    project.Bind<SpinTheWheelManager>();
    project.Bind<SpinTheWheelClaim>().Eager();
    project.Bind<SpinTheWheelBasicNonHourlyClaim>().Eager();
    project.Bind<ScratchCardRepresentation>();
    project.Bind<SpinTheWheelDeluxeManager>();
    project.Bind<SpinTheWheelDeluxeClaim>();

    project.Bind<ScratchCardClaim>();
    project.Bind<ScratchCardManager>();

    project.Bind<SpinningFrenzyEvent>();
    project.Bind<LuckyBoxClaim>();
    project.Bind<LuckyBoxRepresentation>();
    project.Bind<LuckyBoxManager>();

    project.Bind<WelcomeBonusManager>();

    // Works on the classes bound above. A new reward with data in the login answer needs a binding
    // here and a line in TakeRewardsFromLogin.
    TakeRewardsFromLogin(project);
    AfterPurchase(project, 6, OfferWheelAfterPurchase);

    // These are bound anew in each scene's own container, so they don't carry state from one scene
    // to the next. The two music objects are made from templates.
    ForEveryScene(project, [](Container& scene) {
        scene.Bind<CurrentVisisbleWheelProvider>();
        scene.Bind<SpinTheWheelMiniButtonProvider>().Eager();
        scene.Bind<SpinTheWheelMusic>().FromTemplate("UI/Wheels/Music");
        scene.Bind<ScratchCardMusic>().FromTemplate("UI/ScratchCards/Music");
    });
    // Bound for the main menu alone; other scenes have no such handler.
    ForScene(project, "MainMenu", [](Container& scene) { scene.Bind<MainMenuTicketPurchaseHandler>(); });
}

}
