#pragma once
#include "engine/core/SceneObject.h"

namespace kivo {

class Image;
class Material;

enum class FadeType { IN, OUT }; // covers the screen, uncovers it

// An effect over the whole window, which outlives the scene below it and takes all touches meanwhile.
class TransitionBase {
public:
    virtual ~TransitionBase() = default;
    virtual void Fade(Callback<> onDone) = 0; // called once the effect is gone

protected:
    static Ref<Image> CreateCover();
    // Two frames pass before and after a movement: the frames around a load are too long to show one.
    static void AfterFrameDelay(Callback<> action);
    static void Remove(const Ref<Image>& cover, Callback<> onDone);
};

// From one colour to another.
class CanvasColorFadeType : public TransitionBase {
public:
    CanvasColorFadeType(Color colorStart, Color colorEnd, float fadeSeconds)
        : colorStart(colorStart)
        , colorEnd(colorEnd)
        , fadeSeconds(fadeSeconds) {}
    void Fade(Callback<> onDone) override;

protected:
    virtual void Dress(Image&) {}

private:
    Color colorStart, colorEnd;
    float fadeSeconds;
};

// The same through a material.
class ColorFadeType : public CanvasColorFadeType {
public:
    ColorFadeType(std::shared_ptr<Material> material, Color colorStart, Color colorEnd, float fadeSeconds)
        : CanvasColorFadeType(colorStart, colorEnd, fadeSeconds)
        , material(std::move(material)) {}

private:
    void Dress(Image& cover) override;

    std::shared_ptr<Material> material;
};

// A mask that closes or opens, in the shape that its material gives it.
class EMTransitionType : public TransitionBase {
public:
    EMTransitionType(std::shared_ptr<Material> material, FadeType fadeType, float fadeSeconds)
        : material(std::move(material))
        , fadeType(fadeType)
        , fadeSeconds(fadeSeconds) {}
    void Fade(Callback<> onDone) override;

    Callback<> OnDoneBefore; // as soon as the mask has arrived

protected:
    std::shared_ptr<Material> material;
    FadeType fadeType;
    float fadeSeconds;
};

// Moves "_Cutoff" of the image beside it along a curve.
class EMTransition : public Component {
public:
    void Describe(Fields& f) override;
    void Start() override;
    void Play();

    bool playOnAwake = false, pingPong = false;
    Curve curve;
    float duration = 1;
    Event<> OnTransitionStart, OnTransitionComplete; // neither comes while it goes to and fro

private:
    Routine Animate(std::shared_ptr<Material> material);
};

// Cover, load, reveal.
class Transition {
public:
    using Creator = std::function<std::unique_ptr<TransitionBase>()>;
    using LoadStep = std::function<void(Callback<> onLoaded)>;

    static void TransitionScene(LoadStep load, Creator cover, Creator reveal, Callback<> onTransitionComplete = {});
    static void LoadScene(std::string sceneName, Creator cover, Creator reveal, Callback<> onTransitionComplete = {},
                          Callback<> onBeforeLoadLevel = {});
};

}
