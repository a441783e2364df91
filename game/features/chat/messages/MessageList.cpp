/*
 * Keeps the messages of a conversation in order of time, each id once, and shows them in recycled
 * rows. Pages and live messages go in through Place, which has Relink work out the grouping of the
 * entry and its follower again. ids mirrors the items, so whatever adds or removes an entry has to
 * change both. AddLive and AddNewest then either scroll to the end or refresh the rows where they
 * are, depending on how far up the reader is.
 */
#include "game/features/chat/messages/MessageList.h"

namespace kivo {

KIVO_COMPONENT(MessageRow)
KIVO_COMPONENT(MessageList)

void MessageRow::Describe(Fields& f) {
    f("dateHeader", dateHeader).Required()("dateText", dateText).Required()("inside", inside).Required();
}

void MessageRow::SetState(std::shared_ptr<ChatEntry> entry) {
    ObjectPoolItemView::SetState(entry);
    dateHeader->SetActive(entry->showsDate);
    if (entry->showsDate)
        dateText->SetText(Format("{0:d}", entry->MessageLocalTime()));

    // One view per template is made on first use and kept, so a recycled row only switches between
    // them.
    Ref<MessageView>& wanted = looks[entry->rowTemplate];
    if (!wanted)
        wanted = container->Instantiate<MessageView>(entry->rowTemplate, inside.Get());
    for (const auto& [path, look] : looks)
        look->SetActive(look == wanted);
    wanted->SetMessage(entry);
    // The flag is taken back here, so scrolling away and back doesn't highlight the message twice.
    if (std::exchange(entry->isFresh, false))
        wanted->Highlight();
}

// --- the list

void MessageList::Describe(Fields& f) {
    PooledList::Describe(f);
    f("newMessageButton", newMessageButton).Required()("emptyListItem", emptyListItem).Required();
    f("loadingPanel", loadingPanel).Required()("contentFade", contentFade).Required();
    f("scrollView", scrollView).Required();
}

void MessageList::Start() {
    newMessageFade = newMessageButton->GetComponent<FadeInOut>();
    newMessageButton->OnClick(this, [this] { ScrollToEnd(0.85f, Ease::InSine); });
}

void MessageList::Update() {
    PooledList::Update();
    if (scrollView->IsDragging())
        scrolling.Kill();
    IsFarFromEnd() ? newMessageFade->FadeIn(0.3f) : newMessageFade->FadeOut(0.3f);
}

void MessageList::AddLive(const Entry& entry, bool isOwn) {
    if (ContainsMessage(entry->id))
        return;
    // Asked before Place, since the new entry itself would make the end look farther away.
    const bool follows = isOwn || !IsFarFromEnd();
    entry->isFresh = follows;
    Place(entry);
    follows ? ScrollToEnd(0.3f) : ForceRefreshView();
    ShowEmptiness();
}

bool MessageList::AddNewest(const std::vector<Entry>& page) {
    const auto isKnown = [this](const Entry& entry) { return ContainsMessage(entry->id); };
    // A page without a known message is taken for a gap after the old entries, so these go instead
    // of leaving a hole. With an empty list it is simply the first page.
    const bool anew = !page.empty() && std::ranges::none_of(page, isKnown);
    const bool follows = anew || !IsFarFromEnd();
    if (anew)
        RemoveAllMessages();
    std::for_each(page.rbegin(), page.rend(), [this](const Entry& entry) { Place(entry); });
    follows ? ScrollToEnd(0) : ForceRefreshView();
    SetLoading(false);
    return anew;
}

void MessageList::AddOlder(const std::vector<Entry>& page) {
    for (const Entry& entry : page)
        Place(entry);
    ForceRefreshView();
    SetLoading(false);
}

void MessageList::Place(const Entry& entry) {
    if (!ids.insert(entry->id).second)
        return;
    const auto timeOf = [](const auto& item) { return static_cast<const ChatEntry&>(*item).time; };
    // Equal times keep their order of arrival: a message of 20 among 10, 20, 20, 30 goes to index
    // 3.
    const int index = static_cast<int>(std::ranges::upper_bound(items, entry->time, {}, timeOf) - items.begin());
    Insert(index, entry);
    Relink(index);
    Relink(index + 1);
}

// Moves an entry whose new time no longer fits between its neighbours. The id must be one the list
// holds.
void MessageList::SetTime(const std::string& id, std::int64_t time) {
    int index = 0;
    while (At(index)->id != id)
        ++index;
    const Entry entry = At(index);
    entry->time = time;
    if ((index == 0 || At(index - 1)->time <= time) && (index + 1 == Count() || time <= At(index + 1)->time))
        return;
    ids.erase(id);
    RemoveAt(index);
    Relink(index);
    Place(entry);
    ForceRefreshView();
}

void MessageList::RemoveIf(const std::function<bool(const ChatEntry&)>& goes) {
    // Runs backwards, so that a removal doesn't shift the entries still to be checked.
    for (int index = Count() - 1; index >= 0; --index)
        if (goes(*At(index))) {
            ids.erase(At(index)->id);
            RemoveAt(index);
            Relink(index);
        }
    ForceRefreshView();
    ShowEmptiness();
}

void MessageList::RemoveAllMessages() {
    Clear();
    ids.clear();
}

void MessageList::Relink(int index) {
    if (index >= Count())
        return;
    const Entry entry = At(index);
    entry->Follow(index > 0 ? At(index - 1).get() : nullptr);
    ShowChanged(entry);
}

void MessageList::ShowChanged(const Entry& entry) {
    for (const Ref<PooledRow>& row : Rows())
        if (static_cast<const MessageRow&>(*row).Data() == entry)
            row->ShowItem(entry);
}

void MessageList::SetLoading(bool loading) {
    isLoading = loading;
    ShowEmptiness();
}

void MessageList::SetFailed() {
    SetLoading(false);
    // A failed load doesn't prove the conversation empty, so the notice that SetLoading may have
    // brought up goes at once.
    emptyListItem->FadeOut(0);
}

void MessageList::ShowEmptiness() {
    const bool isEmpty = Count() == 0, waits = isEmpty && isLoading;
    waits ? loadingPanel->FadeIn(0) : loadingPanel->FadeOut(0.1f);
    isEmpty && !isLoading ? emptyListItem->FadeIn(0.5f) : emptyListItem->FadeOut(0);
    // The content is hidden while an empty list loads. The way back starts only at an alpha of 0,
    // so later calls don't restart a fade that has got going.
    if (waits) {
        Tween::Kill(contentFade);
        contentFade->alpha = 0;
    } else if (contentFade->alpha == 0) {
        Tween::Kill(contentFade);
        Tween::Fade(contentFade, 1, 0.2f).Ease(Ease::InSine);
    }
}

// --- scrolling. The content hangs on the window's lower edge: at 0 it shows its end.

bool MessageList::IsFarFromEnd() const {
    constexpr float far = 200;
    // A scroll under way counts as being at the end, so messages that arrive during it are
    // followed too. Otherwise a last entry outside the rows, or a content more than 200 below its
    // end position, means far.
    return !scrolling.IsActive() && (RightIndex() < Count() - 1 || scrollView->Content()->AnchoredPosition().y < -far);
}

bool MessageList::IsAtOldest() const {
    return LeftIndex() == 0 && (!scrollView->IsContentLarger(1) || scrollView->VerticalNormalizedPosition() > 0.8f);
}

void MessageList::ScrollToEnd(float seconds, Ease ease) {
    ShowEnd();
    scrolling.Kill();
    scrollView->StopMovement();
    const Ref<RectTransform>& content = scrollView->Content();
    const float furthest = seconds == 0 ? 0 : -scrollView->Viewport().GetRect().Height() / 2; // rows exist for that far
    // With a window 1000 high and the content at -3000, the animation starts at -500 and covers
    // only half a window; a content at -100 starts from there.
    content->SetAnchoredPosition({0, std::max(content->AnchoredPosition().y, furthest)});
    if (seconds == 0)
        content->SetAnchoredPosition({0, 0});
    else
        scrolling = Tween::AnchoredY(content, 0, seconds).Ease(ease);
}

}
