#include "game/services/banners/InGameNotification.h"
#include "tests/foundation/Fixture.h"

namespace kivo {

struct NoFriendsYet : IBannerConversations {
    bool IsFriend(const std::string&) const override { throw std::runtime_error("the friends aren't loaded"); }
    void OpenFromBanner(const Shared<DataMainServer::UserRep>&) override {}
};

using BannerTest = FoundationTest;

TEST_F(BannerTest, OneThatCantBeFilledHoldsNobodyUp) {
    Container project;
    project.Bind<NoFriendsYet>().As<IBannerConversations>();
    project.Bind<InGameNotificationManager>().OnNewObject();
    auto* banners = project.Get<InGameNotificationManager>();
    banners->DisplayNotification("Anna is online", {.tag = "friend", .user = Shared<DataMainServer::UserRep>::New()});
    EXPECT_FALSE(banners->IsTagInQueue("friend"));
    banners->DisplayNotification("Welcome", {.tag = "greeting"});
    EXPECT_TRUE(banners->IsTagInQueue("greeting"));
}

}
