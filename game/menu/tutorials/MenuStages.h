#pragma once
#include "game/tutorial/stages/Places.h"

// The steps of lessons that know the menu's screens.

namespace kivo {

class ArenaPanel;
class DialogManager;
class InitialMainMenuAnim;
class TournamentPanel;
class TutorialState;

class TutorialStage_ShowMainMenuBetRooms : public TutorialStage {
public:
    explicit TutorialStage_ShowMainMenuBetRooms(bool findClosestBet)
        : findClosestBet(findClosestBet) {}
    void Begin() override;

private:
    bool findClosestBet;
};

class TutorialStage_BetRoomPage : public TutorialStage {
public:
    TutorialStage_BetRoomPage(int pageIndex, bool instant)
        : pageIndex(pageIndex)
        , instant(instant) {}
    void Begin() override;

private:
    int pageIndex;
    bool instant;
};

// The next press on the first table finds an easy opponent, whatever the player has, and the search can't be given up.
class TutorialStage_AssignFakeMatchMakingToRoomButton : public TutorialStage {
public:
    void Begin() override;
};

// --- waiting

// Until the bars stand still: they slide in as the menu opens for the first time.
class TutorialStage_WaitForMenuToArrive : public TutorialStage {
public:
    void Begin() override;
    Result Tick(float) override;

private:
    Ref<InitialMainMenuAnim> entrance;
};

class TutorialStage_WaitForAllDialogsToGetClosed : public TutorialStage {
public:
    void Begin() override;
    Result Tick(float) override;

private:
    Ref<DialogManager> dialogs;
    TutorialState* lessons = nullptr;
};

class TutorialStage_WaitForCurrentDialogSimpleClose : public TutorialStage {
public:
    void Begin() override;
    Result Tick(float) override { return DoneWhen(askedToClose); }

private:
    bool askedToClose = false;
};

class TutorialStage_WaitForProfileDialogToLoad : public TutorialStage {
public:
    void Begin() override;
    Result Tick(float) override;

private:
    Ref<DialogManager> dialogs;
};

// A panel whose loading fails closes itself. Its lesson then ends, and the menu can be used again.
class WaitForPanelToLoad : public TutorialStage {
protected:
    Result Await(const Component& panel, bool isLoaded);
    TutorialState* lessons = nullptr;
};

class TutorialStage_WaitForTournamentPanelToLoad : public WaitForPanelToLoad {
public:
    void Begin() override;
    Result Tick(float) override;

private:
    Ref<TournamentPanel> panel;
};

class TutorialStage_WaitForArenaPanelToLoad : public WaitForPanelToLoad {
public:
    void Begin() override;
    Result Tick(float) override;

private:
    Ref<ArenaPanel> panel;
};

class TutorialStage_WaitForTournamentPanelClosed : public TutorialStage {
public:
    void Begin() override;
    Result Tick(float) override;

private:
    Ref<TournamentPanel> panel;
};

// --- pointing; arrow and hand stay until a later step takes them away

class TutorialStage_StartIndicatingElement : public TutorialStage {
public:
    enum class Direction { FROM_UP, FROM_DOWN, FROM_LEFT, FROM_RIGHT, HAND };
    TutorialStage_StartIndicatingElement(Provider<Ref<RectTransform>> element, Direction dir)
        : element(std::move(element))
        , dir(dir) {}
    TutorialStage_StartIndicatingElement(std::string id, Direction dir)
        : TutorialStage_StartIndicatingElement([id](Container& c) { return Named<RectTransform>(c, id); }, dir) {}
    void Begin() override;

private:
    Provider<Ref<RectTransform>> element;
    Direction dir;
};

class TutorialStage_ShowUserCoinTextArrow : public TutorialStage_StartIndicatingElement {
public:
    TutorialStage_ShowUserCoinTextArrow()
        : TutorialStage_StartIndicatingElement("MainMenuCoinsText", Direction::FROM_DOWN) {}
};

class TutorialStage_EndIndicatingElement : public TutorialStage {
public:
    explicit TutorialStage_EndIndicatingElement(bool usingHand)
        : usingHand(usingHand) {}
    void Begin() override;

private:
    bool usingHand;
};

}
