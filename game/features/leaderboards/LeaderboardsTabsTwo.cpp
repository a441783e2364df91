/*
 * Runs the dialog of player and club boards. The selected tab is the central state: it decides the
 * side, which tab buttons are visible, the heading, the panel and whether a countdown runs.
 * Changes of tab or side go through SelectTab and end in ShowPanel, while a change of scope goes
 * to ShowPanel directly. OpenClubPanel only stores its choice, so it has to run before Start,
 * which acts on it.
 */
#include "game/features/leaderboards/LeaderboardsTabsTwo.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/features/leaderboards/ClubLeaderboardDisplay.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/localization/LocText.h"
#include "game/localization/SupportedLanguages.h"
#include "game/player/portraits/countries/FlagLoader.h"
#include "game/services/account/UserRepStorage.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/text/Countdowns.h"

namespace kivo {

KIVO_COMPONENT(LeaderboardsTabsTwo)

constexpr const char* boardHeadings[] = {"LEADERBOARD_BUTTON_TODAY", "LEADERBOARD_BUTTON_YESTERDAY",
                                         "LEADERBOARD_BUTTON_ALLTIME", "CURRENT_WEEK", "LAST_WEEK"};

void LeaderboardsTabsTwo::Describe(Fields& f) {
    f("tabButtons", tabButtons)("globalPanels", globalPanels)("countryPanels", countryPanels);
    f("playerTabButton", playerTabButton)("clubTabButton", clubTabButton)("globalButton", globalButton);
    f("countryFlagImage", countryFlagImage)("leaderboardTypeText", leaderboardTypeText);
    f("countdown", countdown)("timerText", timerText);
}

void LeaderboardsTabsTwo::OpenClubPanel(const std::string& clubId) {
    ClubId = clubId;
    selectedTab = TabType::ClubCurrentWeek;
}

void LeaderboardsTabsTwo::Start() {
    // The own club fills in only when no club was asked for. Without either, the id stays empty.
    if (const auto own = OwnClubOf(*container); own && ClubId.empty())
        ClubId = own->Id;
    (IsClubSide() ? clubTabButton : playerTabButton)->SetOn(true);
    SelectTab(selectedTab);

    // Listeners are attached only after the first selection, so the SetOn calls above cannot come
    // back through them. Later, SelectTab has already stored the tab when it switches the toggle
    // on, and the comparison ends the loop there.
    const auto selecting = [this](TabType tab) {
        return [this, tab](bool on) {
            if (on && tab != selectedTab)
                SelectTab(tab);
        };
    };
    for (std::size_t i = 0; i < tabButtons.size(); ++i)
        tabButtons[i]->OnChanged(this, selecting(static_cast<TabType>(i)));
    // One listener serves both sides: on leads to the current club week, off to today's players.
    // If the side already fits, the chosen tab is kept.
    clubTabButton->OnChanged(this, [this](bool on) {
        if (on != IsClubSide())
            SelectTab(on ? TabType::ClubCurrentWeek : TabType::Today);
    });
    globalButton->OnChanged(this, &LeaderboardsTabsTwo::ShowPanel);
}

void LeaderboardsTabsTwo::SelectTab(TabType tab) {
    // Must come first, since IsClubSide and ShowPanel below read it.
    selectedTab = tab;
    // Shows only the tabs of the current side. For ClubLastWeek, indexes 0 to 2 are hidden and 3
    // and 4 shown; for Today it is the other way round.
    for (std::size_t i = 0; i < tabButtons.size(); ++i)
        tabButtons[i]->SetActive((static_cast<TabType>(i) >= TabType::ClubCurrentWeek) == IsClubSide());
    tabButtons[static_cast<int>(tab)]->SetOn(true);
    ShowPanel();
}

void LeaderboardsTabsTwo::SetLocalizationInfo() {
    std::string country = container->Get<UserRepStorage>()->UserRepData()->CountryCode;
    // On the club side the country of the player's own club wins over that of the account, even
    // when ClubId names another club. A club without a country code leaves the account's in place.
    if (const auto club = OwnClubOf(*container); IsClubSide() && club && !club->CountryCode.empty())
        country = club->CountryCode;
    countryFlagImage->SetSprite(container->Get<FlagLoader>()->GetFlag(country));
    const std::string scope =
        globalButton->IsOn() ? LocText::LEADERBOARD_GLOBAL() : CountryNameFinder::GetCountryNameInEnglish(country);
    // The headings are indexed by TabType, so they need one entry for each value in the same
    // order.
    const std::string board = Translator::T(boardHeadings[static_cast<int>(selectedTab)]);
    const bool rightToLeft = SupportedLanguages::IsRightToLeft(Translator::Instance().CurrentLanguage());
    // For right-to-left languages the parts and the comma are swapped: "Today, Global" becomes
    // "Global ,Today".
    leaderboardTypeText->SetText(rightToLeft ? scope + " ," + board : board + ", " + scope);
}

void LeaderboardsTabsTwo::ShowPanel() {
    SetLocalizationInfo();
    const Ref<LeaderboardList> panel =
        (globalButton->IsOn() ? globalPanels : countryPanels).at(static_cast<int>(selectedTab));
    // Has to come before FadeOver, which enables the panel and so starts its first request. Player
    // boards lack this component and are skipped.
    if (const auto clubs = panel->GetComponent<ClubLeaderboardDisplay>())
        clubs->Set(ClubId, {this, &LeaderboardsTabsTwo::CloseIfOpenTwice});
    LeaderboardList::FadeOver(currentlyVisiblePanel, panel);
}

// Boards lead to clubs and clubs to boards: the pile of dialogs must not grow without end.
void LeaderboardsTabsTwo::CloseIfOpenTwice() {
    const auto isBoard = [](const Ref<IDialog>& dialog) {
        return static_cast<bool>(dialog->GetComponent<LeaderboardsTabsTwo>());
    };
    // This dialog counts as well while it is active, so a count of 1 leaves it open. With 2 or
    // more it closes itself after 0.35 seconds.
    if (std::ranges::count_if(container->Get<DialogManager>()->ActiveDialogs(), isBoard) >= 2)
        RunAfter(0.35f, [this] { GetComponent<IDialog>()->CloseDialog(); });
}

// Each board that is still running counts down to its own end.
void LeaderboardsTabsTwo::Update() {
    const bool isRunning = selectedTab == TabType::Today || selectedTab == TabType::ClubCurrentWeek;
    const std::optional<std::int64_t>& end = currentlyVisiblePanel->ResetTicksUTC();
    // An empty optional compares as less than any number, so this hides the countdown both before
    // the board has loaded and when its end is 0.
    countdown->SetActive(isRunning && end > 0);
    // Also guards the dereference below, as the countdown is active only when there is an end.
    if (!countdown->IsActiveSelf())
        return;
    const TimeSpan left = UtcMoment(*end) - TimeGetter::UtcNow();
    const auto seconds = static_cast<std::int64_t>(left.TotalSeconds());
    // The text is rewritten only when the whole second changes: 59.8 and 59.2 seconds both give
    // 59. The starting value of -1 lets the first countdown through.
    if (std::exchange(shownSeconds, seconds) != seconds)
        timerText->SetText(TimeLeftText::DaysOrClock(left));
}

}
