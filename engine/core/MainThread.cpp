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

}

void MainThread::Adopt() {
    mainThread = std::this_thread::get_id();
}
bool MainThread::IsCurrent() {
    return std::this_thread::get_id() == mainThread;
}

void MainThread::Post(std::function<void()> action, std::source_location where) {
    std::lock_guard guard(lock);
    pending.push_back({std::move(action), where});
}

void MainThread::RunPending() {
    std::vector<Posted> batch;
    {
        std::lock_guard guard(lock);
        if (pending.empty())
            return;
        batch.swap(pending);
    }
    for (const Posted& posted : batch)
        Guard("posted work", posted.action, posted.where);
}

}
