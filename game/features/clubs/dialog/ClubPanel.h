/*
 * Declares the page that displays a single club, with its widgets, its services and the state of
 * its loading. Callers open it with Set and can read the id back; the rest follows from the
 * server's answer, the buttons and the store's events.
 */
#pragma once
#include "game/features/clubs/dialog/ClubJoining.h"
#include "game/features/clubs/members/ClubBasicRepView.h"
#include "game/features/clubs/members/ClubMemberList.h"

namespace kivo {

class ClubClashMediumInfoRepStorage;
class ClubClashRankView;

// The page of one club, the player's own or another. It is loaded each time it is shown, and follows the store.
class ClubPanel : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void OnDisable() override;

    // Starts a load and returns before the page is filled. Calling it again, even with the same
    // id, makes the earlier answer obsolete.
    void Set(const std::string& clubId);
    const std::string& OpendedClubId() const { return _clubId; }

    void JoinOrReq();
    void LeaveClub();
    void DisbandClub();
    void OpenEditClubDialog();

private:
    void TryRefresh();
    void SetLoading(bool loading);
    void Show(const Shared<ClubWire::FullClubInfoForOutsiders>& club);
    void SetBasicInfo();
    void CreateTrophies();
    void ShowToMember(const ClubMemberExtensions::Member& self);
    void ShowToOutsider();
    void UpdateApplicationNumber();
    void UpdateRequestButtonState();

    Container* container = nullptr;
    Ref<IDialog> dialog;
    Ref<DialogManager> dialogManager;
    MainServerConnection* mainServer = nullptr;
    UserRepStorage* user = nullptr;
    ClubInfoRepresentation* store = nullptr;
    ClubClashMediumInfoRepStorage* clash = nullptr;

    Ref<ClubJoining> _joining;
    Ref<ClubBasicRepView> _clubView;
    Ref<ClubClashRankView> _clubClashRankView;
    Ref<ClubMemberList> _memberList;
    Ref<Text> _clubDescriptionText, _clubMembersText, _clubLastWeekRankingText, _clubLastWeekCoinsText,
        _clubLastClashPointsText, _applicationsNumber, _clubCantJoinText;
    Ref<Button> _clubClashBtn, _applicationsButton, _blockedUsersButton, _friendInvButton, _clubLeaveButton,
        _clubDisbandButton, _clubEditButton, _clubJoinButton, _clubRequestButton;
    Ref<SceneObject> _clubCantJoinImg, _noTrophiesObject;
    Ref<FadeInOut> _loadingPanel, _trophyTemplate;

    CopiedRows trophies;
    // Names the club asked for, and is set before _clubInfo arrives; during a load the two may
    // belong to different clubs.
    std::string _clubId;
    // The last answer shown, null until the first one has come.
    Shared<ClubWire::FullClubInfoForOutsiders> _clubInfo;
    // The second flag records a store change during a load and is reset by the next Set.
    bool _isLoading = false, changedMeanwhile = false;
    int loads = 0; // only the newest is shown
};

}
