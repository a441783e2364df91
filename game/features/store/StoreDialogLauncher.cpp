/*
 * Opens the store as a sequence of dialogs. Show decides at once which optional steps take part,
 * wraps each in a task, and a coroutine opens the tasks in order, waiting until one dialog is
 * hidden before it opens the next. The purchase event leaves a time stamp that the coroutine reads
 * before each step. PostAdStoreOpen works on its own: it compares the time of a request with the
 * time at which the login was lost, in whichever order they come, and keeps a flag for whoever
 * opens the store again.
 */
#include "game/features/store/StoreDialogLauncher.h"
#include "game/features/store/free_coins/WatchAdDialog.h"
#include "game/features/store/offers/SpecialOffer.h"
#include "game/features/store/shop/SegmentedStoreDialog.h"
#include "game/features/store/shop/StoreDialog.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/services/calendar/GameEventsManager.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(StoreDialogLauncher)

void StoreDialogLauncher::Inject(Container& c) {
    scene = &c;
    c(dialogManager, iapStore);
    // Read once at injection, so the kind of store stays the same for as long as this component
    // lives.
    StoreVersion = FirebaseRemote::Int(FirebaseRemoteKeys::StoreVersion, 0);
    iapStore->OnPurchaseSuccess.Subscribe(this, [this] { lastPurchaseTime = Time::RealSinceStart(); });
}

bool StoreDialogLauncher::PurchasedRecently() const {
    // Empty until the first purchase. Bought at 100.0, this is true at 102.9 and false from 103.0
    // on.
    return lastPurchaseTime && Time::RealSinceStart() - *lastPurchaseTime < 3;
}

void StoreDialogLauncher::Show(const std::string& origin, StoreSegment targetSegment,
                               Ref<RectTransform> fadeOutTransform) {
    if (!iapStore->IsSupported())
        return;
    const bool invites = WatchAdDialog::ShouldShow(*scene);
    const bool before = invites && FirebaseRemote::Bool(FirebaseRemoteKeys::ShowWatchAdBeforeBuyCoins, true);
    const bool after = invites && FirebaseRemote::Bool(FirebaseRemoteKeys::ShowWatchAdStoreClose, false);
    if (before && after)
        LogUtil::LogError(
            "Both FirebaseRemoteKeys.ShowWatchAdBeforeBuyCoins and FirebaseRemoteKeys.ShowWatchAdAfterBuyCoins "
            "set to true. Only after dialog will be shown.");
    const LauncherTask invitation = [this] { return dialogManager->CreateDialog(WatchAdDialog::resource); };
    // Captures copies of the origin and the transform, because the coroutine calls this long after
    // Show and its arguments are gone.
    const LauncherTask store = [=, this] { return ShowStore(origin, targetSegment, fadeOutTransform); };
    // A null task is skipped, so the order stays fixed. With both flags set the list is offer,
    // null, store, invitation.
    StartRoutine(RunLaunchSequence(
        {OfferBeforeStore(origin), before && !after ? invitation : nullptr, store, after ? invitation : nullptr}));
}

// Picks the offer now but opens it later, when the sequence reaches it. Null means that no offer
// comes first.
StoreDialogLauncher::LauncherTask StoreDialogLauncher::OfferBeforeStore(const std::string& origin) {
    auto* catalogue = scene->TryGet<SpecialOfferCatalogue>(); // the menu's
    if (!catalogue || !FirebaseRemote::Bool(FirebaseRemoteKeys::ShowOfferBeforeBuyCoins, true))
        return nullptr;
    // The first event whose offer passes all three tests wins, and later events aren't looked at.
    for (const Shared<GameEvent>& event : scene->Get<GameEventsManager>()->GetNotParticipatedActiveEvents())
        if (const auto offer = catalogue->GetOffer(event->EventId);
            offer && offer->ShowBeforeStoreDialog() && offer->HasDialog())
            return [=, this] { return offer->OpenDialog(*dialogManager, event, origin); };
    return nullptr;
}

// Takes the tasks by value so that the coroutine owns them. A reference would dangle after its
// first wait, when Show has returned.
Routine StoreDialogLauncher::RunLaunchSequence(std::vector<LauncherTask> tasks) {
    for (const LauncherTask& open : tasks) {
        // Tested before every step, so buying the offer also keeps the store from opening, and a
        // call to Show within three seconds of a purchase opens nothing.
        if (PurchasedRecently())
            co_return;
        const Ref<IDialog> dialog = open ? open() : nullptr;
        while (dialog && dialog->CurrentState() != DialogState::HIDDEN)
            co_await NextFrame();
    }
}

Ref<IDialog> StoreDialogLauncher::ShowStore(const std::string& origin, StoreSegment targetSegment,
                                            Ref<RectTransform> fadeOutTransform) {
    const Ref<IDialog> dialog =
        dialogManager->CreateDialog(StoreVersion == 1 ? "UI/SegmentedStoreDialog" : "UI/CoinStoreDialog");
    dialog->GetComponent<StoreDialogBase>()->Origin = origin;
    // A dialog without this component ignores the requested segment.
    if (const Ref<SegmentedStoreDialog> segmented = dialog->GetComponent<SegmentedStoreDialog>())
        segmented->Set(targetSegment);
    return dialog->GetComponent<DialogFadeTo>()->SetFadeOutTransform(std::move(fadeOutTransform));
}

void PostAdStoreOpen::Initialize() {
    project->Get<AuthenticationManager>()->OnAuthenticationStateChanged.Subscribe(
        this, [this](AuthenticationState, AuthenticationState before) {
            // Only leaving the authenticated state counts. Other changes, such as a login that
            // fails, must not overwrite the time.
            if (before != AuthenticationState::AUTHENTICATED)
                return;
            notAuthenticatedTime = Time::UnscaledNow();
            SetShouldOpenStore();
        });
}

void PostAdStoreOpen::RequestStoreOpenIfDisconnectsInNextSec(StoreSegment segment) {
    requestTime = Time::UnscaledNow();
    Segment = segment;
    SetShouldOpenStore();
}

void PostAdStoreOpen::SetShouldOpenStore() {
    // The flag, once set, stays until Reset, which leaves both times as they are. Asked at 50.0
    // and cut off at 50.6 sets it, as does the reverse order; cut off at 51.0 doesn't.
    ShouldOpenStore |= requestTime && notAuthenticatedTime && std::abs(*requestTime - *notAuthenticatedTime) < 1;
}

}
