/*
 * Declares the tab of a rank and the panel that shows the selected rank. Neither loads anything:
 * the owner hands them the standing and listens to their events. A tab reports its rank number
 * when clicked, and the panel reports whether entering succeeded.
 */
#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "game/features/competition/Entering.h"
#include "game/services/rooms/CompetitionData.h"

namespace kivo {

class TutorialHandController;

// The tab of one rank, with a picture of its table.
class TournamentRankButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { scene = &c; }
    void Awake() override;

    void SetSelfRankInfo(const GetSelfRankDataRes& standing, const std::string& boardId);
    void SetSelected(bool selected);

    // Counted from 1, like the ranks in the standing that it is compared with.
    int RankNo = 0;
    Event<int> OnSelect;

private:
    Ref<Button> button;
    Ref<Image> boardImage;
    Ref<SceneObject> normalBackground, selectedBackground, finishedMarker, enteredMarker;
    Container* scene = nullptr;
};

// One rank from left to right: enter it, play for its points, get its reward.
class TournamentRankPanel : public KivoBehaviour {
public:
    // Both are counted back from the reset. A player who enters 8 hours before it has to confirm,
    // and is reminded 2 hours later.
    static constexpr int LATE_ENTRY_HOURS = 9, REMINDER_HOURS = 6;

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    void Update() override;
    // Update no longer runs on a disabled panel, so the hand has to be stopped here.
    void OnDisable() override { StopHand(); }

    void Show(const Shared<GetTournamentInfoRes>& newWeek, const Shared<RoomInfoTournamentRank>& newRank,
              const Shared<GetSelfRankDataRes>& newStanding);
    // Raised from the callback given to the fee, so later than the server's answer.
    Event<int> OnRankEnter;
    Event<> OnEnterFailed;

private:
    void ShowPoints();
    void PointAt(const Ref<RectTransform>& target);
    void StopHand();
    void OnEnterClick();
    void Enter();
    void RemindBeforeReset() const;

    Ref<Text> entryFeeText, betText, rewardText;
    Ref<Button> enterButton, playButton;
    Ref<CanvasGroup> enterGroup, playAndRewardGroup;
    Ref<SceneObject> leftArrow, rightArrow;
    std::vector<Ref<Image>> rankPointImages; // each in its socket
    std::vector<Ref<RectTransform>> rankTabs;

    Container* scene = nullptr;
    Ref<TutorialHandController> tutorialHand;
    Ref<DialogManager> dialogManager;

    // These three are set together by Show and are null before it.
    Shared<GetTournamentInfoRes> week;
    Shared<RoomInfoTournamentRank> rank;
    Shared<GetSelfRankDataRes> standing;
    EntryFee fee;
    // Kept so that the next Show can end an animation still running.
    TweenSequence lighting;
    Ref<RectTransform> handTarget;
    bool isPointing = false, isEntering = false;
};

}
