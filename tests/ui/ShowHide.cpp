/*
 * Checks how interface parts come and go: single objects that fade, move, turn or scale, and pages
 * that replace each other. Each test builds its objects from markup, asks for a change, runs
 * frames and compares places, scales or visible pages. Another test checks the arithmetic of
 * rectangles and screen density, which needs no frames.
 */
#include "game/ui/motion/ShowHide.h"
#include "game/ui/dialogs/DialogPages.h"
#include "game/ui/layout/RectTransformUtils.h"
#include "game/ui/layout/ScreenUtils.h"
#include "tests/engine/ui/Fixture.h"

namespace kivo {

struct Member {
    const char* xml;
    Vec2 hidden, shown;       // places
    float hiddenScale;        // of the object
    bool offBefore, offAfter; // switched off while it waits, and after hiding
};

// Names the case in test output by its tag: the first character is skipped and the rest cut at a
// blank or slash, so "<RotateInOut/>" gives "RotateInOut".
void PrintTo(const Member& member, std::ostream* out) {
    *out << std::string(member.xml + 1).substr(0, std::string(member.xml + 1).find_first_of(" /"));
}

class ShowHideTest : public UITest, public testing::WithParamInterface<Member> {};

TEST_P(ShowHideTest, MovesBetweenItsStates) {
    const Member& member = GetParam();
    Show("<Object name='frame' size='300 200'><Object name='it' size='50 50' at='10 20'><CanvasGroup/>" +
         std::string(member.xml) + "</Object></Object>");
    // Most of the members start switched off, so the search has to include inactive objects.
    const Ref<FadeInOutBase> it = root->GetComponentInChildren<FadeInOutBase>(true);
    auto& rect = At<RectTransform>("frame/it");
    const auto expect = [&](Vec2 place, float scale, bool active) {
        EXPECT_NEAR(glm::distance(rect.AnchoredPosition(), place), 0, 0.01f);
        EXPECT_NEAR(rect.LocalScale().x, scale, 0.001f);
        EXPECT_EQ(rect.Owner().IsActiveSelf(), active);
    };
    expect(member.hidden, member.hiddenScale, !member.offBefore);

    int calls = 0;
    const Callback<> count([&] { ++calls; });
    // Three requests, but one report in all: neither hiding what is hidden nor showing what is
    // coming may add a call.
    it->FadeOut(0.2f, count); // is hidden already
    it->FadeIn(0.2f, count);
    it->FadeIn(0.2f, count); // comes already
    Frame(20);
    EXPECT_EQ(calls, 1);
    expect(member.shown, 1, true);

    it->FadeOut(0.2f, count);
    Frame(5);
    it->FadeIn(0.2f, count); // turned round half-way
    Frame(20);
    expect(member.shown, 1, true);

    // Set back because the turn half-way may have reported too; from here just the last hiding is
    // counted.
    calls = 0;
    it->FadeOut(0.2f, count);
    Frame(20);
    EXPECT_EQ(calls, 1);
    expect(member.hidden, member.hiddenScale, !member.offAfter);
}

// The place in the markup is (10, 20). FadeAndMoveInOut takes it as the hidden one and adds the
// offset to show, 20 + 200 = 220, whereas MoveInOut takes it as the shown one and waits at 220.
// For MoveInOutOfParent the 200 is the height of the frame.
INSTANTIATE_TEST_SUITE_P(
    Members, ShowHideTest,
    testing::Values(Member{"<FadeAndMoveInOut/>", {10, 20}, {10, 20}, 1, true, true},
                    Member{
                        "<FadeAndMoveInOut offsetFromHiddenPosToShown='0 200'/>", {10, 20}, {10, 220}, 1, true, true},
                    Member{"<MoveInOut offsetFromHiddenPosToShown='0 200'/>", {10, 220}, {10, 20}, 1, false, true},
                    Member{"<MoveInOutOfParent direction='Up'/>", {10, 220}, {10, 20}, 1, true, true},
                    Member{"<RotateInOut/>", {10, 20}, {10, 20}, 1, true, false},
                    Member{"<ScaleInOut/>", {10, 20}, {10, 20}, 0, true, false},
                    Member{"<ScaleInOutCustomCurve/>", {10, 20}, {10, 20}, 0, true, true}));

class PagesTest : public UITest {};

TEST_F(PagesTest, ShowsOneAtATime) {
    Show(
        "<Object id='pages'><DialogPageSwitcher startPageID='b'><pages><page Id='a' Item='#a'/><page Id='b' Item='#b'/>"
        "<page Id='c' Item='#c'/></pages></DialogPageSwitcher>"
        "<DialogPageSwitcherUIButtons buttonPrev='#prev' buttonNext='#next' pageNumbers='#n' pages='a b c' "
        "startPageIndex='1'/>"
        "<Object id='a'><CanvasGroup/></Object><Object id='b'><CanvasGroup/></Object><Object "
        "id='c'><CanvasGroup/></Object>"
        "<Object id='prev'><Button/></Object><Object id='next'><Button/></Object><Object "
        "id='n'><Text/></Object></Object>");
    // Lists the pages that are on and not fully transparent, then the page number. During a change
    // two pages can be listed, as in "bc 3/3", where the number is already the new one.
    const auto visible = [&] {
        std::string pages;
        for (const char* page : {"a", "b", "c"})
            if (auto& group = At<CanvasGroup>(std::string("pages/") + page);
                group.Owner().IsActive() && group.alpha > 0)
                pages += page;
        return pages + " " + At<Text>("pages/n").GetText();
    };
    EXPECT_EQ(visible(), "b 2/3");
    auto& buttons = At<DialogPageSwitcherUIButtons>("pages");
    buttons.UI_NextPage();
    Frame(4);
    EXPECT_EQ(visible(), "bc 3/3");
    buttons.UI_PrevPage(); // before the other fade is over
    Frame(30);
    EXPECT_EQ(visible(), "b 2/3");
    // Asking for the page that is shown must not fade it out.
    At<DialogPageSwitcher>("pages").SwitchToPage("b");
    Frame(30);
    EXPECT_EQ(visible(), "b 2/3");
    // Two steps from page 2 of 3 would lead past the end; the second has no effect, and the pages
    // don't start again at "a".
    buttons.UI_NextPage();
    buttons.UI_NextPage();
    Frame(30);
    EXPECT_EQ(visible(), "c 3/3");
    EXPECT_FALSE(At<Button>("pages/next").IsInteractable());
}

class ScreenTest : public UITest {};

TEST_F(ScreenTest, MeasuresRectangles) {
    Show("<Object name='box' size='200 100' at='100 50'/>");
    const auto& box = At<RectTransform>("box");
    // The middle of the 1000 by 500 screen is (500, 250); the offset (100, 50) leads to (600,
    // 300).
    EXPECT_EQ(RectTransformUtils::GetRectCenterScreenPosition(box), Vec2(600, 300));
    // The box reaches from (500, 250) to (700, 350). Factors outside the range are held at its
    // edge, so (2, -1) gives the lower right corner.
    EXPECT_EQ(RectTransformUtils::GetRectScreenPosition(box, Vec2(2, -1)), Vec2(700, 250));
    EXPECT_EQ(RectTransformUtils::GetScreenSpaceWidthHeight(box), Vec2(200, 100));
    EXPECT_EQ(RectTransformUtils::ScreenPointToLocalPointInRectangle(box, Vec2(610, 300)), Vec2(10, 0));
    // Two plausible values are averaged, (440 + 446) / 2 = 443. Zeros give the fallback of 96,
    // while values that are too low or too high give 150.
    EXPECT_EQ(ScreenUtils::SensibleDPI({440, 446}, 96), 443);
    EXPECT_EQ(ScreenUtils::SensibleDPI({0, 0}, 96), 96);
    EXPECT_EQ(ScreenUtils::SensibleDPI({20, 20}, 96), 150);
    EXPECT_EQ(ScreenUtils::SensibleDPI({1200, 1200}, 96), 150);
}

}
