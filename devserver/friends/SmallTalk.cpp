/*
 * Holds canned replies to a chat message and the test that a message has to pass. Both look for
 * mediaMark at the start, since it sets a message with a JSON object apart from plain words.
 */
#include "devserver/friends/SmallTalk.h"

#include "devserver/services/DataUploadService.h"
#include "engine/core/Utf.h"

#include <nlohmann/json.hpp>

namespace kivo::devserver {

std::string SmallTalk(World& world, std::string_view heard) {
    static const std::vector<std::string> toMedia = {"Ha, nice one! 😄", "Thanks for that!", "That made my day."};
    static const std::vector<std::string> toQuestions = {"Good question. Ask me again after this round.",
                                                         "Yes, I think so!", "Only if you let me knock first. 😎"};
    static const std::vector<std::string> toAnything = {
        "Hello! Up for a round later?",
        "I just had the best hand of my life: three melds and one lonely ace.",
        "Never keep a king for luck, my grandmother used to say.",
        "One more game, then I really have to go.",
        "Good luck at the tables! 🍀",
        "I was one card short of gin. One card!"};
    // The mark is tested first, so a media message that happens to end with '?' still gets a media
    // reply.
    const auto& lines = heard.starts_with(mediaMark) ? toMedia : heard.ends_with('?') ? toQuestions : toAnything;
    return lines[world.Number(0, static_cast<int>(lines.size()) - 1)];
}

void CheckMessage(const World& world, std::string_view message) {
    constexpr std::size_t longest = 4'000;
    // The limit counts bytes, not characters. Text that ToValidUtf8 would have to change counts as
    // broken.
    if (message.empty() || message.size() > longest || ToValidUtf8(message) != message)
        throw std::runtime_error("the message is empty, too long or broken");
    if (!message.starts_with(mediaMark))
        return;
    // With exceptions turned off, unparsable JSON becomes a discarded value, which is no object
    // and so has no url to look up.
    const auto media = nlohmann::json::parse(message.substr(mediaMark.size()), nullptr, false);
    if (media.is_object() && media.contains("url") &&
        !(media["url"].is_string() && IsUpload(world, media["url"].get<std::string>())))
        throw std::runtime_error("its media were not uploaded here");
}

}
