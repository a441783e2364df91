/*
 * Opens dialogs about collectable items directly, in one session of one player, and checks that
 * they can be left again. A local helper waits, takes a picture, closes the dialog in front and
 * expects none behind it, so the steps depend on a clean screen from the one before. Two steps go
 * their own way: the purchase dialog is closed with the Back key, and the trophy animation reports
 * its end through a callback.
 */
#include "devserver/collections/Items.h"
#include "game/features/collections/charges/ChargesOffer.h"
#include "game/features/collections/charges/MatchMakingOffers.h"
#include "game/features/collections/previews/TrophyViews.h"
#include "game/features/collections/unlocked/ItemDialogs.h"
#include "game/features/collections/unlocked/NewCollectableUnlockedDialog.h"
#include "game/features/store/dice/DicePurchaseReceived.h"
#include "game/ui/dialogs/DialogManager.h"
#include "tests/play/player/Player.h"

namespace kivo::play {

// Those that other features open.
TEST(Collections, DialogsAboutItemsOpenAndClose) {
    Venue venue;
    Player anna(venue, {.level = 8, .prepare = [](auto& p) {
                            devserver::GiveSet(p, "Dice", 1);
                            devserver::GivePieces(p, "Boards", 6);
                            devserver::GivePieces(p, "Emotes", 30);
                        }});
    auto& dialogs = anna.Get<DialogManager>();
    // Checking for an empty screen here makes a dialog that stays open fail at its own step
    // instead of disturbing the next one.
    const auto lookAndLeave = [&](const char* picture) {
        anna.Pass(2);
        anna.Shoot(picture);
        anna.Leave(anna.ForemostDialog());
        EXPECT_EQ(anna.ForemostDialog(), "");
    };
    // Only the first element names std::pair. The list's type is deduced from it, which lets the
    // other two be plain braces.
    for (const auto& [collection, id] : {std::pair("Tables", 11), {"Emotes", 30}, {"Dice", 3}}) {
        dialogs.CreateDialog<CollectablePreviewDialog>()->Set(anna.Get<CollectableProvider>().Get(id, collection));
        lookAndLeave((std::string("CollectablePreview_") + collection).c_str());
    }
    anna.Get<SelectableOrCollectableDialogShower>().Show(6, "Boards");
    lookAndLeave("Unlocked_board");
    anna.Get<SelectableOrCollectableDialogShower>().Show(30, "Emotes");
    lookAndLeave("Unlocked_emote");
    dialogs.CreateDialog<CollectionItemUnlockedDialog>()->Play(
        "Boards", 6, {.fireworksShowDelay = 0.2f, .hideOrMoveAfterSeconds = 1});
    lookAndLeave("Unlocked_item");
    dialogs.CreateDialog<CollectableSelectionDialog>()->Set("AvatarFrames", SelectableItemTier::Rare, 3, "Choose one",
                                                            "You have them all", [](const CollectablePtr&) {});
    lookAndLeave("Selection");
    dialogs.CreateDialog<SelectableUnlockedDialog>()->Set(6, "Boards");
    lookAndLeave("Unlocked_selectable");
    dialogs.CreateDialog<CollectableUnlockedDialog>("UI/DiceDialogs/CollectableUnlockedDialog")->Set(30, "Emotes");
    lookAndLeave("Unlocked_collectable");
    anna.Get<ChargesOfferShower>().Show("Journey");
    lookAndLeave("ChargesMissing");
    dialogs.CreateDialog(MatchMakingChargesOfferDialog::resource);
    lookAndLeave("ChargesOffer");
    dialogs.CreateDialog(MatchMakingSelectDiceOfferDialog::resource);
    lookAndLeave("DiceOffer");
    dialogs.CreateDialog<DicePreviewDialog>()->SetDice(anna.Get<CollectableProvider>().Get(10, "Dice"));
    lookAndLeave("DicePreview");

    dialogs.CreateDialog<DicePurchaseReceivedDialog>()->Set(3, "For your collection", {}, true);
    anna.Pass(1);
    anna.Back();
    // Closing takes a while, so the check for an empty screen has to come after this wait.
    anna.AwaitGone("DiceReceivedDialog");
    EXPECT_EQ(anna.ForemostDialog(), ""); // nor does the key lead out of the game

    // The callback holds a reference to this local, so the test waits below until the animation
    // has called it.
    bool arrived = false;
    anna.Get<ITrophyEarningAnimator>().EarnedTrophy("arena_cup_c", {400, 300, 0}, [&] { arrived = true; });
    anna.Pass(1);
    anna.Shoot("TrophyEarning");
    EXPECT_TRUE(anna.PassUntil([&] { return arrived; }));
}

}
