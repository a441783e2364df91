/*
 * Splits a number of small operations over several frames and builds the copying of objects on top
 * of that. RunOverTime starts the coroutine Shares and keeps its handle under a tag; each frame
 * the coroutine runs its slice of the indices, until they are done or the target is gone. The
 * second class keeps a job per tag and lets those operations create the copies one index at a
 * time. FinalizeInstantiating fills the gaps at once for a caller who can't wait.
 */
#include "game/foundation/behaviours/Smoothouter.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

KIVO_COMPONENT(OperationSmoothouter)
KIVO_COMPONENT(InstantiationSmoothouter)

// One share of the operations a frame, the larger shares first.
static Routine Shares(OperationSmoothouter& owner, int frames, int total, IOperationSmoothouter::OperationDelegate run,
                      Ref<SceneObject> target, std::string tag, std::source_location where) {
    int next = 0;
    for (int frame = 0; frame < frames; ++frame) {
        if (frame > 0)
            co_await NextFrame();
        // Looked at before every share, the first included, because the target may have gone while
        // the coroutine waited for the next frame.
        if (!target) {
            owner.Stop(tag);
            co_return;
        }
        // The remainder goes to the first frames, one extra each: 10 operations in 4 frames make
        // shares of 3, 3, 2 and 2.
        const int end = next + total / frames + (frame < total % frames);
        try {
            for (int i = next; i < end; ++i)
                run(i, tag);
        } catch (const std::exception& problem) {
            // The throw skips the rest of this frame's share, but the next frame goes on. With
            // shares of 3, 3, 2 and 2, a failure at index 3 also drops 4 and 5, and the third
            // frame begins at 6.
            LogUtil::LogException(problem, {"Exception in routine", where});
        }
        next = end;
    }
}

void OperationSmoothouter::RunOverTime(int framesN, int operationsToRunInTotal, OperationDelegate operation,
                                       const Ref<SceneObject>& target, std::string operationTag,
                                       std::source_location where) {
    Stop(operationTag);
    // At least one frame, since Shares divides by the number; 0 or less runs everything in one
    // share.
    routinesByOperationTag[operationTag] = StartRoutine(
        Shares(*this, std::max(1, framesN), operationsToRunInTotal, std::move(operation), target, operationTag, where));
}

void OperationSmoothouter::Stop(const std::string& operationTag) {
    if (auto job = routinesByOperationTag.extract(operationTag))
        job.mapped().Stop();
}

void InstantiationSmoothouter::StartInstantiating(int framesN, int objectsToInstantiateInTotal,
                                                  const Ref<SceneObject>& original, const Ref<SceneObject>& target,
                                                  std::string tag, InstantiateFunc instantitateFunc,
                                                  std::source_location where) {
    if (!instantitateFunc)
        instantitateFunc = [this](const Ref<SceneObject>& o, int) { return container->Instantiate(o); };
    // The job has to be stored before RunOverTime, whose first share already looks it up by tag.
    jobs[tag] = {original, target, objectsToInstantiateInTotal, std::move(instantitateFunc), {}};
    operations->RunOverTime(
        framesN, objectsToInstantiateInTotal, [this](int index, const std::string& t) { CreateIfNeeded(index, t); },
        target, tag, where);
}

void InstantiationSmoothouter::CreateIfNeeded(int index, const std::string& tag) {
    const auto job = jobs.find(tag);
    if (job == jobs.end())
        return LogUtil::LogError("Should never occur. ");
    // An index made earlier is left alone, so the frames and FinalizeInstantiating can both pass
    // over it without making a copy twice.
    if (!job->second.created.contains(index) && job->second.target)
        job->second.created[index] = job->second.create(job->second.original, index);
}

IInstantiationSmoothouter::Objects InstantiationSmoothouter::FinalizeInstantiating(const std::string& tag) {
    const auto job = jobs.find(tag);
    if (job == jobs.end())
        return {};
    if (static_cast<int>(job->second.created.size()) == job->second.total)
        return job->second.created; // and again, to whoever asks next
    for (int i = 0; i < job->second.total; ++i)
        CreateIfNeeded(i, tag);
    // Moved out first, because KillInstantiating erases the job together with its map.
    const Objects created = std::move(job->second.created);
    KillInstantiating(tag);
    return created;
}

void InstantiationSmoothouter::KillInstantiating(const std::string& tag) {
    // Job and routine go together: a routine left running would find no job at its next index and
    // log an error.
    jobs.erase(tag);
    operations->Stop(tag);
}

}
