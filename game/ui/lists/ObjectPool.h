#pragma once
#include "engine/ui/ScrollView.h"
#include "game/foundation/behaviours/SceneObjectPool.h"

namespace kivo {

// Lists of many entries that scroll, of which only those near the window exist as objects.
//
//   struct LogLine : ObjectPoolItem { std::string text; };
//   class LogLineView : public ObjectPoolItemView<LogLine> { void SetState(std::shared_ptr<LogLine> line) override; …
//   }; class LogList : public QueueObjectPool<LogLine> {};
//
// The scroll view's content carries a layout and the inactive row to copy. Rows may differ in length.
class ObjectPoolItem {
public:
    virtual ~ObjectPoolItem() = default;
};

// When a list looks whether its window has to move, besides calls of ForceRefreshView.
class IRefreshPoolCondition {
public:
    virtual ~IRefreshPoolCondition() = default;
    virtual bool ShouldRefresh() = 0; // asked once a frame
};

class RefreshPoolPeriodically : public KivoBehaviour, public IRefreshPoolCondition {
public:
    static constexpr int CheckFrequency = 30; // frames
    void Update() override { ++framesSinceLastCheck; }
    bool ShouldRefresh() override;

protected:
    int framesSinceLastCheck = 0;
};

// While the list moves, that is nearly every frame.
class RefreshPoolPeriodically_MoreOftenWhenSwiping : public RefreshPoolPeriodically {
public:
    void Describe(Fields& f) override { f("scrollRect", scrollRect)("addDuringSwipe", addDuringSwipe); }
    void Start() override;

private:
    Ref<ScrollView> scrollRect;
    int addDuringSwipe = 30;
};

// A row, whatever it shows.
class PooledRow : public KivoBehaviour {
public:
    virtual void ShowItem(const std::shared_ptr<ObjectPoolItem>& item) = 0;
};

template <class T> class ObjectPoolItemView : public PooledRow {
public:
    const std::shared_ptr<T>& Data() const { return data; }
    virtual void SetState(std::shared_ptr<T> newData) { data = std::move(newData); } // overrides call it, too
    void ShowItem(const std::shared_ptr<ObjectPoolItem>& item) final { SetState(std::static_pointer_cast<T>(item)); }

private:
    std::shared_ptr<T> data;
};

// The machinery of all such lists. Left is towards the first entry, right towards the last one.
class PooledList : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { instantiator = &c; }
    void Awake() override;
    void Update() override;
    void LateUpdate() override;
    void OnDestroy() override;

    // Brings the rows up to date; call it once after a batch of changes. A hidden list keeps its rows as they are until
    // the first frame in which it is seen again.
    void ForceRefreshView();
    void ShowEnd(); // the same with the last entries, wherever the reader was; it doesn't scroll
    void RemoveAt(int index);
    void Clear();
    int Count() const { return static_cast<int>(items.size()); }
    IRefreshPoolCondition& GetRefreshPoolCondition() const { return *condition; }

    int LeftIndex() const { return leftIdx; }
    int RightIndex() const { return rightIdx; }
    const std::vector<Ref<PooledRow>>& Rows() const { return rows; } // from the left to the right index

protected:
    void InsertItem(int index, std::shared_ptr<ObjectPoolItem> item);
    void AppendItem(std::shared_ptr<ObjectPoolItem> item);
    std::vector<std::shared_ptr<ObjectPoolItem>> items;

private:
    int Axis() const { return scrollRect->horizontal ? 0 : 1; }
    void Begin();
    void FixLeftAndRightIdx();
    void FillWindow();
    void MatchRows(); // an entry that has a row keeps it untouched
    void MoveWindow();
    bool MoveLeft();
    bool MoveRight();
    Ref<PooledRow> TakeRow(int index);
    void GiveBack(const Ref<PooledRow>& row);
    // Runs a change of the rows; those that stay keep their place on the screen.
    void KeepInPlace(const std::function<void()>& change);
    int FirstVisible() const; // of the rows

    Container* instantiator = nullptr;
    Ref<PooledRow> itemTemplate;
    Ref<ScrollView> scrollRect;
    IRefreshPoolCondition* condition = nullptr;
    std::optional<SceneObjectPool> pool;
    std::vector<Ref<PooledRow>> rows;
    std::vector<std::shared_ptr<ObjectPoolItem>> shown; // what the rows show

    float minSingleItemLen = 100, maxSingleItemLen = 300; // bounds of the length that a row is expected to have
    float overshoot = 5;                                  // windowfuls that exist
    float scrollPercentageRequiredForActivation = 0.3f;   // how near an end of the rows the window moves on
    float singleItemLen = 100;
    int idealDistanceBetweenLeftAndRight = 0, leftIdx = 0, rightIdx = 0;
    bool growsAtEnd = false; // a conversation: older entries that come before the first don't move what is read
    bool dirty = false, didInit = false, cleared = false;
};

// A pooled list for whoever fills it, however it recycles its rows.
template <class T> class IObjectPool {
public:
    virtual ~IObjectPool() = default;
    virtual void PushTail(std::shared_ptr<T> item) = 0;
    virtual void PushHead(std::shared_ptr<T> item) = 0;
    virtual std::vector<std::shared_ptr<T>> GetAll() const = 0;
    virtual void ForceRefreshView() = 0;
    virtual IRefreshPoolCondition& GetRefreshPoolCondition() const = 0;
    virtual void RemoveAt(int index) = 0;
    virtual void Insert(int index, std::shared_ptr<T> item) = 0;
    virtual void Clear() = 0;
};

template <class T> class QueueObjectPool : public PooledList, public IObjectPool<T> {
public:
    void PushTail(std::shared_ptr<T> item) override { AppendItem(std::move(item)); }
    void PushHead(std::shared_ptr<T> item) override { InsertItem(0, std::move(item)); }
    void Insert(int index, std::shared_ptr<T> item) override { InsertItem(index, std::move(item)); }
    void ForceRefreshView() override { PooledList::ForceRefreshView(); }
    IRefreshPoolCondition& GetRefreshPoolCondition() const override { return PooledList::GetRefreshPoolCondition(); }
    void RemoveAt(int index) override { PooledList::RemoveAt(index); }
    void Clear() override { PooledList::Clear(); }
    std::shared_ptr<T> At(int index) const {
        return std::static_pointer_cast<T>(items.at(static_cast<std::size_t>(index)));
    }
    std::vector<std::shared_ptr<T>> GetAll() const override {
        std::vector<std::shared_ptr<T>> all;
        all.reserve(items.size());
        for (const auto& item : items)
            all.push_back(std::static_pointer_cast<T>(item));
        return all;
    }
};

}
