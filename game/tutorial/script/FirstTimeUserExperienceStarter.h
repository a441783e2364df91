#pragma once
#include "game/tutorial/engine/TutorialStage.h"

namespace kivo {

class LocalStatsService;
class TutorialResources;
class TutorialState;

// Writes the tutorials and starts them when a new player needs them. One in each scene.
class FirstTimeUserExperienceStarter {
public:
    static constexpr int USER_CONTROLLER_ID = 10;

    // What stays usable while a tutorial refuses other clicks: see TutorialFilterTag.
    static constexpr const char *PAUSE_MENU_BUTTON_TAG = "PauseMenuButton", *SKIP_BUTTON_TAG = "SkipButton",
                                *CONFIRMATION_DIALOG_TAG = "ConfirmationDialog", *SORT_BUTTON_TAG = "SortButton",
                                *GIN_BUTTON_TAG = "GinButton", *PROMPT_TAG = "Prompt",
                                *HOSTESS_BUTTON_TAG = "HostessButton", *COLLECT_BONUS_BUTTON_TAG = "CollectBonusButton",
                                *BET_ROOM_BUTTON_0_0_TAG = "BetRoomButton0x0",
                                *TOURNAMENT_BUTTON_TAG = "TournamentButton",
                                *TOURNAMENT_CLOSE_BUTTON_TAG = "TournamentCloseButton",
                                *GIFTBOX_CLAIM_BUTTON_TAG = "GiftboxClaimButton",
                                *CONTINUE_BUTTON_TAG = "ContinueButton";

    void Inject(Container& c);
    bool FinishedInGameTutorial() const;
    bool FinishedMainMenuTutorial() const;

    void StartGameTutorial(); // opens the card table for a first game with the scripted opponent

private:
    TutorialStages GetFirstGameTutorial() const;

    TutorialState* tutorialState = nullptr;
    LocalStatsService* localStatsService = nullptr;
    Container* container = nullptr; // the resources are loaded when first needed
};

}
