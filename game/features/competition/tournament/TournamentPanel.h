/*
 * Declares the panel of the weekly tournament, which fills in the hooks of CompetitionPanel and
 * adds a countdown. Its data comes from two server answers: the week is kept in the tournament
 * representation, the standing in this class. The tabs choose a rank and rankPanel shows it.
 */
#pragma once
#include "game/features/competition/CompetitionPanel.h"
#include "game/services/rooms/CompetitionData.h"

namespace kivo {

class TournamentRankButton;
class TournamentRankPanel;

// This week's ladder of five ranks.
class TournamentPanel : public CompetitionPanel {
public:
    static constexpr char TOURNAMENT_TUTORIAL_SHOWN_KEY[] = "TOURNAMENT_TUTORIAL_SHOWN_KEY";

    TournamentPanel()
        : CompetitionPanel(TOURNAMENT_TUTORIAL_SHOWN_KEY, PersistentNotificationType::TournamentRankedUp) {}
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    void Update() override;

    bool IsTournamentLoaded() const { return isLoaded; }
    Ref<CanvasGroup> TimeLeftHighlight, RanksHighlight, RewardHighlight, PlayHighlight, EnterRankHighlight;

private:
    void Open() override;
    void Ask(int number) override;
    void StartTutorial() override;
    void OfferResult() override;
    bool IsResumed() const override;
    void ForgetResult() override;
    std::string PrizeText(const PersistentNotification& prize) const override;
    Callback<> CountingClaim(const Shared<PersistentNotification>& prize) const override;

    void Fill(const GetSelfRankDataRes& standing);
    void Select(int rankNo);

    Ref<Text> weekText, timeLeftText;
    Ref<TournamentRankPanel> rankPanel;
    Ref<SceneObject> completeOverlay;
    std::vector<Ref<TournamentRankButton>> rankButtons;

    // These three are set by Inject and not owned.
    TournamentRepresentation* tournament = nullptr;
    TournamentDataProvider* record = nullptr;
    RoomInfosRepresentation* rooms = nullptr;

    // Null until Fill has run. OfferResult and IsResumed read it without a check, so they may only
    // be called after that.
    Shared<GetSelfRankDataRes> selfRankDataRes;
    int selectedRankNo = 0, lastMatchWeekId = 0, lastActiveRankNo = 0, pointsIfResumed = 0;
    // The number of seconds on display, with -1 to force a redraw, then two moments in UTC ticks:
    // the reset being counted down to and the last one that caused a reload.
    std::int64_t secondsShown = -1, reset = 0, resetSeen = 0;
};

}
