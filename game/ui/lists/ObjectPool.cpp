/*
 * Shows a long list through a window of entries, leftIdx to rightIdx, for which row objects are
 * taken from a pool. Changes to the entries correct the indices and mark the list dirty where rows
 * are concerned; the next refresh then matches the rows to the window. If nothing is dirty, a
 * refresh moves the window on as the reader nears an end of the rows. rows and shown run in
 * parallel and have to change together: after a refresh, rows[i] shows the entry at leftIdx + i.
 */
#include "game/ui/lists/ObjectPool.h"
#include "engine/core/Time.h"
#include "engine/ui/Layout.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

KIVO_COMPONENT(RefreshPoolPeriodically)
KIVO_COMPONENT(RefreshPoolPeriodically_MoreOftenWhenSwiping)

bool RefreshPoolPeriodically::ShouldRefresh() {
    if (framesSinceLastCheck <= CheckFrequency)
        return false;
    framesSinceLastCheck = 0;
    return true;
}

void RefreshPoolPeriodically_MoreOftenWhenSwiping::Start() {
    // One change of the scroll position adds 30 by default; with a frame's own 1 that makes 31,
    // just past CheckFrequency.
    scrollRect->OnChanged(this, [this] { framesSinceLastCheck += addDuringSwipe; });
}

// --- life

void PooledList::Describe(Fields& f) {
    f("itemTemplate", itemTemplate).Required()("scrollRect", scrollRect).Required();
    f("minSingleItemLen", minSingleItemLen)("maxSingleItemLen", maxSingleItemLen)("overshoot", overshoot);
    f("scrollPercentageRequiredForActivation", scrollPercentageRequiredForActivation)("growsAtEnd", growsAtEnd);
}

void PooledList::Awake() {
    pool.emplace(SceneObjectPool::InstantiationFromPrefab(&itemTemplate->Owner(), *instantiator,
                                                          itemTemplate->GetTransform().Parent()));
    auto found = GetComponent<IRefreshPoolCondition>();
    condition = found ? found.Get() : Owner().AddComponent<RefreshPoolPeriodically>().Get();
}

void PooledList::Update() {
    if (condition->ShouldRefresh())
        ForceRefreshView();
}

// What changed while it was hidden, or was cleared without anything that came instead.
void PooledList::LateUpdate() {
    if (didInit && dirty)
        ForceRefreshView();
}

void PooledList::OnDestroy() {
    if (pool)
        pool->CleanupAll();
}

// --- entries

void PooledList::AppendItem(std::shared_ptr<ObjectPoolItem> item) {
    items.push_back(std::move(item));
    // A first entry leaves the indices at 0 and 0, as in an empty list, so FixLeftAndRightIdx
    // wouldn't notice it.
    dirty = dirty || items.size() == 1;
    FixLeftAndRightIdx();
}

void PooledList::InsertItem(int index, std::shared_ptr<ObjectPoolItem> item) {
    if (index < 0 || index > Count())
        throw std::out_of_range("no place " + std::to_string(index) + " in a list of " + std::to_string(Count()));
    // An entry that comes before the window pushes it on: one put in at 2 turns a window of 4 to 8
    // into 5 to 9, with the same rows and nothing to refresh.
    if (index < leftIdx || (index == leftIdx && growsAtEnd && !rows.empty() && !cleared)) {
        ++leftIdx;
        ++rightIdx;
    } else if (index <= rightIdx)
        dirty = true;
    items.insert(items.begin() + index, std::move(item));
    FixLeftAndRightIdx();
}

void PooledList::RemoveAt(int index) {
    if (index < 0 || index >= Count())
        throw std::out_of_range("no entry " + std::to_string(index) + " in a list of " + std::to_string(Count()));
    if (index < leftIdx) {
        --leftIdx;
        --rightIdx;
    } else if (index <= rightIdx)
        dirty = true;
    // Found by identity, because index - leftIdx needn't be the entry's row while earlier changes
    // wait for a refresh.
    const auto gone = std::find(shown.begin(), shown.end(), items[static_cast<std::size_t>(index)]);
    if (gone != shown.end()) {
        const auto row = rows.begin() + (gone - shown.begin());
        GiveBack(*row);
        rows.erase(row);
        shown.erase(gone);
    }
    items.erase(items.begin() + index);
    FixLeftAndRightIdx();
}

void PooledList::Clear() {
    items.clear();
    // The rows stay until the next refresh, where the entries filled in by then take the same
    // objects over.
    dirty = cleared = true;
}

// Keeps both indices inside the list, or at 0 when it is empty, and lets the window grow with the
// list. With an ideal distance of 4, a window of 0 to 2 becomes 0 to 3 when a fourth entry is
// appended; a sixth one behind 0 to 4 changes nothing and needs no row.
void PooledList::FixLeftAndRightIdx() {
    const int left = leftIdx, right = rightIdx, distance = std::min(idealDistanceBetweenLeftAndRight, Count() - 1);
    leftIdx = std::max(std::min(leftIdx, std::max(rightIdx - distance, 0)), 0);
    rightIdx = std::max(leftIdx + distance, rightIdx);
    if (rightIdx >= Count())
        rightIdx = std::max(Count() - 1, 0);
    leftIdx = std::min(leftIdx, rightIdx);
    dirty = dirty || leftIdx != left || rightIdx != right;
}

// --- rows

void PooledList::ForceRefreshView() {
    if (!pool)
        return; // on a page that was never shown: its rows come with its first frames
    if (!didInit)
        Begin();
    if (!IsActiveAndEnabled())
        return; // hidden rows can't be measured
    if (dirty)
        FillWindow();
    else if (!items.empty() &&
             scrollRect->Content()->GetRect().size[Axis()] >= scrollRect->Viewport().GetRect().size[Axis()])
        MoveWindow();
}

void PooledList::Begin() {
    didInit = true;
    const int axis = Axis();
    singleItemLen = std::clamp(itemTemplate->GetRect().GetRect().size[axis], minSingleItemLen, maxSingleItemLen);
    const int enough = static_cast<int>(std::ceil(scrollRect->Viewport().GetRect().size[axis] / singleItemLen));
    itemTemplate->SetActive(false);
    // A viewport of 900 and rows of 150 make enough 6; with an overshoot of 5, a long list gets 30
    // rows, whose first and last index lie 29 apart.
    idealDistanceBetweenLeftAndRight = std::max(static_cast<int>(overshoot * static_cast<float>(enough)) - 1, 0);
    leftIdx = 0;
    rightIdx = std::max(std::min(idealDistanceBetweenLeftAndRight, Count() - 1), 0);
    LogUtil::Log_OnlyDebugBuilds(
        "Enough to cover = {0}, _idealDistanceBetweenLeftAndRight={1}, distanceToSet={2}, _singleItemLen={3}", enough,
        idealDistanceBetweenLeftAndRight, rightIdx, singleItemLen);
    dirty = true;
}

Ref<PooledRow> PooledList::TakeRow(int index) {
    const Ref<SceneObject> object = pool->Get();
    const Ref<PooledRow> row = object->GetComponent<PooledRow>();
    object->SetActive(true);
    row->ShowItem(items[static_cast<std::size_t>(index)]);
    return row;
}

void PooledList::GiveBack(const Ref<PooledRow>& row) {
    if (!row)
        return;
    row->SetActive(false);
    pool->CleanUp(&row->Owner());
}

// Tests each row's far edge, right or bottom, against the viewport's near edge, so a row that is
// still partly in sight counts. The answer is a place in rows, not in items, or -1 if there is
// none.
int PooledList::FirstVisible() const {
    const RectTransform& viewport = scrollRect->Viewport();
    for (std::size_t i = 0; i < rows.size(); ++i)
        if (rows[i]) {
            const Vec2 corner(viewport.InverseTransformPoint(rows[i]->GetRect().WorldCorners()[Axis() == 0 ? 2 : 0]));
            const Rect& view = viewport.GetRect();
            if (Axis() == 0 ? corner.x > view.min.x : corner.y < view.Max().y)
                return static_cast<int>(i);
        }
    return -1;
}

// Measures the first visible row before and after the change and shifts the content by the
// difference: if the row goes from -20 to -170, the content moves by 150. Without such a row, or
// if its entry is no longer shown afterwards, the content stays where it is.
void PooledList::KeepInPlace(const std::function<void()>& change) {
    const int axis = Axis(), first = FirstVisible();
    const auto item = first < 0 ? nullptr : shown[static_cast<std::size_t>(first)];
    const auto place = [&](const Ref<PooledRow>& row) {
        return scrollRect->Viewport().InverseTransformPoint(row->GetRect().WorldCorners()[1])[axis];
    };
    const float before = item ? place(rows[static_cast<std::size_t>(first)]) : 0;
    change();
    RectTransform& content = *scrollRect->Content();
    // Without a layout run at once, the second measurement would still give the old places.
    Layout::RebuildNow(content);
    const auto again = std::find(shown.begin(), shown.end(), item);
    if (!item || again == shown.end())
        return;
    Vec2 position = content.AnchoredPosition();
    position[axis] += before - place(rows[static_cast<std::size_t>(again - shown.begin())]);
    content.SetAnchoredPosition(position); // a running swipe goes on from there with its speed
}

static void LogReset(double start) {
    LogUtil::Log("Did a full reset in {0}ms", static_cast<int>((Time::RealSinceStart() - start) * 1000));
}

// Rows whose entry is still wanted are kept, the others serve the new entries, and only then does
// the pool give more. Going from A, B, C to B, C, D, the rows of B and C stay and A's row shows D.
void PooledList::MatchRows() {
    const auto first = items.begin() + (items.empty() ? 0 : leftIdx);
    const std::vector<std::shared_ptr<ObjectPoolItem>> wanted(first,
                                                              items.empty() ? first : items.begin() + rightIdx + 1);
    std::vector<Ref<PooledRow>> matched(wanted.size()), spare;
    for (std::size_t i = 0; i < rows.size(); ++i) {
        const auto place = static_cast<std::size_t>(std::ranges::find(wanted, shown[i]) - wanted.begin());
        if (!cleared && place < wanted.size() && !matched[place]) // what was cleared may have come back changed
            matched[place] = rows[i];
        else if (rows[i])
            spare.push_back(rows[i]);
    }

    auto nextSpare = spare.begin();
    for (std::size_t i = 0; i < wanted.size(); ++i) {
        if (!matched[i] && nextSpare != spare.end())
            (matched[i] = *nextSpare++)->ShowItem(wanted[i]);
        else if (!matched[i])
            matched[i] = TakeRow(leftIdx + static_cast<int>(i));
        // In that example A's row stands at 0 and C's at 2: moved to 2, it comes right behind C,
        // which slides to 1.
        if (i > 0 && matched[i]->GetTransform().SiblingIndex() < matched[i - 1]->GetTransform().SiblingIndex())
            matched[i]->GetTransform().SetSiblingIndex(matched[i - 1]->GetTransform().SiblingIndex());
    }
    std::for_each(nextSpare, spare.end(), [this](const Ref<PooledRow>& row) { GiveBack(row); });
    rows = std::move(matched);
    shown = wanted;
    cleared = false;
}

// Needs the pool, which Awake makes. With 100 entries and an ideal distance of 29, the window
// becomes 70 to 99.
void PooledList::ShowEnd() {
    if (!didInit)
        Begin();
    rightIdx = std::max(Count() - 1, 0);
    leftIdx = std::max(rightIdx - idealDistanceBetweenLeftAndRight, 0);
    dirty = false;
    KeepInPlace([this] { MatchRows(); });
}

void PooledList::FillWindow() {
    dirty = false;
    const double start = Time::RealSinceStart();
    // At the list's beginning new entries push the others on; further down the reader's place is kept.
    const float part = scrollRect->NormalizedPosition()[Axis()];
    const bool atBeginning = !growsAtEnd && leftIdx == 0 && (Axis() == 0 ? part < 0.001f : part > 0.999f);
    if (atBeginning || rows.empty()) {
        MatchRows();
        return LogReset(start);
    }
    // The row that is read first may have moved far in the list.
    const int first = FirstVisible();
    const auto item = first < 0 ? nullptr : shown[static_cast<std::size_t>(first)];
    const auto now = std::find(items.begin(), items.end(), item);
    if (now != items.end()) {
        const int length = rightIdx - leftIdx;
        // Leaves as many rows before the reader's entry as there were: if it was the fourth row
        // and is now at index 50, a window of length 29 becomes 47 to 76, as far as the list
        // reaches.
        leftIdx = std::clamp(static_cast<int>(now - items.begin()) - first, 0, std::max(Count() - 1 - length, 0));
        rightIdx = leftIdx + length;
    }
    KeepInPlace([this] { MatchRows(); });
    LogReset(start);
}

void PooledList::MoveWindow() {
    constexpr int mostAtOnce = 5;
    const int axis = Axis();
    const float hidden = scrollRect->Content()->GetRect().size[axis] - scrollRect->Viewport().GetRect().size[axis];
    const float position = scrollRect->NormalizedPosition()[axis];
    float part = std::clamp(axis == 0 ? position : 1 - position, 0.0f, 1.0f); // 0 at the first row
    // The share of the scrollable length that one row makes up: 150 of 3600 is about 0.04. From a
    // part of 0.75, two moves to the right then get below 0.7, where the default border ends.
    const float step = hidden > 0 ? singleItemLen / hidden : 1;
    const float border = scrollPercentageRequiredForActivation;
    const auto wantsLeft = [&] { return part < border; };
    const auto wantsRight = [&] { return part > 1 - border; };
    if (!wantsLeft() && !wantsRight())
        return;
    // The content doesn't spring back while rows are exchanged under it, only at the list's true ends.
    const bool atEnd = wantsLeft() ? leftIdx < 1 : rightIdx >= Count() - 1;
    scrollRect->elasticity = atEnd ? 0.1f : 0;
    if (atEnd)
        return;
    KeepInPlace([&] {
        for (int i = 0; i < mostAtOnce; ++i) {
            if (wantsLeft() ? !MoveLeft() : !wantsRight() || !MoveRight())
                return;
            // Reckoned on rather than read again, as the layout isn't rebuilt until the moves are
            // done.
            part += wantsLeft() ? step : -step;
        }
    });
}

bool PooledList::MoveRight() {
    if (rightIdx >= Count() - 1)
        return false;
    // Given back first, so that the pool may hand the same object out for the other end; its place
    // among the siblings is therefore set anew below.
    GiveBack(rows.front());
    rows.erase(rows.begin());
    shown.erase(shown.begin());
    ++leftIdx;
    ++rightIdx;
    rows.push_back(TakeRow(rightIdx));
    rows.back()->GetTransform().SetAsLastSibling();
    shown.push_back(items[static_cast<std::size_t>(rightIdx)]);
    return true;
}

bool PooledList::MoveLeft() {
    if (leftIdx < 1)
        return false;
    GiveBack(rows.back());
    rows.pop_back();
    shown.pop_back();
    // The indices go down before the row is taken, since TakeRow gets the new leftIdx.
    --leftIdx;
    --rightIdx;
    rows.insert(rows.begin(), TakeRow(leftIdx));
    rows.front()->GetTransform().SetAsFirstSibling();
    shown.insert(shown.begin(), items[static_cast<std::size_t>(leftIdx)]);
    return true;
}

}
