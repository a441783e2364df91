/*
 * Turns the elements of a controller into layers of states and transitions, reporting through Fail
 * what can't work. Read takes the root itself as the first layer and each Layer element as a
 * further one. ReadLayer first reads the states and only then checks where they lead. ReadState
 * gives a state its clip and its place among all tracks of the controller, which trackCount keeps
 * across layers. ReadField decides whether a controller is loaded from a path or read from the
 * spot where it is used.
 */
#include "engine/motion/AnimatorController.h"

namespace kivo {

KIVO_ASSET(AnimatorController)

namespace {

struct StateText {
    std::string name, clip, next;
    float speed = 1, length = 0;
    bool loop = false;
    void Describe(Fields& f) {
        f("name", name).Required()("clip", clip)("next", next)("speed", speed)("length", length)("loop", loop);
    }
};

struct TransitionText {
    std::string state;
    std::vector<std::string> when;
    bool atEnd = false;
    void Describe(Fields& f) { f("state", state).Required()("when", when)("atEnd", atEnd); }
};

struct LayerText {
    std::string name;
    void Describe(Fields& f) { f("name", name); }
};

AnimatorTransition ReadTransition(const FieldSource& source) {
    TransitionText text;
    detail::ReadAttributes(text, source);
    if (text.when.empty() && !text.atEnd)
        source.Fail("needs a condition: when=\"…\" or atEnd=\"true\"");
    AnimatorTransition transition{text.state, {}, text.atEnd};
    for (const std::string& word : text.when) {
        // "!Show" is stored as the name Show with wanted false, so HasParameter finds it under the
        // bare name.
        const bool wanted = !word.starts_with('!');
        transition.conditions.push_back({wanted ? word : word.substr(1), wanted});
    }
    return transition;
}

}

// Answers the first state of that name, or null. The pointer leads into the states vector and
// holds only until that grows.
const AnimatorState* AnimatorLayer::Find(std::string_view state) const {
    for (const AnimatorState& known : states)
        if (known.name == state)
            return &known;
    return nullptr;
}

AnimatorState AnimatorController::ReadState(const FieldSource& source) {
    StateText text;
    detail::ReadAttributes(text, source, " Track Event To ");
    // trackCount still stands where the states before left it, which makes it this state's
    // firstTrack. If the first state has two tracks, the second starts at 2.
    AnimatorState state{text.name, nullptr, text.speed, text.loop, text.next, {}, trackCount};
    auto own = std::make_shared<AnimationClip>();
    for (const auto& element : source.Items()) {
        if (element->Element() == "To")
            state.transitions.push_back(ReadTransition(*element));
        else if (own->ReadPart(*element) && !text.clip.empty())
            element->Fail("stands in the clip's own file when the state names one");
    }
    own->Finish(text.length);
    state.clip = own;
    if (!text.clip.empty())
        state.clip = Asset::Load<AnimationClip>(text.clip);
    if (!state.clip)
        source.Fail("there is no clip " + text.clip + ", or it is broken");
    // Counted per state and not per clip: two states naming the same clip get separate stretches
    // of tracks.
    trackCount += state.clip->Tracks().size();
    return state;
}

void AnimatorController::ReadLayer(AnimatorLayer& layer, const FieldSource& source) {
    for (const auto& element : source.Items()) {
        if (element->Element() == "State") {
            layer.states.push_back(ReadState(*element));
            // Find answers the first of that name. If that isn't the one just added, the name was
            // there before.
            if (layer.Find(layer.states.back().name) != &layer.states.back())
                element->Fail("this state stands twice in its layer");
        } else if (element->Element() == "To")
            layer.transitions.push_back(ReadTransition(*element));
    }
    if (layer.states.empty())
        source.Fail("has no states");
    // Used only once all states are in, so that a state may lead to one written below it. A
    // missing attribute passes, as next may be left out.
    const auto check = [&](const FieldSource& element, std::string_view attribute) {
        const auto state = element.Child(attribute);
        if (state && !layer.Find(state->Text()))
            element.Fail("leads to a state that doesn't exist: " + std::string(state->Text()));
    };
    for (const auto& element : source.Items()) {
        if (element->Element() == "To")
            check(*element, "state");
        if (element->Element() != "State")
            continue;
        check(*element, "next");
        for (const auto& inner : element->Items())
            if (inner->Element() == "To")
                check(*inner, "state");
    }
}

void AnimatorController::Read(const FieldSource& source) {
    LayerText text;
    detail::ReadAttributes(text, source, " State To Layer ");
    // ReadLayer passes over Layer elements, so the root's own State and To elements form this
    // layer. It needs a state even when other layers follow.
    layers.push_back({text.name, {}, {}});
    ReadLayer(layers.back(), source);
    for (const auto& element : source.Items()) {
        if (element->Element() != "Layer")
            continue;
        detail::ReadAttributes(text, *element, " State To ");
        layers.push_back({text.name, {}, {}});
        ReadLayer(layers.back(), *element);
    }
}

bool AnimatorController::HasParameter(std::string_view name) const {
    const auto uses = [name](const std::vector<AnimatorTransition>& transitions) {
        for (const AnimatorTransition& transition : transitions)
            for (const auto& condition : transition.conditions)
                if (condition.name == name)
                    return true;
        return false;
    };
    for (const AnimatorLayer& layer : layers) {
        if (uses(layer.transitions))
            return true;
        for (const AnimatorState& state : layer.states)
            if (uses(state.transitions))
                return true;
    }
    return false;
}

void ReadField(std::shared_ptr<AnimatorController>& field, const FieldSource& source) {
    field = nullptr;
    const std::string path(source.Text());
    // Blank text means there is no path. Elements inside are then the controller itself; without
    // them the field stays null.
    if (path.find_first_not_of(" \n\t") == std::string::npos) {
        if (source.Items().empty())
            return;
        field = std::make_shared<AnimatorController>(); // written where it is used
        field->Read(source);
        return;
    }
    field = Asset::Load<AnimatorController>(path);
    if (!field)
        source.Fail("there is no AnimatorController " + path + ", or it is broken");
}

}
