/*
 * Draws the clash's season: shields, finished battles, labels for phase, season and timer, and the
 * rewards of the highest division. The list of battles asks the server for its logs, sorts them
 * and copies a template row for each, which then fills itself from its log. The labels share a
 * base that listens to the stored clash state while enabled and hands it to Show, where each
 * subclass picks its text. DivisionRewards is the common filter for any view that lists a
 * division's rewards.
 */
#include "game/features/clubs/clash/SeasonViews.h"

#include "game/features/clubs/clash/MockClubData.h"
#include "game/features/clubs/dialog/ClubDialog.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/ui/motion/FadeInOut.h"
#include "game/ui/rewards/RewardContainerView.h"
#include "game/ui/text/Countdowns.h"
#include "protocol/clients/ClubClashService.h"

namespace kivo {

KIVO_COMPONENT(ClubClashShieldsView)
KIVO_COMPONENT(ClubClashSeasonLogView)
KIVO_COMPONENT(ClubClashDialogSeasonalLogsView)

void ClubClashShieldsView::Describe(Fields& f) {
    f("shieldsActiveObjects", shieldsActiveObjects)("_shieldsText", _shieldsText);
}

void ClubClashShieldsView::Set(int count) {
    // Lights the first count objects and turns the rest off: with 2 of three, places 0 and 1 pass
    // the test. A count above the number of objects lights them all, while the text still gives
    // the true number.
    for (int place = 0; const Ref<SceneObject>& shield : shieldsActiveObjects)
        shield->SetActive(place++ < count);
    _shieldsText->SetText(Format("x{0}", count));
}

void ClubClashSeasonLogView::Describe(Fields& f) {
    f("_opponent", _opponent)("_background", _background)("_normalWinObj", _normalWinObj)("_dominationWinObj",
                                                                                          _dominationWinObj);
    f("_resultText", _resultText)("_shieldLossIndicator", _shieldLossIndicator)("_winColor", _winColor)("_lossColor",
                                                                                                        _lossColor);
    f("_drawColor", _drawColor)("OpenOpponent", &ClubClashSeasonLogView::OpenOpponent);
}

void ClubClashSeasonLogView::Inject(Container& c) {
    c(_dialogManager);
}

void ClubClashSeasonLogView::Set(const ClashWire::ClubClashSeasonContributionLog& log) {
    // Widened before subtracting, so that two scores far apart can't overflow an int. The sign
    // decides win, loss or draw for the whole row.
    const std::int64_t lead = std::int64_t{log.SelfClubScore} - log.OpponentClubScore;
    // A rank before the battle below 1 counts as 1, so going from 0 to 1 shows as no change and
    // not as a rise.
    const int before = std::max<int>(1, log.SelfClubRankBefore), after = log.SelfClubRankAfter;
    // Kept for OpenOpponent, which does nothing while it is empty, as it is for a log without an
    // opponent.
    _opponentClubId = log.OpponentClub ? std::string(log.OpponentClub->Id) : "";
    _opponent->Set(log.OpponentClub);
    _background->SetColor(lead > 0 ? _winColor : lead < 0 ? _lossColor : _drawColor);
    // The sign is dropped from the number because the chosen text already says whether it was a
    // win or a loss: -46 reads as a loss by 46.
    _resultText->SetText(lead == 0 ? LocText::CLUB_CLASH_SEASON_LOG_DRAW()
                                   : Translator::T(lead > 0 ? LocKey::CLUB_CLASH_SEASON_LOG_WIN_USED_WITH_POINT_NUMBER
                                                            : LocKey::CLUB_CLASH_SEASON_LOG_LOSS_USED_WITH_POINT_NUMBER,
                                                   std::abs(lead)));
    for (const Ref<Image>& arrow : {_normalWinObj, _dominationWinObj}) {
        // Colour follows the score and direction follows the rank, so the two are independent: a
        // lost battle can still show an arrow for a rise, in the colour of a loss.
        arrow->SetColor(ColorExtensions::FromHtml(lead < 0 ? "#FF4567" : "#20DBA9FF"));
        arrow->GetTransform().SetLocalEuler({0, 0, after < before ? 180 : 0});
    }
    _normalWinObj->SetActive(after != before);
    // The second arrow is for rises of two ranks or more: 3 to 5 passes (4 > 3), 3 to 4 doesn't (3
    // > 3). A fall never shows it, however deep.
    _dominationWinObj->SetActive(after - 1 > before);
    // Both conditions are needed: a battle that was won or drawn shows no loss of shields,
    // whatever the counts say.
    _shieldLossIndicator->SetActive(lead < 0 && log.SelfClubShieldsAfter < log.SelfClubShieldsBefore);
}

void ClubClashSeasonLogView::OpenOpponent() {
    if (!_opponentClubId.empty())
        ClubDialog::Open(*_dialogManager)->OpenClubPanel(_opponentClubId);
}

void ClubClashDialogSeasonalLogsView::Describe(Fields& f) {
    f("_template", _template)("_loading", _loading);
}

void ClubClashDialogSeasonalLogsView::Inject(Container& c) {
    // Kept because rows are created only when an answer arrives, long after injection. The
    // container has to outlive this view.
    container = &c;
    c(_mainServerConnection);
}

void ClubClashDialogSeasonalLogsView::SetSeasonLogs(const std::string& clubId) {
    // The rows go at once, so those of the club shown before don't stand under the loading sign.
    _spawned.Clear();
    _loading->FadeIn(0.25f);
    ClashWire::GetClashSeasonLogsReq request;
    // With an empty id the field stays unset, and the request names no club.
    if (!clubId.empty())
        request.ClubId = clubId;
    _mainServerConnection->ClubClashService->GetClashSeasonLogs(request)
        .SetTarget(this)
        .DelayUntilAuthenticated()
        .OnComplete([this](const ClashWire::GetClashSeasonLogsRes& answer) {
            // Asked when the answer arrives, not when the request is sent, so the mock's keys must
            // be held at that moment. The made-up logs replace the real ones and then take the
            // same path.
            auto logs = (MockClubData::ShouldShowMockData() ? MockClubData::SeasonContributionLogs() : answer).Logs;
            // Newest first by ticks; logs of the same tick keep the order they came in.
            std::ranges::stable_sort(logs.Edit(), std::greater(), [](const auto& log) { return +log->TimeTicksUtc; });
            _loading->FadeOut(0.25f);
            // Cleared again because a second call may have been made before the first was
            // answered. Without this the rows of both answers would pile up.
            _spawned.Clear();
            for (const auto& log : logs)
                _spawned.Add(*container, _template)->Set(*log);
        });
}

// Returns a filtered copy, so the stored reward info stays whole. Missing info and a division
// without an entry both give an empty list, and null rewards are dropped along with trophies, so
// callers may dereference what they get.
std::vector<Shared<DataMainServer::ClaimableReward::Reward>> DivisionRewards(const Shared<ClashWire::RewardInfo>& info,
                                                                             int division) {
    if (!info || !info->RewardListByDivision.contains(division))
        return {};
    auto rewards = info->RewardListByDivision.at(division);
    std::erase_if(rewards, [](const auto& reward) { return !reward || !reward->Trophy.empty(); });
    return rewards;
}

// A label that follows the state of the clash while it is shown.
class ClubClashLabel : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("_toUpper", _toUpper); }
    void Inject(Container& c) override { c(clash); }
    void OnEnable() override {
        // Changes that happen while the label is disabled aren't heard, hence the refresh right
        // after subscribing. OnDisable must undo this, or each time it is enabled would add
        // another subscription.
        clash->OnChanged.Subscribe(this, &ClubClashLabel::Refresh);
        Refresh();
    }
    void OnDisable() override { clash->OnChanged.Unsubscribe(this, &ClubClashLabel::Refresh); }

protected:
    // The state is passed on as stored and may be null, before the first answer for instance, so
    // each override has to test it.
    virtual void Show(const ClubClashMediumInfoRepStorage::State& state) = 0;
    void Write(const std::string& text) {
        GetComponent<Text>()->SetText(_toUpper ? Translator::LocalizedToUpper(text) : text);
    }

    ClubClashMediumInfoRepStorage* clash = nullptr;

private:
    void Refresh() { Show(clash->ClubClashStateOfClub_MediumInfo()); }
    bool _toUpper = true;
};

class ClubClashClashNumberText : public ClubClashLabel {
    void Show(const ClubClashMediumInfoRepStorage::State& state) override {
        std::string_view key = LocKey::CLUB_CLASH_DIALOG_CLASH_PHASE_NUMBER;
        // Both indexes count from 0 and are shown from 1: a current index of 3 and a last of 25
        // read as 4 and 26. Without a state the numbers are left blank.
        Write(state ? Translator::T(key, state->CurrentPhaseIndex + 1LL, state->LastPhaseIndexOfCurrentSeason + 1LL)
                    : Translator::T(key, "", ""));
    }
};
KIVO_COMPONENT(ClubClashClashNumberText)

class ClubClashSeasonNumberText : public ClubClashLabel {
    void Show(const ClubClashMediumInfoRepStorage::State& state) override {
        Write(Translator::T(LocKey::CLUB_CLASH_DIALOG_SEASON_NUMBER, state ? +state->SeasonNumber : 0));
    }
};
KIVO_COMPONENT(ClubClashSeasonNumberText)

// Says what comes next, and sets a countdown to it.
class ClubClashClashTimerText : public ClubClashLabel {
    void Describe(Fields& f) override {
        ClubClashLabel::Describe(f);
        f("_timer", _timer).Required();
    }

    void Show(const ClubClashMediumInfoRepStorage::State& state) override {
        // Without a state, text and timer stay as they were.
        if (!state)
            return;
        const auto& waiting = state->CurrentClashWaitingState;
        // In the last phase the presence of a waiting or battle state isn't enough, so the storage
        // is asked which phase runs now. If the season ends with the waiting phase, there is no
        // next clash to count down to, and the choice moves on to the battle's end or the
        // season's. In earlier phases a state that is present decides, waiting before battle.
        const bool last = state->CurrentPhaseIndex == state->LastPhaseIndexOfCurrentSeason;
        if (last ? clash->IsServerSideWaitingPhaseNow() && !waiting->WillSeasonEndAfterEndOfWaitingPhase
                 : !waiting.IsNone())
            CountDown(LocKey::CLASH_NEXT_CLASH_STARTS_IN_TIMER, waiting->NextClashStartTimeUtc);
        else if (last ? clash->IsClientSideBattlePhaseNow() : !state->CurrentClashBattleState.IsNone())
            CountDown(LocKey::CLASH_BATTLE_ENDS_IN_TIMER, state->CurrentClashBattleState->EndTimeTicksUtc);
        else
            CountDown(LocKey::CLASH_SEASON_ENDS_IN, state->CurrentSeasonEndTimeTicksUtc);
    }

    void CountDown(std::string_view caption, std::int64_t ticks) {
        Write(Translator::T(caption));
        _timer->SetTimestampUTC(ticks);
    }

    Ref<DateTimeTimer_Above1dayDH_Under1dayHMS> _timer;
};
KIVO_COMPONENT(ClubClashClashTimerText)

// Fills a list of rewards with the most that a season can bring: what members of the highest division get.
class ClubClashHighestDivisionSeasonalRewardsView : public KivoBehaviour {
public:
    void Inject(Container& c) override { c(general); }
    void Start() override {
        const auto& info = general->ClubClashGeneralFeatureInfo();
        if (!info || !info->SeasonRewardsInfo)
            return;
        // If the server lists no divisions this stays 0, for which DivisionRewards finds no entry,
        // and the list is set empty.
        int highest = 0;
        for (const auto& [division, rewards] : info->SeasonRewardsInfo->RewardListByDivision)
            highest = std::max(highest, division);
        GetComponent<RewardContainerView>()->Set(DivisionRewards(info->SeasonRewardsInfo, highest));
    }

private:
    ClubClashGeneralFeatureInfoRepStorage* general = nullptr;
};
KIVO_COMPONENT(ClubClashHighestDivisionSeasonalRewardsView)

}
