/*
 * Switches between player boards by two choices, the time span and the world or country scope.
 * Each toggle goes through Follow, which updates its look and then lets ShowPanel work out the one
 * panel to show. Start must finish before Update runs, since it sets the visible panel that the
 * timer reads.
 */
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/features/leaderboards/LeaderboardList.h"
#include "game/localization/LocText.h"
#include "game/player/portraits/countries/FlagLoader.h"
#include "game/services/account/UserRepStorage.h"

namespace kivo {

// The boards of players alone, on tabs that come forward when they are chosen.
class LeaderboardsTabs : public KivoBehaviour {
public:
    // The values serve as indexes into the tab buttons and both panel lists, so a change of order
    // here needs the same change in all three.
    enum class TabType { Today, Yesterday, AllTime };

    void Describe(Fields& f) override {
        f("tabButtons", tabButtons)("globalButton", globalButton)("countryButton", countryButton);
        f("globalPanels", globalPanels)("countryPanels", countryPanels)("countryFlagImage", countryFlagImage);
        f("timerText", timerText)("selectedButtonColor", selectedButtonColor);
        f("deselectedButtonColor", deselectedButtonColor);
    }
    void Inject(Container& c) override { container = &c; }

    void Start() override {
        countryFlagImage->SetSprite(
            container->Get<FlagLoader>()->GetFlag(container->Get<UserRepStorage>()->UserRepData()->CountryCode));
        // Follow applies the present state of each toggle at once, so after this loop selectedTab
        // matches the tab that is switched on.
        for (std::size_t i = 0; i < tabButtons.size(); ++i)
            Follow(tabButtons[i], [this, i](bool on) {
                const Ref<Toggle>& tab = tabButtons[i];
                tab->GetComponent<Image>()->SetColor(on ? selectedButtonColor : deselectedButtonColor);
                Tween::AnchoredX(&tab->Owner(), on ? -30 : 0, 0.1f);
                // Only the tab that goes on changes the selection. When the old tab reports off
                // first, ShowPanel finds the same panel still chosen and does nothing.
                if (on)
                    selectedTab = static_cast<TabType>(i);
            });
        // The scope is captured by copy, because the handler outlives the list this loop runs
        // over.
        for (const Ref<Toggle>& scope : {globalButton, countryButton})
            Follow(scope, [scope](bool on) { Tween::AnchoredY(&scope->Owner(), on ? 30 : 0, 0.1f); });
        // Follow calls ShowPanel only on later changes, so the first panel has to be shown here.
        ShowPanel();
    }

    // Only today's board ends; its time goes on behind the others.
    void Update() override {
        // The reset time is empty until the board has loaded; until then the earlier end stays in
        // use.
        if (selectedTab == TabType::Today && currentlyVisiblePanel->ResetTicksUTC())
            end = DateTime(*currentlyVisiblePanel->ResetTicksUTC(), DateKind::Utc);
        const TimeSpan left = end - DateTime::UtcNow();
        const auto digits = [](int number) { return Format("{0:00}", number); };
        // Once the end has passed the text is left as it was, so it never counts into negative
        // time.
        if (left > TimeSpan())
            timerText->SetText(Translator::T(LocKey::LEADERBOARD_ENDS_IN_FULL, digits(left.Hours()),
                                             digits(left.Minutes()), digits(left.Seconds())));
    }

private:
    // Brings the look in line at once, then on every change. In the handler show comes before
    // ShowPanel, because it may set the selectedTab that ShowPanel reads.
    void Follow(const Ref<Toggle>& button, std::function<void(bool)> show) {
        show(button->IsOn());
        button->OnChanged(this, [this, show = std::move(show)](bool on) {
            show(on);
            ShowPanel();
        });
    }

    void ShowPanel() {
        // Only the global toggle is asked for the scope; whenever it is off, the country panels
        // are used.
        const auto& panels = globalButton->IsOn() ? globalPanels : countryPanels;
        LeaderboardList::FadeOver(currentlyVisiblePanel, panels.at(static_cast<std::size_t>(selectedTab)));
    }

    Container* container = nullptr;
    std::vector<Ref<Toggle>> tabButtons;                           // in the order of TabType
    std::vector<Ref<LeaderboardList>> globalPanels, countryPanels; // the same
    Ref<Toggle> globalButton, countryButton;
    Ref<Image> countryFlagImage;
    Ref<Text> timerText;
    Color selectedButtonColor, deselectedButtonColor;

    TabType selectedTab = TabType::Today;
    Ref<LeaderboardList> currentlyVisiblePanel;
    DateTime end;
};
KIVO_COMPONENT(LeaderboardsTabs)

}
