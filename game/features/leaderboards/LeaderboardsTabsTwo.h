#pragma once
#include "game/ui/dialogs/IDialog.h"

namespace kivo {

class Image;
class LeaderboardList;
class Text;
class Toggle;

// The dialog of all boards: of players or of clubs, for a span of time, in the world or in the own country.
class LeaderboardsTabsTwo : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/LeaderboardsDialog";
    enum class TabType { Today, Yesterday, AllTime, ClubCurrentWeek, ClubLastWeek };

    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void Start() override;
    void Update() override;

    void OpenClubPanel(const std::string& clubId); // right after it was opened; empty for the own club

private:
    void SelectTab(TabType tab);
    void SetLocalizationInfo();
    void ShowPanel();
    void CloseIfOpenTwice();
    bool IsClubSide() const { return selectedTab >= TabType::ClubCurrentWeek; }

    Container* container = nullptr;
    std::vector<Ref<Toggle>> tabButtons;                           // in the order of TabType
    std::vector<Ref<LeaderboardList>> globalPanels, countryPanels; // the same
    Ref<Toggle> playerTabButton, clubTabButton, globalButton;
    Ref<SceneObject> countdown;
    Ref<Image> countryFlagImage;
    Ref<Text> leaderboardTypeText, timerText;

    TabType selectedTab = TabType::Today;
    Ref<LeaderboardList> currentlyVisiblePanel;
    std::string ClubId;
    std::int64_t shownSeconds = -1;
};

}
