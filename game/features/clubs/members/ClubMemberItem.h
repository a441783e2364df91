#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/features/clubs/members/ClubRoles.h"
#include "game/ui/tooltips/TooltipTriggers.h"

namespace kivo {

class ClubInfoRepresentation;
class FriendSentRequestsManager;
class FriendsManager;
class UserRepStorage;
class UserView;

// One member in a club's list. A touch offers what the player may do to them, or else opens the profile.
class ClubMemberItem : public KivoBehaviour, public ITooltipOptionProvider {
public:
    struct Shown {
        ClubHelpers::MemberInfo member;
        int index;
        std::int64_t score;
        bool scoreIsClashPoints;
        bool seenByMember; // outsiders learn neither when somebody was online nor get to ask for friendship
        bool isInactive;
        std::function<ClubHelpers::Options()> getOptions;
    };

    void Describe(Fields& f) override;
    void Inject(Container& c) override;

    void Set(Shown newShown);
    ClubHelpers::Options GetOptions() override;

private:
    void ShowLastOnline(std::int64_t ticks);
    void RefreshFriendButton();

    Container* container = nullptr;
    ClubInfoRepresentation* clubInfo = nullptr;
    FriendsManager* friends = nullptr;
    FriendSentRequestsManager* sentRequests = nullptr;
    UserRepStorage* user = nullptr;
    Ref<UserView> _userView;
    Ref<Image> _background;
    Ref<Text> _numberText, _rankText, _coinsText, _lastOnlineTimeText, _friendStateText;
    Ref<SceneObject> _coinsImg, _clashPointsImg;
    Ref<DisplayTooltipWithOptionsOnTouch> _clickPanel;
    Ref<Button> _friendInvButton;
    Color _evenColor, _oddColor, _inactiveColor, _coinsTextColor, _clashPointsTextColor;
    Shown shown{};
};

}
