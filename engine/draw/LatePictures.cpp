/*
 * Paints pictures on a few threads and limits the time the game's thread spends on them in a
 * frame. The workshop owns each order; callers and the queue hold weak pointers, so a forgotten
 * order vanishes. EndFrame has to run once a frame, as it ages the orders and renews the time.
 */
#include "engine/draw/LatePictures.h"

#include <condition_variable>
#include <future>
#include <mutex>
#include <thread>

namespace kivo {

namespace {

class OpenOrder : public PictureOrder {
public:
    explicit OpenOrder(std::function<PixelImage()> paint)
        : paint(std::move(paint)) {}

    void Work() {
        // Whoever comes first paints, be it a worker or Take; the other passes on.
        if (!begun.exchange(true))
            paint();
    }
    bool IsDone() override {
        framesUnasked = 0;
        // Not to be asked after Take, which uses up the future.
        return pixels.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    }
    PixelImage Take() override {
        // Paints here if no worker has begun; otherwise get waits for the one that has. An
        // exception from painting comes out of get.
        Work();
        return pixels.get();
    }
    bool IsOver() { // asked once a frame
        constexpr int patience = 60;
        // Over once taken, or at the 61st frame end since it was last asked for.
        return !pixels.valid() || ++framesUnasked > patience;
    }

private:
    std::packaged_task<PixelImage()> paint;
    std::future<PixelImage> pixels = paint.get_future();
    std::atomic<bool> begun = false;
    int framesUnasked = 0;
};

class Workshop {
public:
    Workshop() {
        // Six hardware threads give three workers, sixteen give four. An unknown number is
        // reported as 0 and gives one.
        const unsigned count = std::clamp(std::thread::hardware_concurrency() / 2, 1u, 4u);
        while (threads.size() < count)
            threads.emplace_back([this](const std::stop_token& stop) { Serve(stop); });
    }
    void Add(const std::shared_ptr<OpenOrder>& order) {
        orders.push_back(order);
        const std::lock_guard guard(lock);
        waiting.push_back(order);
        arrived.notify_one();
    }
    void EndFrame() {
        std::erase_if(orders, [](const auto& order) { return order->IsOver(); });
    }

private:
    void Serve(const std::stop_token& stop) {
        std::unique_lock guard(lock);
        // A stop ends the loop even while orders are waiting.
        while (arrived.wait(guard, stop, [this] { return !waiting.empty(); }) && !stop.stop_requested()) {
            const std::shared_ptr<OpenOrder> order = waiting.front().lock();
            waiting.pop_front();
            // Painting happens without the lock, so that other workers and Add can go on.
            guard.unlock();
            if (order)
                order->Work();
            guard.lock();
        }
    }

    std::vector<std::shared_ptr<OpenOrder>> orders; // the game's thread alone uses this
    std::mutex lock;
    std::condition_variable_any arrived;
    std::deque<std::weak_ptr<OpenOrder>> waiting;
    std::vector<std::jthread> threads; // last, so that they end first
};

std::unique_ptr<Workshop> workshop;
std::chrono::steady_clock::duration spentOnPictures{}; // in this frame

}

std::weak_ptr<PictureOrder> PictureOrder::Place(std::function<PixelImage()> paint) {
    if (!workshop)
        workshop = std::make_unique<Workshop>();
    const auto order = std::make_shared<OpenOrder>(std::move(paint));
    workshop->Add(order);
    return order;
}

LatePictures::LatePictures(bool allowed)
    : wereAllowed(std::exchange(areAllowed, allowed)) {}

LatePictures::~LatePictures() {
    areAllowed = wereAllowed;
}

bool LatePictures::InTime(const std::function<void()>& work) {
    constexpr std::chrono::milliseconds share(3);
    // The time is checked beforehand only: after 2.9 milliseconds a long piece of work still runs
    // whole, and the next is refused until the frame ends. Where lateness is not allowed, work
    // runs regardless but still counts.
    if (areAllowed && spentOnPictures >= share)
        return false;
    const auto start = std::chrono::steady_clock::now();
    work();
    spentOnPictures += std::chrono::steady_clock::now() - start;
    return true;
}

void LatePictures::EndFrame() {
    spentOnPictures = {};
    if (workshop)
        workshop->EndFrame();
}

void LatePictures::EndThreads() {
    // Waits for pictures being painted, as each jthread is stopped and joined. A later Place opens
    // a new workshop.
    workshop.reset();
}

}
