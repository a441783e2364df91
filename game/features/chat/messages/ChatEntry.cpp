/*
 * Prepares messages for display: cuts and cleans text, turns ticks into local time, and decides
 * from the entry before it whether a message starts a group or a day.
 */
#include "game/features/chat/messages/ChatEntry.h"

#include "engine/core/Utf.h"
#include "engine/ui/Text.h"
#include "game/localization/ArabicSupportUtils.h"

namespace kivo {

static std::string WithinBounds(std::string_view written, std::size_t mostUnits, int mostLines) {
    const std::string_view kept = Utf16Prefix(written, mostUnits);
    std::string text = ToValidUtf8(kept);
    // With 12 lines allowed, the first eleven line breaks stay and later ones become spaces; with
    // 1, the first break already does. Other control characters turn into spaces too.
    for (char& byte : text)
        if (static_cast<unsigned char>(byte) < ' ' && (byte != '\n' || --mostLines <= 0))
            byte = ' ';
    return kept.size() < written.size() ? text + "…" : text;
}

void ShowWritten(Text& label, std::string_view written) {
    const std::string text = WithinBounds(written, 1000, 12);
    label.SetRightToLeft(ArabicSupportUtils::IsRtl(text));
    label.SetText(ArabicSupportUtils::FixIfRtl(text));
}

std::string OneLine(std::string_view written, std::size_t mostUnits) {
    return WithinBounds(written, mostUnits, 1);
}

DateTime ChatEntry::MessageLocalTime() const {
    constexpr std::int64_t day = TimeSpan(24, 0, 0).Ticks(); // room for any time zone
    return DateTime(std::clamp(time, day, DateTime::Max().Ticks() - day), DateKind::Utc).ToLocal();
}

std::string ChatEntry::TimeOfDayText() const {
    return FormatValue(MessageLocalTime()).ToText("t", Culture::Invariant());
}

void ChatEntry::Follow(const ChatEntry* older) {
    constexpr std::uint64_t longestPauseInAGroup = TimeSpan(0, 5, 0).Ticks();
    showsDate = !older || older->MessageLocalTime().Date() != MessageLocalTime().Date();
    // Unsigned subtraction makes a time before the older entry's wrap to a huge pause, so it
    // starts a group; a pause of exactly five minutes alone doesn't.
    startsGroup = !older || !body.empty() || older->authorId != authorId ||
        static_cast<std::uint64_t>(time) - static_cast<std::uint64_t>(older->time) > longestPauseInAGroup;
}

}
