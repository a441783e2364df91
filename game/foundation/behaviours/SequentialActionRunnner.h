/*
 * Runs queued actions one after another on a worker thread. Queue adds to a deque under the lock
 * and wakes Loop, which takes out one action at a time. Actions queued before StartThread wait
 * there until it is called. Dispose refuses new ones, lets the worker empty the deque and waits
 * for it to end.
 */
#pragma once
#include "engine/core/Log.h"

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

namespace kivo {

// One thread of its own that runs actions in their order.
class SequentialActionRunnner {
public:
    ~SequentialActionRunnner() { Dispose(); }

    void StartThread() {
        if (!thread.joinable())
            thread = std::thread([this] { Loop(); });
    }
    void Queue(std::function<void()> action) {
        {
            std::lock_guard guard(lock);
            if (ending)
                return;
            queue.push_back(std::move(action));
        }
        news.notify_one();
    }
    // Finishes what was queued so far; what comes later never runs.
    void Dispose() {
        {
            std::lock_guard guard(lock);
            ending = true;
        }
        news.notify_one();
        // An action may call Dispose on the worker itself, and a thread can't join itself.
        if (thread.joinable() && thread.get_id() != std::this_thread::get_id())
            thread.join();
    }

private:
    void Loop() {
        for (;;) {
            std::function<void()> action;
            {
                std::unique_lock guard(lock);
                // The condition is tested under the lock before sleeping too, so news that came
                // earlier isn't missed.
                news.wait(guard, [&] { return ending || !queue.empty(); });
                // Empty here means ending is set, so leftover actions run before the thread stops.
                if (queue.empty())
                    return;
                action = std::move(queue.front());
                queue.pop_front();
            }
            // Runs without the lock, so an action may queue further ones.
            if (action)
                Guard("queued work", action);
        }
    }

    std::mutex lock;
    std::condition_variable news;
    std::deque<std::function<void()>> queue;
    bool ending = false;
    std::thread thread;
};

}
