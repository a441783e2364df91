/*
 * Moves a card to a target position and rotation: along curves, at once, or by way of a show
 * before the camera. Each Animate first works out its duration, then places the card or hands it
 * to a tween, and runs the callback at the end. The two animated kinds kill the card's running
 * tween first, so that a new move takes over from an old one. The presets are loaded as assets and
 * gathered in GameCardAnimationSet.
 */
#include "game/table/moves/CardAnimations.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Mesh.h"
#include "engine/motion/Tween.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/foundation/configuration/FirebaseRemote.h"

namespace kivo {

KIVO_ASSET(GameCardAnimationData)
KIVO_ASSET(GameCardAnimationWinByPlayer)
KIVO_ASSET(GameCardAnimationSet)

void ReadField(AssetRef<GameCardAnimationAsset>& field, const FieldSource& source) {
    // The field's text is the asset to load; a failed load is reported with that text, so a
    // misspelt preset shows up while reading.
    field = Asset::Load<GameCardAnimationAsset>(source.Text());
    if (!field)
        source.Fail("there is no such card movement: " + std::string(source.Text()));
}

void GameCardAnimationSet::Describe(Fields& f) {
    f("PlayerDropToBoard", PlayerDropToBoard).Required()("CheckerMove", CheckerMove).Required();
    f("Revert", Revert).Required()("CardFade", CardFade).Required()("CardAppear", CardAppear).Required();
    f("CardFadeDealing", CardFadeDealing).Required()("CardCenterToStock", CardCenterToStock).Required();
    f("CardStockToDiscard", CardStockToDiscard).Required()("CardSummaryMove", CardSummaryMove).Required();
    f("CardSummarySlide", CardSummarySlide).Required();
}

// --- along curves

void GameCardAnimationData::Describe(Fields& f) {
    f("animDelayExtra", animDelayExtra)("animTime", animTime)("animTravelSpeed", animTravelSpeed);
    f("animTimeSpeedBasedMovementLerp", animTimeSpeedBasedMovementLerp)("easeCurveXY", easeCurveXY);
    f("easeCurveZ", easeCurveZ)("additiveZ", additiveZ)("scaleMult", scaleMult)("easeRotation", easeRotation);
    f("rotationTowardsMovement", rotationTowardsMovement)("applyScale", applyScale);
}

// Mixes a fixed time with one that grows with the distance. With the defaults and 5 units to go, 5
// / 10 gives 0.5 s, and halfway between 0.35 and 0.5 is 0.425 s. animTravelSpeed must not be 0.
float GameCardAnimationData::GetAnimTime(const GameCard& gameCard, Vec3 targetPos) const {
    const float distance = glm::distance(gameCard.transform->Position(), targetPos);
    const float share = std::clamp(animTimeSpeedBasedMovementLerp, 0.0f, 1.0f);
    return glm::mix(animTime, distance / animTravelSpeed, share);
}

// A way of almost no length gives the zero vector, because dividing by its length would give
// unusable numbers.
static Vec3 DirectionOf(Vec3 way) {
    const float length = glm::length(way);
    return length > 1e-5f ? way / length : Vec3(0);
}

// Straight from one rotation to the other, by the short way.
static Quat Blend(const Quat& from, const Quat& to, float share) {
    // A quaternion and its negative are the same rotation. Flipping the sign when the dot product
    // is negative picks the nearer one, and normalizing repairs the length that mixing changes.
    return glm::normalize(from * (1 - share) + (glm::dot(from, to) < 0 ? -to : to) * share);
}

float GameCardAnimationData::Animate(const GameCardRef& gameCard, Vec3 target, const Quat& targetRot, float animDelay,
                                     Callback<> onDone) const {
    const Ref<Transform> card = gameCard->transform;
    const Vec3 start = card->Position(), scale = card->LocalScale();
    const Quat startRot = card->Rotation();
    card->SetLocalScale(scale * scaleMult.Evaluate(0));

    // The tilt axis is at right angles to the way and to the z axis. It is zero when the card has
    // nowhere to go or moves along z, and the tilt is then left out.
    const Vec3 axis = DirectionOf(glm::cross(DirectionOf(target - start), Vec3(0, 0, 1)));
    // The remote multiplier is applied here only, so GetAnimTime alone can differ from the
    // duration that Animate returns.
    const float duration = GetAnimTime(*gameCard, target) * FirebaseRemote::Float("CheckerAnimTimeMultiplier", 1);
    // The tween's callbacks hold this pointer, which keeps the preset and its curves alive during
    // the flight. The preset must itself be owned by a shared_ptr.
    const auto self = shared_from_this();

    const auto step = [self, card, start, target, startRot, targetRot, scale, axis](float v) {
        const float along = std::clamp(self->easeCurveXY.Evaluate(v), 0.0f, 1.0f);
        const float up = std::clamp(self->easeCurveZ.Evaluate(v), 0.0f, 1.0f);
        const Vec3 flat = glm::mix(start, target, along);
        // Height is the y coordinate: easeCurveZ and additiveZ drive it, while easeCurveXY moves x
        // and z. The addition isn't clamped, so the card can rise above both ends.
        card->SetPosition({flat.x, glm::mix(start.y, target.y, up) + self->additiveZ.Evaluate(v), flat.z});

        const Quat turned = Blend(startRot, targetRot, std::clamp(self->easeRotation.Evaluate(v), 0.0f, 1.0f));
        // Takes the tilt away over the last twentieth of the flight, so that the card lands flat:
        // the factor is 1 up to v = 0.95, 0.5 at 0.975 and 0 at 1.
        const float straighten = 1 - std::clamp((v - 0.95f) / 0.05f, 0.0f, 1.0f);
        const float tilt = glm::half_pi<float>() * self->rotationTowardsMovement.Evaluate(v) * straighten;
        card->SetRotation(axis == Vec3(0) ? turned : turned * glm::angleAxis(tilt, axis));
        if (self->applyScale)
            card->SetLocalScale(scale * self->scaleMult.Evaluate(v));
    };
    Tween::Kill(card);
    Tween::Progress(step, duration, card)
        .Delay(animDelayExtra + animDelay)
        .OnComplete([gameCard, target, targetRot, onDone = std::move(onDone)] {
            // PlaceAt sets the exact target whatever values the curves end on, and it comes before
            // onDone, which may rely on the card lying there.
            gameCard->PostDrop();
            PlaceAt(*gameCard, target, targetRot);
            onDone();
        })
        .OnKill([self, card, scale] {
            // A flight that is cut short would leave the card at a passing size, so it gets the
            // curve's final scale. The card may be gone by then, hence the check.
            if (self->applyScale && card)
                card->SetLocalScale(scale * self->scaleMult.Evaluate(1));
        });
    return duration;
}

// --- at once

float GameCardAnimationInstant::Animate(const GameCardRef& gameCard, Vec3 targetPos, const Quat& worldRot, float,
                                        Callback<> onDone) const {
    // The callback runs before this returns, so a caller can't count on having the duration first.
    PlaceAt(*gameCard, targetPos, worldRot);
    onDone();
    return 0;
}

// --- before the camera

void GameCardAnimationWinByPlayer::Describe(Fields& f) {
    f("moveToCamTime", moveToCamTime)("rotateInFrontOfCamTime", rotateInFrontOfCamTime);
    f("moveCloserToCamTime", moveCloserToCamTime)("moveToTableTime", moveToTableTime);
    f("rotation1", rotation1)("rotation2", rotation2)("distanceFromCam", distanceFromCam);
    f("distanceFromCamBehindTile", distanceFromCamBehindTile)("backgroundFadeTemplate", backgroundFadeTemplate);
    f("closeToCamParticlesTemplate", closeToCamParticlesTemplate);
    f("placeToTableParticlesTemplate", placeToTableParticlesTemplate)("closeToCamSound", closeToCamSound);
}

// A sleeping copy, removed some time after the show.
static Ref<SceneObject> MakeEffect(const TemplatePath& path, float showSeconds) {
    const Ref<SceneObject> original = path.Load();
    // Effects are optional: the result is null without a template or a scene, and callers must
    // check for it.
    if (!original || !Scenes::Current())
        return nullptr;
    const Ref<SceneObject> copy = original->Clone();
    copy->SetActive(false);
    copy->InjectAll(*Scenes::Current());
    copy->Enter(nullptr);
    constexpr float afterglow = 3;
    // With the default times the show lasts 0.45 + 0.95 + 0.177 + 0.15 = 1.727 s, so the copy goes
    // after 4.727 s.
    copy->DestroyAfter(showSeconds + afterglow);
    return copy;
}

float GameCardAnimationWinByPlayer::Animate(const GameCardRef& gameCard, Vec3 target, const Quat& targetRot, float,
                                            Callback<> onDone) const {
    const float total = GetAnimTime(*gameCard, target);
    const Ref<Camera> camera = Camera::Main();
    // Without a camera there is nowhere to show the card, so it is placed at once and the answer
    // is 0 seconds.
    if (!camera)
        return GameCardAnimationInstant().Animate(gameCard, target, targetRot, 0, std::move(onDone));
    const Vec3 eye = camera->GetTransform().Position(), forward = camera->GetTransform().Forward();
    const Vec3 closePoint = eye + forward * distanceFromCam;
    const Ref<Transform> card = gameCard->transform;

    const Ref<SceneObject> close = MakeEffect(closeToCamParticlesTemplate, total);
    const Ref<SceneObject> place = MakeEffect(placeToTableParticlesTemplate, total);
    if (place)
        place->GetTransform().SetPosition(target);

    const auto show = [](const Ref<SceneObject>& effect) {
        if (effect)
            effect->SetActive(true);
    };
    Tween::Kill(card);
    TweenSequence sequence = Tween::Sequence().Append(Tween::Move(card, closePoint, moveToCamTime));
    sequence.Join(Tween::Rotate(card, rotation1, moveToCamTime));

    const Ref<SceneObject> backgroundObject = MakeEffect(backgroundFadeTemplate, total);
    const Ref<SpriteRenderer> background =
        backgroundObject ? backgroundObject->GetComponentInChildren<SpriteRenderer>(true) : nullptr;
    if (background) {
        const Color color = background->color;
        // The template's own colour is kept as the goal and the sprite starts transparent, so it
        // fades in while the card approaches.
        background->color = color.WithAlpha(0);
        backgroundObject->GetTransform().SetPosition(eye + forward * distanceFromCamBehindTile);
        backgroundObject->SetActive(true);
        sequence.Join(Tween::Color(background, color, moveToCamTime));
    }
    sequence.Call([close, show, at = closePoint + forward * 2.0f] {
        if (close)
            close->GetTransform().SetPosition(at);
        show(close);
    });
    // This time counts from the start of the sequence: 0.45 + 0.07 puts the sound at 0.52 s by
    // default.
    sequence.InsertCall(moveToCamTime + 0.07f, [sound = closeToCamSound] {
        if (sound)
            SoundManager2D::playOneShotSound(sound);
    });
    sequence.Append(Tween::Rotate(card, rotation2, rotateInFrontOfCamTime));
    sequence.Append(Tween::Move(card, closePoint, moveCloserToCamTime));
    if (background)
        sequence.Join(Tween::Fade(background, 0, moveCloserToCamTime));
    sequence.Append(Tween::Move(card, target, moveToTableTime)).Join(Tween::Rotate(card, targetRot, moveToTableTime));
    // The table effect is woken only when the card has landed, just before the caller is told.
    sequence.LinkTo(card).OnComplete([place, show, onDone = std::move(onDone)] {
        show(place);
        onDone();
    });
    return total;
}

}
