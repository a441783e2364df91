#pragma once
#include "game/ui/dialogs/BehaviourTask.h"

#include <deque>

namespace kivo {

// Runs a scene's tasks one after the other, so that the player never meets several dialogs at once. Dialogs are
// followed by a short pause. Positions count what waits: 0 begins next.
class SequenceRunner : public KivoBehaviour {
public:
    using Task = std::shared_ptr<BehaviourTask>;
    enum class UpdateType { UPDATE, MANUAL_UPDATE };

    void Inject(Container& c) override;
    void Update() override;
    void OnDestroy() override;
    void ManualUpdate(float deltatime);

    void Add(Task task) { sequenceList.push_back(std::move(task)); }
    void AddAction(Callback<> taskAction) { Add(std::make_shared<BehaviourAction>(std::move(taskAction))); }
    void AddDelay(float delay) { Add(std::make_shared<BehaviourDelay>(delay)); }
    void AddWaitFor(WaitForBehaviour::Action action) { Add(std::make_shared<WaitForBehaviour>(std::move(action))); }
    void AddDialog(std::shared_ptr<BehaviourDialog> task);
    void AddDialog(BehaviourDialog::Create createDialog);
    void AddDialog(std::string dialogResourceName);

    void Insert(int index, Task task); // a wrong index is logged, and the task comes last
    void InsertAction(int index, Callback<> action) {
        Insert(index, std::make_shared<BehaviourAction>(std::move(action)));
    }
    void InsertDelay(int index, float delay) { Insert(index, std::make_shared<BehaviourDelay>(delay)); }
    void InsertDialog(int index, std::shared_ptr<BehaviourDialog> task);
    void InsertDialog(int index, BehaviourDialog::Create createDialog);
    void InsertDialog(int index, std::string dialogResourceName);

    bool IsEmpty() const { return !currentTask && sequenceList.empty(); }
    int GetCount() const { return static_cast<int>(sequenceList.size()); }
    template <class T> int GetCountOfType() const { // exactly this class, the current task not counted
        return static_cast<int>(std::count_if(sequenceList.begin(), sequenceList.end(), [](const Task& task) {
            const BehaviourTask& queued = *task;
            return typeid(queued) == typeid(T);
        }));
    }
    const Task& CurrentTask() const { return currentTask; }
    void WARNING_RemoveAllScheduledTasks() { sequenceList.clear(); }

    float DialogDelay = 0.2f;
    UpdateType UpdateMethod = UpdateType::UPDATE;

private:
    BehaviourDialog::Create Opening(std::string dialogResourceName);
    void TickCurrent(float deltatime);

    Container* diContainer = nullptr;
    Ref<DialogManager> dialogManager;
    std::deque<Task> sequenceList;
    Task currentTask;
};

}
