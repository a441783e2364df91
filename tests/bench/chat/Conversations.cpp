// Long lists in the real game. Times are this thread's: the software that stands in for a graphics card doesn't count.
#include "devserver/services/SmallTalk.h"
#include "engine/draw/Renderer.h"
#include "game/features/chat/list/ConversationList.h"
#include "tests/bench/engine/Measure.h"
#include "tests/play/journeys/chat/Talking.h"

namespace kivo::play {

static void Prepare() {
    for (const auto& [name, value] :
         {std::pair("SDL_VIDEODRIVER", "offscreen"), {"ALSOFT_DRIVERS", "null"}, {"KIVO_QUIET", "1"}})
        setenv(name, value, false);
}

// The median of so many times `before` and the frames after it.
static double Milliseconds(Player& player, int times, int frames, const std::function<void()>& before) {
    Renderer::Current().drawsEveryFrame = true;
    std::vector<double> taken;
    for (int i = 0; i < times; ++i) {
        const double start = ProcessorTime(CLOCK_THREAD_CPUTIME_ID);
        before();
        player.Pass((static_cast<float>(frames) - 0.5f) * Venue::frame);
        taken.push_back(ProcessorTime(CLOCK_THREAD_CPUTIME_ID) - start);
    }
    Renderer::Current().drawsEveryFrame = false;
    std::ranges::sort(taken);
    return taken[taken.size() / 2];
}

static void MeasureScrolling(Player& player, const std::string& name, ScrollView& view, float speed) {
    const double still = Milliseconds(player, 40, 1, [] {});
    const double scrolling = Milliseconds(player, 120, 1, [&] { view.SetVelocity({0, speed}); });
    Report((name + "_still_frame_ms").c_str(), still);
    Report((name + "_scrolling_frame_ms").c_str(), scrolling);
    Report((name + "_scrolling_to_still").c_str(), scrolling / still);
}

static void MeasureConversation() {
    Prepare();
    Venue venue;
    Player anna(venue, Talker("Anna"));
    devserver::Player& ben = SilentFriend(venue, anna, "Ben");
    const auto write = [&] { devserver::WriteTo(anna.Account(), ben, devserver::SmallTalk(venue.Server(), {})); };
    OpenFirstConversation(anna);
    const auto arriving = [&](int count) {
        for (int i = MessageCount(); i < count; ++i)
            write();
        anna.PassUntil([&] { return MessageCount() >= count; }, 600);
        anna.Pass(2);
        return Milliseconds(anna, 15, 3, write);
    };
    const double few = arriving(50), many = arriving(5'000);
    Report("conversation_messages", MessageCount());
    Report("message_among_50_ms", few);
    Report("message_among_5000_ms", many);
    Report("message_5000_to_50", many / few);
    anna.Pass(2);
    MeasureScrolling(anna, "conversation", *sight::FindAll("MessageList").at(0)->GetComponent<ScrollView>(), -2'000);
}

static void MeasureFriends() {
    Prepare();
    Venue venue;
    Player anna(venue, Talker("Anna"));
    for (int i = 0; i < 500; ++i)
        devserver::MakeFriends(venue.Server().NewPlayer("Friend " + std::to_string(i)), anna.Account());
    anna.Pass(2);
    anna.CloseDialogs();
    anna.Touch("FriendsButton");
    anna.Await("ConversationListItem");
    anna.Pass(10);
    const Ref<ConversationList> list = anna.Find<ConversationList>();
    Report("friends", list->Count());
    MeasureScrolling(anna, "friends", *list->GetComponent<ScrollView>(), 2'000);
}

const Measurement conversationMeasure("conversation", MeasureConversation), friendsMeasure("friends", MeasureFriends);

}
