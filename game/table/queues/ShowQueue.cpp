/*
 * Holds requested pop-outs and lets Tick decide when they appear and leave; a request itself shows
 * nothing. The first queue shows a group that fits the height at hand, hides it after StartTime
 * and pauses before the next, and it stands still, countdown included, while the table plays an
 * animation. The second shows a single item for its own preferred time, then leaves a short gap.
 */
#include "game/table/queues/ShowQueue.h"
#include "engine/core/Time.h"
#include "game/foundation/behaviours/Run.h"
#include "game/table/rounds/TableAnimationsController.h"

namespace kivo {

KIVO_COMPONENT(ShowQueueContainerSizeRectTransform)

void ShowQueue_MultipleItems_FitHeight::Inject(Container& c) {
    c.Optional(container).Optional(tableAnimations); // a scene may limit the room; only a game has a table
}

void ShowQueue_MultipleItems_FitHeight::RequestShowAsap(Ref<IShowable> showable, Ref<IHideable> hideable, float,
                                                        std::any showData) {
    constexpr float pauseAtFirst = 2;
    waiting.push_back({std::move(showable), std::move(hideable), std::move(showData)});
    // Only the very first request starts this pause, so others that arrive within the two seconds
    // can join the first group.
    if (!std::exchange(firstRequestDone, true))
        BlockFor(pauseAtFirst);
}

void ShowQueue_MultipleItems_FitHeight::BlockFor(float seconds) {
    blocked = true;
    Run::After(seconds, Callback<>(this, [this] { blocked = false; }));
}

void ShowQueue_MultipleItems_FitHeight::Tick() {
    constexpr float pauseBetweenGroups = 0.5f;
    if (blocked || (tableAnimations && tableAnimations->IsPlayingAnimation()))
        return;
    if (displayed.empty())
        return ShowGroup();
    _timeLeftToShow -= Time::Delta();
    if (_timeLeftToShow > 0)
        return;
    HideGroup();
    BlockFor(pauseBetweenGroups);
}

void ShowQueue_MultipleItems_FitHeight::ShowGroup() {
    constexpr float usualHeight = 750;
    if (waiting.empty())
        return;
    const auto removed = std::erase_if(
        waiting, [](const ShowQueueItem& item) { return !item.Showable || !item.Showable->IsAbleToShow(); });
    if (removed > 0)
        Log::Info("Removed " + std::to_string(removed) + " elements from showQueue as they were not able to show.");
    if (waiting.empty())
        return;

    float height = container ? container->ContainerSize().Height() : usualHeight;
    std::size_t count = 0;
    // With 750 of room and heights of 300, 300 and 200, the first two leave 150, so the third
    // waits for the next group.
    for (; count < waiting.size(); ++count) {
        const float wanted = waiting[count].Showable->GetHeightForDisplay(waiting[count].ShowData);
        if (count > 0 && wanted > height) // a single one is shown however tall it is
            break;
        height -= wanted;
    }
    const auto end = waiting.begin() + static_cast<std::ptrdiff_t>(count);
    // Filled before Show runs: a request made from inside Show goes to waiting and leaves the loop
    // over displayed undisturbed.
    displayed.assign(std::make_move_iterator(waiting.begin()), std::make_move_iterator(end));
    waiting.erase(waiting.begin(), end);
    _timeLeftToShow = StartTime;
    for (const ShowQueueItem& item : displayed)
        Guard("showing a pop-out", [&] { item.Showable->Show(item.ShowData); });
}

void ShowQueue_MultipleItems_FitHeight::HideGroup() {
    for (const ShowQueueItem& item : std::exchange(displayed, {}))
        if (item.Hideable)
            Guard("hiding a pop-out", [&] { item.Hideable->Hide(); });
}

void ShowQueue_OneAtATime_StrictlyRespectsPreferredShowTime::Tick() {
    constexpr float _intervalBetweenItems = 0.5f;
    // The tick that uses up the time still returns, and the next one acts. An item with a
    // preferred time of 2 is hidden after about 2 seconds, and its follower comes half a second
    // later.
    if (_timeForNextActionSecs > 0) {
        _timeForNextActionSecs -= Time::Delta();
        return;
    }
    if (shown) {
        _timeForNextActionSecs = _intervalBetweenItems;
        std::exchange(shown, nullptr)->Hide();
    } else if (!queue.empty()) {
        const ShowQueueItem item = std::move(queue.front());
        queue.erase(queue.begin());
        _timeForNextActionSecs = item.PreferredShowTimeSecs;
        // Without a Hideable, shown stays empty, so the next item follows without the gap.
        shown = item.Hideable;
        if (item.Showable)
            item.Showable->Show(item.ShowData);
    }
}

}
