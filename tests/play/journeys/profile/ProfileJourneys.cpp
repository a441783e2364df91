/*
 * Plays a player through the profile's dialogs on a scripted phone and compares what the screen
 * shows with what the server's account holds. Each test builds a Venue, which carries the server,
 * and then a Player in it, so the venue must come first. Pass, Await and PassUntil let time go by,
 * and Faults makes calls fail or their answers come late. A fault is set before the touch that it
 * is meant for and taken back where later steps need a prompt answer.
 */
#include "devserver/accounts/UserService.h"
#include "devserver/collections/Charges.h"
#include "devserver/collections/Items.h"
#include "devserver/friends/FriendsService.h"
#include "devserver/services/DataUploadService.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Pictures.h"
#include "engine/phone/Phone.h"
#include "game/features/competition/tournament/TournamentPanel.h"
#include "game/features/profile/LeveledUpDialogsHandler.h"
#include "game/features/profile/avatar/EquipAvatarFrameDialog.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/localization/Translator.h"
#include "game/menu/MainMenuUI.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/player/portraits/avatars/AvatarFrames.h"
#include "game/player/portraits/avatars/AvatarPictureRenderManager.h"
#include "game/services/account/UserRepStorage.h"
#include "game/ui/Entrances.h"
#include "game/ui/dialogs/DialogManager.h"
#include "tests/play/player/Matches.h"
#include "tests/play/player/Mishaps.h"

namespace kivo::play {

namespace {

using Mishap = devserver::Faults::Mishap;

void GiveFrame(devserver::Player& account) {
    devserver::GivePieces(account, "AvatarFrames", 3);
}

std::string PictureAtTheServer(Venue& venue, int side) {
    // Four bytes a pixel: a side of 64 takes 64 * 64 * 4 = 16,384 bytes. What StoreFile returns is
    // used as a PictureURL.
    const PixelImage grey{side, side, std::vector<std::uint8_t>(side * side * 4, 200)};
    return StoreFile(venue.Server(), EncodeJpeg(grey, 80));
}

}

TEST(Profile, ShowsAnotherPlayerWhoIsBefriendedReportedAndBlocked) {
    Venue venue;
    Player anna(venue, {.level = 2});
    const auto residents = venue.Server().Residents();
    // max_element gives an iterator to a pointer, hence the two stars. There must be a resident,
    // for on an empty list it gives the end, which may not be dereferenced.
    devserver::Player& other = **std::ranges::max_element(residents, {}, [](auto* one) { return +one->rep.Level; });
    anna.Get<Entrances>().Profile(other.Id(), {});
    anna.Await("addFriend");
    anna.Pass(1);
    anna.Shoot("UserProfileDialog_other");
    EXPECT_TRUE(anna.Reads(other.rep.Name));
    EXPECT_FALSE(anna.Sees("editName"));
    anna.Touch("tab_Trophies");
    anna.Await("trophy_arena_cup_a");
    anna.Pass(2);
    anna.Shoot("UserProfileDialog_trophies");

    anna.Touch("addFriend");
    anna.Await("REQUEST_PENDING_INFO");
    // The same report is sent twice: the first is confirmed with its reason, the second is
    // answered as a repetition.
    for (const std::string& reply :
         {Translator::T("NOTIFICATION_USERREPORTED", Translator::T("REPORT_REASON_INAPPROPRIATE_PICTURE")),
          Translator::T("NOTIFICATION_USERALREADYREPORTED")}) {
        anna.Touch("report");
        anna.Pass(2);
        anna.Touch("ReportDialog/send");
        anna.AwaitGone("ReportDialog");
        anna.Await(reply);
    }
    // Both dialogs have a button called block, so the path says whose is meant.
    anna.Touch("UserProfileDialog/block");
    anna.Await("BLOCK_FRIEND_WARNING"); // the request has been accepted
    anna.Touch("BlockUserDialog/block");
    anna.AwaitGone("UserProfileDialog/block");
    EXPECT_TRUE(devserver::HasBlocked(anna.Account(), other.Id()));

    anna.Leave("UserProfileDialog");
    // No account is expected to have this id, so there is nothing to show: a notice comes and the
    // dialog closes by itself.
    anna.Get<Entrances>().Profile("nobody", {});
    anna.Await("NOTIFICATION_ERROR_COMMON");
    anna.AwaitGone("UserProfileDialog");
}

TEST(Profile, ANameIsPaidForOnlyWhenTheServerTakesIt) {
    Venue venue;
    Player anna(venue, {.level = 2, .name = "Anna"});
    const auto charges = [&] { return anna.Get<ChargesManager>().TotalCharges(); };
    const int before = charges();
    // The first name costs 5 and the next 50. With 5 at least the first can be paid; with less
    // than 55 the second cannot: 54 - 5 leaves 49.
    ASSERT_TRUE(before >= 5 && before < 55) << before;
    const auto rename = [&](const char* name) {
        anna.Touch("editName");
        anna.Write("newName", name);
        anna.Touch("NameChangeDialog/accept");
        anna.Pass(1);
    };
    anna.Touch("ProfileButton");
    rename("no way");
    EXPECT_TRUE(anna.Sees("NAME_BLOCKED"));
    EXPECT_EQ(charges(), before);
    rename("<b>Annie");
    EXPECT_EQ(anna.Account().rep.Name, "<b>Annie");
    EXPECT_EQ(charges(), before - 5);
    anna.Shoot("UserProfileDialog_own");

    rename("Anne"); // for fifty
    anna.Await("ChargesStoreDialog");
    EXPECT_EQ(anna.Account().rep.Name, "<b>Annie");
    anna.Back();
    anna.Write("newName", "A B");
    EXPECT_FALSE(anna.CanTouch("NameChangeDialog/accept"));
}

// The line is dead for a quarter of a minute, in which the server has done what was asked.
TEST(Profile, ANameAndAPhotoThatComeLateAreNoFailures) {
    Venue venue;
    Player anna(venue, {.level = 2, .name = "Anna"});
    // The delay is on for half a second around the touch, so the request made by it is answered
    // late while later ones are answered at once.
    const auto answerLate = [&](const char* button) {
        venue.Faults().answerDelay = 15;
        anna.Touch(button);
        anna.Pass(0.5f);
        venue.Faults().answerDelay = 0;
    };
    // Stands from before the first request to the end of the test, so a message that comes and
    // goes in between is noticed too; a look at the end would miss it.
    const Lookout failure(venue, "UNKNOWN_ERROR");
    anna.Touch("ProfileButton");
    anna.Touch("editName");
    anna.Write("newName", "Annie");
    answerLate("NameChangeDialog/accept");
    // Asks the game's own copy of the profile, as the server's account has the name long before
    // the answer arrives.
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Get<UserRepStorage>().UserRepData()->Name == "Annie"; }));

    anna.Touch("editAvatar");
    anna.Touch("AvatarDialog/usePhoto");
    anna.Touch("camera");
    answerLate("crop");
    anna.Await("UploadPhotoAvatarDialog/done");
    EXPECT_FALSE(failure.HasSeen());
}

TEST(Profile, ANameThatIsSentTwiceIsPaidForOnce) {
    Venue venue;
    // With 100 charges more a second payment would be possible, so the 5 below are not due to an
    // empty purse.
    Player anna(venue, {.level = 2, .name = "Anna", .prepare = [](auto& account) { GiveCharges(account, 100); }});
    anna.Tolerate();
    const int before = anna.Get<ChargesManager>().TotalCharges();
    anna.Touch("ProfileButton");
    venue.Faults().answerDelay = 10;
    // Both requests leave within a few seconds, before the first answer, which takes ten.
    for (int time = 0; time < 2; ++time) {
        anna.Touch("editName");
        anna.Write("newName", "Annie");
        anna.Touch("NameChangeDialog/accept");
        anna.Pass(1);
    }
    venue.Faults().answerDelay = 0;
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Get<UserRepStorage>().UserRepData()->Name == "Annie"; }));
    // Leaves room for the second answer: had it cost anything, the difference would no longer be
    // 5.
    anna.Pass(10);
    EXPECT_EQ(before - anna.Get<ChargesManager>().TotalCharges(), 5);
    EXPECT_TRUE(anna.Sees("NameChangeDialog"));
    anna.Touch("NameChangeDialog/accept");
    anna.Pass(5);
    EXPECT_EQ(before - anna.Get<ChargesManager>().TotalCharges(), 5) << "pressed once more";
}

TEST(Profile, ANameCostsWhatItsButtonSays) {
    Venue venue;
    Player anna(venue, {.level = 2, .name = "Anna", .prepare = [](auto& account) { GiveCharges(account, 100); }});
    const int before = anna.Get<ChargesManager>().TotalCharges();
    anna.Touch("ProfileButton");
    // A second name costs 50 once the first is known to be taken. Here its dialog opens before
    // that and shows 5, and the price shown holds: 5 + 5 = 10 charges go, not 55.
    for (const char* name : {"Annie", "Anne"}) {
        anna.Touch("editName");
        anna.Write("newName", name);
        EXPECT_EQ(anna.TextOf("NameChangeDialog/price"), "5");
        venue.Faults().answerDelay = 2; // the second time, the first answer comes while the price is on the button
        // Three seconds outlast the delay of two. The std::string makes this a comparison of text
        // and not of pointers.
        anna.Pass(name == std::string("Anne") ? 3 : 0);
        anna.Touch("NameChangeDialog/accept");
        anna.Pass(0.2f);
        venue.Faults().answerDelay = 0;
    }
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Account().rep.Name == "Anne"; }));
    anna.Pass(3);
    EXPECT_EQ(before - anna.Get<ChargesManager>().TotalCharges(), 10);
}

TEST(Profile, TheSocialNetworkLendsNameAndPicture) {
    Venue venue;
    Player anna(venue, {.level = 2});
    Phone::Current().socialNetwork.LogIn({});
    anna.Pass(2);
    anna.Touch("ProfileButton");
    anna.Touch("editName");
    anna.Touch("socialName");
    anna.Pass(0.5f);
    // The price belongs to what stands in the field: the network's name is free, and one typed
    // over it costs 5 again.
    EXPECT_EQ(anna.TextOf("NameChangeDialog/price"), "0");
    anna.Write("newName", "Robin Hood");
    EXPECT_EQ(anna.TextOf("NameChangeDialog/price"), "5");
    anna.Pass(1);

    // The network's picture, refused first, is not taken for uploaded.
    anna.Back();
    anna.Tolerate("Updating the Facebook picture failed.");
    const auto hasPicture = [&] { return !anna.Get<UserRepStorage>().UserRepData()->PictureURL.empty(); };
    anna.Touch("editAvatar");
    anna.Touch("face_3");
    anna.Touch("AvatarDialog/confirm");
    // The first round blocks uploads for an hour, the second lifts the block with 0. The wait at
    // the top is for the dialog that the confirmation above, or the choice in the round before, is
    // closing.
    for (const int blockedHours : {1, 0}) {
        anna.AwaitGone("AvatarDialog");
        venue.Page("/debug/profile/block-uploads?hours=" + std::to_string(blockedHours));
        anna.Touch("editAvatar");
        anna.Touch("socialPicture");
        // A refusal leaves the profile as it was, so the log is what can be waited for. In the
        // second round that line is still there, so the picture itself is awaited.
        if (blockedHours)
            EXPECT_TRUE(anna.PassUntil([&] { return anna.WholeLog().find("picture failed") != std::string::npos; }));
        else
            EXPECT_TRUE(anna.PassUntil(hasPicture));
        EXPECT_EQ(hasPicture(), !blockedHours);
    }
}

TEST(Profile, TheCountryIsChangedOrItsFailureTold) {
    Venue venue;
    Player anna(venue, {.level = 2, .prepare = [](devserver::Player& account) { account.rep.CountryCode = "AD"; }});
    anna.Tolerate();
    anna.Touch("ProfileButton");

    // The player's own country, detected for want of another, has no row: the choice stays, but is no longer marked.
    venue.Faults().calls = {{"UserService.GetCountryCodeByIp", devserver::Faults::Mishap::Error}};
    anna.Touch("editCountry");
    anna.Pass(2);
    const auto isMarked = [] { return sight::FindAll("Country_al").front()->GetComponentInChildren<Toggle>()->IsOn(); };
    anna.Touch("Country_al");
    EXPECT_TRUE(isMarked());
    anna.Touch("autoDetectButton");
    EXPECT_FALSE(isMarked());
    anna.Touch("CountryChangeDialog/acceptButton");
    anna.AwaitGone("CountryChangeDialog");
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Account().rep.CountryCode == "AL"; }));

    const auto takeDetected = [&] {
        anna.Touch("editCountry");
        anna.Pass(2);
        anna.Touch("autoDetectButton");
        anna.Touch("CountryChangeDialog/acceptButton");
        anna.AwaitGone("CountryChangeDialog");
    };
    // Replaces the whole map, so detection works again and saving alone fails.
    venue.Faults().calls = {{"UserService.SetCountryCode", devserver::Faults::Mishap::Error}};
    takeDetected();
    anna.Await("NOTIFICATION_ERROR_COMMON");
    venue.Faults().calls.clear();
    takeDetected();
    EXPECT_EQ(std::string(anna.Account().rep.CountryCode), "DE");

    // Asked for before it is known, it is marked as soon as it is.
    anna.Account().rep.CountryCode = "AL";
    // Detection takes two seconds from here, and its button is touched before that. After five the
    // answer is in, and accepting sends DE without a second touch.
    venue.Faults().answerDelay = 2;
    anna.Touch("editCountry");
    anna.Touch("autoDetectButton");
    anna.Pass(5);
    anna.Touch("CountryChangeDialog/acceptButton");
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Account().rep.CountryCode == "DE"; }));
}

TEST(Profile, TheEditorKeepsTheChoiceThroughAFailure) {
    Venue venue;
    Player anna(venue, {.level = 2, .prepare = GiveFrame});
    anna.Tolerate();
    ASSERT_FALSE(anna.Account().rep.AvatarData.empty()) << "a new player gets a face by chance";
    anna.Touch("ProfileButton");
    anna.Touch("editAvatar");
    for (const char* item : {"face_4", "face_3", "glasses_2", "frames_3"})
        anna.Touch(item);
    anna.Shoot("AvatarDialog_chosen");
    // Leaving with unsaved choices brings up a question, whose left button leads back to the
    // editor; the choices are still there for the confirmation below.
    anna.Back();
    anna.Touch("ConfirmationDialog/left");
    // The dialog stays open after the failure, so the second confirmation sends the same choice
    // without a new touch of any item.
    venue.Faults().calls["UserService.SetAvatarData"] = Mishap::Error;
    anna.Touch("AvatarDialog/confirm");
    anna.Pass(1);
    EXPECT_FALSE(anna.Sees("FAILED_TO_SET_PICTURE"));
    venue.Faults().calls.clear();
    anna.Touch("AvatarDialog/confirm");
    anna.AwaitGone("AvatarDialog");
    EXPECT_THAT(anna.Account().rep.AvatarData, testing::EndsWith("|2\x04\x03"));
    EXPECT_EQ(anna.Account().rep.AvatarFrameId, 3);
    // The account may have the frame while the screen still draws the old one, so the sprite is
    // compared too.
    const auto shownFrame = [] { return sight::FindAll("face/frame").at(0)->GetComponent<Image>()->GetSprite(); };
    EXPECT_EQ(shownFrame(), anna.Get<AvatarFrames>().GetSprite(3));

    anna.Touch("editAvatar");
    anna.Await("AvatarDialog");
    anna.Pass(0.5f);
    anna.Back(); // nothing to ask about
    anna.AwaitGone("AvatarDialog");

    anna.Get<DialogManager>().CreateDialog<EquipAvatarFrameDialog>()->Set(0);
    anna.Pass(2);
    anna.Touch("equip");
    anna.AwaitGone("EquipAvatarFrameDialog");
    EXPECT_EQ(anna.Account().rep.AvatarFrameId, 0);
}

TEST(Profile, APhotographIsCutUploadedAndFramed) {
    Venue venue;
    // Dialogs are left open here, since the advert that comes by itself is the way in.
    Player anna(venue, {.level = 5, .prepare = GiveFrame, .closesDialogs = false, .arguments = {"--platform", "ios"}});
    anna.Await("UploadPhotoAsAvatarAdvertDialog");
    anna.Pass(2);
    anna.Touch("UploadPhotoAsAvatarAdvertDialog/choose");
    // The camera is used twice: the first answer takes no picture and must not lead to cropping,
    // the second does.
    Phone::Current().pictures.Script({"Cancel", "Take the picture"});
    anna.Touch("camera");
    anna.Pass(1);
    EXPECT_FALSE(anna.Sees("crop"));
    anna.Touch("camera");
    anna.Await("crop");
    anna.Pass(0.5f);
    anna.Shoot("UploadPhotoAvatarDialog_cropping");
    anna.Drag(anna.PlaceOf("cropper"), anna.PlaceOf("cropper") + Vec2(60, 0));
    anna.AwaitGone("arrows");
    anna.Touch("crop");
    anna.Await("UploadPhotoAvatarDialog/done");
    anna.Pass(0.5f);
    anna.Shoot("UploadPhotoAvatarDialog_done");
    anna.Touch("UploadPhotoAvatarDialog/done");
    anna.CloseDialogs();
    const std::string photo = anna.Account().rep.PictureURL;
    EXPECT_THAT(photo, testing::StartsWith("http://127.0.0.1"));
    EXPECT_FALSE(anna.Sees("usePhoto"));

    anna.Touch("ProfileButton");
    anna.Touch("editAvatar");
    anna.Touch("frames_3");
    anna.Shoot("AvatarDialog_photo");
    anna.Touch("AvatarDialog/confirm");
    anna.AwaitGone("AvatarDialog");
    EXPECT_EQ(anna.Account().rep.PictureURL, photo);
    EXPECT_EQ(anna.Account().rep.AvatarFrameId, 3);

    // Glasses belong to a drawn face and would replace the photo, so a warning comes first. Left
    // returns to the editor; after the back key, right leaves without saving, which keeps the
    // photo.
    anna.Touch("editAvatar");
    anna.Touch("glasses_2");
    anna.Touch("AvatarDialog/confirm");
    anna.Await("PHOTO_WILL_BE_REMOVED");
    anna.Pass(0.5f);
    anna.Shoot("AvatarDialog_photoGoes");
    anna.Touch("ConfirmationDialog/left");
    anna.Pass(1);
    anna.Back();
    anna.Touch("ConfirmationDialog/right");
    anna.AwaitGone("AvatarDialog");
    EXPECT_EQ(anna.Account().rep.PictureURL, photo);

    // A refused upload closes its dialog without the general error, and the photo from before
    // stays.
    venue.Page("/debug/profile/block-uploads");
    anna.Touch("editAvatar");
    anna.Touch("AvatarDialog/usePhoto");
    anna.Touch("camera");
    anna.Touch("crop");
    anna.AwaitGone("UploadPhotoAvatarDialog");
    EXPECT_FALSE(anna.Sees("UNKNOWN_ERROR"));
    EXPECT_EQ(anna.Account().rep.PictureURL, photo);
    EXPECT_EQ(KivoPlayerPrefs::GetInt("UploadPhotoAvatarDialogpk"), 1);

    anna.CloseDialogs({"AvatarDialog", "UserProfileDialog"});
    devserver::Player& other = *venue.Server().Residents().front();
    other.rep.PictureURL = photo;
    anna.Get<Entrances>().Profile(other.Id(), {});
    anna.Touch("UserProfileDialog/picture");
    anna.Await("ProfilePicturePreviewDialog");
    anna.Pass(2);

    // A row that is given to another player while a download runs keeps showing that player.
    const Ref<Graphic> element = sight::FindAll("ProfilePicturePreviewDialog/photo").at(0)->GetComponent<Graphic>();
    auto& pictures = anna.Get<AvatarPictureRenderManager>();
    // slow needs a download, while drawn has no PictureURL and can be shown without one.
    const auto slow = Shared<DataMainServer::UserRep>::New(), drawn = Shared<DataMainServer::UserRep>::New();
    slow->PictureURL = PictureAtTheServer(venue, 64);
    // Each callback appends its name, so a late slow would give drawnslow. The string is shared,
    // as a callback may run after the test has let go of it.
    const auto shown = std::make_shared<std::string>();
    pictures.SetAvatarImage(
        element, slow, [=] { *shown += "slow"; }, false, {}, false);
    pictures.SetAvatarImage(element, drawn, [=] { *shown += "drawn"; });
    anna.Pass(2);
    EXPECT_EQ(*shown, "drawn");
}

TEST(Profile, NewLevelsAreClaimedOnceAndStandInTheCoinHistory) {
    Venue venue;
    Player anna(venue, {.level = 2, .coins = 0});
    // Enough for two levels, from 2 to 4, which pay 700 coins together; the history at the end
    // shows 400 of them as one entry.
    devserver::EarnXp(anna.Account(), 100 + 150);
    anna.Pass(0.5f);
    Scenes::Load("MainMenu");
    anna.Touch("SaveYourProgressDialog1/frameClose");
    anna.Await("LevelUpDialog");
    anna.Pass(2);
    anna.Shoot("LevelUpDialog_stars");
    EXPECT_TRUE(anna.Reads(Translator::T("LEVELEDUP_DIALOG_TITLE", 4)));
    // Half a second leaves the claim open while the back key is pressed as well. Paying twice
    // would give 1,400 coins.
    venue.Faults().answerDelay = 0.5;
    anna.Touch("LevelUpDialog/collect");
    anna.Back();
    anna.AwaitGone("LevelUpDialog");
    venue.Faults().answerDelay = 0;
    anna.CloseDialogs();
    EXPECT_EQ(anna.Account().rep.Coins, 700);
    EXPECT_TRUE(anna.PassUntil([&] { return anna.TextOf("CoinStoreButton") == "700"; }));

    // make_shared starts it as false; the handler holds a share of its own and may run late.
    const auto played = std::make_shared<bool>();
    anna.Get<LeveledUpDialogsHandler>().PlayXPEarnedAnimation(30, [=] { *played = true; });
    anna.Await("+30");
    anna.Pass(0.4f);
    anna.Shoot("MainMenu_experience");
    EXPECT_TRUE(anna.PassUntil([&] { return *played; }));

    anna.Touch("SettingsButton");
    anna.Touch("CoinLogButton");
    anna.Await("+400");
    anna.Pass(2);
}

TEST(Profile, CountsAMatchAndHintsAtTheFrame) {
    Venue venue;
    Player anna(venue, {.level = 3});
    KivoPlayerPrefs::SetBool("SHOW_PROFILE_TUTORIAL_KEY", true);
    SitDown(anna);
    anna.Touch("PlayerUI", 0);
    anna.Await("games/value");
    EXPECT_FALSE(anna.Sees("editName")); // not at the table
    anna.Leave("UserProfileDialog");
    Win(anna);
    LeaveTable(anna);
    anna.CloseDialogs();
    anna.Await("YOU_CAN_CHANGE_YOUR_AVATAR_FRAME_HERE");
    anna.Pass(0.5f);
    anna.Shoot("MainMenu_profileHint");
    KivoPlayerPrefs::SetBool(TournamentPanel::TOURNAMENT_TUTORIAL_SHOWN_KEY, true);
    auto& menu = anna.Get<MainMenuUI>();
    // The hint belongs to the bet rooms: it goes while the tournaments are shown and comes back
    // with ShowBetRooms.
    menu.ShowTournaments();
    anna.Pass(1);
    anna.Shoot("Tournament_profileHint");
    EXPECT_FALSE(anna.Sees("YOU_CAN_CHANGE_YOUR_AVATAR_FRAME_HERE"));
    menu.ShowBetRooms(false);
    anna.Await("YOU_CAN_CHANGE_YOUR_AVATAR_FRAME_HERE");
    anna.Touch("ProfileButton");
    EXPECT_EQ(anna.TextOf("games/value"), "1");
    // The hint leads on from the profile to the avatar editor, where it vanishes without a touch.
    anna.Await("UserProfileDialog/frameHint");
    anna.Pass(0.5f);
    anna.Shoot("UserProfileDialog_hint");
    anna.Touch("editAvatar");
    anna.Await("AvatarDialog/frameHint");
    anna.Pass(0.5f);
    anna.Shoot("AvatarDialog_hint");
    anna.AwaitGone("AvatarDialog/frameHint");
}

}
