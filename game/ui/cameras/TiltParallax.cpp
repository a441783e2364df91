/*
 * Shifts or turns objects by the device's gravity or rotation rate, read through MotionSensor. Its
 * one switch is shared by all, so followers turn it on again in every Update in case another has
 * turned it off. Gravity followers smooth the reading and hand it to Follow, while GyroscopeOffset
 * sums up the turns into an offset that fades. Each remembers its resting pose when enabled, works
 * from that pose, and restores it when disabled.
 */
#include "game/ui/cameras/TiltParallax.h"
#include "engine/core/Input.h"
#include "engine/core/Time.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/phone/Device.h"

namespace kivo {

KIVO_COMPONENT(AccelerometerOffset)
KIVO_COMPONENT(AccelerometerRotation)
KIVO_COMPONENT(GyroscopeOffset)

Vec3 MotionSensor::Gravity() {
    if (!enabled)
        return Vec3(0);
    Vec3 held = Device::Current().acceleration;
    if (Window::IsOnDisplay()) { // as if the player looked at it from the side where the mouse is
        constexpr float tilt = 0.35f;
        // At least 1 in each direction, so that the division below never meets a zero.
        const Vec2 size(std::max(Screen::Width(), 1), std::max(Screen::Height(), 1));
        // Maps the window to -1 to 1 and holds a pointer outside it at the edge. At x = 750 of
        // 1000 this is 0.5, which adds 0.5 * 0.35 = 0.175 to the gravity's x.
        const Vec2 from = glm::clamp(Input::PointerPosition() / size * 2.0f - 1.0f, Vec2(-1), Vec2(1));
        held += Vec3(from * tilt, 0);
    }
    return held;
}

Vec3 MotionSensor::RotationRate() {
    return enabled ? Device::Current().rotationRate : Vec3(0);
}

// --- gravity

void TiltFollower::OnEnable() {
    // The sensor must be on before accValue is read, or the smoothing would start from zero.
    MotionSensor::SetEnabled(true);
    Remember();
    prevAccValue = accValue();
}

void TiltFollower::Update() {
    MotionSensor::SetEnabled(true); // another one may have switched it off
    // Halves the remaining gap in each frame: from 0 towards 1 it goes 0.5, 0.75, 0.875. The pace
    // therefore depends on the frame rate.
    prevAccValue += (accValue() - prevAccValue) * 0.5f;
    Follow(prevAccValue);
}

void AccelerometerOffset::Follow(Vec2 gravity) {
    // Starts from the remembered position, not the current one, so offsets don't pile up. The
    // local z is 0 meanwhile, until OnDisable restores the remembered one.
    GetTransform().SetLocalPosition({Vec2(initialPos) + gravity * OffsetMaxMagnitude, 0});
}

void AccelerometerOffset::OnDisable() {
    TiltFollower::OnDisable();
    GetTransform().SetLocalPosition(initialPos);
}

void AccelerometerRotation::Follow(Vec2 gravity) {
    const float length = glm::length(gravity);
    // The angle from straight down, signed by x: (0, -1) gives 0, and (-0.1, -1) gives about -5.7
    // degrees. The inner clamp keeps rounding from pushing the cosine outside what acos accepts,
    // and no gravity at all counts as upright.
    float angle = length < 1e-15f ? 0 : glm::degrees(std::acos(std::clamp(-gravity.y / length, -1.0f, 1.0f)));
    if (gravity.x < 0)
        angle = -angle;
    GetTransform().SetLocalRotation(initialRot * FromEuler({0, 0, std::clamp(angle, MinAngle, MaxAngle)}));
}

void AccelerometerRotation::OnDisable() {
    TiltFollower::OnDisable();
    GetTransform().SetLocalRotation(initialRot);
}

// --- turns

void GyroscopeOffset::Describe(Fields& f) {
    f("OffsetDampingScale", OffsetDampingScale)("OffsetScale", OffsetScale)("OffsetMaxMagnitude", OffsetMaxMagnitude);
}

Vec2 GyroscopeOffset::gyroValue() {
    const Vec3 rate = MotionSensor::RotationRate();
    // A turn about the y axis pushes along x, and one about the x axis pushes against y.
    return {rate.y, -rate.x};
}

void GyroscopeOffset::OnEnable() {
    MotionSensor::SetEnabled(true);
    initialPos = GetTransform().LocalPosition();
    prevGyroValue = gyroValue();
    Tween::Kill(this);
    // Fades the offset in from the effect's present value, so an object enabled again does not
    // begin at zero if it had been faded in before.
    Tween::To([this] { return effect; }, [this](float value) { effect = value; }, 1.0f, 0.2f, this).Ease(Ease::Linear);
}

void GyroscopeOffset::Update() {
    MotionSensor::SetEnabled(true);
    // The pending switch-off is shared, so any offset still updating calls it off for all of them.
    if (const Run::Handle pending = std::exchange(disableGyroscopeRun, nullptr))
        pending->Abort();
    // With a damping of 0.8 and a frame of 0.05 seconds, 0.96 of the offset remains. The lower
    // bound of 0 keeps a very long frame from turning the offset round.
    currentOffset *= std::max(0.0f, 1 - OffsetDampingScale * Time::Delta());
    prevGyroValue = (gyroValue() + prevGyroValue) / 2.0f;
    currentOffset += prevGyroValue * OffsetScale;
    if (const float length = glm::length(currentOffset); length > OffsetMaxMagnitude)
        currentOffset *= length > 1e-5f ? OffsetMaxMagnitude / length : 0;
    GetTransform().SetLocalPosition({Vec2(initialPos) + currentOffset * effect, 0});
}

void GyroscopeOffset::OnDisable() {
    Tween::Kill(this);
    GetTransform().SetLocalPosition(initialPos);
    // One countdown serves all; a further object that is disabled meanwhile does not restart it.
    if (!disableGyroscopeRun)
        disableGyroscopeRun = Run::After(30, [] {
            MotionSensor::SetEnabled(false);
            disableGyroscopeRun = nullptr;
        });
}

}
