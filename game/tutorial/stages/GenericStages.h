/*
 * Provides the steps that know nothing of the card game: waits for a scene, a time, a touch or a
 * condition, and single effects such as a sound, an action or an analytics event. The waits answer
 * from Tick through DoneWhen; the effects happen in Begin.
 */
#pragma once
#include "engine/sound/AudioClip.h"
#include "game/tutorial/engine/TutorialStage.h"

namespace kivo {

class TutorialStage_WaitForSceneChange : public TutorialStage {
public:
    explicit TutorialStage_WaitForSceneChange(std::string sceneName)
        : sceneName(std::move(sceneName)) {}
    Result Tick(float deltatime) override;

private:
    std::string sceneName;
};

class TutorialStage_Delay : public TutorialStage {
public:
    explicit TutorialStage_Delay(float delayTime)
        : delayTime(delayTime) {}
    // Starting from zero here lets the same step run again for its full time.
    void Begin() override { acc = 0; }
    Result Tick(float deltatime) override {
        acc += deltatime;
        // Checked after adding, so the wait ends on the first frame that reaches the time: 0.5 s
        // with frames of 0.2 s ends on the third, at 0.6 s. A time of zero ends at the first Tick.
        return DoneWhen(delayTime <= acc);
    }

private:
    float delayTime, acc = 0; // seconds
};

class TutorialStage_TimedUpdate : public TutorialStage_Delay {
public:
    TutorialStage_TimedUpdate(float delayTime, std::function<void(float)> onUpdate)
        : TutorialStage_Delay(delayTime)
        , onUpdate(std::move(onUpdate)) {}
    Result Tick(float deltatime) override {
        // Runs before the time is checked, so the frame that ends the step gets its update too. It
        // is given the time of this frame, not the total.
        onUpdate(deltatime);
        return TutorialStage_Delay::Tick(deltatime);
    }

private:
    std::function<void(float)> onUpdate;
};

class TutorialStage_PlaySound : public TutorialStage {
public:
    explicit TutorialStage_PlaySound(std::shared_ptr<AudioClip> clip)
        : clip(std::move(clip)) {}
    void Begin() override;

private:
    std::shared_ptr<AudioClip> clip;
};

class TutorialStage_TouchToSkip : public TutorialStage {
public:
    Result Tick(float deltatime) override;
};

// Does something once. What the action throws is logged, and the tutorial goes on.
class TutorialStage_Action : public TutorialStage {
public:
    explicit TutorialStage_Action(std::function<void()> onBegin)
        : onBegin(std::move(onBegin)) {}
    explicit TutorialStage_Action(std::function<void(Container&)> onBeginWithContainer)
        : onBeginWithContainer(std::move(onBeginWithContainer)) {}
    void Begin() override;

private:
    // Each constructor fills one of these two and leaves the other empty, which is why Begin tests
    // both.
    std::function<void()> onBegin;
    std::function<void(Container&)> onBeginWithContainer;
};

class TutorialStage_WaitFunc : public TutorialStage {
public:
    explicit TutorialStage_WaitFunc(std::function<bool()> onIsDone)
        : onIsDone(std::move(onIsDone)) {}
    // Asked again at each Tick, so the condition should be cheap and change nothing. An empty
    // function would throw here.
    Result Tick(float) override { return DoneWhen(onIsDone()); }

private:
    std::function<bool()> onIsDone;
};

// Counts how far players come.
class TutorialStage_Analytics : public TutorialStage {
public:
    explicit TutorialStage_Analytics(std::string tag)
        : tag(std::move(tag)) {}
    void Begin() override;

private:
    std::string tag;
};

}
