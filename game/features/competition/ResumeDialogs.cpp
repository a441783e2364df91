#include "game/features/competition/ResumeDialogs.h"

#include "game/features/collections/charges/ChargesOffer.h"
#include "game/features/match/progress/RunMarks.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/banners/InGameNotificationManager.h"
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

void ResumeBaseDialog::SetWithResume(const Result& lostGame, int chargesPrice, Callback<int> onResume) {
    result = lostGame;
    result.lastGameWon = false;
    OnResume = std::move(onResume);
    const bool isFirstOffer = !KivoPlayerPrefs::GetBool(TUTORIAL_SHOWN_KEY); // the hostess explains it, and it's free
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
    for (const auto& [objects, shown] :
         {std::pair(&resumeObjects, canResume), std::pair(&wonObjects, !canResume && result.lastGameWon),
          std::pair(&lostObjects, !canResume && !result.lastGameWon)})
        for (const Ref<SceneObject>& object : *objects)
            object->SetActive(shown);
    DisplayResult();
}

void ResumeBaseDialog::Resume() {
    if (isResuming)
        return;
    if (scene->Get<ChargesManager>()->TotalCharges() < _resumeChargesPrice) {
        scene->Get<DialogManager>()
            ->CreateDialog<ChargesOfferDialog>(ChargesOfferDialog::resource)
            ->SetPurchaseOriginSuffix(std::string("_") + reports.chargesOfferShown);
        return Report(reports.chargesOfferShown);
    }
    isResuming = true;
    resumeButton->SetInteractable(false);
    const auto failed = [this] {
        OnResume(_resumeChargesPrice);
        OnAnswer(false);
    };
    MakeServerCall({this, &ResumeBaseDialog::OnAnswer}, {this, failed});
}

void ResumeBaseDialog::OnAnswer(bool resumed) {
    if (!resumed) {
        Banners::DisplayNotification(LocText::NOTIFICATION_ERROR_COMMON());
        return dialog->CloseDialog();
    }
    if (_resumeChargesPrice > 0)
        scene->Get<ChargesManager>()->ConsumeCharges(_resumeChargesPrice);
    Report(reports.resumed);
    AnimateResume({this, [this] {
                       OnResume(0);
                       dialog->CloseDialog();
                   }});
}

void ResumeBaseDialog::Close() {
    if (!isResuming)
        dialog->CloseDialog();
}

bool ResumeBaseDialog::KeyDown(Key keycode) {
    if (keycode != Key::Escape || scene->Get<DialogManager>()->ForemostDialog() != dialog)
        return false;
    Close();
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

void ResumeArenaDialog::MakeServerCall(Callback<bool> onAnswer, Callback<> onFailed) {
    namespace Runs = DataMainServer::Arena;
    Runs::ResumeArenaReq request;
    request.RoomGroupId = result.roomGroupId;
    scene->Get<MainServerConnection>()
        ->ArenaService->ResumeArena(request)
        .SetTarget(this)
        .OnComplete([onAnswer](const Runs::ResumeArenaRes& answer) {
            onAnswer(answer.Result == Runs::ResumeArenaResult::SUCCESS);
        })
        .OnFailed(onFailed);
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

void ResumeTournamentDialog::MakeServerCall(Callback<bool> onAnswer, Callback<> onFailed) {
    namespace Ranked = DataMainServer::RankedTournament;
    scene->Get<MainServerConnection>()
        ->RankedTournamentService->ResumeTournament(Ranked::ResumeTournamentReq())
        .SetTarget(this)
        .OnComplete([onAnswer](const Ranked::ResumeTournamentRes&) { onAnswer(true); })
        .OnFailed(onFailed);
}

void ResumeTournamentDialog::AnimateResume(Callback<> onDone) {
    points->RestorePoint(result.lastGameIndex - 1, std::move(onDone));
}

}
