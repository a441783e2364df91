/*
 * Runs the clubs' dialog: four pages of which one is shown at a time, with tabs that depend on
 * whether the player is a member, has no club, or looks at another club. The Open methods choose
 * tabs and page and then fill the page's content. Several of these dialogs can be open together,
 * since another club's page gets a dialog of its own. When the player's club changes, the foremost
 * one adapts and the others close.
 */
#include "game/features/clubs/dialog/ClubDialog.h"

#include "engine/core/World.h"
#include "game/features/clubs/clash/ClubClashDialogView.h"
#include "game/features/clubs/dialog/ClubPanel.h"
#include "game/features/clubs/dialog/ClubSearchPage.h"
#include "game/features/clubs/dialog/FirstClubJoinRewardDisplayer.h"
#include "game/features/giftboxes/claims/NotificationDialogs.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/player/contacts/club/ClubClashState.h"
#include "game/player/contacts/club/LastReadClubMessage.h"
#include "game/ui/Entrances.h"
#include "game/ui/tooltips/TooltipWithOptionsManager.h"

namespace kivo {

KIVO_COMPONENT(ClubDialog)

// On a button inside the clubs' dialog: leads to the list.
class OpenClubSearchPageBtn : public KivoBehaviour {
public:
    void Start() override {
        // The dialog is looked up at the click. Outside a ClubDialog the press does nothing.
        GetComponent<Button>()->OnClick(this, [this] {
            if (const Ref<ClubDialog> clubs = GetComponentInParent<ClubDialog>())
                clubs->OpenSearchPanel();
        });
    }
};
KIVO_COMPONENT(OpenClubSearchPageBtn)

Ref<IDialog> ClubDialog::OpenOnClashPage(DialogManager& dialogs) {
    // The clash panel reads injected members, so Open has to return a dialog whose injection is
    // done.
    const Ref<ClubDialog> clubs = Open(dialogs);
    clubs->OpenClubClashPanel();
    return clubs->dialog;
}

void ClubDialog::Page::Describe(Fields& f) {
    f("content", content).Required()("tab", tab).Required()("selection", selection).Required();
}

void ClubDialog::Describe(Fields& f) {
    f("searchPage", searchPage)("createPage", createPage)("clubPage", clubPage)("clashPage", clashPage);
    f("_leaderboardButton", _leaderboardButton);
    f("_clubChatButton", _clubChatButton)("_clubChatUnreadMessagesGo", _clubChatUnreadMessagesGo);
    f("_clubChatOnlineMembersText", _clubChatOnlineMembersText)("_clashDisabledServerSideIndicator",
                                                                _clashDisabledServerSideIndicator);
    f("OpenSearchPanel", &ClubDialog::OpenSearchPanel)("OpenCreatePanel", &ClubDialog::OpenCreatePanel);
    f("OpenOwnClub", &ClubDialog::OpenOwnClub)("OpenClubClashPanel", &ClubDialog::OpenClubClashPanel);
    f("OpenLeaderboard", &ClubDialog::OpenLeaderboard)("OpenChat", &ClubDialog::OpenChat);
}

void ClubDialog::Inject(Container& c) {
    c(dialog, dialogManager, tooltips, store, clash, lastRead, firstJoinReward, entrances);
}

void ClubDialog::Start() {
    // The events below report later changes only, so the button is brought up to date once by
    // hand.
    UpdateChatButton();
    store->OnChatMessagePreviewChanged.Subscribe(this, &ClubDialog::UpdateChatButton);
    store->OnOnlineMembersCountChange.Subscribe(this, &ClubDialog::UpdateChatButton);
    store->OnClubChanged.Subscribe(this, &ClubDialog::FollowClubChange);
    searchPage.content->GetComponent<ClubSearchPage>()->OnClubTouched.Subscribe(this, &ClubDialog::OpenTouchedClub);

    // Keeps a single dialog on the player's own club: the newly started one closes older ones that
    // show it too. This relies on the opener having chosen the page before Start runs, as
    // lastOpenedClubId is empty until then. Dialogs on other clubs stay open.
    if (const std::string own = OwnClub::Id(*store); !own.empty() && lastOpenedClubId == own)
        for (const Ref<ClubDialog>& other : OpenedInstanceList())
            if (other.Get() != this && other->lastOpenedClubId == own)
                other->CloseDialog();

    firstJoinReward->Subscribe({this, [this](const Shared<PersistentNotification>& notification) {
                                    if (World::Current().Find<ClaimRewardsDialog>()) // opened by another club's page
                                        return;
                                    dialogManager->CreateDialog<ClaimRewardsDialog>()->Set(
                                        LocText::CLAIM_COINS_CONGRATULATIONS_TITLE(),
                                        LocText::YOU_RECEIVED_REWARDS_FOR_JOINING_CLUB(), notification);
                                }});

    // The flag is read here and not followed, so a change on the server shows in the next dialog
    // that is opened.
    clashPage.tab->SetInteractable(clash->ClashFeatureEnabledServerSide());
    _clashDisabledServerSideIndicator->SetActive(!clash->ClashFeatureEnabledServerSide());
}

void ClubDialog::OnDestroy() {
    // Destruction can come before anything was injected, and then there is no manager to call.
    if (tooltips)
        tooltips->HideAllTooltips();
}

// Empty entries and dialogs of other kinds are skipped. The order of ActiveDialogs is kept,
// because FollowClubChange takes the last one for the foremost.
std::vector<Ref<ClubDialog>> ClubDialog::OpenedInstanceList() const {
    std::vector<Ref<ClubDialog>> opened;
    for (const Ref<IDialog>& active : dialogManager->ActiveDialogs())
        if (const Ref<ClubDialog> clubs = active ? active->GetComponent<ClubDialog>() : nullptr)
            opened.push_back(clubs);
    return opened;
}

// Pages are told apart by address, so the argument must be one of this dialog's four members; a
// copy would match none and hide them all.
void ClubDialog::ShowPage(const Page& page) {
    for (const Page* one : {&searchPage, &createPage, &clubPage, &clashPage}) {
        one->selection->SetActive(one == &page);
        one->content->SetActive(one == &page);
    }
    tooltips->HideAllTooltips();
}

// A member gets search, own club, clash, leaderboard and chat. A player without a club gets
// search, create, clash and leaderboard. An onlooker gets none of these and sees just the club's
// page.
void ClubDialog::ShowTabsFor(Visitor visitor) {
    const bool stays = visitor != Visitor::Onlooker, member = visitor == Visitor::Member;
    searchPage.tab->SetActive(stays);
    createPage.tab->SetActive(visitor == Visitor::WithoutClub);
    clubPage.tab->SetActive(member);
    clashPage.tab->SetActive(stays);
    _leaderboardButton->SetActive(stays);
    _clubChatButton->SetActive(member);
}

void ClubDialog::SetAsClubMemberWannabe(bool startWithSearchPanel) {
    ShowTabsFor(Visitor::WithoutClub);
    startWithSearchPanel ? OpenSearchPanel() : OpenCreatePanel();
}

void ClubDialog::OpenSearchPanel() {
    ShowPage(searchPage);
    searchPage.content->GetComponent<ClubSearchPage>()->Open();
}

void ClubDialog::OpenClubClashPanel() {
    // Remembers the visit, so that OpenClubPanel won't send the player back here.
    _didOpenClashPage = true;
    lastOpenedClubId = OwnClub::Id(*store);
    ShowTabsFor(lastOpenedClubId.empty() ? Visitor::WithoutClub : Visitor::Member);
    ShowPage(clashPage);
    clashPage.content->GetComponent<ClubClashDialogView>()->Set();
}

// A member sees a running battle first, once.
void ClubDialog::OpenClubPanel(const std::string& clubId) {
    // Without an id the player's own club is meant.
    lastOpenedClubId = clubId.empty() ? OwnClub::Id(*store) : clubId;
    if (lastOpenedClubId.empty())
        LogUtil::LogError("_clubIdToOpen should never be null here.");
    const bool own = lastOpenedClubId == OwnClub::Id(*store);
    // During a battle the first call for the own club ends on the clash page, which sets
    // _didOpenClashPage; the second call passes this line and shows the club. Without the flag a
    // member couldn't reach the club's page until the battle was over.
    if (own && clash->IsClientSideBattlePhaseNow() && !_didOpenClashPage)
        return OpenClubClashPanel();
    ShowTabsFor(own ? Visitor::Member : Visitor::Onlooker);
    ShowPage(clubPage);
    clubPage.content->GetComponent<ClubPanel>()->Set(lastOpenedClubId);
}

// The own club opens in this dialog. Another club gets a new dialog, so the list stays as it was
// underneath.
void ClubDialog::OpenTouchedClub(const std::string& clubId) {
    if (clubId.empty())
        return LogUtil::LogError("Club id was null when trying to open club panel.");
    (clubId == OwnClub::Id(*store) ? Ref<ClubDialog>(this) : Open(*dialogManager))->OpenClubPanel(clubId);
}

void ClubDialog::FollowClubChange() {
    const std::vector<Ref<ClubDialog>> opened = OpenedInstanceList();
    // Each open ClubDialog receives this event. Those that aren't foremost close, which leaves one
    // to show the new state.
    if (!opened.empty() && opened.back().Get() != this)
        return CloseDialog();
    if (!OwnClub::Id(*store).empty()) {
        UpdateChatButton();
        return OpenClubPanel();
    }
    // The player has no club now. A club page in view is filled again for the same club, and a
    // clash page is opened anew; the search and create pages need just the new tabs.
    ShowTabsFor(Visitor::WithoutClub);
    if (const auto club = clubPage.content->GetComponent<ClubPanel>(); club->IsActiveAndEnabled())
        club->Set(club->OpendedClubId());
    else if (clashPage.content->GetComponent<ClubClashDialogView>()->IsActiveAndEnabled())
        OpenClubClashPanel();
}

void ClubDialog::UpdateChatButton() {
    // The player is taken off the count: 5 online reads as 4, and 1 online gives 0, which hides
    // the text together with its parent.
    const int others = store->OnlineClubMembersNow() - 1;
    _clubChatOnlineMembersText->SetText(std::to_string(others));
    _clubChatOnlineMembersText->Owner().Parent()->SetActive(others > 0);
    _clubChatUnreadMessagesGo->SetActive(!lastRead->DidReadLast());
}

void ClubDialog::OpenLeaderboard() {
    entrances->ClubLeaderboards({});
}

// The chat replaces this dialog, whereas the leaderboard leaves it open.
void ClubDialog::OpenChat() {
    CloseDialog();
    entrances->ClubChat();
}

}
