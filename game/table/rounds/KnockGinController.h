#pragma once
#include "engine/draw/Camera.h"
#include "engine/motion/SimpleAnimationController.h"
#include "engine/sound/AudioClip.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/table/cards/ICardView.h"

namespace kivo {

class HapticFeedbackUniversal;

// The scene in which a player ends the round: a clip moves the camera and the knock card, lets the card go on the way
// (CardMoveRequested) and ends. The operations at the end are called by the clips.
class KnockGinController : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;

    void PlayPlayerKnockAnimation(Camera& camera, const GameCardRef& card, Callback<> onDone);
    void PlayPlayerGinAnimation(Camera& camera, const GameCardRef& card, Callback<> onDone);
    void PlayOpponentKnockAnimation(Camera& camera, const GameCardRef& card, Callback<> onDone);
    void PlayOpponentGinAnimation(Camera& camera, const GameCardRef& card, Callback<> onDone);
    Event<> CardMoveRequested, CardChangeLayerToDefaultRequested;

    template <auto Clip> void PlaySound() { SoundManager2D::playOneShotSound(this->*Clip); }
    void CardMove();
    void CardChangeLayerToDefault() { CardChangeLayerToDefaultRequested.RaiseGuarded("knock card"); }
    void HapticFeedbackKnock();
    void HapticFeedbackGin();

private:
    void PlayAnimation(Camera& camera, const GameCardRef& card, std::string_view clip, Callback<> onDone);
    Ref<SimpleAnimationController> _simpleAnimationController;
    std::shared_ptr<AudioClip> _cardKnock, _cardGin, _knockFadeIn, _ginFadeIn;
    std::shared_ptr<AudioClip> _playerGinCheer, _playerKnockCheer, _opponentGinCheer, _opponentKnockCheer;
    Ref<Transform> _cachedCardParent;
    GameCardRef _animatedCard;
    bool _wasRebound = false; // the card was let go
    HapticFeedbackUniversal* haptics = nullptr;
};

}
