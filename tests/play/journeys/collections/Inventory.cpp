/*
 * Drives the inventory managers directly and compares what they hold with the devserver's own
 * record of the account or with what the screen shows. Failures are injected through the venue's
 * faults: either a share of all calls fails, or one named call has a chosen mishap. The managers
 * change their state at once and settle with the server later, so the checks come in pairs, one
 * right after the call and one after time has passed.
 */
#include "devserver/collections/Charges.h"
#include "devserver/collections/Giftboxes.h"
#include "devserver/collections/Items.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/player/inventory/giftboxes/GiftboxManager.h"
#include "game/player/inventory/items/SelectableManager.h"
#include "game/player/inventory/items/UsageStatistics.h"
#include "tests/play/player/Player.h"

namespace kivo::play {

TEST(Inventory, SpentChargesReachTheServerOnceDespiteAFailure) {
    Venue venue;
    Player anna(venue);
    auto& charges = anna.Get<ChargesManager>();
    const int before = charges.TotalCharges();
    anna.Tolerate();
    venue.Faults().errorShare = 1;
    // These three are gone locally although their report fails. They must travel with the next
    // four, and the double report below must not count twice: 3 + 4 = 7 on both sides.
    charges.ConsumeCharges(3);
    charges.ReportConsumedCharges();
    anna.Pass(2);
    EXPECT_EQ(charges.TotalCharges(), before - 3);
    venue.Faults().errorShare = 0;
    charges.ConsumeCharges(4);
    charges.ReportConsumedCharges();
    charges.ReportConsumedCharges();
    anna.Pass(5);
    EXPECT_EQ(charges.TotalCharges(), before - 7);
    EXPECT_EQ(devserver::ChargesOf(anna.Account()), before - 7);

    venue.Faults().calls["ChargesService.ConsumeCharge"] = devserver::Faults::Mishap::DropAfter;
    // Nobody calls ReportConsumedCharges this time, so the manager has to send by itself while the
    // time passes. The server books the ten but its answer is lost, and a repeated report must not
    // book them again: 7 + 10 = 17.
    charges.ConsumeCharges(10);
    anna.Pass(12);
    EXPECT_EQ(charges.UnreportedConsumedCharges(), 0);
    EXPECT_EQ(charges.TotalCharges(), before - 17);
    EXPECT_EQ(devserver::ChargesOf(anna.Account()), before - 17);
}

TEST(Inventory, UnreportedChargesStayWithTheirAccount) {
    Venue venue;
    Player anna(venue);
    auto& charges = anna.Get<ChargesManager>();
    charges.ConsumeCharges(5);
    // Under another user's id the five must not show, or that account would pay for them. They
    // come back with the first id.
    charges.SetInfo(DataMainServer::Charges::ChargesAuthInfo(), "somebody else");
    EXPECT_EQ(charges.UnreportedConsumedCharges(), 0);
    charges.SetInfo(DataMainServer::Charges::ChargesAuthInfo(), anna.Account().rep.UserId);
    EXPECT_EQ(charges.UnreportedConsumedCharges(), 5);
}

TEST(Inventory, AChoiceThatTheServerRefusesIsTakenBack) {
    Venue venue;
    Player anna(venue, {.prepare = [](auto& p) { devserver::GivePieces(p, "Boards", 2); }});
    auto& boards = anna.Get<ISelectableManager>("Boards");
    anna.Tolerate();
    boards.ChangeActiveSelectable(3); // not hers
    EXPECT_EQ(boards.ActiveSelectableId(), 0);
    venue.Faults().calls["ActivatableCollectablesService.MarkItemActive"] = devserver::Faults::Mishap::Error;
    boards.ChangeActiveSelectable(2);
    // The choice shows before the server has answered. Its refusal then restores the board that
    // was active before, 0.
    EXPECT_EQ(boards.ActiveSelectableId(), 2);
    EXPECT_TRUE(anna.PassUntil([&] { return boards.ActiveSelectableId() == 0; }));
}

TEST(Inventory, OnlyWhatThePlayerOwnsIsMarkedAsNew) {
    Venue venue;
    Player anna(venue, {.level = 8, .prepare = [](auto& p) { devserver::GivePieces(p, "Boards", 2); }});
    auto& boards = anna.Get<ICollectableUsageTracker>("Boards");
    boards.MarkAsNew(3); // another account on this device has won it
    // Gives a wrong badge time to appear, the same span in which the right one has to show up
    // below.
    anna.Pass(1);
    EXPECT_FALSE(anna.Sees("CollectionsButton/badge"));
    boards.MarkAsNew(2);
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Sees("CollectionsButton/badge"); }, 1));
}

TEST(Inventory, TicketHandlersAreAskedByPriorityAndTheLatestFirst) {
    struct Handler : IGiftboxTicketHandler {
        Handler(std::string& asked, char name, bool takes)
            : asked(asked)
            , name(name)
            , takes(takes) {}
        // The comma operator notes the handler's name first and then returns whether it takes the
        // ticket.
        bool OnTicketReceived() override { return asked += name, takes; }
        std::string& asked;
        char name;
        bool takes;
    };
    Venue venue;
    Player anna(venue);
    std::string asked;
    Handler early(asked, 'e', true), late(asked, 'l', false), urgent(asked, 'u', false);
    auto& manager = anna.Get<GiftboxManager>();
    // Priority 9 goes first. Of the two with 5, the one added last is asked before the other,
    // which gives "u", "l", "e". The first two decline, and the third takes the ticket, so no
    // dialog opens.
    manager.AddHandler(&urgent, 9);
    manager.AddHandler(&early, 5);
    manager.AddHandler(&late, 5);
    devserver::GiveTickets(anna.Account(), GiftboxType::NORMAL_TIER1);
    anna.Pass(3);
    EXPECT_EQ(asked, "ule");
    EXPECT_EQ(anna.ForemostDialog(), "");
    // The manager was given pointers to locals that are destroyed before the player is, so they
    // have to be taken out here.
    for (const Handler* handler : {&early, &late, &urgent})
        manager.RemoveHandler(handler);
}

}
