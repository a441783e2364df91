#pragma once
#include "game/features/clubs/members/ClubMemberItem.h"
#include "game/features/clubs/members/CopiedRows.h"

namespace kivo {

class FadeInOut;
class MainServerConnection;

// A club's members, ranked in one of four ways. Who may expel sees those marked who have been away for a week.
class ClubMemberList : public KivoBehaviour {
public:
    enum class TabType { WeeklyCoins, MonthlyCoins, CurrentClashPoints, CurrentSeasonPoints };
    using Members = std::vector<ClubHelpers::MemberInfo>;

    static bool IsInactive(const ClubMemberExtensions::Member& member, std::int64_t requireNoLoginTimeUtcTicks);
    static Members Ranked(Members members, TabType tab, std::int64_t requireNoLoginTimeUtcTicks);

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;

    void Set(Members newMembers, ClubHelpers::MemberInfo self, TabType tab); // self is none for an outsider
    void RemoveInactivePlayers();

private:
    void Open(TabType tab);
    void SpawnRows();

    Container* container = nullptr;
    ClubInfoRepresentation* clubInfo = nullptr;
    MainServerConnection* mainServer = nullptr;
    std::vector<Ref<Toggle>> _tabs; // in the order of TabType
    Ref<ClubMemberItem> _itemTemplate;
    Ref<FadeInOut> _memberListFade;
    Ref<SceneObject> _inactiveBadge;
    CopiedRows rows;
    Members members;
    ClubHelpers::MemberInfo _selfMemberInfo;
    TabType _openedTabType = TabType::WeeklyCoins;
    std::vector<std::string> _inactivePlayerUserIds;
};

}
