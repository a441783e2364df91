#include "devserver/services/collections/Items.h"
#include "engine/draw/Renderer.h"
#include "tests/bench/engine/Measure.h"
#include "tests/play/player/Player.h"

namespace kivo {

// The slowest frame after each press in the collections, beside a usual one. Only this thread's work counts.
static void MeasureCollections() {
    setenv("KIVO_QUIET", "1", true);
    play::Venue venue;
    play::Player anna(venue, {.level = 12, .prepare = [](devserver::Player& player) {
                                  for (const auto& item : devserver::Catalogue())
                                      if (item.drops && item.id % 2 == 0)
                                          devserver::GivePieces(player, item.collection, item.id);
                              }});
    Renderer::Current().drawsEveryFrame = true;
    anna.Pass(0.2f);
    std::vector<double> frames;
    const auto timed = [&](auto frame) {
        const double start = ProcessorTime(CLOCK_THREAD_CPUTIME_ID);
        frame();
        frames.push_back(ProcessorTime(CLOCK_THREAD_CPUTIME_ID) - start);
    };
    const auto slowestAfter = [&](const std::string& button) {
        const Vec2 place = anna.PlaceOf(button);
        const auto first = static_cast<std::ptrdiff_t>(frames.size());
        for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended})
            timed([&] { anna.Finger(phase, place); });
        for (int frame = 0; frame < 24; ++frame)
            timed([&] { venue.Frame(); });
        return *std::max_element(frames.begin() + first, frames.end());
    };
    Report("collections_open_slowest_frame_ms", slowestAfter("CollectionsButton"));
    double paging = 0;
    for (const std::string tab : {"Tables", "Boards", "Emotes", "AvatarFrames", "Dice"})
        for (const std::string& button : {"Tab_" + tab, std::string("Set_2"), std::string("Set_3")})
            paging = std::max(paging, slowestAfter(button));
    Report("collections_page_slowest_frame_ms", paging);
    Report("collections_trophies_slowest_frame_ms", slowestAfter("Tab_Trophy"));
    std::ranges::sort(frames);
    Report("collections_usual_frame_ms", frames[frames.size() / 2]);
    Report("collections_slowest_in_usual_frames", frames.back() / frames[frames.size() / 2]);
}
static const Measurement collections("collections", MeasureCollections);

}
