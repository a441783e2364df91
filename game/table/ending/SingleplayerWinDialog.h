/*
 * Declares the result dialog for games without a server and the display of their two players,
 * which both take the winner from the same GameController and the seating from the same
 * SingleplayerGameData.
 */
#pragma once
#include "game/table/ending/GameEndDialogBase.h"
#include "game/table/interfaces/PlayerServices.h"

namespace kivo {

class GameController;
class GameLaunchSettings;
struct SingleplayerGameData;

// The end of a game without a server.
class SingleplayerWinDialog : public GameEndDialogBase {
public:
    void Inject(Container& c) override;
    void Start() override;

private:
    GameController* game = nullptr;
    GameLaunchSettings* settings = nullptr;
    SingleplayerGameData* players = nullptr;
};

// Its two players; a crown drops onto the winner.
class SingleplayerPlayersDisplay : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

private:
    // The widgets of one side. They are bound in Describe, so CrownWinner can pick a side first
    // and then use its crown.
    struct Player {
        Ref<Text> name;
        Ref<Image> avatar, crown;
    };
    void Show(const Player& player, const UserRepRef& user) const;
    void CrownWinner();

    Player forward, back;
    GameController* game = nullptr;
    SingleplayerGameData* players = nullptr;
    IPlayerPictures* pictures = nullptr;
};

}
