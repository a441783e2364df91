/*
 * Checks that a banner whose filling throws still reports its end, exactly once, so that whoever
 * waits for it can go on.
 */
#include "engine/core/Templates.h"
#include "game/services/banners/InGameNotification.h"
#include "tests/foundation/Fixture.h"

namespace kivo {

class BrokenBanner : public InGameNotificationBase {
    void AfterDisplay(const std::string&, const BannerOptions&) override { throw std::runtime_error("no such player"); }
};
KIVO_COMPONENT(BrokenBanner)

using BannerTest = FoundationTest;

TEST_F(BannerTest, OneThatCantBeFilledHoldsNobodyUp) {
    const auto object = Templates::Parse(R"(<Object>
        <BrokenBanner NotificationPanel="#panel" _panelButton="#panel" _normalNotificationText="#text"/>
        <Object id="panel"><Button/></Object><Object id="text"><Text/><LayoutElement/></Object></Object>)",
                                         "test.xml")
                            ->Clone();
    object->Enter(nullptr);
    const auto banner = object->GetComponent<BrokenBanner>();
    int over = 0;
    // Subscribed before Notify, because the count is checked right after that call with no frames
    // in between.
    banner->OnComplete.Add([&] { ++over; });
    banner->Notify("Anna is online", 1, {});
    EXPECT_EQ(over, 1);
}

}
