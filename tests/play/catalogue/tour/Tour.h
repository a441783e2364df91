#pragma once
#include "engine/sound/AudioSource.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"

namespace kivo {

class Arguments;

// Shows one of several pages; each has its tab. --page N opens another one first.
class Tour : public Component {
public:
    void Describe(Fields& f) override;
    void Inject(Container& container) override;
    void Start() override;
    void Show(int page); // from 0

private:
    void Turn(std::size_t page);

    Arguments* arguments = nullptr;
    std::vector<Ref<CanvasGroup>> pages;
    std::vector<Ref<Toggle>> tabs;
    Ref<Transform> table, ground; // the world behind the first page, and the wood behind the others
    Ref<AudioSource> voice;
    std::size_t shown = 0;
};

// Keeps the middle of the world in sight where the window is narrower than the picture was composed for.
class KeepInSight : public Component {
public:
    void Describe(Fields& f) override { f("fieldOfView", fieldOfView)("aspect", aspect); }
    void Awake() override;

private:
    void Fit();
    float fieldOfView = 40, aspect = 16.0f / 9;
};

// A sentence of any language, written as it is read.
class Sentence : public Component {
public:
    void Describe(Fields& f) override { f("sentence", sentence); }
    void Awake() override;

private:
    std::string sentence;
};

}
