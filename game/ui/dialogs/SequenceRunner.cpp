/*
 * Keeps a queue of waiting steps and one current step, which is ticked until it reports SUCCESS. A
 * step leaves the queue before it begins, so positions and GetCount leave it out. The dialog
 * overloads all end in the one that takes a finished task, which queues the pause as a step of its
 * own.
 */
#include "game/ui/dialogs/SequenceRunner.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(SequenceRunner)

void SequenceRunner::Inject(Container& c) {
    diContainer = &c;
    c(dialogManager);
}

void SequenceRunner::Update() {
    if (UpdateMethod == UpdateType::UPDATE)
        ManualUpdate(Time::Delta());
}

// What waits may hold whoever has queued it, and they hold this.
void SequenceRunner::OnDestroy() {
    sequenceList.clear();
    currentTask = nullptr;
}

void SequenceRunner::ManualUpdate(float deltatime) {
    if (currentTask)
        TickCurrent(deltatime);
    // Goes on within the same frame while steps end at once, so a row of instant actions takes one
    // call. Each new step gets the full deltatime on its first tick. One that fails to begin is
    // dropped, and the next has its turn.
    while (!currentTask && !sequenceList.empty()) {
        currentTask = std::move(sequenceList.front());
        sequenceList.pop_front();
        const Task task = currentTask;
        const bool begun = Guard("beginning a step of the sequence", [&] {
            task->Inject(*diContainer);
            task->Begin();
        });
        if (begun)
            TickCurrent(deltatime);
        else
            currentTask = nullptr;
    }
}

void SequenceRunner::TickCurrent(float deltatime) {
    // A second owner: the step stays alive until its Tick returns, even if OnDestroy clears
    // currentTask meanwhile.
    const Task task = currentTask;
    BehaviourTask::Result result = BehaviourTask::Result::SUCCESS; // also for one that throws
    Guard("a step of the sequence", [&] { result = task->Tick(deltatime); });
    if (result == BehaviourTask::Result::SUCCESS)
        currentTask = nullptr;
}

BehaviourDialog::Create SequenceRunner::Opening(std::string dialogResourceName) {
    // Gives back a factory, so that queuing a name creates no dialog yet.
    return [this, name = std::move(dialogResourceName)] { return dialogManager->CreateDialog(name); };
}

void SequenceRunner::AddDialog(std::shared_ptr<BehaviourDialog> task) {
    Add(std::move(task));
    AddDelay(DialogDelay);
}
void SequenceRunner::AddDialog(BehaviourDialog::Create createDialog) {
    AddDialog(std::make_shared<BehaviourDialog>(std::move(createDialog)));
}
void SequenceRunner::AddDialog(std::string dialogResourceName) {
    AddDialog(Opening(std::move(dialogResourceName)));
}

void SequenceRunner::Insert(int index, Task task) {
    // An index equal to GetCount is valid and appends. With 3 waiting, 5 is logged and becomes 3.
    if (index < 0 || index > GetCount()) {
        Log::Error("SequenceRunner Insert index out of range. Index: " + std::to_string(index) +
                   ", sequenceList.Count: " + std::to_string(GetCount()) + "Adding at the end.");
        index = GetCount();
    }
    sequenceList.insert(sequenceList.begin() + index, std::move(task));
}

void SequenceRunner::InsertDialog(int index, std::shared_ptr<BehaviourDialog> task) {
    Insert(index, std::move(task));
    // The pause goes right behind its dialog: inserted at 1, the dialog is at 1, the pause at 2,
    // and what was at 1 moves to 3.
    InsertDelay(index + 1, DialogDelay);
}
void SequenceRunner::InsertDialog(int index, BehaviourDialog::Create createDialog) {
    InsertDialog(index, std::make_shared<BehaviourDialog>(std::move(createDialog)));
}
void SequenceRunner::InsertDialog(int index, std::string dialogResourceName) {
    InsertDialog(index, Opening(std::move(dialogResourceName)));
}

}
