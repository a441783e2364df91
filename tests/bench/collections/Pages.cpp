// The slowest frame while the collections are opened for the first time and paged through, against the dialog's usual
// one. FrameWatch.h says what a frame is.
#include "devserver/collections/Items.h"
#include "tests/bench/engine/FrameWatch.h"

namespace kivo::play {

// Each tab and set is touched once, because a page that has been open before may find its pictures
// loaded.
static void MeasureCollections() {
    using Frame = FrameWatch::Frame;
    // Only even ids are given, so pages show owned pieces next to missing ones.
    const auto ownHalf = [](devserver::Player& player) {
        for (const auto& item : devserver::Catalogue())
            if (item.drops && item.id % 2 == 0)
                devserver::GivePieces(player, item.collection, item.id);
    };
    Venue venue;
    FrameWatch watch(venue, {.level = 12, .prepare = ownHalf});
    Player& anna = watch.GetPlayer();
    // Frames of the start don't count: During empties the list before it acts.
    anna.Pass(1);

    std::vector<Frame> all;
    // Returns the slowest frame of one touch and the 0.8 seconds after it, and adds the frames to
    // the pool for the usual one.
    const auto slowestAfter = [&](const std::string& button) {
        const std::vector<Frame> frames = watch.During([&] {
            anna.Touch(button);
            anna.Pass(0.8f);
        });
        if (std::getenv("KIVO_EVERY_SCREEN"))
            std::printf("%6.1f %6.1f %s\n", FrameWatch::Most(frames, &Frame::whole),
                        FrameWatch::Most(frames, &Frame::step), button.c_str());
        all.insert(all.end(), frames.begin(), frames.end());
        return FrameWatch::Most(frames, &Frame::whole);
    };
    FrameWatch::Explain();
    Report("collections_open_slowest_frame_ms", slowestAfter("CollectionsButton"));
    // Five tabs with three touches each; the worst of the fifteen is reported.
    double paging = 0;
    for (const std::string tab : {"Tables", "Boards", "Emotes", "AvatarFrames", "Dice"})
        for (const std::string& button : {"Tab_" + tab, std::string("Set_2"), std::string("Set_3")})
            paging = std::max(paging, slowestAfter(button));
    Report("collections_page_slowest_frame_ms", paging);
    Report("collections_trophies_slowest_frame_ms", slowestAfter("Tab_Trophy"));
    // The median over all seventeen touches, including the opening and the trophies.
    Report("collections_usual_frame_ms", FrameWatch::Usual(all, &Frame::whole));
    Report("collections_slowest_step_without_pixels_ms", FrameWatch::Most(all, &Frame::step));
    // A slowest frame of 40 ms against a usual one of 8 gives 5.
    Report("collections_slowest_in_usual_frames",
           FrameWatch::Most(all, &Frame::whole) / FrameWatch::Usual(all, &Frame::whole));
}
static const Measurement collections("collections", MeasureCollections);

}
