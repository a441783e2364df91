/*
 * Loads the full clash state of the player's club and spreads it over the views of the page. Set
 * hides the phases and calls Load, whose answer goes to Refresh; there the presence of a battle
 * state decides between the battle view and the waiting view. Purchases start again from Set,
 * while clash notifications reload behind the views already shown. A contribution handed to
 * ForwardLog before the answer is there waits in toReplay and is played after Refresh. The music
 * follows the view's enabling and the foremost dialog.
 */
#include "game/features/clubs/clash/ClubClashDialogView.h"

#include "game/features/clubs/clash/ClashRooms.h"
#include "game/features/clubs/clash/ClubClashDialogBattlePhaseView.h"
#include "game/features/clubs/clash/MockClubData.h"
#include "game/features/clubs/clash/SeasonViews.h"
#include "game/features/clubs/clash_news/ClashNews.h"
#include "game/features/clubs/members/OwnClub.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/player/contacts/club/ClubClashRankView.h"
#include "game/player/portraits/invented/FakeUserRep.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/motion/FadeInOut.h"
#include "protocol/clients/ClubClashService.h"

namespace kivo {

KIVO_COMPONENT(ClubClashDialogSeasonInfoView)
KIVO_COMPONENT(ClubClashDialogWaitingPhaseView)
KIVO_COMPONENT(ClubClashDialogView)

void ClubClashDialogSeasonInfoView::Describe(Fields& f) {
    f("_fadeInOut", _fadeInOut)("_seasonNumberText", _seasonNumberText)("_clubRankView", _clubRankView)("_shieldsView",
                                                                                                        _shieldsView);
}

void ClubClashDialogSeasonInfoView::Show(const ClashWire::ClubClashStateOfClub_MediumInfo& state) {
    _fadeInOut->FadeIn(0.25f);
    _seasonNumberText->SetText(Translator::T(LocKey::CLUB_CLASH_DIALOG_SEASON_NUMBER, +state.SeasonNumber));
    _clubRankView->Set(state.LowInfo->CurrentRank);
    _shieldsView->Set(state.YourClubShieldsCount);
}

void ClubClashDialogSeasonInfoView::Hide() {
    _fadeInOut->FadeOut(0.25f);
}

void ClubClashDialogWaitingPhaseView::Describe(Fields& f) {
    f("_fadeInOut", _fadeInOut)("_requiredWinsText", _requiredWinsText)("_requiredPlayersToClashText",
                                                                        _requiredPlayersToClashText);
    f("_enuffPlayersCheckbox", _enuffPlayersCheckbox)("_enuffWinsCheckbox", _enuffWinsCheckbox);
    f("_isServerSideBattlePhaseNowIndicator", _isServerSideBattlePhaseNowIndicator);
}

void ClubClashDialogWaitingPhaseView::Show(const Shared<ClashWire::ClashWaitingState>& waiting, int memberCount) {
    _fadeInOut->FadeIn(0.25f);
    // Without a waiting state the view still fades in, but texts and checkboxes stay as they were.
    if (!waiting)
        return;
    const auto& needs = *waiting->JoinRequirements;
    // What is still missing, never below 0: a minimum of 10 with 7 members leaves 3, with 12
    // members 0. The 0LL makes the sum 64 bits wide before the subtraction, so it cannot overflow
    // an int.
    const auto members = std::max(0LL, 0LL + needs.MinPlayerCount - memberCount);
    const auto wins = std::max(0LL, 0LL + needs.RequiredQualificationWins - needs.QualificationWinsClubHasNow);
    _requiredPlayersToClashText->SetText(
        Translator::T(LocKey::CLUB_CLASH_REQUIRED_MEMBERS, +needs.MinPlayerCount, members));
    _requiredWinsText->SetText(Translator::T(LocKey::CLUB_CLASH_REQUIRED_WINS, wins));
    // The checkboxes follow the same differences as the texts, so a tick always goes with 0
    // missing.
    _enuffPlayersCheckbox->SetActive(members == 0);
    _enuffWinsCheckbox->SetActive(wins == 0);
}

// Other clubs' clash ends by the clock: nothing is loaded or told then.
void ClubClashDialogWaitingPhaseView::Update() {
    if (_isServerSideBattlePhaseNowIndicator)
        _isServerSideBattlePhaseNowIndicator->SetActive(clash->IsServerSideBattlePhaseNow());
}

void ClubClashDialogWaitingPhaseView::Hide() {
    _fadeInOut->FadeOut(0.25f);
}

void ClubClashDialogView::Describe(Fields& f) {
    f("_battlePhaseView", _battlePhaseView)
        .Required()("_dialog", _dialog)("_loading", _loading)("_seasonInfoView", _seasonInfoView);
    f("_seasonLogsView", _seasonLogsView)("_clashRoomsView", _clashRoomsView)("_waitingPhaseView", _waitingPhaseView);
    f("_notInClubGo", _notInClubGo)("_playClashMusic", _playClashMusic)("_setWhenShown", _setWhenShown);
}

void ClubClashDialogView::Inject(Container& c) {
    container = &c;
    c(_clubInfoRepresentation, _mainServerConnection, _dialogManager).Optional(_clubClashMusic); // only the menu has it
}

void ClubClashDialogView::Awake() {
    container->Get<IAPStore>()->OnPurchaseSuccess.Subscribe(this, [this] {
        if (IsActiveAndEnabled()) // it may have been a shield
            Set();
    });
    container->Get<PersistentNotificationsManager>()->OnNotificationReceived.Subscribe(
        this, [this](const Shared<PersistentNotification>& notification) {
            // Ignored until the first answer, since that load is still on its way. Afterwards Load
            // runs without Set, so the views are not hidden in between; if the player no longer
            // has a club, the dialog closes instead.
            if (isLoaded && IsActiveAndEnabled() && ClashNews::Concerns(notification))
                OwnClub::Id(*_clubInfoRepresentation).empty() ? GiveUp() : Load();
        });
    // The foremost dialog can change both by adding and by removing one, so both lead to the same
    // check.
    _dialogManager->OnDialogAdded.Subscribe(this, &ClubClashDialogView::FitMusic);
    _dialogManager->OnDialogRemoved.Subscribe(this, &ClubClashDialogView::FitMusic);
}

void ClubClashDialogView::OnEnable() {
    if (_playClashMusic && _clubClashMusic)
        _clubClashMusic->Play();
    // Where _setWhenShown is off, Set has to be called from outside, or nothing is loaded.
    if (_setWhenShown)
        RunNextFrame([this] { Set(); });
}

void ClubClashDialogView::OnDisable() {
    if (_playClashMusic && _clubClashMusic)
        _clubClashMusic->Stop();
}

// The music goes on under the clash's own dialogs.
void ClubClashDialogView::FitMusic() {
    if (!_playClashMusic || !_clubClashMusic || !IsActiveAndEnabled())
        return;
    const Ref<IDialog> foremost = _dialogManager->ForemostDialog();
    // Another dialog on top keeps the music if its name contains "ClubClash", so renaming such a
    // dialog affects this. Without a _dialog of its own the view never fits, and the music stops
    // at the first change of dialogs.
    const bool fits =
        _dialog && foremost && (foremost == _dialog || foremost->Name().find("ClubClash") != std::string::npos);
    // Acts only on a change, so music that already plays is not started again.
    if (fits != _clubClashMusic->IsPlaying())
        fits ? _clubClashMusic->Play() : _clubClashMusic->Stop();
}

// Closes the dialog the view belongs to; a view without one stays as it is.
void ClubClashDialogView::GiveUp() {
    if (_dialog)
        _dialog->CloseDialog();
}

void ClubClashDialogView::Set() {
    // Cleared before anything else, so that a ForwardLog during the load is kept for later instead
    // of playing on a hidden battle view.
    isLoaded = false;
    _battlePhaseView->Hide();
    if (_seasonInfoView)
        _seasonInfoView->Hide();
    if (_waitingPhaseView)
        _waitingPhaseView->Hide();
    // A first guess from the club known locally; Refresh sets it again from the answer.
    if (_notInClubGo)
        _notInClubGo->SetActive(OwnClub::Id(*_clubInfoRepresentation).empty());
    if (_loading)
        _loading->FadeIn(0.25f);
    Load();
}

void ClubClashDialogView::Load() {
    ClashWire::GetFullClashInfoReq request;
    // Without a club the request goes out with no ClubId set, and the season logs get the same
    // unset value.
    if (const std::string clubId = OwnClub::Id(*_clubInfoRepresentation); !clubId.empty())
        request.ClubId = clubId;
    if (_seasonLogsView)
        _seasonLogsView->SetSeasonLogs(request.ClubId);
    _mainServerConnection->ClubClashService->GetFullClashInfo(request)
        .SetTarget(this)
        .DelayUntilAuthenticated()
        .OnFailed([this, load = ++loads] {
            LogUtil::LogWarning("GetFullClashInfo failed");
            if (load == loads && IsActiveAndEnabled())
                GiveUp();
        })
        .OnComplete([this](const ClashWire::GetFullClashInfoRes& answer) {
            if (_loading)
                _loading->FadeOut(0.25f);
            // Refresh comes before the replay because the battle view's Show stops running
            // animations and sets the final score, which would cut a replay short. isLoaded has to
            // be true by then, or ForwardLog would only store the contribution again.
            Refresh(answer.ClubClashStateOfClub_FullInfo);
            isLoaded = true;
            if (const auto replay = std::exchange(toReplay, std::nullopt))
                ForwardLog(*replay);
        });
}

void ClubClashDialogView::Refresh(Shared<ClashWire::ClubClashStateOfClub_FullInfo> info) {
    if (MockClubData::ShouldShowMockData())
        info = MockClubData::FullInfo1(container->Get<FakeUserRep>());
    // All three levels are needed, since the season view reads the rank from LowInfo. If one is
    // missing, the player counts as clubless and no view is shown.
    const bool inClub = info && info->MediumInfo && info->MediumInfo->LowInfo;
    if (_notInClubGo)
        _notInClubGo->SetActive(!inClub);
    if (!inClub)
        return;
    // Passes over the optional views that this page lacks and runs the others through
    // KivoRun::TryRun under their own label.
    const auto step = [](const auto& view, const char* label, const std::function<void()>& action) {
        if (view)
            KivoRun::TryRun(label, action);
    };
    const auto& state = *info->MediumInfo;
    step(_seasonInfoView, "_seasonInfoView.Show", [&] { _seasonInfoView->Show(state); });
    // A battle state wins: the waiting state is then not looked at, and the rooms get their points
    // only in this branch.
    if (state.CurrentClashBattleState) {
        step(_battlePhaseView, "_battlePhaseView.Show", [&] { _battlePhaseView->Show(*info); });
        step(_waitingPhaseView, "_waitingPhaseView.Hide", [&] { _waitingPhaseView->Hide(); });
        step(_clashRoomsView, "_clashRoomsView.Set", [&] { _clashRoomsView->Set(state.ClashRoomsPointsInfo); });
        return;
    }
    // While the own club's data is missing, 0 members are assumed, so the waiting view shows the
    // whole minimum as lacking.
    const auto& club = _clubInfoRepresentation->SelfClubInfo();
    const int members = club ? static_cast<int>(club->MemberList.size()) : 0;
    step(_waitingPhaseView, "_waitingPhaseView.Show",
         [&] { _waitingPhaseView->Show(state.CurrentClashWaitingState, members); });
    step(_battlePhaseView, "_battlePhaseView.Hide", [&] { _battlePhaseView->Hide(); });
}

// There is one place to wait: a second contribution before the load is finished replaces the
// first.
void ClubClashDialogView::ForwardLog(const ClashWire::ClashBattleContributionEvt& showData) {
    if (isLoaded)
        _battlePhaseView->Replay(showData, container->Get<UserRepStorage>()->UserRepData());
    else
        toReplay = showData;
}

}
