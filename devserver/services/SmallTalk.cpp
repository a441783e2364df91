/*
 * Picks a random canned reply that suits the kind of message heard, and checks the length of
 * messages.
 */
#include "devserver/services/SmallTalk.h"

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
    // The prefix is tested first, so a text that begins with "%!" and ends with a question mark
    // still gets a media reply. Empty text falls through to the general lines.
    const auto& lines = heard.starts_with("%!") ? toMedia : heard.ends_with('?') ? toQuestions : toAnything;
    return lines[world.Number(0, static_cast<int>(lines.size()) - 1)];
}

void CheckMessageLength(std::string_view message) {
    // The size counts bytes, not characters, so emoji and umlauts use up more of the limit.
    // Exactly 4'000 bytes still pass.
    if (message.empty() || message.size() > 4'000)
        throw std::runtime_error("the message is empty or too long");
}

}
