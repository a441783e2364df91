#pragma once
#include "game/services/rooms/RoomInfosRepresentation.h"
#include "game/ui/dialogs/KeyInputHandler.h"

namespace kivo {

class Button;
class Canvas;
class DialogManager;
class RoomPanel;
class Text;

// The menu's two bars, and which of its three screens stands between them.
class MainMenuUI : public KivoBehaviour, public IKeyInputHandler {
public:
    enum class MenuScreen { BET_ROOMS, TOURNAMENTS, ARENA };

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

    MenuScreen CurrentScreen() const { return currentScreen; }
    void ShowBetRooms(bool findClosestBet);
    void ShowTournaments() { Show(MenuScreen::TOURNAMENTS); }
    void ShowArena(const Shared<RoomInfoArena>& room);

    bool AreTournamentsUnlocked() const { return IsUnlocked(tournament); }
    bool AreQuestsUnlocked() const { return IsUnlocked(quests); }
    bool AreLeaderboardsUnlocked() const { return IsUnlocked(leaderboards); }

    static bool ShowTournamentNotification();
    void ShowTournamentButtonNotification() { MarkTournamentButton(true); }

    bool KeyDown(Key keycode) override; // the back key asks whether to leave the game

private:
    // A button that opens at a level.
    struct LockedButton {
        int level = 0;
        std::string_view whenItOpens = {}; // the key of a text with the level
        Ref<Button> button = {};
        Ref<SceneObject> lock = {};
        Ref<Text> lockText = {};
        void Describe(Fields& f);
    };

    void Show(MenuScreen screen);
    bool IsUnlocked(const LockedButton& feature) const;
    void ShowLocks();
    bool MayEnter(const LockedButton& feature); // else it offers the pack that brings the level
    void MarkTournamentButton(bool marked);
    void OpenFrom(const Ref<Button>& button, std::string_view dialog);
    void TournamentClick();
    void BuyCoinsClick();
    void FriendsClick();

    Ref<Canvas> menuCanvas, roomCanvas;
    Ref<Button> settingsButton, buyCoinsButton, friendsButton, collectionsButton;
    Ref<SceneObject> buyCoinsWithIap, buyCoinsWithoutIap, tournamentScreen, arenaScreen, tournamentNotification,
        profileHint;
    Ref<RoomPanel> roomPanel;
    LockedButton tournament, leaderboards, quests;

    Container* container = nullptr;
    UserRepStorage* userRepStorage = nullptr;
    Ref<DialogManager> dialogManager;

    MenuScreen currentScreen = MenuScreen::BET_ROOMS;
    double lastTournamentClick = -1;
};

}
