#pragma once
#include "engine/core/Container.h"
#include "engine/phone/Device.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Knows the strip that a notch takes from the screen, and tells when it lies somewhere else. A single service of the
// project; the allowed orientations are its argument.
class SafeAreaHelper : public Initializable, public Tickable {
public:
    using Implements = Interfaces<Initializable, Tickable>;
    explicit SafeAreaHelper(std::vector<ScreenOrientation> allowedScreenOrientations = {
                                ScreenOrientation::LandscapeLeft, ScreenOrientation::LandscapeRight});
    void Initialize() override { CurrentOrientation = Device::Current().orientation; }
    void Tick() override;

    float GetNotchSize() const; // pixels
    // What is left of a rectangle. Its y counts from the top.
    Rect CalculateBoundsRect(Rect originalBounds) const;
    Rect CalculateBoundsRectBothSides(Rect originalBounds) const;

    Event<> OnShouldUpdateSafeArea;
    ScreenOrientation CurrentOrientation = ScreenOrientation::Unknown;

private:
    std::vector<ScreenOrientation> allowed;
    Vec3 measured{0, 0, 0}; // the window and the notch, as told last
};

// What the three below share: they follow the service.
class SafeAreaFollower : public KivoBehaviour {
public:
    void Inject(Container& c) override { c(safeAreaHelper); }
    void Awake() override;

protected:
    virtual void Follow() = 0;
    void BeginToFollow();
    SafeAreaHelper* safeAreaHelper = nullptr;
};

// Keeps a rectangle clear of the notch. In its template it fills its parent.
class RectTransformSafeAreaAdjuster : public SafeAreaFollower {
public:
    void Describe(Fields& f) override { f("bothSides", bothSides); }
    void UpdateTransform();

protected:
    void Follow() override { UpdateTransform(); }

private:
    bool bothSides = false; // the same strip on the other side, too
};

// Keeps a camera's picture clear of it.
class CameraSafeAreaAdjuster : public SafeAreaFollower {
public:
    void Describe(Fields& f) override { f("referenceCamera", referenceCamera).Required(); }
    void UpdateCamera();
    // For one that code adds. The reference's own picture may be clear of the notch already.
    void Set(SafeAreaHelper& helper, Ref<Camera> reference, bool referenceCameraAlreadyUsesNotch);

protected:
    void Follow() override { UpdateCamera(); }

private:
    Ref<Camera> referenceCamera;
    bool alreadyUsesNotch = false;
};

// Moves a camera sideways, away from it.
class CameraTransformSafeAreaAdjuster : public SafeAreaFollower {
public:
    void Describe(Fields& f) override { f("notchToXShiftRatio", notchToXShiftRatio); }
    void Awake() override;
    void UpdateTransform();

protected:
    void Follow() override { UpdateTransform(); }

private:
    float notchToXShiftRatio = 0; // world units for a notch as wide as the screen
    float startPosX = 0;
};

}
