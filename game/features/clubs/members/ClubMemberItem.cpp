/*
 * Fills one row of a club's member list and keeps it current. Set takes everything the row needs
 * in a Shown, which stays in the item because later callbacks read it: the online event, the
 * friend button and the touch panel, whose options come from GetOptions. ShowLastOnline and
 * RefreshFriendButton are run by Set and again when something changes, so each works out its part
 * of the row anew.
 */
#include "game/features/clubs/members/ClubMemberItem.h"

#include "engine/ui/Shadow.h"
#include "game/features/clubs/members/OwnClub.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/localization/LocText.h"
#include "game/player/contacts/FriendRequests.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/account/UserRepStorage.h"

namespace kivo {

KIVO_COMPONENT(ClubMemberItem)

void ClubMemberItem::Describe(Fields& f) {
    f("_userView", _userView)("_background", _background)("_numberText", _numberText)("_rankText", _rankText);
    f("_coinsText", _coinsText)("_coinsImg", _coinsImg)("_clashPointsImg", _clashPointsImg)("_clickPanel", _clickPanel);
    f("_lastOnlineTimeText", _lastOnlineTimeText)("_friendInvButton", _friendInvButton)("_friendStateText",
                                                                                        _friendStateText);
    f("_evenColor", _evenColor)("_oddColor", _oddColor)("_inactiveColor", _inactiveColor);
    f("_coinsTextColor", _coinsTextColor)("_clashPointsTextColor", _clashPointsTextColor);
}

void ClubMemberItem::Inject(Container& c) {
    container = &c;
    c(clubInfo, friends, sentRequests, user);
}

void ClubMemberItem::Set(Shown newShown) {
    shown = std::move(newShown);
    const ClubMemberExtensions::Member member = shown.member->ClubMember;
    _userView->Set(shown.member->UserRep);
    _numberText->SetText(Format("#{0}", shown.index + 1));
    _background->SetColor(shown.isInactive ? _inactiveColor : shown.index % 2 ? _oddColor : _evenColor);
    _clickPanel->Set(this, {});

    _rankText->SetText(ClubMemberExtensions::GetTranslatedRoleText(member));
    _rankText->SetColor(ClubMemberExtensions::GetRelatedColor(member));
    _rankText->SetActive(!_rankText->GetText().empty());

    _coinsImg->SetActive(!shown.scoreIsClashPoints);
    _clashPointsImg->SetActive(shown.scoreIsClashPoints);
    _coinsText->SetText(GameUtil::FormatChips(shown.score));
    _coinsText->SetColor(shown.scoreIsClashPoints ? _clashPointsTextColor : _coinsTextColor);

    _lastOnlineTimeText->SetActive(shown.seenByMember);
    // Without a member record there is no time to show; -1 leads ShowLastOnline to an empty text.
    ShowLastOnline(member ? +member->LastOnlineTimeTicks : -1);
    clubInfo->OnMemberOnlineStateChange.Subscribe(this, [this](std::int64_t ticks, const UserRepRef& who) {
        if (who && who->UserId == shown.member->UserRep->UserId)
            ShowLastOnline(ticks);
    });

    _friendInvButton->OnClick(this, [this] {
        // Off while the request runs, so that it is not sent twice. Success and failure both lead
        // to RefreshFriendButton, which turns the button on again or puts the text in its place.
        _friendInvButton->SetInteractable(false);
        const Callback<> refresh(this, &ClubMemberItem::RefreshFriendButton);
        sentRequests->SendFriendRequest(shown.member->UserRep, refresh, refresh);
    });
    RefreshFriendButton();
}

ClubHelpers::Options ClubMemberItem::GetOptions() {
    ClubHelpers::Options options = shown.getOptions();
    // This single option has no text, so it is marked for direct use: a tooltip would have nothing
    // to offer for reading.
    if (options.empty())
        options.push_back({.OnClick = {this,
                                       [this] {
                                           ClubHelpers::OpenProfile(*container, shown.member->UserRep->UserId,
                                                                    shown.seenByMember);
                                       }},
                           .TextTranslated = {},
                           .AllowDirectUseIfThisIsOnlyOption = true});
    return options;
}

void ClubMemberItem::ShowLastOnline(std::int64_t ticks) {
    const bool online = ticks == ClubInfoRepresentation::OnlineNow;
    _lastOnlineTimeText->SetColor(online ? Color{0, 1, 0, 1} : Color{0.5f, 0.5f, 0.5f, 1});
    _lastOnlineTimeText->GetComponent<Outline>()->SetEnabled(online); // the green is too bright for the row
    // OnlineNow is a marker, not a time, so it is dealt with before any reckoning. Any other
    // negative value means that the time is unknown and leaves the text empty.
    if (online || ticks < 0)
        return _lastOnlineTimeText->SetText(online ? Translator::LocalizedToUpper(LocText::USER_STATE_ONLINE()) : "");
    // Only the largest unit that reaches 1 is shown, cut down and not rounded: 47 hours give "1d",
    // 90 minutes give "1h", and 40 seconds end at the last text.
    const TimeSpan away(TimeGetter::UtcNow().Ticks() - ticks);
    _lastOnlineTimeText->SetText(Translator::T(LocKey::ONLINE_X,
                                               away.Days() >= 1          ? Format("{0}d", away.Days())
                                                   : away.Hours() >= 1   ? Format("{0}h", away.Hours())
                                                   : away.Minutes() >= 1 ? Format("{0}m", away.Minutes())
                                                                         : "< 1m"));
}

void ClubMemberItem::RefreshFriendButton() {
    const std::string& userId = shown.member->UserRep->UserId;
    const bool offered = shown.seenByMember && userId != user->UserId();
    const bool asked = sentRequests->IsFriendRequested(userId), settled = asked || friends->IsYourFriend(userId);
    // At most one of button and text is shown. The player's own row, and rows seen by outsiders,
    // have neither.
    _friendInvButton->SetActive(offered && !settled);
    _friendInvButton->SetInteractable(true);
    _friendStateText->SetActive(offered && settled);
    _friendStateText->SetText(asked ? LocText::INVITED() : LocText::FRIEND());
}

}
