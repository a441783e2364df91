#pragma once
#include "game/tutorial/engine/TutorialStage.h"

#include <deque>

namespace kivo {

// The tutorial that runs now, step by step. There is one for the whole program, since a tutorial may lead through
// several scenes; each scene's TutorialRunner moves it on.
class TutorialState {
public:
    // Replaces what was still to come. The present step runs on, and the new ones follow it.
    void SetTutorialStages(TutorialStages list, std::string_view tutorialName);
    void AddTutorialStage(std::shared_ptr<TutorialStage> stage) { stages.push_back(std::move(stage)); }
    void AddTutorialStages(const TutorialStages& list) { stages.insert(stages.end(), list.begin(), list.end()); }
    void ClearTutorialStages(); // breaks it off
    bool HasSteps() const { return currentStage || !stages.empty(); }

    // One frame. A step that throws is logged and dropped, and the next one begins.
    void ProcessStages(float deltaTime, Container& container);

private:
    using Stage = std::shared_ptr<TutorialStage>;
    void Run(const Stage& stage, const std::function<void()>& step);
    void TickAndEnd(const Stage& stage, float deltaTime);

    std::deque<Stage> stages;
    Stage currentStage;
};

// One in each scene.
class TutorialRunner : public Tickable {
public:
    void Inject(Container& c);
    void Tick() override;

private:
    TutorialState* tutorialState = nullptr;
    Container* diContainer = nullptr;
};

}
