/*
 * Checks where layout groups put their children, how a fitted list follows its rows and how a
 * canvas scales with the window. Show already runs a frame, so results can be read right after it;
 * later changes are taken up by the next frame, or at once through RebuildNow or
 * Canvas::UpdateAll.
 */
#include "tests/engine/ui/Fixture.h"

#include "engine/ui/Layout.h"

using namespace kivo;
using testing::ElementsAre;

namespace {

class LayoutTest : public UITest {
protected:
    // Left, top, width and height of every child, from the parent's upper left corner.
    std::vector<Vec4> Boxes(std::string_view path) {
        std::vector<Vec4> boxes;
        const auto& parent = At<RectTransform>(path);
        // Rectangles are measured from the pivot with y upwards. A parent of 300 × 100 with its
        // pivot in the middle has this corner at (-150, 50).
        const Vec2 corner(parent.GetRect().min.x, parent.GetRect().Max().y);
        for (const Ref<Transform>& child : parent.Children())
            if (child && child->Owner().IsActive()) {
                const Rect& r = child->GetComponent<RectTransform>()->GetRect();
                // For a child of 7 × 7 in the middle, (-3.5, 3.5) less (-150, 50) gives (146.5,
                // -46.5); turning y round makes it 46.5 from the top.
                const Vec2 at = Vec2(child->LocalPosition()) + Vec2(r.min.x, r.Max().y) - corner;
                boxes.push_back(Vec4(at.x, -at.y, r.size.x, r.size.y));
            }
        return boxes;
    }
};

TEST_F(LayoutTest, ChildrenStandOneAfterTheOther) {
    // In the third case the wishes add up to 500 for 300 units. The minima take 200, and the 100
    // left is a third of the 300 wished above them, so the children get 100 + 200 / 3 and 100 +
    // 100 / 3. In the reversed column the second child stands at 0 and the first at 20 - 2 = 18.
    const struct {
        const char *group, *children;
        // In the order of the children. In the first grid three cells and two gaps take 290 of
        // 300, leaving 5 on each side; the fourth cell stands under the first and is not centred
        // by itself.
        std::vector<Vec4> boxes;
    } cases[] = {
        // sizes are kept; alignment moves the row as a whole
        {"<HorizontalLayout spacing='10' padding='5 0 5 0' align='MiddleRight'/>",
         "<Object size='20 10'/><Object size='30 40'/>",
         {{235, 45, 20, 10}, {265, 30, 30, 40}}},
        // wishes are met, the flexible child takes the rest
        {"<HorizontalLayout controlWidth='true' controlHeight='true' expandHeight='true'/>",
         "<Object><LayoutElement preferredWidth='50'/></Object><Object><LayoutElement flexibleWidth='1'/></Object>",
         {{0, 0, 50, 100}, {50, 0, 250, 100}}},
        // short of room, each gives up the same part above its minimum
        {"<HorizontalLayout controlWidth='true'/>",
         "<Object size='1 10'><LayoutElement minWidth='100' preferredWidth='300'/></Object>"
         "<Object size='1 10'><LayoutElement minWidth='100' preferredWidth='200'/></Object>",
         {{0, 0, 166.66667f, 10}, {166.66667f, 0, 133.33333f, 10}}},
        {"<VerticalLayout reverse='true' spacing='-2'/>",
         "<Object size='10 10'/><Object size='20 20'/><Object size='5 5' active='false'/>"
         "<Object size='7 7'><LayoutElement ignoreLayout='true'/></Object>",
         {{0, 18, 10, 10}, {0, 0, 20, 20}, {146.5f, 46.5f, 7, 7}}},
        {"<GridLayout cell='90 20' spacing='10 5' align='UpperCenter'/>",
         "<Object/><Object/><Object/><Object/>",
         {{5, 0, 90, 20}, {105, 0, 90, 20}, {205, 0, 90, 20}, {5, 25, 90, 20}}},
        {"<GridLayout cell='50 20' constraint='FixedColumns' count='2' corner='LowerRight'/>",
         "<Object/><Object/><Object/>",
         {{50, 20, 50, 20}, {0, 20, 50, 20}, {50, 0, 50, 20}}},
    };
    for (const auto& each : cases) {
        Show(std::string("<Object id='box' size='300 100'>") + each.group + each.children + "</Object>");
        const auto boxes = Boxes("box");
        // The loop below indexes both lists, so unequal lengths must stop the test here.
        ASSERT_EQ(boxes.size(), each.boxes.size()) << each.group;
        for (std::size_t i = 0; i < boxes.size(); ++i)
            EXPECT_LT(glm::distance(boxes[i], each.boxes[i]), 0.01f)
                << each.group << " child " << i << ": " << boxes[i].x << " " << boxes[i].y << " " << boxes[i].z << " "
                << boxes[i].w;
        root->DestroyNow();
    }
}

TEST_F(LayoutTest, ContentFollowsItsRowsAtOnceOrWithTheFrame) {
    Show(
        R"(<Object id="list" size="100 0" pivot="0.5 1"><VerticalLayout spacing="10"/><ContentSizeFitter vertical="PreferredSize"/>
        <Object id="a" size="100 40"/><Object id="b" size="100 40"/></Object>)");
    RectTransform& list = At<RectTransform>("list");
    // Two rows of 40 and a gap of 10; with one row left the gap goes too.
    EXPECT_EQ(list.GetRect().Height(), 90);

    At<Transform>("list/a").Owner().Destroy(); // a dying row takes no room any more
    Layout::RebuildNow(list);
    EXPECT_EQ(list.GetRect().Height(), 40);
    At<RectTransform>("list/b").SetHeight(70);
    Frame();
    EXPECT_EQ(list.GetRect().Height(), 70);
}

// Marks its own rectangle in the middle of the pass that asked it, as fitters of a game do.
class SelfMarker : public Component, public LayoutController {
public:
    void OnEnable() override { Layout::Mark(GetRect()); }
    void SetLayoutHorizontal() override {
        calls += "h";
        // If this mark counted, each pass would ask for another and calls would grow beyond "hv".
        Layout::Mark(GetRect());
    }
    void SetLayoutVertical() override { calls += "v"; }
    bool ControlsItself() const override { return true; }
    std::string calls;
};
KIVO_COMPONENT(SelfMarker)

TEST_F(LayoutTest, AMarkFromWithinThePassIsIgnored) {
    Show("<Object id='box'><SelfMarker/></Object>");
    Frame(5);
    EXPECT_EQ(At<SelfMarker>("box").calls, "hv");
}

TEST_F(LayoutTest, CanvasKeepsItsReferenceSize) {
    // Match 1 keeps the height, 1024 × 1080 / 768 = 1440, and match 0 the width, 768 × 1920 / 1024
    // = 1440. With -1 the smaller scale wins, so the canvas covers at least the reference both
    // ways. In the last case the height alone would leave a width of about 997; 1440 × 1560 is
    // expected, in the window's proportions.
    const struct {
        Vec2 window;
        float match;
        Vec2 size;
    } cases[] = {{{1920, 1080}, 0.5f, {1920, 1080}}, {{3840, 2160}, 0.5f, {1920, 1080}},
                 {{1024, 768}, 1, {1440, 1080}},     {{1024, 768}, 0, {1920, 1440}},
                 {{1024, 768}, -1, {1920, 1440}},    {{2400, 1080}, -1, {2400, 1080}},
                 {{960, 1040}, 1, {1440, 1560}}};
    Show("");
    Canvas& canvas = *root->GetComponent<Canvas>();
    canvas.referenceSize = {1920, 1080};
    for (const auto& each : cases) {
        Screen::SetSize(static_cast<int>(each.window.x), static_cast<int>(each.window.y));
        canvas.match = each.match;
        Canvas::UpdateAll();
        EXPECT_LT(glm::distance(root->GetRect().GetRect().size, each.size), 0.01f);
        EXPECT_LT(glm::distance(Vec2(root->GetRect().WorldCorners()[2]), each.window), 0.01f); // units are pixels
    }
}

}
