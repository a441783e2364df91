/*
 * Declares the arena's panel, in which a player enters for a fee and then plays its games in turn,
 * and the widget that shows one of those games. ArenaPanel overrides the hooks of CompetitionPanel
 * and keeps the room, the fee and the entering flag as members. It holds its games as a list of
 * steps, and each step is given a state and the room through Set.
 */
#pragma once
#include "game/features/competition/CompetitionPanel.h"
#include "game/features/competition/Entering.h"
#include "game/services/rooms/CompetitionData.h"

namespace kivo {

class UserView;

// One of an arena's three games.
class ArenaStep : public KivoBehaviour {
public:
    enum class State { LOCKED, PLAYABLE, WON };

    void Describe(Fields& f) override;
    void Inject(Container& c) override { scene = &c; }
    void Awake() override;
    void Set(State state, const Shared<RoomInfoArena>& newRoom);

private:
    Ref<UserView> avatar;
    Ref<Button> playButton;
    Ref<Text> betText;
    Ref<SceneObject> playContent, wonContent, lockOverlay, nextArrow;
    // Not owned. It stays null until Inject has run.
    Container* scene = nullptr;
    Shared<RoomInfoArena> room;
};

// Three wins in a row for a cup.
class ArenaPanel : public CompetitionPanel {
public:
    static constexpr char ARENA_TUTORIAL_SHOWN_KEY[] = "ARENA_TUTORIAL_SHOWN_KEY";
    static constexpr int GAMES_COUNT = 3;

    // The base class is told here which tutorial key and which prize notification are the arena's;
    // TournamentPanel passes a pair of its own.
    ArenaPanel()
        : CompetitionPanel(ARENA_TUTORIAL_SHOWN_KEY, PersistentNotificationType::ArenaCompleted) {}
    void Describe(Fields& f) override;
    void Awake() override;

    void SetArenaInfo(const Shared<RoomInfoArena>& room); // before it is shown
    // Reads the flag of the base class, so there is no second one to keep in step.
    bool IsArenaLoaded() const { return isLoaded; }
    Ref<CanvasGroup> StagesHighlight, EnterHighlight;

private:
    void Open() override;
    void Ask(int number) override;
    void StartTutorial() override;
    void OfferResult() override;
    bool IsResumed() const override;
    void ForgetResult() override;
    std::string PrizeText(const PersistentNotification& prize) const override;
    Callback<> CountingClaim(const Shared<PersistentNotification>& prize) const override;

    void SetProgress(int wins, bool entered);
    void ColorStake();
    void Enter();
    void OnEntered(const Shared<RoomInfoArena>& room);
    ArenaData& Record() const;

    Ref<SceneObject> progressContent, enterContent;
    Ref<Text> rewardText, entryFeeText, stakeText, winCountText, arenaNameText;
    Ref<Button> enterButton;
    Color enoughCoinsColor, notEnoughCoinsColor;
    std::vector<Ref<ArenaStep>> steps;

    Shared<RoomInfoArena> roomInfoArena;
    EntryFee fee;
    int lastMatchGroupId = 0;
    bool isEntering = false;
};

}
