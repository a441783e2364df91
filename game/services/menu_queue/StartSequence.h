#pragma once
#include "game/services/menu_queue/MenuTasks.h"
#include "game/services/menu_queue/StartSequenceRateLimiter.h"

namespace kivo {

// How often the menu was opened in this run of the program.
struct MenuVisits {
    bool freshLaunch = true; // until the first visit has built its queue
    int menuLaunchTimes = 0; // visits before this one
    std::optional<DateTime> firstMenuEntryTime;
};

// Fills the queue when the menu opens.
class IMenuOpening {
public:
    virtual ~IMenuOpening() = default;
    virtual void CreateStartSequence() = 0;
};

// The menu's queue: one dialog after the other, and no touches on the menu in between. What must come next inserts
// itself at 0, what can wait is added. Only the menu's scene has one.
//
//   startSequence->AddDialog([this] { return dialogManager->CreateDialog("UI/ClaimGiftDialog"); });
class StartSequence : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;

    void Add(std::shared_ptr<BehaviourTask> task) { runner->Add(std::move(task)); }
    void AddDelay(float seconds) { runner->AddDelay(seconds); }
    void AddAction(Callback<> action) { runner->AddAction(std::move(action)); }

    // A dialog is a BehaviourDialog, a template's path, or a function that opens it.
    template <class Dialog> void AddDialog(Dialog dialog) { runner->AddDialog(std::move(dialog)); }
    template <class Dialog> void AddDialogLimited(Dialog dialog, std::string key) { // counted, on every visit
        RateLimitter().AddDialog(std::move(dialog), {WhenToShow::OnEveryMenuEntry, std::move(key)});
    }

    void Insert(int index, std::shared_ptr<BehaviourTask> task) { runner->Insert(index, std::move(task)); }
    void InsertDelay(int index, float seconds) { runner->InsertDelay(index, seconds); }
    void InsertAction(int index, Callback<> action) { runner->InsertAction(index, std::move(action)); }
    template <class Dialog> void InsertDialog(int index, Dialog dialog) {
        runner->InsertDialog(index, std::move(dialog));
    }

    // Nothing opens above a dialog that may lead to a table at any moment: that would take it away unseen.
    static void WaitWhileOpen(Container& scene, const Ref<IDialog>& dialog) {
        if (auto* queue = scene.TryGet<StartSequence>())
            queue->Insert(0, std::make_shared<BehaviourDialog>([dialog] { return dialog; }));
    }

    // Of what waits; the running task isn't counted.
    int GetCount() const { return runner->GetCount(); }
    template <class Task> int GetCountOfType() const { return runner->GetCountOfType<Task>(); }
    void WARNING_RemoveAllScheduledTasks() { runner->WARNING_RemoveAllScheduledTasks(); }

    StartSequenceRateLimiter& RateLimitter();

private:
    Ref<SceneObject> touchEventConsume;

    Container* container = nullptr;
    Ref<SequenceRunner> runner;
    MenuVisits* visits = nullptr;
    std::optional<StartSequenceRateLimiter> _startSequenceRateLimiter;
};

}
