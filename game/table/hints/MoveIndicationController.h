#pragma once
#include "engine/draw/Camera.h"
#include "engine/motion/Tween.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class DiscardPile;
class GameController;
class GameHeldCardController;
class GameLaunchSettings;
class HandCardsController;
class PauseMenuPanel;
class SettingsService;
class StockPile;
class TimeoutMultiClock;

// Nudges a player who hesitates: the cards that could be played next stir, and while the reserve drains a hand shows
// the move. Whatever happens at the table starts the wait anew. The player can switch it off.
class MoveIndicationController : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;
    void OnDisable() override;

    void ToggleIndications(bool indicationsEnabled);
    void RefreshState() { _refreshStateNextFrame = true; }
    bool IsPlayerTurn() const;

private:
    void Refresh();
    void StartNudging(bool canGin);
    void DemonstrateDrag(bool canGin);
    void PlayDragDrop(Vec3 from, Vec3 to);

    bool _indicationsEnabled = true, _hardTimeout = false, _refreshStateNextFrame = false;
    TweenSequence _sequence;

    Camera* mainCamera = nullptr;
    HandCardsController* hand = nullptr;
    DiscardPile* discardPile = nullptr;
    StockPile* stockPile = nullptr;
    GameHeldCardController* heldCards = nullptr;
    GameController* game = nullptr;
    GameLaunchSettings* settings = nullptr;
    SettingsService* wishes = nullptr;
    TimeoutMultiClock* clock = nullptr;
    PauseMenuPanel* pauseMenu = nullptr;
    Container* container = nullptr; // the hand that points is made when it is first needed
};

}
