/*
 * Fills the list of clubs and lets the player join, look closer, refuse an invitation or change
 * the filters. RefreshGetSearch sends either the typed text or the filters, Load passes the answer
 * to Show, and Show builds a ClubSearchGetItem for each usable result. Only one request is under
 * way at a time; when text or filters change meanwhile, isOutdated makes Show drop the answer and
 * ask again. ClubFiltersDialog turns a request into toggles and back, and hands the result to the
 * page through a callback. LateUpdate decides when a copy of the asked club's row is shown at an
 * edge.
 */
#include "game/features/clubs/dialog/ClubSearchPage.h"

#include "game/features/clubs/editing/ClubSettingsForm.h"
#include "game/features/clubs/members/ClubAccess.h"
#include "game/features/clubs/members/ClubBasicRepView.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/contacts/club/ClubClashRankView.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/motion/FadeInOut.h"
#include "protocol/clients/ClubService.h"

namespace kivo {

// One club in the list.
class ClubSearchGetItem : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("_clubView", _clubView)("_clubClashRankView", _clubClashRankView)("_membersText", _membersText);
        f("_actionButton", _actionButton)("_actionButtonText", _actionButtonText)("_panelButton", _panelButton);
        f("_refuseFriendInvButton", _refuseFriendInvButton)("_invitedByFriendText", _invitedByFriendText);
        f("_bgImgEven", _bgImgEven)("_bgImgMyRequest", _bgImgMyRequest);
    }
    void Inject(Container& c) override { c(store, mainServer); }

    // The services have to be injected before this is called, as the capacity and the state of the
    // button are read from the store. The row then keeps itself up to date through the
    // subscription, without a new request for the list.
    void Set(const Shared<ClubWire::GetSearchClubsResItem>& data, int index, Callback<> onAction, Callback<> onPanel,
             bool isMyRequest) {
        _data = data;
        _clubView->Set(data->ClubInfo);
        _clubClashRankView->Set(data->ClubInfo->ClubClashRank);
        _membersText->SetText(
            Translator::T(LocKey::MEMBERS_FILL_TEXT, +data->MembersCurrently, OwnClub::Capacity(*store)));
        _bgImgMyRequest->SetActive(isMyRequest);
        // Rows with an even index get the background, so 0, 2 and 4 are marked and 1 and 3 are
        // not. A club already asked has its own background instead, never both.
        _bgImgEven->SetActive(!isMyRequest && index % 2 == 0);
        _actionButton->OnClick(this, [onAction] { onAction(); });
        _panelButton->OnClick(this, [onPanel] { onPanel(); });
        _refuseFriendInvButton->OnClick(this, &ClubSearchGetItem::RefuseInvitation);
        store->OnUserClubInvitationsDataChanged.Subscribe(this, &ClubSearchGetItem::Refresh);
        Refresh();
    }

private:
    // Yields the label of a button that can't be pressed, or nothing when the player may go ahead.
    // The order counts: the player's own club comes first, then the server's status, and last a
    // request that is still open.
    std::optional<std::string> WhyNot() const {
        using enum ClubWire::GetClubsResItemStatus;
        const auto& club = *_data->ClubInfo;
        if (club.Id == OwnClub::Id(*store))
            return LocText::ALREADY_IN_CLUB();
        switch (_data->Status) {
        case CAN_TRY_TO_JOIN:
            break;
        case CANT_TRY_TO_JOIN_CLUB_FULL:
            return LocText::CLUB_FULL();
        case CANT_TRY_TO_JOIN_BLACKLISTED:
            return LocText::YOU_VE_BEEN_BLACKLISTED();
        case CANT_TRY_TO_JOIN_REQUIREMENTS_NOT_MET:
            return Translator::T(LocKey::MINIMUM_LVL_X, LevelRequiredBy(club));
        // A status not known here blocks the button but leaves it the usual label, since there is
        // no reason to name.
        default:
            return LocText::JOIN();
        }
        // An earlier request matters only where the club has to approve. An open club can still be
        // joined directly, so its button stays usable.
        if (!IsOpen() && OwnClub::HasAsked(*store, club.Id))
            return Translator::LocalizedToUpper(LocText::REQUEST_SENT());
        return std::nullopt;
    }

    bool IsOpen() const { return _data->ClubInfo->MemberAquireMethod == ClubWire::MemberAquireMethod::Join; }

    // Derives everything that depends on the invitations from the store, and can be repeated at
    // will: each widget is set in both cases, so nothing is left over from the state before.
    void Refresh() {
        std::string host;
        if (const auto& data = store->UserClubInvitationsData())
            for (const auto& invitation : data->ClubInvitationsForUser)
                if (host.empty() && invitation->ClubId == _data->ClubInfo->Id && invitation->InvitingUserRep)
                    host = invitation->InvitingUserRep->Name;
        const std::optional<std::string> reason = WhyNot();
        _actionButton->SetInteractable(!reason);
        // With no reason against it the label tells what a press will do: join an open club, or
        // send a request to the others.
        _actionButtonText->SetText(reason.value_or(IsOpen() ? LocText::JOIN() : LocText::REQUEST()));
        _invitedByFriendText->SetText(Translator::T(LocKey::X_INVITED_YOU, ArabicSupportUtils::FixIfRtl(host)));
        _invitedByFriendText->SetActive(!host.empty());
        _refuseFriendInvButton->SetActive(!host.empty());
    }

    // Only a failure is answered here. The row isn't changed by hand on success; it follows the
    // store's event, to which Set has subscribed it.
    void RefuseInvitation() {
        ClubWire::DenyInvitationByUserReq request;
        request.ClubId = _data->ClubInfo->Id;
        mainServer->ClubService->DenyInvitationByUser(request).SetTarget(this).OnFailed(
            [] { Banners::DisplayNotification(LocText::UNKNOWN_ERROR()); });
    }

    ClubInfoRepresentation* store = nullptr;
    MainServerConnection* mainServer = nullptr;
    Ref<ClubBasicRepView> _clubView;
    Ref<ClubClashRankView> _clubClashRankView;
    Ref<Text> _membersText, _actionButtonText, _invitedByFriendText;
    Ref<Button> _actionButton, _panelButton, _refuseFriendInvButton;
    Ref<SceneObject> _bgImgEven, _bgImgMyRequest;
    Shared<ClubWire::GetSearchClubsResItem> _data;
};
KIVO_COMPONENT(ClubSearchGetItem)

class ClubFiltersDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("showFull", showFull)("showTooHigh", showTooHigh)("byRank", byRank)("byMembers", byMembers);
        f("ascending", ascending)("descending", descending)("open", open)("onRequest", onRequest)("anyType", anyType);
        f("minimumLevel", minimumLevel)("country", country)("Confirm", &ClubFiltersDialog::Confirm);
    }
    void Inject(Container& c) override { c(dialog); }

    // Shows the filters given as toggles. The first two ask the opposite of the request's fields,
    // hence the negation: OnlyNotFull true leaves showFull off. Confirm has to negate in the same
    // way.
    void Set(const ClubWire::GetClubsReq& filters, Callback<const ClubWire::GetClubsReq&> onConfirm) {
        _onConfirm = std::move(onConfirm);
        showFull->SetOn(!filters.OnlyNotFull);
        showTooHigh->SetOn(!filters.OnlyWithLowerMinLevelThanSender);
        // Neither of these two is on for the recommended order, and Confirm reads both being off
        // as RECOMMENDED again.
        byRank->SetOn(filters.FilterType == ClubWire::FilterType::BY_RANKING);
        byMembers->SetOn(filters.FilterType == ClubWire::FilterType::BY_MEMBER_COUNT);
        (filters.OrderTypeAscending ? ascending : descending)->SetOn(true);
        (filters.IgnoreMemberAquireMethod                                       ? anyType
             : filters.MemberAquireMethod == ClubWire::MemberAquireMethod::Join ? open
                                                                                : onRequest)
            ->SetOn(true);
        // A level below 1 means no limit and leaves the field empty. Confirm turns an empty field
        // back into 0, so the value survives the round trip.
        minimumLevel->SetText(filters.MinRequiredLevel < 1 ? "" : std::to_string(filters.MinRequiredLevel));
        country->Set(filters.CountryCode);
    }

private:
    void Confirm() {
        using enum ClubWire::FilterType;
        // Starts from a fresh request, not from the filters given to Set. Choosing the whole world
        // therefore simply leaves CountryCode at its default, and a country chosen earlier doesn't
        // linger.
        ClubWire::GetClubsReq filters;
        filters.OnlyNotFull = !showFull->IsOn();
        filters.OnlyWithLowerMinLevelThanSender = !showTooHigh->IsOn();
        // If both toggles should be on, the member count wins over the rank.
        filters.FilterType = byMembers->IsOn() ? BY_MEMBER_COUNT : byRank->IsOn() ? BY_RANKING : RECOMMENDED;
        filters.OrderTypeAscending = ascending->IsOn();
        filters.IgnoreMemberAquireMethod = anyType->IsOn();
        // With anyType on this falls back to Join, and IgnoreMemberAquireMethod above tells that
        // the method doesn't count.
        filters.MemberAquireMethod =
            onRequest->IsOn() ? ClubWire::MemberAquireMethod::RequestInvitation : ClubWire::MemberAquireMethod::Join;
        // Text that can't be read as an int gives 0, the same as no limit.
        filters.MinRequiredLevel = ParseNumber<int>(minimumLevel->GetText()).value_or(0);
        if (country->Code() != ClubCountryChoice::World)
            filters.CountryCode = country->Code();
        _onConfirm(filters);
        dialog->CloseDialog();
    }

    Ref<IDialog> dialog;
    Ref<Toggle> showFull, showTooHigh, byRank, byMembers, ascending, descending, open, onRequest, anyType;
    Ref<InputField> minimumLevel;
    Ref<ClubCountryChoice> country;
    Callback<const ClubWire::GetClubsReq&> _onConfirm;
};
KIVO_COMPONENT(ClubFiltersDialog)

KIVO_COMPONENT(ClubSearchPage)

void ClubSearchPage::Describe(Fields& f) {
    f("_joining", _joining)("_searchInputField", _searchInputField)("_searchButton", _searchButton)("_filterButton",
                                                                                                    _filterButton);
    f("_itemTemplate", _itemTemplate)("_topClampParent", _topClampParent)("_bottomClampParent", _bottomClampParent);
    f("_loadingPanel", _loadingPanel)("RefreshGetSearch", &ClubSearchPage::RefreshGetSearch);
    f("_emptyNotice", _emptyNotice)("ClearSearch", &ClubSearchPage::ClearSearch)("SelectFilters",
                                                                                 &ClubSearchPage::SelectFilters);
}

void ClubSearchPage::Inject(Container& c) {
    container = &c;
    c(dialogManager, mainServer, store);
}

void ClubSearchPage::Start() {
    // Both events can come while the page is hidden, and then no request is made for them.
    const auto refreshIfShown = [this] {
        if (IsActiveAndEnabled())
            RefreshGetSearch();
    };
    store->OnUserClubInvitationsDataChanged.Subscribe(this, refreshIfShown);
    _joining->OnListOutdated.Subscribe(this, refreshIfShown);
    // Text and filters exclude each other, since RefreshGetSearch ignores the filters as soon as
    // there is text. Only the button that would have an effect can be pressed.
    const auto offerSearchOrFilters = [this] {
        _searchButton->SetInteractable(!_searchInputField->GetText().empty());
        _filterButton->SetInteractable(_searchInputField->GetText().empty());
    };
    _searchInputField->OnChanged(this, offerSearchOrFilters);
    // Called once by hand, because the buttons must fit the field before the first change to it.
    offerSearchOrFilters();
}

// Sets the filters back before loading. Text that is still in the search field goes before them,
// as in any other refresh.
void ClubSearchPage::Open() {
    _filterOptions = ClubWire::GetClubsReq();
    _filterOptions.MinRequiredLevel = 0;
    _filterOptions.IgnoreMemberAquireMethod = true;
    _filterOptions.FilterType = ClubWire::FilterType::RECOMMENDED;
    _filterOptions.OnlyNotFull = true;
    _filterOptions.OnlyWithLowerMinLevelThanSender = false;
    RefreshGetSearch();
}

void ClubSearchPage::ClearSearch() {
    _searchInputField->SetText({});
    RefreshGetSearch();
}

void ClubSearchPage::SelectFilters() {
    dialogManager->CreateDialog<ClubFiltersDialog>("UI/ClubFiltersDialog")
        ->Set(_filterOptions, {this, [this](const ClubWire::GetClubsReq& filters) {
                                   _filterOptions = filters;
                                   // RefreshGetSearch notices by itself only a change of the text.
                                   // New filters during a load must be marked here, or the answer
                                   // to the old ones would be shown. With no load under way the
                                   // flag stays false and the next line loads at once.
                                   isOutdated = _refreshGetSearchInProgess;
                                   RefreshGetSearch();
                               }});
}

void ClubSearchPage::RefreshGetSearch() {
    // Lets one request through at a time. If "lion" is on its way and the field now says "tiger",
    // the list is marked as outdated and Show later asks for "tiger". A second call with unchanged
    // text sends nothing.
    if (std::exchange(_refreshGetSearchInProgess, true)) {
        isOutdated = isOutdated || soughtText != _searchInputField->GetText();
        return;
    }
    // Remembers what this request asks for, so that a later call can tell whether the field has
    // changed since.
    soughtText = _searchInputField->GetText();
    _loadingPanel->FadeIn(0.25f);
    _emptyNotice->SetActive(false);
    rows.Clear();
    if (soughtText.empty())
        return Load(mainServer->ClubService->GetClubs(_filterOptions), "GetClubs failed.");
    ClubWire::SearchClubReq request;
    request.TextToSearch = soughtText;
    Load(mainServer->ClubService->SearchClub(request), "SearchClub failed.");
}

// A template because the two requests have different answer types, which share a ResultList. The
// failure text is kept as a view until the answer comes, so it must outlive the call, as the
// string literals passed here do.
template <class Call> void ClubSearchPage::Load(Call call, std::string_view failure) {
    call.SetTarget(this).OnComplete([this](const auto& answer) { Show(answer.ResultList); }).OnFailed([this, failure] {
        LogUtil::LogError(failure);
        // A failure goes through Show as well, which frees the page for the next request and makes
        // up for a search that came in meanwhile.
        Show({});
        _emptyNotice->SetActive(false); // nobody knows whether there are any
    });
}

void ClubSearchPage::Show(const Results& results) {
    // Has to come before the refresh below, which would otherwise find a request still running and
    // send none.
    _refreshGetSearchInProgess = false;
    if (std::exchange(isOutdated, false))
        return RefreshGetSearch();
    _loadingPanel->FadeOut(0.25f);
    _emptyNotice->SetActive(results.empty());
    int index = 0;
    for (const auto& result : results) {
        if (!result || !result->ClubInfo)
            continue;
        // The callbacks below hold this shared pointer by value, so the club stays available for
        // as long as its row can be pressed.
        const ClubJoining::Club club = result->ClubInfo;
        const bool asked = OwnClub::HasAsked(*store, club->Id);
        const auto add = [&](Transform* parent) {
            const Ref<ClubSearchGetItem> row = rows.Add(*container, _itemTemplate, parent);
            row->Set(result, index, {this, [this, club] { _joining->JoinOrRequest(club); }},
                     {this, [this, club] { OnClubTouched.Raise(club->Id); }}, asked);
            return &row->GetRect();
        };
        RectTransform* row = add(nullptr);
        // A club already asked gets three rows: the one in the list, whose position is tracked,
        // and a copy at each edge that fills its parent. LateUpdate shows at most the copy on the
        // side where the row has gone.
        if (asked) {
            trackedRow = row;
            add(_topClampParent.Get())->FillParent();
            add(_bottomClampParent.Get())->FillParent();
        }
        // Counts only the rows really shown. Skipped results leave no gap, and the backgrounds
        // keep alternating.
        ++index;
    }
}

// Compares the same corner of the row and of each edge. With the top edge at 800 and the bottom
// one at 100, a row at 900 shows the top copy, one at 50 the bottom copy, and one at 400 neither.
// Without a tracked row both stay hidden.
void ClubSearchPage::LateUpdate() {
    const auto height = [](const Ref<RectTransform>& rect) { return rect->WorldCorners()[0].y; };
    _topClampParent->SetActive(trackedRow && height(trackedRow) > height(_topClampParent));
    _bottomClampParent->SetActive(trackedRow && height(trackedRow) < height(_bottomClampParent));
}

}
