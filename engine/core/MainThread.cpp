/*
 * Collects work from other threads under one lock and hands it over in batches to the thread that
 * runs the frames. After Close posts are refused until the next Adopt.
 */
#include "engine/core/MainThread.h"

#include <mutex>
#include <thread>

namespace kivo {

namespace {

struct Posted {
    std::function<void()> action;
    std::source_location where;
};
std::mutex lock;
std::vector<Posted> pending;
std::thread::id mainThread;
bool closed = false;

}

void MainThread::Adopt() {
    std::lock_guard guard(lock);
    closed = false;
    mainThread = std::this_thread::get_id();
}
bool MainThread::IsCurrent() {
    return std::this_thread::get_id() == mainThread;
}

void MainThread::Close() {
    std::vector<Posted> dropped; // goes outside the lock: what it holds may post at its end
    std::lock_guard guard(lock);
    closed = true;
    dropped.swap(pending);
}

bool MainThread::Post(std::function<void()> action, std::source_location where) {
    std::lock_guard guard(lock);
    if (!closed)
        pending.push_back({std::move(action), where});
    return !closed;
}

void MainThread::RunPending() {
    std::vector<Posted> batch;
    {
        std::lock_guard guard(lock);
        if (pending.empty())
            return;
        // Swapped out so that the lock is free while the work runs: an action may post again, and
        // that new work waits for the next call.
        batch.swap(pending);
    }
    for (const Posted& posted : batch)
        Guard("posted work", posted.action, posted.where);
}

}
