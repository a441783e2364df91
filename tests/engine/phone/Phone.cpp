/*
 * Tests the phone services of the engine, such as purchases, adverts, permissions, notifications
 * and sealed storage, without a real phone. Each test gets a new data folder and a manual clock,
 * calls a service, and then steps the world so that the answers arrive. Callbacks write into a
 * diary whose order and content are then compared. Restarting the program is played by destroying
 * the Phone and building another over the same folder, so whatever survives must come from outside
 * the Phone object. People's decisions are given beforehand as scripts, or by a panel that
 * answers.
 */
#include "engine/phone/Phone.h"
#include "engine/core/Input.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/phone/Device.h"
#include "engine/phone/ProtectedKeys.h"
#include "engine/phone/ScreenKeyboard.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Files.h"

#include <gmock/gmock.h>
#include <unistd.h>

using namespace kivo;
using testing::ElementsAre;
namespace fs = std::filesystem;

namespace {

class PhoneTest : public testing::Test {
protected:
    // mkdtemp replaces the X's in the name itself, which is why the string must be writable.
    // Folder and clock are set before the first Phone is built, so that it starts with them.
    PhoneTest() {
        std::string name = (fs::temp_directory_path() / "kivo-phone-XXXXXX").string();
        DataFolder::Choose(::mkdtemp(name.data()));
        Time::UseManualClock();
        StartAgain();
    }
    // The phone goes first, while its folder still exists. The folder is removed before the choice
    // is reset, since Persistent() is what still names it.
    ~PhoneTest() override {
        phone.reset();
        Time::UseRealClock();
        Device::Current() = Device();
        fs::remove_all(DataFolder::Persistent());
        DataFolder::Choose({});
    }
    // The explicit reset matters: assigning alone would build the new Phone while the old one was
    // still alive.
    void StartAgain() {
        phone.reset();
        phone = std::make_unique<Phone>();
    }
    // Three frames of 0.1 seconds by default, which is enough for the answers the tests wait for.
    void Step(int frames = 3) {
        for (int i = 0; i < frames; ++i)
            world.Step(0.1f);
    }

    World world;
    std::unique_ptr<Phone> phone;
    std::vector<std::string> diary;
};

TEST_F(PhoneTest, APaidPurchaseComesBackUntilItIsConfirmed) {
    Purchases::Purchase last;
    // The callbacks belong to one Phone, so they have to be set again after each restart, and
    // before Start so that nothing delivered early is missed.
    const auto open = [&] {
        phone->purchases.OnReady = [&] { diary.push_back("ready"); };
        phone->purchases.OnDelivered = [&](const Purchases::Purchase& purchase) {
            last = purchase;
            diary.push_back("delivered " + purchase.productId);
        };
        phone->purchases.OnFailed = [&](const std::string& id, Purchases::Failure why) {
            diary.push_back("failed " + id + " " + std::to_string(static_cast<int>(why)));
        };
        phone->purchases.Start({{"coins"}, {"box"}});
        Step();
    };
    open();
    // Each purchase takes the next scripted answer: the first "coins" is cancelled (failure 4) and
    // the second is paid. "unknown" was not among the products given to Start and fails with 2.
    phone->purchases.Script({"Cancel", "Buy"});
    for (const char* id : {"coins", "coins", "unknown"}) {
        phone->purchases.Buy(id);
        Step();
    }
    EXPECT_THAT(diary, ElementsAre("ready", "failed coins 4", "delivered coins", "failed unknown 2"));
    EXPECT_TRUE(Purchases::IsGenuine(last));
    const std::string transaction = last.transactionId;
    EXPECT_EQ(FromJson(last.receipt)["TransactionID"], transaction);

    diary.clear();
    // The unconfirmed purchase is delivered again right after "ready". Buying the same product
    // once more fails with 1 and delivers the old transaction again instead of making a new one.
    StartAgain(); // before anything was confirmed
    open();
    phone->purchases.Buy("coins");
    Step();
    EXPECT_THAT(diary, ElementsAre("ready", "delivered coins", "failed coins 1", "delivered coins"));
    EXPECT_EQ(last.transactionId, transaction);
    phone->purchases.Confirm(transaction);

    // Once confirmed, the purchase no longer comes back: only "ready" is noted.
    diary.clear();
    StartAgain();
    open();
    EXPECT_THAT(diary, ElementsAre("ready"));

    phone->purchases.Script({"Pay later", "Pay with a forged receipt"});
    phone->purchases.Buy("coins");
    Step();
    // The receipt is JSON within JSON within JSON, so each level has to be parsed on its own; a
    // postponed payment shows as state "4".
    EXPECT_EQ(FromJson(FromJson(FromJson(last.receipt)["Payload"])["json"])["purchaseState"], "4");
    // The platform is shared by the whole process; the fixture's destructor puts it back.
    Device::Current().platform = Platform::iOS;
    phone->purchases.Buy("box");
    Step();
    EXPECT_FALSE(Purchases::IsGenuine(last));

    diary.clear();
    // Unlike the unconfirmed coins above, the forged box does not stand in the way of buying the
    // product again.
    phone->purchases.Script({"Buy"});
    phone->purchases.Buy("box");
    Step();
    EXPECT_THAT(diary, ElementsAre("delivered box")) << "nothing is left of the forged one";
}

TEST_F(PhoneTest, TheStoreKnowsThePricesThatAreWritten) {
    // The file is written before Start. 4.99 becomes 4'990'000 millionths; "box" is known to the
    // program but has no price here, and "other" has an entry but was not given to Start, so
    // neither is found.
    WriteFile(
        DataFolder::Persistent() / "phone/store_prices.json",
        R"([{"id": "coins", "price": 4.99, "currency": "EUR", "text": "4,99 €"}, {"id": "other", "price": "1"}])");
    phone->purchases.Start({{"coins"}, {"box"}});
    EXPECT_EQ(phone->purchases.Find("coins"), nullptr) << "not before the store is ready";
    Step();
    ASSERT_NE(phone->purchases.Find("coins"), nullptr);
    EXPECT_EQ(phone->purchases.Find("coins")->priceMicros, 4'990'000);
    EXPECT_EQ(phone->purchases.Find("coins")->priceText, "4,99 €");
    EXPECT_EQ(phone->purchases.Find("box"), nullptr);
    EXPECT_EQ(phone->purchases.Find("other"), nullptr);
}

TEST_F(PhoneTest, AnAdvertIsOpenedRewardedAndClosedInThisOrder) {
    std::shared_ptr<Adverts::Advert> advert;
    const auto show = [&] {
        // Success is told by an empty problem, which is why the diary holds "" before each
        // "opened".
        phone->adverts.Load(Adverts::Kind::Rewarded, "unit", {{"npa", "1"}},
                            [&](std::shared_ptr<Adverts::Advert> loaded, const std::string& problem) {
                                advert = loaded;
                                diary.push_back(problem);
                            });
        Step();
        // A failed load hands over a null advert, which also replaces the one from the previous
        // round, so nothing is shown.
        if (!advert)
            return;
        advert->OnOpened.Add([&] { diary.push_back("opened"); });
        advert->OnClosed.Add([&] { diary.push_back("closed"); });
        advert->Show([&] { diary.push_back("reward"); });
        Step();
        // An advert can be shown once; the next round has to load another.
        EXPECT_FALSE(advert->CanShow());
    };
    // Both adverts open and close, but only the one watched to the end gives a reward.
    phone->adverts.Script({"Watch to the end", "Close early"});
    show();
    show();
    phone->adverts.hasAdverts = false;
    show();
    EXPECT_THAT(diary, ElementsAre("", "opened", "reward", "closed", "", "opened", "closed", "No fill."));
}

TEST_F(PhoneTest, APersonAnswersThroughThePanel) {
    // Keeps the question and its callback instead of answering, so that the test decides when the
    // answer comes.
    struct Panel : PhonePanel {
        void Ask(const PhoneQuestion& asked, Callback<int> onAnswer) override { question = asked, answer = onAnswer; }
        void Notice(const std::string& title, const std::string&) override { question.title = title; }
        PhoneQuestion question;
        Callback<int> answer;
    } panel;
    phone->permissions.Request(Permissions::microphone, [&](bool granted) { diary.push_back(granted ? "yes" : "no"); });
    Step();
    // Nothing may be reported while the question is still open.
    EXPECT_THAT(diary, ElementsAre());
    // Answer 1 refuses. The second request gets its "no" without another answer from the panel,
    // hence two entries.
    panel.answer(1);
    phone->permissions.Request(Permissions::microphone, [&](bool granted) { diary.push_back(granted ? "yes" : "no"); });
    Step();
    EXPECT_THAT(diary, ElementsAre("no", "no")) << "asked once only";

    phone->permissions.Request(Permissions::notifications);
    StartAgain();
    // The callback kept by the panel comes from the Phone that was just destroyed; calling it must
    // neither crash nor grant anything in the new one.
    panel.answer(0); // its service is gone
    EXPECT_FALSE(phone->permissions.IsGranted(Permissions::notifications));
    EXPECT_TRUE(phone->permissions.WasAsked(Permissions::microphone)) << "remembered";
    // Emptied first, so that the title can only come from the request that follows.
    panel.question = {};
    phone->permissions.Request(Permissions::microphone);
    EXPECT_EQ(panel.question.title, "Permission") << "somebody may have changed his mind";
}

TEST_F(PhoneTest, NotificationsWaitForTheirTimeAcrossStarts) {
    const auto ids = [](const std::vector<NotificationTray::Notification>& list) {
        std::vector<int> found;
        for (const auto& one : list)
            found.push_back(one.id);
        return found;
    };
    // The clock counts ticks, 10'000 to a millisecond, while the tray takes milliseconds since
    // 1970; hence the factor and the offset.
    constexpr std::int64_t year2024 = 1'704'067'200'000, ticksTo1970 = 621'355'968'000'000'000;
    Time::SetUtc(ticksTo1970 + year2024 * 10'000);
    auto& tray = phone->notifications;
    // Scheduling an id again replaces the earlier entry, or "old" would be shown after one second.
    // After six seconds 6 is due, 5 still waits for its minute, and 7 was cleared before its time.
    tray.Schedule({.id = 5, .title = "old"}, year2024 + 1000);
    tray.Schedule({.id = 5, .title = "new", .payload = "{}"}, year2024 + 60'000);
    tray.Schedule({.id = 6}, year2024 + 5000);
    tray.Schedule({.id = 7}, year2024 + 5000);
    tray.Clear(7);
    Time::Advance(6);
    Step();
    EXPECT_THAT(ids(tray.Shown()), ElementsAre(6));
    EXPECT_THAT(ids(tray.Waiting()), ElementsAre(5));

    // By now more than 66 seconds have passed, so 5 is due; the new Phone shows it at its start,
    // behind 6, which was already there.
    Time::Advance(60);
    StartAgain();
    EXPECT_THAT(ids(phone->notifications.Shown()), ElementsAre(6, 5));
    EXPECT_EQ(phone->notifications.StartupId, -1);
    // Opening a notification shows in the next start, which gets its id and payload; the start
    // after that sees -1 again.
    phone->notifications.Open(5);
    StartAgain();
    EXPECT_EQ(phone->notifications.StartupId, 5);
    EXPECT_EQ(phone->notifications.StartupPayload, "{}");
    StartAgain();
    EXPECT_EQ(phone->notifications.StartupId, -1) << "told once";
    phone->notifications.ClearShown();
    StartAgain();
    EXPECT_TRUE(phone->notifications.Shown().empty());

    phone->permissions.Set(Permissions::notifications, false);
    phone->notifications.Show({.id = 8});
    EXPECT_TRUE(phone->notifications.Shown().empty()) << "refused";
}

TEST_F(PhoneTest, ALaterStartHandsItsLinkToTheRunningProgram) {
    // Nobody listens yet, so the link is refused, and it is not kept either: only the second
    // address reaches the diary.
    EXPECT_FALSE(Links::HandOver("https://example.org/?promocode=A"));
    phone->links.Listen();
    phone->links.OnActivated.Add([&](const std::string& address) { diary.push_back(address); });
    EXPECT_TRUE(Links::HandOver("https://example.org/?promocode=B"));
    Step();
    EXPECT_THAT(diary, ElementsAre("https://example.org/?promocode=B"));
}

TEST_F(PhoneTest, CameraAndGalleryAnswerPicturesOrNothing) {
    const auto note = [&](const std::string& file) { diary.push_back(file); };
    // One answer for each call; cancelling gives an empty file name, not silence.
    phone->pictures.Script({"Take the picture", "Cancel"});
    phone->pictures.TakePicture(note);
    phone->pictures.TakePicture(note);
    Step();
    ASSERT_EQ(diary.size(), 2u);
    EXPECT_TRUE(ReadFile(diary[0]).value_or("").starts_with("\x89PNG"));
    EXPECT_EQ(diary[1], "");
    // The gallery's script names the picture to choose, here the one just taken, so the camera's
    // pictures must land in the gallery.
    phone->pictures.Script({fs::path(diary[0]).filename().string()});
    phone->pictures.PickFromGallery(note);
    Step();
    EXPECT_EQ(diary[2], diary[0]);
}

TEST_F(PhoneTest, TheSocialAccountStaysLoggedIn) {
    // Steps until the answer is there and returns the entry it left in the diary, with failures
    // marked by "problem".
    auto ask = [&](const std::string& path) {
        phone->socialNetwork.Request(path, [&](const std::string& problem, const std::string& answer) {
            diary.push_back(problem.empty() ? answer : "problem " + problem);
        });
        Step();
        return diary.back();
    };
    phone->socialNetwork.Start({});
    Step();
    EXPECT_EQ(ask("/me"), "problem Not logged in");
    phone->socialNetwork.LogIn({"profile"});
    Step();
    // The login is not repeated after the restart, yet a token is there once Start has run.
    StartAgain();
    phone->socialNetwork.Start({});
    Step();
    ASSERT_TRUE(phone->socialNetwork.CurrentToken());
    phone->socialNetwork.account["picture"] = "https://example.org/a.png";
    const std::string me = ask("/me/?fields=name,picture,first_name,email");
    EXPECT_EQ(FromJson(me)["first_name"], "Robin");
    // The picture is again JSON text inside a string, and so is its "data".
    EXPECT_EQ(FromJson(FromJson(me)["picture"])["data"], R"({"url":"https://example.org/a.png"})");
    const std::string picture = ask("me/picture?height=200");
    EXPECT_TRUE(picture.starts_with("\x89PNG"));
    // Compared inside EXPECT_TRUE, so that a failure does not print the picture's bytes.
    EXPECT_TRUE(ask("me/picture?height=200") == picture);
}

TEST_F(PhoneTest, RemoteSettingsOfTheLastFetchAnswerInTheNextRun) {
    const fs::path published = DataFolder::Persistent() / "phone/remote_configuration.json";
    WriteFile(published, R"({"Count": 3, "Switch": true, "Text": "a"})");
    const auto fetch = [&] {
        phone->remoteConfiguration.FetchAndActivate([&](bool good) { diary.push_back(good ? "good" : "bad"); });
        Step();
    };
    fetch();
    // Published but not yet fetched, so the next run still answers 3 from the last fetch. A
    // fetched value goes before the default "0", and "Other" has nothing but its default.
    WriteFile(published, R"({"Count": 4})");
    StartAgain();
    phone->remoteConfiguration.SetDefaults({{"Count", "0"}, {"Other", "x"}});
    EXPECT_EQ(phone->remoteConfiguration.Get("Count").text, "3");
    EXPECT_EQ(phone->remoteConfiguration.Get("Switch").text, "true");
    EXPECT_EQ(phone->remoteConfiguration.Get("Other").source, RemoteConfiguration::Source::Default);
    phone->remoteConfiguration.canFetch = false;
    fetch();
    phone->remoteConfiguration.canFetch = true;
    // This fetch replaces the whole earlier set: "Switch" and "Text" are gone, and the keys left
    // are the fetched "Count" and the default "Other".
    fetch();
    EXPECT_THAT(diary, ElementsAre("good", "bad", "good"));
    EXPECT_THAT(phone->remoteConfiguration.Keys(), ElementsAre("Count", "Other"));
}

TEST_F(PhoneTest, SecretsAreSealed) {
    const std::string sealed = ProtectedKeys::Seal("the token");
    EXPECT_EQ(sealed.find("token"), std::string::npos);
    // Sealing the same text twice must not give the same result.
    EXPECT_NE(sealed, ProtectedKeys::Seal("the token"));
    EXPECT_EQ(ProtectedKeys::Unseal(sealed), "the token");
    std::string changed = sealed;
    // Picks whichever of the two letters differs from the present one, so that the text is really
    // changed.
    changed[changed.size() - 6] = changed[changed.size() - 6] == 'A' ? 'B' : 'A';
    // Altered, never sealed, empty after the prefix and cut short: each must give nullopt instead
    // of a wrong text.
    for (const std::string& wrong : {changed, std::string("{}"), std::string("sealed1:"), sealed.substr(0, 20)})
        EXPECT_EQ(ProtectedKeys::Unseal(wrong), std::nullopt) << wrong;

    phone->cloudStore.Set("userdata", "the token");
    // Brings the value to the file, where it must not be readable; the next Phone reads it back
    // after Start.
    phone->cloudStore.Synchronize();
    EXPECT_EQ(ReadFile(DataFolder::Persistent() / "phone/cloud.json")->find("the token"), std::string::npos);
    StartAgain();
    phone->cloudStore.Start();
    EXPECT_EQ(phone->cloudStore.Get("userdata"), "the token");
}

TEST_F(PhoneTest, TheDeviceIsWhatItIsToldToBe) {
    Device& device = Device::Current();
    EXPECT_EQ(device.platform, Platform::Android);
    EXPECT_NE(device.OperatingSystem().find("Android OS 12 / API-32"), std::string::npos);
    EXPECT_TRUE(device.SetPlatform("ios"));
    // An unknown name is refused and leaves the platform as it was.
    EXPECT_FALSE(device.SetPlatform("toaster"));
    EXPECT_EQ(device.platform, Platform::iOS);
    EXPECT_GT(device.memoryMegabytes, 100);
    EXPECT_GT(Device::UsedMemoryBytes(), 1'000'000);
}

TEST_F(PhoneTest, OutsideAppsAreOnlyNamedWithoutAWindow) {
    phone->otherApps.Launch("com.google.android.gm");
    EXPECT_TRUE(phone->otherApps.lastAddress.starts_with("https://"));
    phone->otherApps.Share({.title = "Invite", .text = "come and play"});
    Step();
    // Sharing without a window leaves the text on the clipboard.
    EXPECT_EQ(Input::Clipboard(), "come and play");
}

TEST_F(PhoneTest, TheScreenKeyboardEditsWholeCharacters) {
    const auto keyboard = ScreenKeyboard::Open("a");
    // The die takes four bytes in UTF-8 and "é" two; erasing must remove the whole die and nothing
    // of the letter before it.
    ScreenKeyboard::Visible()->Type("é🎲");
    ScreenKeyboard::Visible()->Erase();
    EXPECT_EQ(keyboard->text, "aé");
    // The keyboard is no longer visible afterwards, but whoever holds it can still read its text
    // and status.
    keyboard->Finish();
    EXPECT_EQ(ScreenKeyboard::Visible(), nullptr);
    EXPECT_EQ(keyboard->GetStatus(), ScreenKeyboard::Status::Done);
}

}
