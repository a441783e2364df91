/*
 * Copies a view from one of two templates, gives it its card, and ties card, view, scene object
 * and transform into one shared record.
 */
#include "game/table/cards/CardFactories.h"

namespace kivo {

Ref<ICardView> CardViewFactory::Create(const Card& card) {
    // The template is chosen before copying, because the card back has no face to show later.
    const bool faceDown = card.IsFakeCard();
    const Component& original = faceDown ? static_cast<Component&>(*_cardBackViewTemplate) : *_cardViewTemplate;
    const Ref<SceneObject> object = instantiator->Instantiate(Ref<SceneObject>(&original.Owner()));
    const Ref<ICardView> view = object->GetComponent<ICardView>();
    view->SetCard(card);
    return view;
}

GameCardRef GameCardFactory::Create(const Card& card) {
    const Ref<ICardView> view = viewFactory->Create(card);
    SceneObject& object = view->GetSceneObject();
    return std::make_shared<GameCard>(GameCard{card, view, &object, &object.GetTransform(), false});
}

// A null card, or one without a scene object, is skipped.
void GameCardFactory::Despawn(const GameCardRef& card) {
    if (card && card->cardSceneObject)
        card->cardSceneObject->Destroy();
}

}
