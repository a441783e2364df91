/*
 * Runs the scene in which a clip moves the camera and the knock card, both hung below this object
 * for as long as it lasts. PlayAnimation notes the card and its old parent. CardMove, called by
 * the clip, gives the card back early and tells the listeners, and the finish callback restores
 * the camera and returns a card that was not let go. They share _animatedCard, _cachedCardParent
 * and _wasRebound, so one scene must end before the next begins.
 */
#include "game/table/rounds/KnockGinController.h"
#include "engine/core/Container.h"
#include "game/foundation/device/Haptics.h"

namespace kivo {

KIVO_COMPONENT(KnockGinController)

using K = KnockGinController;

void KnockGinController::Describe(Fields& f) {
    f("simpleAnimationController", _simpleAnimationController).Required();
    f("cardKnock", _cardKnock)("cardGin", _cardGin)("knockFadeIn", _knockFadeIn)("ginFadeIn", _ginFadeIn);
    f("playerGinCheer", _playerGinCheer)("playerKnockCheer", _playerKnockCheer);
    f("opponentGinCheer", _opponentGinCheer)("opponentKnockCheer", _opponentKnockCheer);
    f("CardMove", &K::CardMove)("CardChangeLayerToDefault", &K::CardChangeLayerToDefault);
    f("HapticFeedbackKnock", &K::HapticFeedbackKnock)("HapticFeedbackGin", &K::HapticFeedbackGin);
    f("AnimationAudio_CardKnock", &K::PlaySound<&K::_cardKnock>)("AnimationAudio_CardGin", &K::PlaySound<&K::_cardGin>);
    f("AnimationAudio_KnockFadeIn", &K::PlaySound<&K::_knockFadeIn>);
    f("AnimationAudio_GinFadeIn", &K::PlaySound<&K::_ginFadeIn>);
    f("AnimationAudio_PlayerGinCheer", &K::PlaySound<&K::_playerGinCheer>);
    f("AnimationAudio_PlayerKnockCheer", &K::PlaySound<&K::_playerKnockCheer>);
    f("AnimationAudio_OpponentGinCheer", &K::PlaySound<&K::_opponentGinCheer>);
    f("AnimationAudio_OpponentKnockCheer", &K::PlaySound<&K::_opponentKnockCheer>);
}

void KnockGinController::Inject(Container& c) {
    c(haptics);
}

void KnockGinController::PlayPlayerKnockAnimation(Camera& camera, const GameCardRef& card, Callback<> onDone) {
    PlayAnimation(camera, card, "KnockAnimation", std::move(onDone));
}
void KnockGinController::PlayPlayerGinAnimation(Camera& camera, const GameCardRef& card, Callback<> onDone) {
    PlayAnimation(camera, card, "GinAnimation", std::move(onDone));
}
void KnockGinController::PlayOpponentKnockAnimation(Camera& camera, const GameCardRef& card, Callback<> onDone) {
    PlayAnimation(camera, card, "KnockClipOpponent", std::move(onDone));
}
void KnockGinController::PlayOpponentGinAnimation(Camera& camera, const GameCardRef& card, Callback<> onDone) {
    PlayAnimation(camera, card, "GinClipOpponent", std::move(onDone));
}

// The clips find both by their names below this object. The camera ends exactly where it stood.
void KnockGinController::PlayAnimation(Camera& camera, const GameCardRef& card, std::string_view clip,
                                       Callback<> onDone) {
    // A true left over from the last scene would make CardMove return at once and finish leave the
    // card below this object.
    _wasRebound = false;
    _animatedCard = card;
    camera.Owner().SetName("Main Camera");
    card->cardSceneObject->SetName("CardView(Clone)");
    const Ref<Transform> view = &camera.GetTransform(), viewParent = view->Parent();
    _cachedCardParent = card->transform->Parent();
    const Vec3 position = view->Position();
    const Quat rotation = view->Rotation();
    view->SetParent(&GetTransform());
    card->transform->SetParent(&GetTransform());
    // Rebinding must follow the renaming and the reparenting, since the animator can only find the
    // two under their new names and parent.
    _simpleAnimationController->GetAnimator()->Rebind();

    // The camera's old parent and pose are captured by value, while _wasRebound is read only when
    // the clip ends. onDone comes last: a scene started from it would otherwise lose its card to
    // the two resets.
    const auto finish = [=, this, onDone = std::move(onDone)] {
        view->SetParent(viewParent.Get());
        view->SetPosition(position);
        view->SetRotation(rotation);
        if (!_wasRebound && card->transform)
            card->transform->SetParent(_cachedCardParent.Get());
        _animatedCard = nullptr;
        _cachedCardParent = nullptr;
        onDone();
    };
    _simpleAnimationController->PlayAnimation(clip, Callback<>(this, finish));
}

// From here on the card flies by itself, while the clip goes on with the camera.
void KnockGinController::CardMove() {
    // The exchange lets only the first call of a scene through. Without a card the flag stays
    // untouched, because the test stops before it.
    if (!_animatedCard || std::exchange(_wasRebound, true))
        return;
    // The animator gives up the card before the listeners hear of it, so that the clip does not
    // write over the flight they start.
    _simpleAnimationController->GetAnimator()->Release(*_animatedCard->transform);
    _animatedCard->transform->SetParent(_cachedCardParent.Get());
    CardMoveRequested.RaiseGuarded("knock card");
}

void KnockGinController::HapticFeedbackKnock() {
    haptics->Vibrate(ImpactFeedbackStyle::Rigid);
}

void KnockGinController::HapticFeedbackGin() {
    HapticFeedbackKnock();
}

}
