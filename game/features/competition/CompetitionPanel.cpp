/*
 * Runs the common course of a competition screen: load, show the trophy, offer the last result and
 * hand out a prize. OnEnable hides the content and calls Load, which passes a fresh number to Ask;
 * ShowContent then swaps the loading panel for the content, and Loaded queues what is due. Dialogs
 * are handed to the menu queue as functions that build them later, so the claim looks for its
 * prize again at that point. The fields isLoaded, isClaimQueued and unansweredResume tie these
 * steps together.
 */
#include "game/features/competition/CompetitionPanel.h"

#include "engine/motion/Tween.h"
#include "game/features/collections/previews/TrophyUtil.h"
#include "game/features/collections/previews/TrophyViews.h"
#include "game/features/giftboxes/claims/NotificationDialogs.h"
#include "game/foundation/audio/FeatureMusic.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/tutorial/engine/TutorialState.h"
#include "game/ui/Entrances.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

void CompetitionPanel::Describe(Fields& f) {
    f("loadingPanel", loadingPanel).Required()("content", content).Required();
    f("closeButton", closeButton).Required()("infoButton", infoButton).Required();
    f("trophyRenderUI", trophyRenderUI).Required()("trophyNameText", trophyNameText).Required();
    f("TrophyHighlight", TrophyHighlight).Required();
}

void CompetitionPanel::Inject(Container& c) {
    scene = &c;
    c(connection, entrances, dialogManager, queue, notifications, lessons, keys, music);
}

void CompetitionPanel::Awake() {
    closeButton->OnClick(this, &CompetitionPanel::Close);
    infoButton->OnClick(this, &CompetitionPanel::ShowTutorial);
    notifications->OnNotificationReceived.Subscribe(this, [this](const Shared<PersistentNotification>&) {
        // A prize that arrives before loading is done isn't lost, because Loaded calls QueueClaim
        // itself.
        if (IsEnabled() && isLoaded)
            QueueClaim();
    });
}

void CompetitionPanel::OnEnable() {
    keys->AddListener(9, this);
    content->SetActive(false);
    content->alpha = 0;
    Open();
    Load();
    OnEnabledChange.RaiseGuarded("competition's screen", true);
    if (!KivoPlayerPrefs::GetBool(tutorialKey))
        ShowTutorial();
}

void CompetitionPanel::OnDisable() {
    isLoaded = false;
    // Makes the number given to a request still under way outdated.
    ++loadNumber;
    if (keys) // these two may be gone with the whole menu
        keys->RemoveListener(this);
    if (music)
        music->ChangeToMenuMusic();
    OnEnabledChange.RaiseGuarded("competition's screen", false);
}

void CompetitionPanel::Load() {
    // LoadOnceLoggedIn may get here after the screen has been left.
    if (!IsEnabled())
        return;
    // The fade-out from ShowContent may still be running, and its completion would switch the
    // panel off again.
    Tween::Kill(loadingPanel);
    loadingPanel->alpha = 1;
    loadingPanel->SetActive(true);
    Ask(++loadNumber);
}

void CompetitionPanel::LoadOnceLoggedIn() {
    connection->RunAfterAuthentication({this, &CompetitionPanel::Load});
}

void CompetitionPanel::ShowContent(const std::string& trophyId) {
    content->SetActive(true);
    Tween::Fade(content, 1, 0.4f);
    Tween::Fade(loadingPanel, 0, 0.3f).OnComplete(this, [this] { loadingPanel->SetActive(false); });
    trophyRenderUI->SetTrophyId(trophyId);
    trophyNameText->SetText(TrophyUtil::GetTrophyName(trophyId));
}

void CompetitionPanel::Loaded() {
    // The member is emptied first, so each resumption is settled once. This stands before the
    // check below so that a match found to be resumed has its old result dropped first.
    if (const auto change = std::exchange(unansweredResume, nullptr)) {
        change->Settle();
        if (IsResumed())
            ForgetResult();
    }
    if (hasLastMatchResult && !resumeOfferShown) {
        ForgetResult(); // not before: a screen that never loaded has shown nothing
        // During a lesson the result is dropped without an offer.
        if (!lessons->HasSteps()) {
            resumeOfferShown = true;
            OfferResult();
        }
    }
    QueueClaim();
    isLoaded = true;
}

// Even a lesson can't keep the player in front of a screen that stays empty.
void CompetitionPanel::LoadFailed() {
    // Leaves directly, since Close would heed AllowClose.
    entrances->BetRooms(false);
}

void CompetitionPanel::QueueResult(const char* resource, const ResumeBaseDialog::Result& result,
                                   std::optional<int> resumePrice) {
    // The panel is tested first, because the dialog may ask after it is gone.
    const auto isResumed = [self = Ref<CompetitionPanel>(this)] { return self && self->IsResumed(); };
    const ResumeBaseDialog::Resumed reload(this, [this](const std::shared_ptr<OpenChange>& unanswered) {
        // Kept until the next Loaded settles it.
        unansweredResume = unanswered;
        LoadOnceLoggedIn();
    });
    // The result and the price are copied, but of resource only the pointer, so that text has to
    // outlive the queue, as a literal does.
    queue->AddDialog(BehaviourDialog::Create([=, this] {
        const Ref<IDialog> dialog = dialogManager->CreateDialog(resource);
        const Ref<ResumeBaseDialog> shown = dialog->GetComponentInChildren<ResumeBaseDialog>(true);
        if (resumePrice)
            shown->SetWithResume(result, *resumePrice, isResumed, reload);
        else
            shown->SetWithNoResume(result);
        // Whoever has answered isn't asked again, unless nobody knows what became of the resumption.
        dialog->OnQuit.Subscribe(this, [this] {
            if (!unansweredResume)
                ForgetResult();
        });
        return dialog;
    }));
}

void CompetitionPanel::QueueClaim() {
    if (isClaimQueued || !notifications->HasNotificationOfType(prizeType))
        return;
    isClaimQueued = true;
    queue->AddDialog(BehaviourDialog::Create([this]() -> Ref<IDialog> {
        const Shared<PersistentNotification> prize = notifications->FindFirst(prizeType);
        // The prize may have gone while the dialog waited. Then the flag is cleared and no dialog
        // is returned, so a later prize can still be queued.
        isClaimQueued = static_cast<bool>(prize);
        if (!prize)
            return {};
        const Ref<IDialog> dialog = dialogManager->CreateDialog("UI/ClaimCoinsDialog");
        const Ref<ClaimCoinsDialog> claim = dialog->GetComponentInChildren<ClaimCoinsDialog>(true);
        claim->Set(LocText::CLAIM_COINS_CONGRATULATIONS_TITLE(), PrizeText(*prize), prize);
        claim->OnClaim->Add(CountingClaim(prize));
        // Until then, further notifications stop at the check above, which keeps a second claim
        // out of the queue.
        dialog->OnFadingOut.Subscribe(this, [this] { isClaimQueued = false; });
        return dialog;
    }));
}

void CompetitionPanel::ShowTutorial() {
    if (lessons->HasSteps())
        return;
    // Saved before the lesson starts, so leaving it halfway doesn't bring it up on the next
    // opening. If another lesson is running, the return above leaves this unset and the next
    // opening tries again.
    KivoPlayerPrefs::SetBool(tutorialKey, true);
    KivoPlayerPrefs::Save();
    StartTutorial();
}

void CompetitionPanel::Close() {
    if (AllowClose)
        entrances->BetRooms(false);
}

bool CompetitionPanel::KeyDown(Key keycode) {
    if (keycode == Key::Escape)
        Close();
    // Escape counts as handled even if AllowClose kept the screen open.
    return keycode == Key::Escape;
}

}
