/*
 * Tests lists that keep only some of their rows alive, carousels that come to rest on pages, and
 * scroll views with special rules. The helpers build a list or a carousel of known size and turn
 * world corners into places within it, so that tests can compare what a reader would see before
 * and after a change. Pool tests move the content, call ForceRefreshView and compare Visible();
 * carousel tests press, drag or call the component, let frames pass and compare CurrentPage() with
 * PagePosition(). Pages count from 0, but the text shown counts from 1.
 */
#include "engine/core/Container.h"
#include "engine/ui/Layout.h"
#include "game/ui/lists/ObjectPool.h"
#include "game/ui/lists/ScrollHelpers.h"
#include "tests/engine/ui/Fixture.h"

namespace kivo {

struct TestEntry : ObjectPoolItem {
    int number = 0;
    float height = 150;
};

class TestEntryView : public ObjectPoolItemView<TestEntry> {
public:
    // Reads the height before the entry is moved on to the base class, because the pointer is
    // empty afterwards.
    void SetState(std::shared_ptr<TestEntry> entry) override {
        GetComponent<LayoutElement>()->SetPreferredHeight(entry->height);
        ObjectPoolItemView::SetState(std::move(entry));
    }
};
// Gives the pool a plain class name, which the macro below takes and the XML uses as a tag.
class TestEntries : public QueueObjectPool<TestEntry> {};
KIVO_COMPONENT(TestEntryView)
KIVO_COMPONENT(TestEntries)

class ListTest : public UITest {
protected:
    // Hides UITest's Show so that the tree is built through this fixture's container.
    SceneObject& Show(const std::string& xml) {
        root = container.Instantiate(
            Templates::Parse("<Object><Canvas referenceSize='0 0'/>" + xml + "</Object>", "Test.xml"));
        Frame();
        return *root;
    }

    // A window of 600, for rows that are expected to be 150 high.
    TestEntries& ShowEntries(int count) {
        Show("<Object id='list' size='400 600'><Image/><ScrollView content='#rows' horizontal='false'/>"
             "<TestEntries itemTemplate='#row' scrollRect='#list'/><RefreshPoolPeriodically/>"
             "<Object id='rows' anchor='stretch-top' pivot='0.5 1' size='0 0'><ContentSizeFitter "
             "vertical='PreferredSize'/>"
             "<VerticalLayout spacing='10' controlWidth='true' controlHeight='true' expandWidth='true'/>"
             "<Object id='row' size='400 150' "
             "active='false'><LayoutElement/><TestEntryView/></Object></Object></Object>");
        auto& entries = At<TestEntries>("list");
        for (int i = 0; i < count; ++i)
            entries.PushTail(Entry(i));
        // Fills the list at once instead of waiting for the periodic refresh; the frame after it
        // lets the layout place the rows.
        entries.ForceRefreshView();
        Frame();
        return entries;
    }
    static std::shared_ptr<TestEntry> Entry(int number) {
        const auto entry = std::make_shared<TestEntry>();
        entry->number = number;
        // Rows differ in height, yet a number gives the same height on each run: 0 gives 100, 1
        // gives 137 and 4 gives 128, as 148 % 120 is 28. The range is 100 to 219, so code that
        // reckons with the expected 150 has to correct itself.
        entry->height = 100.0f + static_cast<float>(number * 37 % 120);
        return entry;
    }
    // What is seen: numbers with the places of their rows.
    std::map<int, float> Visible() {
        std::map<int, float> seen;
        const auto& view = At<RectTransform>("list");
        for (const Ref<PooledRow>& row : At<TestEntries>("list").Rows()) {
            // The y of the top left corner, measured from the list's middle. The list is 600 high,
            // so its edges are at 300 and -300. A row of 100 with its top at 350 ends at 250 and
            // is seen; with its top at 420 it ends at 320 and isn't. Places are rounded so that
            // tiny layout differences don't make two maps unequal.
            const float top = view.InverseTransformPoint(row->GetRect().WorldCorners()[1]).y;
            if (top > -300 && top - row->GetRect().GetRect().Height() < 300)
                seen[dynamic_cast<TestEntryView&>(*row).Data()->number] = std::round(top);
        }
        return seen;
    }

    // A carousel 400 wide in the window's middle.
    KivoHorizontalScrollSnap& ShowPages(int count, const std::string& fields = "") {
        std::string pages;
        for (int i = 0; i < count; ++i)
            pages += "<Object name='page" + std::to_string(i) + "'/>";
        // The button takes the top left 50 × 50 of the window, so a click at (25, 475) hits its
        // middle. The number lies over the middle of the carousel and ignores raycasts, otherwise
        // it could catch the presses meant for the pages.
        Show("<Object id='snap' size='400 200'><Image/><ScrollView content='#content' vertical='false'/>"
             "<KivoHorizontalScrollSnap NextButton='#next' CurrentPageText='#number' " +
             fields +
             "/>"
             "<Object id='content' anchor='stretch' pivot='0 0.5' edges='0 0 0 0'>" +
             pages +
             "</Object></Object>"
             "<Object id='next' anchor='top-left' size='50 50'><Image/><Button/></Object>"
             "<Object id='number' size='50 50'><Text raycastTarget='false'/></Object>");
        return At<KivoHorizontalScrollSnap>("snap");
    }
    // The page's left edge measured from the carousel's left edge: 200 is half its width. 0 means
    // that the page fills the carousel, 400 that it is the next one to the right.
    float PagePosition(int page) {
        return At<RectTransform>("snap")
                   .InverseTransformPoint(
                       At<RectTransform>("snap/content/page" + std::to_string(page)).WorldCorners()[0])
                   .x +
            200;
    }

    Container container;
};

TEST_F(ListTest, APooledListKeepsAWindowOfRowsThatFollowsTheReader) {
    TestEntries& entries = ShowEntries(100);
    EXPECT_EQ(entries.RightIndex(), 19) << "five windowfuls of four rows";
    EXPECT_EQ(entries.Rows().size(), 20u);

    auto& scroll = At<ScrollView>("list");
    for (int swipe = 0; swipe < 80; ++swipe) {
        // 80 steps of 250 make 20000, while all rows and gaps together stay under 18000, so the
        // content is pulled beyond its end.
        scroll.Content()->SetAnchoredPosition(scroll.Content()->AnchoredPosition() + Vec2(0, 250));
        Frame();
        // Taken after the frame and compared right after the refresh, with no frame between, so a
        // difference can come only from rows that the refresh added, removed or moved.
        const auto before = Visible();
        entries.ForceRefreshView();
        ASSERT_EQ(Visible(), before) << "what is seen stays where it is, whatever comes and goes; swipe " << swipe;
    }
    EXPECT_EQ(entries.RightIndex(), 99);
    Frame(60); // comes back from beyond the end
    EXPECT_TRUE(Visible().contains(99));
    EXPECT_EQ(entries.Rows().size(), 20u);
    EXPECT_EQ(scroll.elasticity, 0.1f) << "springs back at the true end";
}

TEST_F(ListTest, APooledListRunsToTheRightToo) {
    Show("<Object id='list' size='600 100'><Image/><ScrollView content='#rows' vertical='false'/>"
         "<TestEntries itemTemplate='#row' scrollRect='#list'/><RefreshPoolPeriodically/>"
         "<Object id='rows' anchor='stretch-left' pivot='0 0.5' size='0 0'><ContentSizeFitter "
         "horizontal='PreferredSize'/>"
         "<HorizontalLayout/><Object id='row' size='150 100' active='false'><LayoutElement/><TestEntryView/></Object>"
         "</Object></Object>");
    auto& entries = At<TestEntries>("list");
    for (int i = 0; i < 50; ++i)
        entries.PushTail(Entry(i));
    entries.ForceRefreshView();
    Frame();
    auto& content = At<RectTransform>("list/rows");
    for (int i = 0; i < 40; ++i) {
        // Moving the content left shows what lies to the right. 40 steps of 200 are 8000, more
        // than the 7500 of 50 rows of 150, so the last entry comes into reach.
        content.SetAnchoredPosition(content.AnchoredPosition() - Vec2(200, 0));
        entries.ForceRefreshView();
        Frame();
    }
    EXPECT_EQ(entries.RightIndex(), 49);
    At<ScrollView>("list").SetHorizontalNormalizedPosition(0);
    entries.ForceRefreshView();
    // Back at the left end the pool must let go of the last row, otherwise it would keep growing
    // as the reader goes to and fro.
    EXPECT_LT(entries.RightIndex(), 49);
}

TEST_F(ListTest, ChangesOfAPooledListKeepTheReadersPlace) {
    TestEntries& entries = ShowEntries(100);
    auto& scroll = At<ScrollView>("list");
    for (int i = 0; i < 30; ++i) {
        scroll.Content()->SetAnchoredPosition(scroll.Content()->AnchoredPosition() + Vec2(0, 200));
        entries.ForceRefreshView();
        Frame();
    }
    const int left = entries.LeftIndex();
    const auto before = Visible();
    // The steps below change entries in front of the window, so the window must have left the
    // start. An assertion, because the rest means nothing without it.
    ASSERT_GT(left, 5);
    entries.RemoveAt(0);
    entries.Insert(0, Entry(200));
    entries.PushHead(Entry(201));
    // The removal in front takes one from the index, the insertion and the push each add one,
    // which leaves it one higher.
    EXPECT_EQ(entries.LeftIndex(), left + 1);
    entries.RemoveAt(entries.RightIndex()); // below what is seen
    entries.ForceRefreshView();
    Frame();
    // Changes above the reader move the content and changes below don't touch it, so the same
    // numbers must stand at the same places.
    EXPECT_EQ(Visible(), before);

    // Repeats this while the list is inactive, when a refresh can't rely on a running layout. The
    // comparison waits for the list to be active again and for one frame.
    At<RectTransform>("list").SetActive(false);
    entries.RemoveAt(0);
    entries.PushHead(Entry(202));
    entries.Insert(entries.LeftIndex() + 1, Entry(203)); // above what is seen, among the rows that exist
    entries.ForceRefreshView();
    At<RectTransform>("list").SetActive(true);
    Frame();
    EXPECT_EQ(Visible(), before) << "what changed while it was hidden is made up for as it comes back";

    entries.Clear();
    Frame(2);
    EXPECT_TRUE(entries.Rows().empty()) << "nothing stays on screen";
    // A cleared pool has to start afresh: the single new entry is row 0, and index 1 is already
    // out of range.
    entries.PushTail(Entry(7));
    entries.ForceRefreshView();
    EXPECT_EQ(dynamic_cast<TestEntryView&>(*entries.Rows().at(0)).Data()->number, 7);
    EXPECT_THROW(entries.RemoveAt(1), std::out_of_range);
}

TEST_F(ListTest, ACarouselRestsOnPages) {
    KivoHorizontalScrollSnap& snap = ShowPages(4, "UseHardSwipe='true'");
    int starts = 0, ends = 0;
    // Counts both ends of a change of page. Whoever pauses at a start relies on an end to follow,
    // so the two must match whenever the carousel rests.
    snap.m_OnSelectionChangeStartEvent.Subscribe(&snap, [&] { ++starts; });
    snap.m_OnSelectionChangeEndEvent.Subscribe(&snap, [&](int) { ++ends; });
    EXPECT_EQ(At<Text>("number").GetText(), "1/4");

    // Pressed twice while it glides, the button turns two pages.
    Click({25, 475});
    Click({25, 475});
    Frame(150);
    EXPECT_EQ(snap.CurrentPage(), 2);
    EXPECT_NEAR(PagePosition(2), 0, 0.01f);
    // The second press falls into the glide of the first, so the two turns are reported as one
    // change.
    EXPECT_EQ(std::pair(starts, ends), std::pair(1, 1));

    // A short, fast stroke turns one page; a slow one comes back.
    Press({400, 250});
    // The finger covers 160, less than half of a page of 400. Position alone would return to page
    // 2, so it is the speed that turns to page 1. The slow stroke below covers 60 and has no such
    // speed.
    for (int x = 400; x <= 560; x += 40)
        MoveTo({static_cast<float>(x), 250});
    Release();
    EXPECT_EQ(snap.CurrentPage(), 1);
    Frame(150);
    Press({400, 250});
    for (int x = 400; x <= 460; x += 1)
        MoveTo({static_cast<float>(x), 250});
    Release();
    Frame(150);
    EXPECT_EQ(snap.CurrentPage(), 1);
    EXPECT_NEAR(PagePosition(1), 0, 0.01f);
    EXPECT_EQ(starts, ends) << "whoever stops for a change goes on after it";

    // A notch of the wheel is a page, and whoever else moves the content gets it back on one.
    Input::TurnWheel({0, -1});
    Frame(150);
    EXPECT_EQ(snap.CurrentPage(), 2);
    EXPECT_NEAR(PagePosition(2), 0, 0.01f);
    auto& content = At<RectTransform>("snap/content");
    // Page 1 rests 400 to the right of page 2, so after a push of 300 page 1 is the nearer by far,
    // 100 away against 300. The carousel must settle there although nobody dragged it.
    content.SetAnchoredPosition(content.AnchoredPosition() + Vec2(300, 0));
    Frame(2);
    Press({400, 250}); // caught while it returns
    MoveTo({430, 250});
    EXPECT_EQ(starts, ends + 1) << "whoever turns the pages stops while one is held";
    Release();
    Frame(150);
    EXPECT_EQ(snap.CurrentPage(), 1);
    EXPECT_NEAR(PagePosition(1), 0, 0.01f);
    EXPECT_EQ(starts, ends);

    // Pages run from 0 to 3, so 4 is out of range and changes nothing. RemoveChild below answers
    // the same index with an empty Ref.
    snap.GoToScreen(4);
    EXPECT_EQ(snap.CurrentPage(), 1);
    // With true the carousel jumps at once; no frame passes before the position is checked.
    snap.GoToScreen(3, true);
    EXPECT_NEAR(PagePosition(3), 0, 0.01f);
    EXPECT_FALSE(snap.RemoveChild(4));
    // Goes from the last page down so that the remaining indices stay valid. RemoveChild only
    // takes the page out and returns it, and the caller destroys it. The current page was the last
    // and must fall back to 0.
    for (int i = 3; i > 0; --i)
        snap.RemoveChild(i)->Destroy();
    EXPECT_EQ(snap.CurrentPage(), 0);
    EXPECT_FALSE(At<ScrollView>("snap").IsEnabled()) << "a single page doesn't scroll";
    EXPECT_FALSE(At<RectTransform>("next").Owner().IsActive());
}

TEST_F(ListTest, PagesFollowTheirScrollbar) {
    Show("<Object id='snap' size='400 200'><Image/><ScrollView content='#content' vertical='false' "
         "horizontalScrollbar='#bar'/><KivoHorizontalScrollSnap CurrentPageText='#number'/><Object id='content' "
         "anchor='stretch' pivot='0 0.5' edges='0 0 0 0'><Object/><Object/><Object/></Object></Object>"
         "<Object id='bar' anchor='bottom-left' size='300 50'><Image/><Scrollbar handle='#grip'/><Object "
         "id='grip'/></Object>"
         "<Object id='number' size='50 50'><Text raycastTarget='false'/></Object>");
    const auto& snap = At<KivoHorizontalScrollSnap>("snap");
    Press({50, 25});
    MoveTo({90, 25});
    MoveTo({150, 25});
    // If the grip fills a third of the bar for three pages, 200 of its 300 are left for travel.
    // The finger has moved 100, which is half of that and so the middle page.
    EXPECT_EQ(At<Text>("number").GetText(), "2/3") << "already while it is held";
    MoveTo({240, 25});
    // Let go 10 short of the full 200, so the exact 1 checked below comes from settling on the
    // page, not from the finger.
    Release();
    Frame(100);
    EXPECT_EQ(snap.CurrentPage(), 2);
    EXPECT_EQ(At<ScrollView>("snap").NormalizedPosition().x, 1) << "and rests on a page";
}

TEST_F(ListTest, ACarouselWhosePagesAreYetToComeKnowsItsFirst) {
    const auto& snap = ShowPages(0, "StartingScreen='2'");
    Frame();
    // There are no pages yet, and the wanted one must not be cut down to 0, or it would be lost by
    // the time they arrive.
    EXPECT_EQ(snap.CurrentPage(), 2);
}

TEST_F(ListTest, PagesThatAreSwitchedOffTakeNoRoom) {
    Show("<Object id='snap' size='400 200'><Image/><ScrollView content='#content' vertical='false'/>"
         "<KivoHorizontalScrollSnap_Dynamic Pagination='#dots'/>"
         "<KivoHorizontalScrollSnap_DynamicWithPaginationAndAutoRefresh scrollSnap='#snap' "
         "childrenRemovedAddedNotifier='#content' pageIndicatorContainer='#dots' pageIndicatorItemTemplate='#dot'/>"
         "<Object id='content' anchor='stretch' pivot='0 0.5' edges='0 0 0 0'><ChildrenRemovedAddedNotifier/>"
         "<Object name='page0'/><Object name='page1' active='false'/><Object name='page2'/><Object "
         "name='page3'/></Object>"
         "<Object id='dots'/><Object id='dot'><Image/><Toggle/></Object></Object>");
    auto& snap = At<KivoHorizontalScrollSnap_Dynamic>("snap");
    Frame(31);
    EXPECT_EQ(snap.PageCount(), 3);
    // page2 stands one width from the left, directly after page0: the inactive page1 leaves no
    // gap. The helper goes by names, whereas the carousel counts only active pages.
    EXPECT_EQ(PagePosition(2), 400);
    // Index 2 is page3 here. Once page0 is switched off the same page has index 1, so the current
    // index must drop for the reader to stay where they were. The dots follow with two toggles,
    // the second one on.
    snap.GoToScreen(2, true);
    At<RectTransform>("snap/content/page0").Owner().SetActive(false);
    Frame(32);
    EXPECT_EQ(snap.PageCount(), 2);
    EXPECT_EQ(snap.CurrentPage(), 1);
    EXPECT_EQ(root->GetTransform().FindChild("snap/dots")->ChildCount(), 2);
    EXPECT_TRUE(root->GetTransform().FindChild("snap/dots")->Child(1).GetComponent<Toggle>()->IsOn());
}

TEST_F(ListTest, AnElementIsScrolledToTheEdgeAsFarAsTheEndsAllow) {
    Show("<Object id='list' size='400 100'><Image/><ScrollView content='#content' vertical='false'/>"
         "<Object id='content' anchor='left' size='1000 100'/></Object>");
    auto& list = At<ScrollView>("list");
    // The place wanted is the offset minus the target, kept between 0 and 400 - 1000 = -600. So
    // 100 - 300 gives -200, -900 is held at -600, and 100 - 50 = 50 is held at 0.
    const struct { float target, offset, position; } cases[] = {{300, 100, -200}, {900, 0, -600}, {50, 100, 0}};
    for (const auto& c : cases) {
        ScrollRectExtensions::HorizontalScrollTo(list, Vec3(c.target, 0, 0), c.offset, false);
        EXPECT_EQ(list.Content()->AnchoredPosition().x, c.position);
    }
    At<RectTransform>("list/content").SetSizeDelta({300, 100});
    // Content of 300 in a list of 400 has nowhere to scroll, so the answer is 0 whatever the
    // target.
    EXPECT_EQ(ScrollRectExtensions::CalculateHorizontalScrollPosition(list, Vec3(200, 0, 0), 50), 0);
}

TEST_F(ListTest, AFingerMustGoSomeWayBeforeAListFollows) {
    // Lets the event system begin a drag almost at once, so that the distance tested is the one
    // the list itself asks for.
    events->dragThreshold = 1;
    Show("<Object id='list' size='400 400'><Image/><ScrollRectWithMinFingerDist content='#content' horizontal='false'/>"
         "<Object id='content' anchor='top' size='400 1000'/></Object>");
    auto& content = At<RectTransform>("list/content");
    Press({500, 250});
    MoveTo({500, 252}); // the drag begins
    MoveTo({500, 256});
    EXPECT_EQ(content.AnchoredPosition().y, 0);
    MoveTo({500, 257});
    // The distance counts from where the drag began, at 252, and not from the press: 256 is 4 away
    // and moves nothing, 257 is 5 away. The content then catches up the whole 5 at once.
    EXPECT_EQ(content.AnchoredPosition().y, 5);
    Release();
}

TEST_F(ListTest, AFeedSlidesOnAndLosesWhatLeavesIt) {
    Show("<Object id='feed' size='300 100'><AutoScrollableContent destroyItemsOutside='true' viewport='#feed' "
         "content='#items'/>"
         "<Object id='items' anchor='stretch-left' pivot='0 0.5' size='0 0'><HorizontalLayout "
         "spacing='20'/></Object></Object>");
    auto& feed = At<AutoScrollableContent>("feed");
    const auto add = [&](const char* name, bool instant) {
        const auto item = SceneObject::CreateRect(name);
        feed.AddItem(&item->GetRect(), instant);
        return item;
    };
    // The first two are placed instantly, the third slides in. Right after it is added the second
    // must still stand at the resting place, although the layout has already taken in a new item.
    const auto first = add("first", true), second = add("second", true), third = add("third", false);
    EXPECT_EQ(At<RectTransform>("feed").InverseTransformPoint(second->GetTransform().Position()).x, -100)
        << "seems not to have moved yet";
    Frame(40);
    EXPECT_TRUE(first);
    EXPECT_EQ(At<RectTransform>("feed").InverseTransformPoint(third->GetTransform().Position()).x, -100);
    add("fourth", false);
    Frame(40);
    // A Ref tests false once its object is destroyed. The first item survived being two places
    // behind the newest and goes when it is three behind; the second is now two behind and stays.
    EXPECT_FALSE(first);
    EXPECT_TRUE(second);
}

}
