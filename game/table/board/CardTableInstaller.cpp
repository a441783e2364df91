/*
 * Makes the parts of the card table available to the scene's container. Describe names the
 * references that the scene's data fills in; InstallBindings reads them, so it has to come later.
 * It binds the views of the two card templates, classes that the container creates, and objects
 * that already stand in the scene.
 */
#include "game/table/board/CardTableInstaller.h"
#include "game/table/game/JustGinHelper.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/moves/AutoMoveQueue.h"
#include "game/table/picking/DragAndDropDetector.h"

namespace kivo {

KIVO_COMPONENT(CardTableInstaller)

void CardTableInstaller::Describe(Fields& f) {
    f("cardView", cardView).Required()("cardBackView", cardBackView).Required();
    f("handCardsPositions", handCardsPositions).Required()("stockPile", stockPile).Required();
    f("discardPile", discardPile).Required()("cardMover", cardMover).Required()("heldCards", heldCards).Required();
    f("heldCardPosition", heldCardPosition).Required()("mainCamera", mainCamera).Required();
    f("raisedCardsCamera", raisedCardsCamera).Required()("overTopUICamera", overTopUICamera).Required();
    f("sceneDirectionalLight", sceneDirectionalLight).Required()("floorRenderer", floorRenderer).Required();
    f("centralCardStack", centralCardStack).Required()("opening", opening).Required();
    // Of all these fields points alone may be left out; then no extra places are bound.
    f("openingForTwo", openingForTwo).Required()("losing", losing).Required()("points", points);
}

void CardTableInstaller::InstallBindings(Container& scene) {
    // Binds an object that exists already, under an id where one is given. The three cameras share
    // the type Camera, so only their ids tell them apart.
    const auto offer = [&scene](const auto& thing, const BindingId& id = {}) { scene.BindInstance(thing.Get(), id); };
    // Both templates have to load, since their components are fetched right after. The views bound
    // are those on the loaded originals, not on copies.
    cardViewOriginal = cardView.Load();
    cardBackViewOriginal = cardBackView.Load();
    offer(cardViewOriginal->GetComponent<CardView>());
    offer(cardBackViewOriginal->GetComponent<CardBackView>());
    scene.Bind<CardMeshGenerator>().Only<ICardMeshGenerator>().FromTemplate("GameTemplates/CardMeshGenerator");
    scene.Bind<CardViewFactory>().As<ICardViewFactory>();
    scene.Bind<GameCardFactory>().As<IGameCardFactory>();
    scene.Bind<CardGroupHighlightColors>().From(
        Asset::Load<CardGroupHighlightColors>("GameTemplates/CardGroupHighlightColors"));
    scene.Bind<HandCardsController>();
    scene.Bind<AutoMoveQueue>().OnNewObject();
    scene.Bind<DragAndDropDetector>();
    scene.Bind<GameStateTracker>();
    scene.Bind<JustGinHelper>();

    offer(handCardsPositions);
    offer(stockPile);
    offer(discardPile);
    offer(cardMover);
    offer(heldCards);
    offer(heldCardPosition);
    offer(mainCamera, "MainCamera");
    offer(raisedCardsCamera, "RaisedCardsCamera");
    offer(overTopUICamera, "OverTopUICamera");
    offer(sceneDirectionalLight, "SceneDirectionalLight");
    offer(floorRenderer, "FloorRenderer");
    offer(centralCardStack, "CardCentralStack");
    offer(losing);
    // The choice waits until a controller is asked for, because it depends on the launch settings:
    // only local players get openingForTwo, other games get opening. The function holds this
    // installer, which must still exist when it is called.
    scene.Bind<IOpeningAnimationController>().FromFunction([this](Container& c) -> IOpeningAnimationController* {
        if (c.Get<GameLaunchSettings>()->HasOnlyLocalPlayers())
            return openingForTwo.Get();
        return opening.Get();
    });
    // The ids come from the scene's data, so a new place needs no change here; its user asks for a
    // Transform by the same id.
    for (const ScenePoint& point : points)
        offer(point.at, point.id);
}

}
