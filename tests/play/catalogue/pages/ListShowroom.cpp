/*
 * Fills a pooled list with numbered sample lines and keeps adding items to a second, scrolling
 * list. Start queues all the lines first and refreshes the view once, then calls FeedNext four
 * times. From the fourth call on, FeedNext schedules itself, so the feed goes on without Update.
 */
#include "tests/play/catalogue/pages/ListShowroom.h"
#include "game/localization/ArabicSupportUtils.h"

namespace kivo {

KIVO_COMPONENT(SampleLineView)
KIVO_COMPONENT(SampleLines)
KIVO_COMPONENT(ListShowroom)

void SampleLineView::SetState(std::shared_ptr<SampleLine> newData) {
    ObjectPoolItemView::SetState(newData);
    // The stored text stays as written; the correction for right-to-left scripts is applied just
    // to what is displayed.
    line->SetText(ArabicSupportUtils::FixIfRtl(newData->text));
}

// Counts from 0 and expects no negative number: 12 gives "13. " and the third sample, since 12 %
// 10 is 2.
std::string SampleLines::Write(int number) {
    // 600 letters without a space leave no word boundary at which to wrap.
    static const std::string endless(600, 'w');
    static const std::array<std::string, 10> lines = {
        "Good game! \U0001F44F\U0001F3FD Another one?",
        "\U0001F468\u200D\U0001F469\u200D\U0001F467\u200D\U0001F466 says hello "
        "\U0001F1F5\U0001F1F1\U0001F1F9\U0001F1F7",
        "The rules are [here](https://example.org/rules_(gin)) and [not here](javascript:alert)",
        "Half an emoji: \xED\xA0\xBD and bytes that are none: \xFF\xFE\x80",
        endless,
        "Encoded \\u1F3B2 and `quoted` \u2764\uFE0F",
        "\u0645\u0631\u062D\u0628\u0627 \U0001F600 \u05E9\u05DC\u05D5\u05DD",
        "\u0627\u0642\u0631\u0623 [\u0627\u0644\u0642\u0648\u0627\u0639\u062F](https://example.org/) "
        "\u0627\u0644\u0622\u0646 \U0001F44D",
        "Z\u0351\u036B\u0343\u036A\u0302\u036B\u033D\u034F\u0334\u0319\u0324 \u202E backwards \u202C and on",
        "A longer answer that takes more than one line, because some people have a lot to say about their cards.",
    };
    return std::to_string(number + 1) + ". " + lines[static_cast<std::size_t>(number) % lines.size()];
}

void ListShowroom::Describe(Fields& f) {
    f("lines", lines)("lineCount", lineCount)("feed", feed)("feedItem", feedItem)("link", link);
    f("ShowLink", &ListShowroom::ShowLink);
}

void ListShowroom::Start() {
    for (int i = 0; i < lineCount; ++i) {
        const auto line = std::make_shared<SampleLine>();
        line->text = SampleLines::Write(i);
        lines->PushTail(line);
    }
    lines->ForceRefreshView();
    for (int i = 0; i < 4; ++i)
        FeedNext();
}

void ListShowroom::FeedNext() {
    const Ref<SceneObject> item = instantiator->Instantiate(feedItem, feed->Content().Get());
    item->GetComponentInChildren<Text>(true)->SetText(std::to_string(++fed));
    item->SetActive(true);
    feed->AddItem(&item->GetRect(), fed <= 4);
    // The first three calls set no timer. The fourth does, and each later call sets the next one,
    // so a single chain adds an item every two seconds.
    if (fed >= 4)
        RunAfter(2, Callback<>(this, &ListShowroom::FeedNext));
}

void ListShowroom::ShowLink(std::string target) {
    link->SetText(target.empty() ? "No link there" : target);
}

}
