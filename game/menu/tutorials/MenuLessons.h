#pragma once
#include "game/tutorial/engine/TutorialStage.h"

namespace kivo {

// The hostess's lessons in the menu. Each call writes its script anew. The first of them starts by itself when the menu
// opens after the first game; one in the menu's scene.
class MenuLessons : public Initializable {
public:
    void Inject(Container& c) { scene = &c; }
    void Initialize() override;

    TutorialStages GetFirstMenuTutorial() const;
    TutorialStages GetTournamentTutorial() const;
    TutorialStages GetFullTournamentTutorial() const; // from the menu's button there and back
    TutorialStages GetArenaTutorial() const;
    TutorialStages GetGiftboxClaimTutorial() const;
    TutorialStages GetResumeTournamentArenaTutorial() const;
    TutorialStages GetGiftboxGiftboxNewDiceDialogTutorial() const { return {}; } // new dice explain themselves

    void StartFirstMenuTutorial() const { Start(GetFirstMenuTutorial(), "MenuFirst"); }
    void StartTournamentTutorial() const { Start(GetTournamentTutorial(), "Tournament"); }
    void TEST_StartFullTournamentTutorial() const { Start(GetFullTournamentTutorial(), "TournamentFullTest"); }
    void StartArenaTutorial() const { Start(GetArenaTutorial(), "Arena"); }
    void StartResumeTournamentArenaTutorial() const {
        Start(GetResumeTournamentArenaTutorial(), "ResumeTournamentArena");
    }
    void StartNewDiceTutorial() const { Start(GetGiftboxGiftboxNewDiceDialogTutorial(), "NewDice"); }

    static bool ShouldShowGiftboxClaimTutorial();
    bool ShouldShowGiftboxNewDiceDialogTutorial() const;

private:
    void Start(TutorialStages stages, std::string_view name) const;
    Container* scene = nullptr;
};

}
