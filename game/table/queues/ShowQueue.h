#pragma once
#include "engine/core/Container.h"
#include "engine/core/Enum.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

#include <any>

namespace kivo {

class TableAnimationsController;

// A short pop-out at the side of the screen. The data are its own; the queue only hands them on.
class IShowable {
public:
    virtual ~IShowable() = default;
    virtual float GetHeightForDisplay(const std::any& showData) const = 0;
    virtual void Show(const std::any& showData) = 0;
    virtual bool IsAbleToShow() const = 0;
};

class IHideable {
public:
    virtual ~IHideable() = default;
    virtual void Hide() = 0;
};

// Decides when pop-outs come and go, so that they cover neither each other nor the table's long scenes.
class IShowQueue {
public:
    virtual ~IShowQueue() = default;
    virtual void RequestShowAsap(Ref<IShowable> showable, Ref<IHideable> hideable, float preferredShowTimeSecs,
                                 std::any showData) = 0;
};

// How much room they have; on an object of the scene.
class ShowQueueContainerSizeRectTransform : public KivoBehaviour {
public:
    Rect ContainerSize() const { return GetRect().GetRect(); }
};

// Shows as many at once as fit below each other. The one that scenes bind.
class ShowQueue_MultipleItems_FitHeight : public Mortal, public IShowQueue, public Tickable {
public:
    using Implements = Interfaces<IShowQueue>;
    static constexpr float StartTime = 3.5f; // seconds that a group stays

    void Inject(Container& c);
    void RequestShowAsap(Ref<IShowable> showable, Ref<IHideable> hideable, float preferredShowTimeSecs,
                         std::any showData) override;
    void Tick() override;

private:
    struct ShowQueueItem {
        Ref<IShowable> Showable;
        Ref<IHideable> Hideable;
        std::any ShowData;
    };
    void BlockFor(float seconds);
    void ShowGroup();
    void HideGroup();

    std::vector<ShowQueueItem> waiting, displayed;
    float _timeLeftToShow = 0;
    bool blocked = false, firstRequestDone = false;
    ShowQueueContainerSizeRectTransform* container = nullptr;
    TableAnimationsController* tableAnimations = nullptr;
};

// One after the other, each for exactly as long as it wishes.
class ShowQueue_OneAtATime_StrictlyRespectsPreferredShowTime : public IShowQueue, public Tickable {
public:
    void RequestShowAsap(Ref<IShowable> showable, Ref<IHideable> hideable, float preferredShowTimeSecs,
                         std::any showData) override {
        queue.push_back({std::move(showable), std::move(hideable), preferredShowTimeSecs, std::move(showData)});
    }
    void Tick() override;

private:
    struct ShowQueueItem {
        Ref<IShowable> Showable;
        Ref<IHideable> Hideable;
        float PreferredShowTimeSecs;
        std::any ShowData;
    };
    std::vector<ShowQueueItem> queue;
    Ref<IHideable> shown;
    float _timeForNextActionSecs = 0;
};

}
