#pragma once
#include "engine/core/Scenes.h"
#include "engine/draw/Light.h"
#include "game/table/board/TableCameras.h"
#include "game/table/cards/CardView.h"
#include "game/table/hand/HandCardsPositions.h"
#include "game/table/moves/CardMover.h"
#include "game/table/picking/GameHeldCardController.h"
#include "game/table/picking/GameHeldCardPositionController.h"
#include "game/table/piles/DiscardPile.h"
#include "game/table/piles/StockPile.h"
#include "game/table/piles/VisualCardStack.h"

namespace kivo {

// A place in the scene that others ask for by its name.
struct ScenePoint {
    std::string id;
    Ref<Transform> at;
    void Describe(Fields& f) { f("id", id).Required()("at", at).Required(); }
};

// Offers the card table to the scene "Game": cards, hand, piles, and what moves them. The game that is played on it
// comes from installers of its own; it has to offer IGameStages.
class CardTableInstaller : public Installer {
public:
    void Describe(Fields& f) override;
    void InstallBindings(Container& scene) override;

private:
    TemplatePath cardView, cardBackView;
    Ref<HandCardsPositions> handCardsPositions;
    Ref<StockPile> stockPile;
    Ref<DiscardPile> discardPile;
    Ref<CardMover> cardMover;
    Ref<GameHeldCardController> heldCards;
    Ref<GameHeldCardPositionController> heldCardPosition;
    Ref<Camera> mainCamera, raisedCardsCamera, overTopUICamera;
    Ref<DirectionalLight> sceneDirectionalLight;
    Ref<MeshRenderer> floorRenderer;
    Ref<VisualCardStack> centralCardStack;
    Ref<OpeningCameraAnimController> opening;
    Ref<PvPOpeningCameraAnimController> openingForTwo; // where both sit at this screen
    Ref<GameLoseAnimController> losing;
    std::vector<ScenePoint> points;
    Ref<SceneObject> cardViewOriginal, cardBackViewOriginal;
};

}
