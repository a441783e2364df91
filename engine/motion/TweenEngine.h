#pragma once
#include "engine/motion/Tween.h"

namespace kivo {

enum class TweenMoment : unsigned char { Start, Update, Complete, Kill };

struct TweenHandler {
    TweenMoment moment;
    Callback<> action;
    std::unique_ptr<TweenHandler> next;
};

struct TweenStep {
    double at;
    TweenNode* tween; // none for a call, or once it was killed
    std::unique_ptr<Callback<>> call;
    bool passed = false; // in this run of the sequence
};

// One tween or sequence. Nodes are reused; a handle finds its node by the id.
struct TweenNode {
    std::uint32_t slot = 0;
    std::uint64_t id = 0; // 0 once it has ended
    std::unique_ptr<TweenValue> value;
    std::vector<TweenStep> steps; // by their time
    TweenNode* parent = nullptr;
    TweenTarget target;
    const void* tag = nullptr;
    std::unique_ptr<TweenHandler> handlers;
    std::unique_ptr<Curve> curve;
    std::source_location where;

    double clock = 0; // the game clock at the last step
    double time = 0;  // since it was made, the delay included
    double delay = 0, duration = 0;
    double speed = 0;    // where the duration follows from the way
    double position = 0; // of a sequence, within its run
    double joinAt = 0;   // where Join puts the next step
    int loops = 1, run = 0;
    LoopType loopType = LoopType::Restart;
    Ease ease = Ease::OutQuad;
    float overshoot = standardOvershoot;
    bool sequence = false, unscaled = false, paused = false, started = false;

    bool HasEnded() const { return id == 0; }
    bool IsEndless() const { return loops < 0; }
    double Length() const { return duration * loops; } // without the delay
};

// Moves all tweens of one World, in the order in which they were made.
class TweenEngine {
public:
    static std::shared_ptr<TweenEngine> Get(); // made with the first tween
    static std::shared_ptr<TweenEngine> IfAny();

    TweenNode& Add(std::source_location where);
    TweenNode* Find(std::uint32_t slot, std::uint64_t id) const;
    static Tween HandleOf(const TweenNode& node);
    template <class Action> void ForEach(const TweenKey& key, Action action) {
        for (std::size_t i = 0, count = living.size(); i < count; ++i) {
            TweenNode& node = *living[i];
            if (!node.HasEnded() && (key.Fits(node.target.Address()) || (node.tag && node.tag == key.Address())))
                action(node);
        }
    }

    void Step();
    void End(TweenNode& node); // without completing
    void Complete(TweenNode& node);
    static bool IsMoving(const TweenNode& inner); // within its sequence
    void Rewind(TweenNode& node);
    void Goto(TweenNode& node, double time);
    void AddStep(TweenNode& sequence, double at, Tween tween);
    void AddCall(TweenNode& sequence, double at, Callback<> action);

private:
    void Play(TweenNode& node);
    void Finish(TweenNode& node);
    bool Begin(TweenNode& node, bool loud);
    void MoveTo(TweenNode& node, double time, bool loud);
    void MoveSequence(TweenNode& node, double time, bool loud);
    void RunForward(TweenNode& sequence, double to, bool loud);
    void PassForward(TweenNode& sequence, double to, bool loud);
    void PassBackward(TweenNode& sequence, double to, bool loud);
    void RewindSteps(TweenNode& sequence);
    bool Apply(TweenNode& node, double share);
    static void Fire(TweenNode& node, TweenMoment moment);
    void Sweep();

    std::vector<std::unique_ptr<TweenNode>> slots;
    std::vector<std::uint32_t> unused;
    std::vector<TweenNode*> living; // with those that ended since the last sweep
};

}
