#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

class ClubClashMediumInfoRepStorage;
class ClubInfoRepresentation;
class FirstClubJoinRewardDisplayer;
class LastReadClubMessage;
class TooltipWithOptionsManager;
struct Entrances;

// The one way to the clubs: their list, founding one, a club's page, and the clash. Whoever opens it names the page:
//
//   ClubDialog::Open(*dialogManager)->OpenClubPanel(clubId);
class ClubDialog : public KivoBehaviour {
public:
    static Ref<ClubDialog> Open(DialogManager& dialogs) { return dialogs.CreateDialog<ClubDialog>("UI/ClubDialog"); }
    static Ref<IDialog> OpenOnClashPage(DialogManager& dialogs); // for a sequence, which waits for the dialog

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void OnDestroy() override;

    void OpenClubPanel(const std::string& clubId = {}); // none: the player's own
    void OpenClubClashPanel();
    void SetAsClubMemberWannabe(bool startWithSearchPanel);
    void OpenSearchPanel();
    void OpenCreatePanel() { ShowPage(createPage); }
    void CloseDialog() { dialog->CloseDialog(); }

    const std::string& LastOpenedClubId() const { return lastOpenedClubId; }

private:
    struct Page {
        Ref<SceneObject> content, selection;
        Ref<Button> tab;
        void Describe(Fields& f);
    };
    enum class Visitor { Member, WithoutClub, Onlooker }; // the last only looks at another club

    void ShowPage(const Page& page);
    void ShowTabsFor(Visitor visitor);
    void OpenOwnClub() { OpenClubPanel(); }
    void OpenTouchedClub(const std::string& clubId);
    void OpenLeaderboard();
    void OpenChat();
    void FollowClubChange();
    void UpdateChatButton();
    std::vector<Ref<ClubDialog>> OpenedInstanceList() const; // the foremost last

    Ref<IDialog> dialog;
    Ref<DialogManager> dialogManager;
    Ref<TooltipWithOptionsManager> tooltips;
    ClubInfoRepresentation* store = nullptr;
    ClubClashMediumInfoRepStorage* clash = nullptr;
    LastReadClubMessage* lastRead = nullptr;
    FirstClubJoinRewardDisplayer* firstJoinReward = nullptr;
    Entrances* entrances = nullptr;

    Page searchPage, createPage, clubPage, clashPage;
    Ref<SceneObject> _leaderboardButton, _clubChatButton, _clubChatUnreadMessagesGo, _clashDisabledServerSideIndicator;
    Ref<Text> _clubChatOnlineMembersText;

    std::string lastOpenedClubId;
    bool _didOpenClashPage = false;
};

}
