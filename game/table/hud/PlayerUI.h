/*
 * Declares two scene components for a seat on the screen. PlayerUI holds the labels, pictures and
 * turn indicator, and AssignPlayer ties it to a controller and a user. It also refers to a
 * DisconnectedIcon, which keeps a seat id and a connection of its own.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/table/interfaces/PlayerServices.h"

namespace kivo {

class ControllerBase;
class GameController;
struct Entrances;
class GameServerConnection;
class SummaryPointsController;

// Pulses over a seat whose player has lost the connection.
class DisconnectedIcon : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("icon", icon).Required()("group", group).Required(); }
    void Inject(Container& c) override;
    void Start() override;
    void SetSeat(std::optional<int> seat) { seatId = seat; }

private:
    void Show();
    void Hide();

    Ref<SceneObject> icon;
    Ref<CanvasGroup> group;
    Ref<GameServerConnection> connection;
    // Empty means no seat, which is different from seat 0; SetSeat can make it empty again.
    std::optional<int> seatId;
    Vec3 scaleAtStart{1, 1, 1};
};

// One seat on the screen: who sits there, what he has, and whether it is his turn.
class PlayerUI : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;

    void AssignPlayer(ControllerBase* controller, const UserRepRef& userRep);
    // The result is optional, so a caller has to handle the case of no id before using it.
    std::optional<int> AssignedControllerId() const;
    const Ref<SceneObject>& SpeechBubble() const { return speechBubble; }

    void UI_ShowProfile();

private:
    void RefreshPoints();
    void OnTurnAfter(int controllerId);
    void FadeIndicator(float alpha);
    void BlinkName();

    Ref<Text> nameLabel, levelLabel, pointsText;
    Ref<CanvasGroup> moveIndicator;
    Ref<Image> countryFlag, profilePicture;
    Ref<SceneObject> speechBubble; // where this player's words appear
    Ref<Button> showProfileButton;
    Ref<DisconnectedIcon> disconnectedIcon;
    float blinkInDuration = 0.25f, blinkOutDuration = 0.5f;
    Color blinkColor{1, 0.725f, 0.192f, 1};

    // The raw pointers from here on start as null and own nothing, so their targets must outlive
    // their use here.
    ControllerBase* controller = nullptr;
    std::string userId;
    GameController* game = nullptr;
    Entrances* entrances = nullptr;
    SummaryPointsController* summaryPoints = nullptr;
    IPlayerPictures* pictures = nullptr;
};

}
