/*
 * Shows one club's page and lets the player act on it: join, ask to join, leave, disband or edit.
 * Set stores the club's id, hides the action buttons and asks the server; Show fills the texts,
 * trophies and member list from the answer, then offers the buttons for a member or for an
 * outsider. Changes in member count or rank lead back through TryRefresh to Set, or are noted in
 * changedMeanwhile while a load is running. The counter loads lets an answer through only if no
 * later Set has been made.
 */
#include "game/features/clubs/dialog/ClubPanel.h"

#include "game/features/clubs/editing/ClubEditing.h"
#include "game/features/clubs/members/ClubAccess.h"
#include "game/features/collections/previews/TrophyViews.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/contacts/club/ClubClashRankView.h"
#include "game/player/contacts/club/ClubClashState.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/motion/FadeInOut.h"
#include "protocol/clients/ClubService.h"

namespace kivo {

KIVO_COMPONENT(ClubPanel)

void ClubPanel::Describe(Fields& f) {
    f("_joining", _joining)("_clubView", _clubView)("_clubClashRankView", _clubClashRankView)("_memberList",
                                                                                              _memberList);
    f("_clubDescriptionText", _clubDescriptionText)("_clubMembersText", _clubMembersText);
    f("_clubLastWeekRankingText", _clubLastWeekRankingText)("_clubLastWeekCoinsText", _clubLastWeekCoinsText);
    f("_clubLastClashPointsText", _clubLastClashPointsText)("_applicationsNumber", _applicationsNumber);
    f("_clubClashBtn", _clubClashBtn)("_applicationsButton", _applicationsButton)("_blockedUsersButton",
                                                                                  _blockedUsersButton);
    f("_friendInvButton", _friendInvButton)("_clubLeaveButton", _clubLeaveButton)("_clubDisbandButton",
                                                                                  _clubDisbandButton);
    f("_clubEditButton", _clubEditButton)("_clubJoinButton", _clubJoinButton)("_clubRequestButton", _clubRequestButton);
    f("_clubCantJoinImg", _clubCantJoinImg)("_clubCantJoinText", _clubCantJoinText)("_noTrophiesObject",
                                                                                    _noTrophiesObject);
    f("_loadingPanel", _loadingPanel)("_trophyTemplate", _trophyTemplate);
}

void ClubPanel::Inject(Container& c) {
    // Kept beyond injection because CreateTrophies needs it for each row it adds.
    container = &c;
    c(dialog, dialogManager, mainServer, user, store, clash);
}

void ClubPanel::Start() {
    store->OnMemberListCountChanged.Subscribe(this, &ClubPanel::TryRefresh);
    store->OnMembersRankChanged.Subscribe(this, &ClubPanel::TryRefresh);
    // These two events touch one widget each, so they update it in place instead of loading the
    // whole page again.
    store->OnRequestsToJoinChanged.Subscribe(this, &ClubPanel::UpdateApplicationNumber);
    store->OnUserClubInvitationsDataChanged.Subscribe(this, &ClubPanel::UpdateRequestButtonState);
    _applicationsButton->OnClick(this, [this] { dialogManager->CreateDialog("UI/ClubJoinRequestsDialog"); });
    _blockedUsersButton->OnClick(this, [this] { dialogManager->CreateDialog("UI/BlacklistDialog"); });
    _friendInvButton->OnClick(this, [this] { dialogManager->CreateDialog("UI/ClubFriendInviteDialog"); });
    _clubEditButton->OnClick(this, &ClubPanel::OpenEditClubDialog);
    _clubLeaveButton->OnClick(this, &ClubPanel::LeaveClub);
    _clubDisbandButton->OnClick(this, &ClubPanel::DisbandClub);
    _clubJoinButton->OnClick(this, &ClubPanel::JoinOrReq);
    _clubRequestButton->OnClick(this, &ClubPanel::JoinOrReq);
}

// A page that goes out of sight drops its loading state. Otherwise TryRefresh would still see
// _isLoading when the page comes back and only take notes, since an answer that arrives while the
// page is hidden is ignored.
void ClubPanel::OnDisable() {
    if (_loadingPanel)
        SetLoading(false);
}

void ClubPanel::SetLoading(bool loading) {
    // The exchange stores the new state and yields the old one, so a fade starts only on a real
    // change. Calling this twice with the same value does nothing the second time.
    if (std::exchange(_isLoading, loading) != loading)
        loading ? _loadingPanel->FadeIn(0.25f) : _loadingPanel->FadeOut(0.25f);
}

// Loads the page again after a change in the store. It does nothing before the first Set, while
// the page is hidden, or when the store holds no club of the player's own.
void ClubPanel::TryRefresh() {
    if (_clubId.empty() || !store->SelfClubInfo() || !IsActiveAndEnabled())
        return;
    // A change during a load may be too late for the answer under way, so it is remembered and
    // Show loads once more. Several such changes cost a single extra load.
    if (_isLoading)
        changedMeanwhile = true;
    else
        Set(_clubId);
}

void ClubPanel::Set(const std::string& clubId) {
    _clubId = clubId;
    // Cleared before the request goes out: what has changed up to now will be in the new answer,
    // and only later changes call for another load.
    changedMeanwhile = false;
    _clubClashBtn->SetInteractable(false);
    SetLoading(true);
    // Which buttons fit depends on the player's part in this club, which is unknown until the
    // answer comes. Hiding them all keeps those of the club shown before from being pressed
    // meanwhile.
    for (const Ref<Button>& button : {_clubJoinButton, _clubRequestButton, _applicationsButton, _blockedUsersButton,
                                      _clubLeaveButton, _clubDisbandButton, _friendInvButton, _clubEditButton})
        button->SetActive(false);
    _clubCantJoinImg->SetActive(false);

    ClubWire::GetFullClubInfoForOutsidersReq request;
    request.ClubId = clubId;
    // Each load keeps its own number. If Set runs for club A as load 1 and then for club B as load
    // 2, the answer for A finds 1 against 2 and is dropped; its failure doesn't close the dialog
    // either.
    const auto isAwaited = [this, load = ++loads] { return load == loads && IsActiveAndEnabled(); };
    mainServer->ClubService->GetFullClubInfoForOutsiders(request)
        .SetTarget(this)
        .OnFailed([this, isAwaited] {
            LogUtil::LogWarning_OnlyDebugBuilds("GetFullClubInfoForOutsiders failed");
            if (isAwaited())
                dialog->CloseDialog();
        })
        .OnComplete([this, isAwaited](const ClubWire::GetFullClubInfoForOutsidersRes& answer) {
            if (!isAwaited())
                return;
            const ClubWire::GetFullClubInfoForOutsidersStatus status = answer.Status;
            if (status == ClubWire::GetFullClubInfoForOutsidersStatus::SUCCESS)
                return Show(answer.FullClubInfo);
            LogUtil::LogWarning_OnlyDebugBuilds("GetFullClubInfoForOutsiders failed: {0}", status);
            dialog->CloseDialog();
        });
}

void ClubPanel::Show(const Shared<ClubWire::FullClubInfoForOutsiders>& club) {
    using Tab = ClubMemberList::TabType;
    // The loading state has to end before the TryRefresh at the bottom, which would otherwise just
    // set changedMeanwhile again and load nothing.
    SetLoading(false);
    _clubInfo = club;
    SetBasicInfo();
    // Entries without a member or without a user are passed over. If the player's id isn't found,
    // self stays null and the page is that of an outsider.
    const auto found = std::ranges::find_if(club->MemberList, [&](const ClubHelpers::MemberInfo& member) {
        return member && member->UserRep && member->UserRep->UserId == user->UserId();
    });
    const ClubHelpers::MemberInfo self = found == club->MemberList.end() ? nullptr : *found;
    self ? ShowToMember(self->ClubMember) : ShowToOutsider();
    const auto& state = clash->ClubClashStateOfClub_MediumInfo();
    // The list opens on the clash points only for a member of this club while the clash state has
    // a current battle; in all other cases it opens on the weekly coins.
    _memberList->Set(club->MemberList, self,
                     self && state && state->CurrentClashBattleState ? Tab::CurrentClashPoints : Tab::WeeklyCoins);
    if (changedMeanwhile)
        TryRefresh();
}

void ClubPanel::SetBasicInfo() {
    const auto& club = *_clubInfo;
    _clubView->Set(club.BasicClubInfo);
    _clubClashRankView->Set(club.ClashRank);
    // The text is compared after the right-to-left fix, in the form in which it is displayed. A
    // reload with the same description therefore leaves the player's scroll position alone, and a
    // new one starts at the top.
    if (const std::string about = ArabicSupportUtils::FixIfRtl(club.BasicClubInfo->Description);
        about != _clubDescriptionText->GetText()) {
        _clubDescriptionText->SetText(about);
        _clubDescriptionText->GetComponentInParent<ScrollView>()->Content()->SetAnchoredPosition({0, 0});
    }
    _clubMembersText->SetText(Format("{0}/{1}", club.MemberList.size(), OwnClub::Capacity(*store)));
    // Ranks count from zero and a negative one means there is none: 0 is shown as 1, and -1 as a
    // dash. The sum is made in long long, so that the largest int can't overflow.
    _clubLastWeekRankingText->SetText(club.LastWeekRank < 0 ? "-" : std::to_string(club.LastWeekRank + 1LL));
    _clubLastWeekCoinsText->SetText(std::to_string(std::max<std::int64_t>(0, club.LastWeekCoins)));
    _clubLastClashPointsText->SetText(club.LastClashScore < 0 ? "-" : std::to_string(club.LastClashScore));
    CreateTrophies();
}

// Each kind once, those won most often first; they appear one after the other.
void ClubPanel::CreateTrophies() {
    std::vector<std::pair<std::string, int>> kinds;
    for (const std::string& trophy : _clubInfo->TrophyList) {
        const auto known = std::ranges::find(kinds, trophy, &std::pair<std::string, int>::first);
        // A new kind enters with 0 and is raised to 1 at once, a known one is raised by 1. The
        // list A, B, B gives A 1 and B 2, and after sorting B comes first.
        ++(known == kinds.end() ? kinds.emplace_back(trophy, 0) : *known).second;
    }
    // The sort is stable, so kinds won equally often keep the order in which the club's list first
    // names them.
    std::ranges::stable_sort(kinds, std::greater(), &std::pair<std::string, int>::second);
    trophies.Clear();
    _noTrophiesObject->SetActive(kinds.empty());
    float delay = 0;
    for (const auto& [trophy, count] : kinds) {
        const Ref<FadeInOut> shown = trophies.Add(*container, _trophyTemplate);
        shown->GetComponentInChildren<TrophyPreviewButton>(true)->SetTrophy(trophy, count);
        shown->GetComponentInChildren<TrophyRenderSingleFrameUI>(true)->SetTrophy(trophy);
        // The exchange hands over the present delay and adds 0.1 for the next row: 0, 0.1, 0.2 and
        // so on. The row itself is given as the owner of the callback, because a reload may clear
        // it before its turn comes.
        RunAfter(std::exchange(delay, delay + 0.1f), {shown.Get(), [fade = shown.Get()] { fade->FadeIn(0.25f); }});
    }
}

// The leader gets the buttons to disband and edit, everyone else the one to leave, so no member
// sees both ways out. Set has hidden them all before, and those not meant for this member are
// switched off here again.
void ClubPanel::ShowToMember(const ClubMemberExtensions::Member& self) {
    const bool leads = ClubMemberExtensions::IsLeader(self);
    UpdateApplicationNumber();
    _clubClashBtn->SetInteractable(clash->ClashFeatureEnabledServerSide());
    _friendInvButton->SetActive(true);
    _applicationsButton->SetActive(ClubMemberExtensions::CanHandleInvRequest(self));
    _blockedUsersButton->SetActive(leads || ClubMemberExtensions::IsOfficer(self));
    _clubLeaveButton->SetActive(!leads);
    _clubDisbandButton->SetActive(leads);
    _clubEditButton->SetActive(leads);
}

void ClubPanel::ShowToOutsider() {
    const auto& club = *_clubInfo->BasicClubInfo;
    const int level = LevelRequiredBy(club);
    const bool tooLow = user->UserRepData()->Level < level;
    // Both the level and a free place are needed. With a capacity of 50, a club of 49 still takes
    // someone in, one of 50 doesn't.
    const bool welcome = !tooLow && std::ssize(_clubInfo->MemberList) < OwnClub::Capacity(*store);
    const bool open = club.MemberAquireMethod == ClubWire::MemberAquireMethod::Join;
    _clubCantJoinImg->SetActive(!welcome);
    // The level comes before the lack of room: a player whose level is too low reads about the
    // level even if the club is full as well. The text is set in any case, but seen only together
    // with the image above.
    _clubCantJoinText->SetText(tooLow ? Translator::T(LocKey::MINIMUM_LVL_X, level) : LocText::CLUB_FULL());
    _clubJoinButton->SetActive(welcome && open);
    _clubRequestButton->SetActive(welcome && !open);
    UpdateRequestButtonState();
}

void ClubPanel::UpdateApplicationNumber() {
    const std::size_t count = store->SelfClubInfo() ? store->SelfClubInfo()->RequestsToJoinClub.size() : 0;
    _applicationsNumber->SetText(std::to_string(count));
    // The number's parent is switched, not just the text, so that whatever surrounds the number
    // disappears with it at zero.
    _applicationsNumber->Owner().Parent()->SetActive(count > 0);
}

// Changes only whether the button can be pressed and what it says. Whether it is visible at all is
// decided in ShowToOutsider, so this may run at any time the invitations change.
void ClubPanel::UpdateRequestButtonState() {
    const bool asked = OwnClub::HasAsked(*store, _clubId);
    _clubRequestButton->SetInteractable(!asked);
    _clubRequestButton->GetComponentInChildren<Text>(true)->SetText(asked ? LocText::REQUEST_SENT()
                                                                          : LocText::REQUEST());
}

// Serves both buttons, as ClubJoining decides between joining and asking. It needs a loaded
// _clubInfo, which holds because the buttons appear only after Show has stored it.
void ClubPanel::JoinOrReq() {
    _joining->JoinOrRequest(_clubInfo->BasicClubInfo);
}

void ClubPanel::OpenEditClubDialog() {
    // The page loads itself anew once the edit has succeeded, since the texts on it come from the
    // server's answer and not from the form.
    dialogManager->CreateDialog<ClubEditDialog>("UI/ClubEditDialog")->Set({this, [this] { Set(_clubId); }});
}

void ClubPanel::LeaveClub() {
    const auto leave = [this] {
        SetLoading(true);
        mainServer->ClubService->LeaveClub(ClubWire::LeaveClubReq())
            .SetTarget(this)
            .OnFailed([this] {
                LogUtil::LogWarning_OnlyDebugBuilds("LeaveClub failed");
                SetLoading(false);
            })
            .OnComplete([this](const ClubWire::LeaveClubRes& answer) {
                if (const ClubWire::RemoveClubMemberStatus status = answer.Status; status != decltype(status)::SUCCESS)
                    LogUtil::LogError("LeaveClub failed got status {0}", status);
                SetLoading(false);
                dialog->CloseDialog();
            });
    };
    // The request is sent from the callback of the yes button alone; declining carries no callback
    // and leaves everything as it is.
    dialogManager->CreateDialog<ConfirmationDialog>()->Set(
        LocText::LEAVE_YOUR_CLUB_QUESTION(),
        Translator::T("LEAVE_YOUR_CLUB_WARNING") + "\n" + LocText::CONFIRM_AREYOUSURE(), nullptr, LocText::NO_BUTTON(),
        {this, leave}, LocText::YES_BUTTON());
}

void ClubPanel::DisbandClub() {
    const auto disband = [this] {
        SetLoading(true);
        mainServer->ClubService->DisbandClub(ClubWire::DisbandClubReq())
            .SetTarget(this)
            .OnFailed([this] {
                LogUtil::LogWarning_OnlyDebugBuilds("DisbandClub failed");
                SetLoading(false);
            })
            .OnComplete([this](const ClubWire::DisbandClubRes& answer) {
                // Loading ends before the status is looked at, because the dialog stays open on
                // every status but success and must be usable again.
                SetLoading(false);
                const ClubWire::DisbandClubStatus status = answer.Status;
                if (status == ClubWire::DisbandClubStatus::SUCCESS)
                    dialog->CloseDialog();
                else if (status == ClubWire::DisbandClubStatus::FAIL_CLUB_HAS_OTHER_MEMBERS)
                    Banners::DisplayNotification(LocText::CANT_DISBAND_WITH_OTHER_MEMBERS());
                else
                    LogUtil::LogError("DisbandClub failed. Got status {0}", status);
            });
    };
    using Look = ConfirmationDialog::ButtonColor;
    // The warning names the club from the store and not from the loaded page, so the store must
    // hold the player's club when this is called.
    const auto& club = *store->SelfClubInfo();
    dialogManager->CreateDialog<ConfirmationDialog>()->Set(
        LocText::DISBAND_YOUR_CLUB_QUESTION(),
        Translator::T(LocKey::DISBAND_YOUR_CLUB_WARNING,
                      ArabicSupportUtils::FixNameIfRtl(club.BasicClubInfo->ClubName)),
        nullptr, LocText::CANCEL_BUTTON(), {this, disband}, LocText::DISBAND_BUTTON(), true, nullptr, Look::GREEN,
        Look::RED, true, club.MemberList.size() < 2);
}

}
