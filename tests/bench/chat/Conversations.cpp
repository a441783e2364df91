// Long lists in the real game. Times are this thread's: the software that stands in for a graphics card doesn't count.
#include "devserver/friends/SmallTalk.h"
#include "engine/draw/Renderer.h"
#include "game/features/chat/list/ConversationList.h"
#include "tests/bench/engine/Measure.h"
#include "tests/play/journeys/chat/Talking.h"

namespace kivo::play {

// Has to run before the Venue is made, since the libraries read these when they start. The false
// keeps a value that is set already, so a run with a visible window can be asked for from outside.
static void Prepare() {
    for (const auto& [name, value] :
         {std::pair("SDL_VIDEODRIVER", "offscreen"), {"ALSOFT_DRIVERS", "null"}, {"KIVO_QUIET", "1"}})
        setenv(name, value, false);
}

using Times = std::vector<double>;

// So many times: `before` and the frames after it.
static void Take(Times& taken, Player& player, int times, int frames, const std::function<void()>& before) {
    // On only while times are taken; the waiting in between goes without it.
    Renderer::Current().drawsEveryFrame = true;
    for (int i = 0; i < times; ++i) {
        const double start = ProcessorTime(CLOCK_THREAD_CPUTIME_ID);
        before();
        // Half a frame less than wanted, as 2.5 frames of time for three, so that rounding can't
        // add another frame.
        player.Pass((static_cast<float>(frames) - 0.5f) * Venue::frame);
        taken.push_back(ProcessorTime(CLOCK_THREAD_CPUTIME_ID) - start);
    }
    Renderer::Current().drawsEveryFrame = false;
}

// Works on a copy, so the caller's order stays. Needs at least one value; of an even number it
// takes the upper of the middle two, as index 150 of 300.
static double Median(Times times) {
    std::ranges::sort(times);
    return times[times.size() / 2];
}

// Rests and swipes take turns, so that a machine whose load changes treats both alike.
static void MeasureScrolling(Player& player, const std::string& name, ScrollView& view, float speed) {
    Times still, scrolling;
    // Ten turns give 150 resting frames and 300 scrolling ones.
    for (int turn = 0; turn < 10; ++turn) {
        // Stops what is left of the last swipe and lets the list settle, or the resting frames
        // would still scroll.
        view.StopMovement();
        player.Pass(1);
        Take(still, player, 15, 1, [] {});
        // The speed is set again before each frame, so that it doesn't fade over the thirty.
        Take(scrolling, player, 30, 1, [&] { view.SetVelocity({0, speed}); });
    }
    Report((name + "_still_frame_ms").c_str(), Median(still));
    Report((name + "_scrolling_frame_ms").c_str(), Median(scrolling));
    Report((name + "_scrolling_to_still").c_str(), Median(scrolling) / Median(still));
}

static void MeasureConversation() {
    Prepare();
    Venue venue;
    Player anna(venue, Talker("Anna"));
    devserver::Player& ben = SilentFriend(venue, anna, "Ben");
    const auto write = [&] { devserver::WriteTo(anna.Account(), ben, devserver::SmallTalk(venue.Server(), {})); };
    OpenFirstConversation(anna);
    // Fills the conversation up to a count, waits until the messages have arrived, and then times
    // single ones. What is there already is counted in, so the second call adds only the rest.
    const auto arriving = [&](int count) {
        for (int i = MessageCount(); i < count; ++i)
            write();
        anna.PassUntil([&] { return MessageCount() >= count; }, 600);
        Times taken;
        for (int i = 0; i < 15; ++i) {
            anna.Pass(1);
            // One message and the three frames after it. The fifteen stay in the list, so "among
            // 50" means from 50 to about 65.
            Take(taken, anna, 1, 3, write);
        }
        return Median(taken);
    };
    const double few = arriving(50), many = arriving(5'000);
    Report("conversation_messages", MessageCount());
    Report("message_among_50_ms", few);
    Report("message_among_5000_ms", many);
    Report("message_5000_to_50", many / few);
    anna.Pass(5);
    MeasureScrolling(anna, "conversation", *sight::FindAll("MessageList").at(0)->GetComponent<ScrollView>(), -2'000);
}

static void MeasureFriends() {
    Prepare();
    Venue venue;
    Arrival popular = Talker("Anna");
    // The friendships are made on the account before the list is opened, so opening it meets all
    // 500.
    popular.prepare = [](devserver::Player& account) {
        for (int i = 0; i < 500; ++i)
            devserver::MakeFriends(account.world.NewPlayer("Friend " + std::to_string(i)), account);
    };
    Player anna(venue, popular);
    anna.Touch("FriendsButton");
    anna.Await("ConversationListItem");
    anna.Pass(10);
    const Ref<ConversationList> list = anna.Find<ConversationList>();
    Report("friends", list->Count());
    MeasureScrolling(anna, "friends", *list->GetComponent<ScrollView>(), 2'000);
}

// Making these objects enters them in the list that main goes through.
const Measurement conversationMeasure("conversation", MeasureConversation), friendsMeasure("friends", MeasureFriends);

}
