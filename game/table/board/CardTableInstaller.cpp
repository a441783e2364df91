#include "game/table/board/CardTableInstaller.h"
#include "game/table/board/GameSceneSetup.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/interfaces/GameLaunchSettings.h"
#include "game/table/moves/AutoMoveQueue.h"
#include "game/table/picking/DragAndDropDetector.h"

namespace kivo {

KIVO_COMPONENT(CardTableInstaller)

void CardTableInstaller::Describe(Fields& f) {
    f("cardView", cardView).Required()("cardBackView", cardBackView).Required();
    f("handCardsPositions", handCardsPositions).Required()("stockPile", stockPile).Required();
    f("discardPile", discardPile).Required()("cardMover", cardMover).Required()("heldCards", heldCards).Required();
    f("heldCardPosition", heldCardPosition).Required()("mainCamera", mainCamera).Required();
    f("raisedCardsCamera", raisedCardsCamera).Required()("overTopUICamera", overTopUICamera);
    f("sceneDirectionalLight", sceneDirectionalLight).Required()("floorRenderer", floorRenderer).Required();
    f("centralCardStack", centralCardStack)("opening", opening)("openingForTwo", openingForTwo)("losing", losing);
    f("points", points);
}

template <class T> static void Offer(Container& scene, const Ref<T>& thing, const BindingId& id = {}) {
    if (thing)
        scene.BindInstance(thing.Get(), id);
}

void CardTableInstaller::InstallBindings(Container& scene) {
    cardViewOriginal = cardView.Load();
    cardBackViewOriginal = cardBackView.Load();
    Offer(scene, cardViewOriginal->GetComponent<CardView>());
    Offer(scene, cardBackViewOriginal->GetComponent<CardBackView>());
    scene.Bind<CardMeshGenerator>().Only<ICardMeshGenerator>().FromTemplate("GameTemplates/CardMeshGenerator");
    scene.Bind<CardViewFactory>().As<ICardViewFactory>();
    scene.Bind<GameCardFactory>().As<IGameCardFactory>();
    scene.Bind<CardGroupHighlightColors>().From(
        Asset::Load<CardGroupHighlightColors>("GameTemplates/CardGroupHighlightColors"));
    scene.Bind<HandCardsController>();
    scene.Bind<AutoMoveQueue>().OnNewObject();
    scene.Bind<DragAndDropDetector>();
    scene.Bind<GameStateTracker>();

    // Of the whole program; a scene that is opened by itself brings its own.
    if (!scene.Has<GameCardAnimationSet>())
        scene.Bind<GameCardAnimationSet>().From(Asset::Load<GameCardAnimationSet>("GameTemplates/CardMoves"));

    Offer(scene, handCardsPositions);
    Offer(scene, stockPile);
    Offer(scene, discardPile);
    Offer(scene, cardMover);
    Offer(scene, heldCards);
    Offer(scene, heldCardPosition);
    if (!scene.Has<Camera>("MainCamera"))
        Offer(scene, mainCamera, "MainCamera");
    Offer(scene, raisedCardsCamera, "RaisedCardsCamera");
    Offer(scene, overTopUICamera, "OverTopUICamera");
    Offer(scene, sceneDirectionalLight, "SceneDirectionalLight");
    Offer(scene, floorRenderer, "FloorRenderer");
    Offer(scene, centralCardStack, "CardCentralStack");
    Offer(scene, losing);
    const bool forTwo =
        openingForTwo && scene.Has<GameLaunchSettings>() && scene.Get<GameLaunchSettings>()->HasOnlyLocalPlayers();
    if (forTwo)
        scene.BindInstance(static_cast<IOpeningAnimationController*>(openingForTwo.Get()));
    else if (opening)
        scene.BindInstance(static_cast<IOpeningAnimationController*>(opening.Get()));
    for (const ScenePoint& point : points)
        Offer(scene, point.at, point.id);
}

}
