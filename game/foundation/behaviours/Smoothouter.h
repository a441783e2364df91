/*
 * Declares two services, each an interface with the component that implements it: one runs
 * numbered operations over several frames, the other makes copies of a template that way. The
 * copying component doesn't schedule anything itself; it hands its work to an operation component
 * on its own object. Both keep their state in maps by tag, so a tag is all a caller needs to stop,
 * finish or replace a job.
 */
#pragma once
#include "engine/core/Container.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

#include <map>

namespace kivo {

// Spreads work over frames so that filling a long list doesn't stall one. A job is known by its tag; starting one again
// replaces it, and it ends with its target.
class IOperationSmoothouter {
public:
    using OperationDelegate = std::function<void(int frameIdx, const std::string& tag)>;

    virtual ~IOperationSmoothouter() = default;
    // The first frame's share runs inside this call.
    virtual void RunOverTime(int framesN, int operationsToRunInTotal, OperationDelegate operation,
                             const Ref<SceneObject>& target, std::string operationTag,
                             std::source_location where = std::source_location::current()) = 0;
    // A tag without a running job is ignored, so callers may stop without asking first.
    virtual void Stop(const std::string& operationTag) = 0;
};

class OperationSmoothouter : public KivoBehaviour, public IOperationSmoothouter {
public:
    using Implements = Interfaces<IOperationSmoothouter>;
    void RunOverTime(int framesN, int operationsToRunInTotal, OperationDelegate operation,
                     const Ref<SceneObject>& target, std::string operationTag, std::source_location where) override;
    void Stop(const std::string& operationTag) override;

private:
    // A handle stays here after its routine has run to its end; the next start or stop under that
    // tag takes it out.
    std::map<std::string, RoutineHandle> routinesByOperationTag;
};

// The same for copies of a template.
class IInstantiationSmoothouter {
public:
    using InstantiateFunc = std::function<Ref<SceneObject>(const Ref<SceneObject>& original, int index)>;
    using Objects = std::map<int, Ref<SceneObject>>;

    virtual ~IInstantiationSmoothouter() = default;
    // Without a function of its own, a job has the container instantiate the original and ignores
    // the index.
    virtual void StartInstantiating(int framesN, int objectsToInstantiateInTotal, const Ref<SceneObject>& original,
                                    const Ref<SceneObject>& target, std::string tag,
                                    InstantiateFunc instantitateFunc = {},
                                    std::source_location where = std::source_location::current()) = 0;
    virtual Objects FinalizeInstantiating(const std::string& tag) = 0; // makes at once what is still missing
    virtual void KillInstantiating(const std::string& tag) = 0;        // what exists stays
};

class InstantiationSmoothouter : public KivoBehaviour, public IInstantiationSmoothouter {
public:
    using Implements = Interfaces<IInstantiationSmoothouter>;
    // Needed before a job runs with the default function, which creates through this container.
    void Inject(Container& c) override { container = &c; }
    // Found or added on the same object, so others who use that component there share its tags: a
    // start under a tag already in use stops the other's work. StartInstantiating relies on this
    // having run.
    void Awake() override { operations = Owner().GetOrAddComponent<OperationSmoothouter>(); }
    void StartInstantiating(int framesN, int objectsToInstantiateInTotal, const Ref<SceneObject>& original,
                            const Ref<SceneObject>& target, std::string tag, InstantiateFunc instantitateFunc,
                            std::source_location where) override;
    Objects FinalizeInstantiating(const std::string& tag) override;
    void KillInstantiating(const std::string& tag) override;

private:
    struct Job {
        Ref<SceneObject> original, target;
        int total;
        InstantiateFunc create;
        // By index and not in a row, so that a copy which failed leaves a visible gap; the job is
        // complete when the size equals total.
        Objects created;
    };
    // Called both by the frames' shares and by FinalizeInstantiating, and does nothing for an
    // index that exists or once the target is gone.
    void CreateIfNeeded(int index, const std::string& tag);

    Container* container = nullptr;
    Ref<OperationSmoothouter> operations;
    std::map<std::string, Job> jobs;
};

}
