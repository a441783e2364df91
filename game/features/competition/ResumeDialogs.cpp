/*
 * Shows how the last match left a run and, after a loss, offers to undo it for charges. The caller
 * picks SetWithResume or SetWithNoResume, and both end in Show. Resume checks the charges and lets
 * the subclass build its request in MakeServerCall, which goes out through Send. A granted answer
 * takes the charges, plays the animation, runs OnResume and closes the dialog; a failed call hands
 * the open request to OnResume before closing. The two subclasses supply the drawing, the praise,
 * the request and the test for a granted answer.
 */
#include "game/features/competition/ResumeDialogs.h"

#include "game/features/collections/charges/ChargesOffer.h"
#include "game/features/match/progress/RunMarks.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/tutorial/engine/TutorialState.h"
#include "game/ui/Entrances.h"
#include "game/ui/dialogs/DialogManager.h"
#include "protocol/clients/ArenaService.h"
#include "protocol/clients/RankedTournamentService.h"

namespace kivo {

KIVO_COMPONENT(ResumeArenaDialog)
KIVO_COMPONENT(ResumeTournamentDialog)

void ResumeBaseDialog::Describe(Fields& f) {
    f("closeButton", closeButton).Required()("resumeButton", resumeButton).Required();
    f("continueButton", continueButton).Required()("priceText", priceText).Required();
    f("praiseText", praiseText).Required();
    f("resumeObjects", resumeObjects)("wonObjects", wonObjects)("lostObjects", lostObjects);
    f("Close", &ResumeBaseDialog::Close);
}

void ResumeBaseDialog::Inject(Container& c) {
    scene = &c;
    c(dialog);
}

void ResumeBaseDialog::Start() {
    continueButton->OnClick(this, &ResumeBaseDialog::Close);
    resumeButton->OnClick(this, &ResumeBaseDialog::Resume);
    scene->Get<KeyInputHandler>()->AddListener(10, this);
}

void ResumeBaseDialog::SetWithResume(const Result& lostGame, int chargesPrice, std::function<bool()> isResumed,
                                     Resumed onResume) {
    result = lostGame;
    // Show reads this flag to decide on the praise, and the subclasses draw the match by it, so an
    // offer to resume must count as a loss whatever the caller passed.
    result.lastGameWon = false;
    IsResumed = std::move(isResumed);
    OnResume = std::move(onResume);
    const bool isFirstOffer = !KivoPlayerPrefs::GetBool(TUTORIAL_SHOWN_KEY); // the hostess explains it, and it's free
    // The key is set only when a resume is granted, so a declined first offer is free again next
    // time. With a price of 5 and no key set, the dialog shows 0 and later consumes nothing.
    _resumeChargesPrice = isFirstOffer ? 0 : chargesPrice;
    priceText->SetText(std::to_string(_resumeChargesPrice));
    Show(true);
    Report(reports.offerShown);
    if (isFirstOffer)
        scene->Get<Entrances>()->ResumeTutorial();
}

void ResumeBaseDialog::SetWithNoResume(const Result& lastGame) {
    result = lastGame;
    Show(false);
}

void ResumeBaseDialog::Show(bool canResume) {
    continueButton->SetActive(!canResume);
    resumeButton->SetActive(canResume);
    closeButton->SetActive(canResume);
    // Exactly one of the three groups is shown: the resume objects if there is an offer, otherwise
    // those for a win or those for a loss.
    for (const auto& [objects, shown] :
         {std::pair(&resumeObjects, canResume), std::pair(&wonObjects, !canResume && result.lastGameWon),
          std::pair(&lostObjects, !canResume && !result.lastGameWon)})
        for (const Ref<SceneObject>& object : *objects)
            object->SetActive(shown);
    if (result.lastGameWon)
        praiseText->SetText(PraiseForWin());
    DisplayResult();
}

void ResumeBaseDialog::Resume() {
    if (isResuming)
        return;
    // Too few charges leave this dialog open with isResuming still false, so the player can buy
    // some and press the button again.
    if (scene->Get<ChargesManager>()->TotalCharges() < _resumeChargesPrice) {
        scene->Get<DialogManager>()->CreateDialog<ChargesOfferDialog>()->SetPurchaseOriginSuffix(
            std::string("_") + reports.chargesOfferShown);
        return Report(reports.chargesOfferShown);
    }
    // From here Close and Escape no longer close the dialog; OnAnswer does it directly. The flag
    // is not reset, as each way through OnAnswer ends in closing.
    isResuming = true;
    resumeButton->SetInteractable(false);
    request = MakeServerCall();
}

// The server leaves the paying to the game. The run's own record tells where no answer does, and the panel asks for it.
template <class Answer>
std::shared_ptr<OpenChange> ResumeBaseDialog::Send(const RpcCall<Answer>& call, bool (*isGranted)(const Answer&)) {
    // Captures the charges manager and the price by value instead of the dialog, so paying doesn't
    // depend on the dialog still being there.
    const auto pay = [charges = scene->Get<ChargesManager>(), price = _resumeChargesPrice,
                      isGranted](const Answer& answer) {
        // A refusal costs nothing and doesn't use up the free first resume.
        if (!isGranted(answer))
            return;
        KivoPlayerPrefs::SetBool(TUTORIAL_SHOWN_KEY, true); // a lost connection takes the free one from nobody
        KivoPlayerPrefs::Save();
        if (price > 0)
            charges->ConsumeCharges(price);
    };
    // Answers from the run's record: an empty answer if the loss turns out to be undone, null if
    // not. The predicate is copied, so it may outlive the dialog.
    const auto recall = [isResumed = IsResumed] { return isResumed() ? Shared<Answer>::New() : nullptr; };
    const auto failed = [this] {
        // Has to come before OnAnswer closes the dialog, so that the caller takes over the
        // unsettled request.
        OnResume(request);
        OnAnswer(false);
    };
    return scene->Get<MainServerConnection>()->SendChange(
        call,
        {.take = pay,
         .recall = recall,
         .onComplete = {this, [this, isGranted](const Answer& answer) { OnAnswer(isGranted(answer)); }},
         .onFail = {this, failed},
         .isInLogin = false});
}

void ResumeBaseDialog::OnAnswer(bool resumed) {
    // A refusal by the server and a call without an answer look the same to the player: one common
    // banner, and the dialog goes.
    if (!resumed) {
        Banners::DisplayNotification(LocText::NOTIFICATION_ERROR_COMMON());
        return dialog->CloseDialog();
    }
    Report(reports.resumed);
    AnimateResume({this, [this] {
                       // Null tells the caller that nothing is left to settle. It runs after the
                       // animation, so the player sees the loss taken back before the dialog
                       // closes.
                       OnResume(nullptr);
                       dialog->CloseDialog();
                   }});
}

void ResumeBaseDialog::Close() {
    if (!isResuming)
        dialog->CloseDialog();
}

bool ResumeBaseDialog::KeyDown(Key keycode) {
    // With another dialog in front, Escape is not taken here, so one press can't close the dialog
    // beneath it.
    if (keycode != Key::Escape || scene->Get<DialogManager>()->ForemostDialog() != dialog)
        return false;
    if (!scene->Get<TutorialState>()->HasSteps()) // the hostess waits for one of its buttons
        Close();
    // Escape counts as handled even when Close was skipped or refused because a resume is under
    // way.
    return true;
}

void ResumeBaseDialog::Report(const char* event) const {
    Analytics::Event(event, {{"Stage", result.stageNumber}});
}

// --- the arena

ResumeArenaDialog::ResumeArenaDialog()
    : ResumeBaseDialog({AnalyticsEvents::ArenaContinueOfferShown, AnalyticsEvents::ArenaChargesOfferShown,
                        AnalyticsEvents::ArenaContinue}) {}

void ResumeArenaDialog::Describe(Fields& f) {
    ResumeBaseDialog::Describe(f);
    f("marks", marks).Required();
}

void ResumeArenaDialog::DisplayResult() {
    marks->Show(result.lastGameIndex, result.lastGameWon);
}

std::string ResumeArenaDialog::PraiseForWin() const {
    // The index counts the wins before the match, so 0 praises the first win, 1 the second, and
    // anything higher the completed arena.
    return result.lastGameIndex == 0 ? Translator::T("ARENA_ONE_WON")
        : result.lastGameIndex == 1  ? Translator::T("ARENA_TWO_WON")
                                     : LocText::CLAIM_COINS_ARENA_COMPLETE();
}

std::shared_ptr<OpenChange> ResumeArenaDialog::MakeServerCall() {
    namespace Runs = DataMainServer::Arena;
    Runs::ResumeArenaReq request;
    request.RoomGroupId = result.roomGroupId;
    return Send<Runs::ResumeArenaRes>(
        scene->Get<MainServerConnection>()->ArenaService->ResumeArena(request),
        [](const Runs::ResumeArenaRes& answer) { return answer.Result == Runs::ResumeArenaResult::SUCCESS; });
}

void ResumeArenaDialog::AnimateResume(Callback<> onDone) {
    marks->TakeCrossBack(result.lastGameIndex, std::move(onDone));
}

// --- the tournament

ResumeTournamentDialog::ResumeTournamentDialog()
    : ResumeBaseDialog({AnalyticsEvents::TournamentContinueOfferShown, AnalyticsEvents::TournamentChargesOfferShown,
                        AnalyticsEvents::TournamentContinue}) {}

void ResumeTournamentDialog::Describe(Fields& f) {
    ResumeBaseDialog::Describe(f);
    f("points", points).Required();
}

void ResumeTournamentDialog::DisplayResult() {
    points->Show(result.gamesCount, result.lastGameIndex, result.lastGameWon);
}

std::string ResumeTournamentDialog::PraiseForWin() const {
    // With 5 games and 3 points before the match, 3 + 1 is below 5 and one more point is praised;
    // with 4 points before it, the rank is complete.
    return result.lastGameIndex + 1 < result.gamesCount ? LocText::TOURNAMENT_RANK_POINT_EARNED()
                                                        : LocText::TOURNAMENT_RANK_COMPLETE();
}

std::shared_ptr<OpenChange> ResumeTournamentDialog::MakeServerCall() {
    namespace Ranked = DataMainServer::RankedTournament;
    return Send<Ranked::ResumeTournamentRes>(
        scene->Get<MainServerConnection>()->RankedTournamentService->ResumeTournament(Ranked::ResumeTournamentReq()),
        [](const Ranked::ResumeTournamentRes&) { return true; });
}

void ResumeTournamentDialog::AnimateResume(Callback<> onDone) {
    // Works on the last point held, not on the lost match: with 3 points before the loss the
    // argument is 2. The arena passes the index of the lost match itself.
    points->RestorePoint(result.lastGameIndex - 1, std::move(onDone));
}

}
