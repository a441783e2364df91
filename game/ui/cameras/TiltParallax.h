#pragma once
#include "engine/draw/Camera.h"
#include "engine/motion/Tween.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/foundation/behaviours/Run.h"

namespace kivo {

// The device's sense of how it is held and turned; nothing while it is switched off. On a desktop the mouse tilts it.
class MotionSensor {
public:
    static void SetEnabled(bool on) { enabled = on; }
    static Vec3 Gravity();      // about 1 long; (0, -1, 0) upright
    static Vec3 RotationRate(); // about the device's axes

private:
    static inline bool enabled = false;
};

// Things that move a little with the device.
class TiltFollower : public KivoBehaviour {
public:
    void OnEnable() override;
    void OnDisable() override { MotionSensor::SetEnabled(false); }
    void Update() override;

protected:
    static Vec2 accValue() { return Vec2(MotionSensor::Gravity()); }
    virtual void Remember() = 0;
    virtual void Follow(Vec2 gravity) = 0;

private:
    Vec2 prevAccValue{0, 0};
};

class AccelerometerOffset : public TiltFollower {
public:
    void Describe(Fields& f) override { f("OffsetMaxMagnitude", OffsetMaxMagnitude); }
    void OnDisable() override;

protected:
    void Remember() override { initialPos = GetTransform().LocalPosition(); }
    void Follow(Vec2 gravity) override;

private:
    float OffsetMaxMagnitude = 50;
    Vec3 initialPos{0, 0, 0};
};

class AccelerometerRotation : public TiltFollower {
public:
    void Describe(Fields& f) override { f("MaxAngle", MaxAngle)("MinAngle", MinAngle); }
    void OnDisable() override;

protected:
    void Remember() override { initialRot = GetTransform().LocalRotation(); }
    void Follow(Vec2 gravity) override;

private:
    float MaxAngle = 15, MinAngle = -15;
    Quat initialRot{1, 0, 0, 0};
};

// Pushed aside by turns of the device, it comes back once that rests.
class GyroscopeOffset : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

private:
    static Vec2 gyroValue();
    float OffsetDampingScale = 0.8f, OffsetScale = 0.8f, OffsetMaxMagnitude = 50;
    float effect = 0;
    Vec3 initialPos{0, 0, 0};
    Vec2 prevGyroValue{0, 0}, currentOffset{0, 0};
    static inline Run::Handle disableGyroscopeRun; // of all of them: the sensor stays on for a while
};

}
