/*
 * Plays private conversations between friends: text, pictures, emotes and voice, and what becomes
 * of them when the server refuses, a panel closes or the friend has gone. The friend is either a
 * second player who is driven too, or a silent account for which the test writes on the server.
 * Microphone, camera menu and permissions are set up before the button that needs them is touched.
 * Long waits belong to the coding and fetching of voice and pictures, which go on while the player
 * does other things.
 */
#include "tests/play/journeys/chat/Talking.h"

#include "devserver/Pages.h"
#include "devserver/services/DataUploadService.h"
#include "engine/draw/Pictures.h"
#include "engine/phone/Phone.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/Microphone.h"
#include "game/features/chat/voice/AudioEncodingUtils.h"
#include "game/player/contacts/FriendsManager.h"
#include "game/player/contacts/UnreadConversations.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/dialogs/DialogManager.h"
#include "tests/play/player/Matches.h"

#include <SDL.h>

namespace kivo::play {

// How much of the sound is this tone, from 0 to 1.
static double ShareOfTone(const std::vector<float>& samples, double hertz) {
    // Correlates the sound with a sine and a cosine of the wanted pitch, so the phase doesn't
    // matter. For a pure tone of amplitude A over n samples the squares add up to (A * n / 2)² and
    // the power is A² * n / 2, which gives 2 * (A² * n² / 4) / (A² * n / 2) / n = 1. The tiny
    // starting power keeps silence from dividing by zero; there must be at least one sample.
    double sine = 0, cosine = 0, power = 1e-9;
    for (std::size_t i = 0; i < samples.size(); ++i) {
        const double angle = 2 * std::numbers::pi * hertz * static_cast<double>(i) / AudioEncodingUtils::FREQUENCY;
        sine += samples[i] * std::sin(angle);
        cosine += samples[i] * std::cos(angle);
        power += samples[i] * samples[i];
    }
    return 2 * (sine * sine + cosine * cosine) / power / static_cast<double>(samples.size());
}

TEST(Conversations, TwoPlayersBecomeFriendsAndSendEverything) {
    Venue venue;
    Player anna(venue, Talker("Anna", {"--platform", "ios"}));
    OtherPlayer ben(venue, Talker("Ben"));
    devserver::AskToBeFriends(ben.Account(), anna.Account());
    anna.Pass(1);
    anna.Shoot("MainMenu_asked");
    anna.CloseDialogs();
    anna.Touch("FriendsButton");
    anna.Pass(1);
    anna.Shoot("FriendsPanel_request");
    anna.Touch("acceptRequest");
    anna.Touch("ConversationListItem");
    anna.Pass(1);
    anna.Shoot("FriendsPanel_silence");

    Say(anna, "Hello Ben");
    EXPECT_EQ(MessageField()->GetText(), "");
    // The focus has to stay in the field, so that the next message can be typed without touching
    // it again.
    EXPECT_TRUE(MessageField()->IsFocused());
    ben.Do([](Player& me) {
        me.CloseDialogs();
        me.Shoot("MainMenu_unread");
        OpenFirstConversation(me);
        me.Await("MessageList/Hello Ben");
        Say(me, "Hello Anna, shall we play a game tonight? I have two hours after dinner and a pocket full of coins.");
    });
    anna.Touch("translate");
    anna.Await("original");

    Phone::Current().pictures.Script({"Take the picture"});
    anna.Touch("camera");
    // The bubble appears before its picture does, so Ben waits for the loading sign to go as well.
    ben.Do([](Player& me) {
        me.Await("bubble/media/Picture");
        me.AwaitGone("Picture/LoadingSign");
    });
    anna.Shoot("FriendsPanel_photograph");

    anna.Touch("emotes");
    anna.Pass(1);
    anna.Shoot("FriendsPanel_emotes");
    anna.Back(); // closes no more than their sheet
    anna.AwaitGone("CloseEmotes");
    anna.Touch("emotes");
    anna.Touch("Emote_10");
    ben.Do([](Player& me) { me.Await("AnimatedEmoteDisplay"); });

    // Three seconds of a 440 Hz tone at the recorder's own rate. A known pitch lets the test
    // recognise the sound at the far end, where coding has changed the single samples.
    std::vector<float> tone(3 * AudioEncodingUtils::FREQUENCY);
    for (std::size_t i = 0; i < tone.size(); ++i)
        tone[i] = 0.4f *
            static_cast<float>(
                      std::sin(2 * std::numbers::pi * 440 * static_cast<double>(i) / AudioEncodingUtils::FREQUENCY));
    Microphone::Pretend(tone);
    Phone::Current().permissions.Set(Permissions::microphone, true);
    anna.Touch("record");
    anna.Pass(2);
    anna.Shoot("FriendsPanel_recording");
    anna.Touch("stopRecording");
    anna.Await("discardRecording", 200);
    anna.Pass(0.5f);
    anna.Shoot("FriendsPanel_recorded");
    anna.Touch("send");
    // Ben's side returns the share of 440 Hz in the clip he received. More than 0.9 means that the
    // tone came through recording, coding, upload and decoding at its right pitch and speed.
    EXPECT_GT(ben.Do([](Player& me) {
        me.Touch("playVoice");
        const auto source = sight::FindAll("VoicePlayerUI").at(0)->GetComponent<AudioSource>();
        // The clip is missing until the voice message has been fetched and decoded.
        me.PassUntil([&] { return source->clip != nullptr; }, 200);
        me.Shoot("FriendsPanel_received");
        return ShareOfTone(source->clip->Samples(), 440);
    }),
              0.9);
    anna.Shoot("FriendsPanel_sent");
    EXPECT_TRUE(anna.CanTouch("MessageList/playVoice"));

    anna.Touch("options");
    anna.Touch("ConversationOptionsDialog/block");
    anna.Pass(1);
    anna.Shoot("ConfirmationDialog_blockFriend");
    anna.Touch("ConfirmationDialog/right");
    // The server's record is checked too, since the list on the screen could change without it.
    EXPECT_TRUE(anna.PassUntil([&] { return devserver::HasBlocked(anna.Account(), ben.Account().Id()); }));
    anna.AwaitGone("ConversationListItem");
    ben.Do([](Player& me) {
        me.Pass(1);
        me.Shoot("FriendsPanel_blocked");
    });

    anna.Get<DialogManager>().CreateDialog("UI/BlockedUsersListDialog");
    anna.Pass(1);
    anna.TouchBeside("BlockedUsersListDialog/Ben", "unblock");
    EXPECT_TRUE(anna.PassUntil([&] { return !devserver::HasBlocked(anna.Account(), ben.Account().Id()); }));
}

TEST(Conversations, UploadsOutliveTheServer) {
    devserver::Options options = Venue::Quiet();
    options.dataFile = "world";
    Venue venue(options);
    // The length is given because the bytes hold a zero, at which a plain literal would end: a,
    // zero, carriage return, line feed and b make 5.
    const std::string bytes("a\0\r\nb", 5), address = devserver::StoreFile(venue.Server(), bytes);
    venue.Pass(1);
    venue.StopServer();
    venue.StartServer();
    // Page takes a path, so the server's own part of the address is cut off before "/files/".
    EXPECT_EQ(venue.Page(address.substr(address.find("/files/"))), bytes);
    // A path that climbs out of the files to the server's data, named "world" above, must be
    // refused.
    EXPECT_ANY_THROW(venue.Page("/files/../world"));
}

TEST(Conversations, NothingTypedIsLostWhenTheServerRefuses) {
    Venue venue;
    Player anna(venue, Talker("Anna"));
    devserver::Player& ben = SilentFriend(venue, anna, "Ben");
    OpenFirstConversation(anna);
    anna.Tolerate();
    venue.Faults().calls["PrivateChatService.SendMessageToUser"] = devserver::Faults::Mishap::Error;
    // The refused text stays in the field and no bubble appears. Once the fault is lifted, a touch
    // on send delivers that same text, and the count of 1 shows that the first attempt left
    // nothing behind.
    Say(anna, "Are you there?");
    EXPECT_EQ(MessageField()->GetText(), "Are you there?");
    EXPECT_EQ(MessageCount(), 0);
    anna.Shoot("FriendsPanel_refused");

    venue.Faults().calls.clear();
    anna.Touch("send");
    anna.Await("MessageList/Are you there?");
    EXPECT_EQ(MessageCount(), 1);

    // The same holds for ending a friendship: the first attempt fails with a notice and leaves the
    // conversation in place, so the same steps can be repeated and then succeed.
    venue.Faults().calls["FriendsService.RemoveFriend"] = devserver::Faults::Mishap::Error;
    anna.Touch("options");
    anna.Touch("removeFriend");
    anna.Touch("ConfirmationDialog/right");
    anna.AwaitGone("ConversationOptionsDialog");
    anna.Await("NOTIFICATION_ERROR_COMMON");
    venue.Faults().calls.clear();
    anna.Touch("options");
    anna.Touch("removeFriend");
    anna.Touch("ConfirmationDialog/right");
    anna.AwaitGone("ConversationPanel");
    EXPECT_FALSE(devserver::AreFriends(anna.Account(), ben.Id()));

    // The conversation outlives the friendship in the list, but can no longer be written in.
    // Tidying the friend list is what removes it.
    anna.Touch("ConversationListItem");
    anna.Await("CONVERSATION_ONLY_WITH_FRIENDS");
    anna.Touch("ConversationPanel/profile");
    anna.Await("UserProfileDialog/addFriend");
    EXPECT_TRUE(anna.Sees("UserProfileDialog/block"));
    anna.Back();
    anna.Get<DialogManager>().CreateDialog("UI/CleanFriendListDialog");
    anna.Touch("CleanFriendListDialog/tidy");
    anna.Touch("ConfirmationDialog/right");
    anna.AwaitGone("ConversationListItem");
}

TEST(Conversations, AWebPageHasNoMicrophone) {
    Venue venue;
    Player anna(venue, Talker("Anna", {"--platform", "browser"}));
    devserver::MakeFriends(anna.Account(), *venue.Server().Residents().back());
    OpenFirstConversation(anna);
    // The panel itself must be there, or the missing record button would prove nothing.
    EXPECT_TRUE(anna.Sees("FriendsPanel/send"));
    EXPECT_FALSE(anna.Sees("record"));
}

TEST(Conversations, NothingIsRecordedWithoutAMicrophone) {
    Venue venue;
    Player anna(venue, Talker("Anna", {"--platform", "ios"}));
    SilentFriend(venue, anna, "Ben");
    OpenFirstConversation(anna);
    Phone::Current().permissions.Set(Permissions::microphone, true);
    Microphone::Devices(); // awakes them
    // SDL counts how often a subsystem was started, and one call takes back one start, so this
    // repeats until audio is really off.
    while (SDL_WasInit(SDL_INIT_AUDIO))
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    anna.Tolerate("There is no microphone");
    anna.Touch("record");
    anna.Pass(1);
    EXPECT_FALSE(anna.Sees("cancelRecording"));
    // With audio back, the same button must work at once: the failed attempt may leave no state
    // that blocks recording.
    SDL_InitSubSystem(SDL_INIT_AUDIO);
    anna.Touch("record");
    anna.Await("cancelRecording");
}

// A conversation with a silent friend, in which voice messages can be recorded.
static devserver::Player& OpenConversationToRecordIn(Venue& venue, Player& player) {
    // The account belongs to the venue's server, so the returned reference is good as long as the
    // venue is. Sound and permission are set before any recording starts; the sound is one second
    // of a constant 0.2.
    devserver::Player& ben = SilentFriend(venue, player, "Ben");
    OpenFirstConversation(player);
    Microphone::Pretend(std::vector<float>(AudioEncodingUtils::FREQUENCY, 0.2f));
    Phone::Current().permissions.Set(Permissions::microphone, true);
    return ben;
}

TEST(Conversations, ARecordingThatWasGivenUpIsNeverSent) {
    Venue venue;
    Player anna(venue, Talker("Anna", {"--platform", "ios"}));
    OpenConversationToRecordIn(venue, anna);

    // Given up in the very frame in which its coding begins, for listening or for sending.
    for (const char* ending : {"stopRecording", "send"}) {
        anna.Touch("record");
        anna.Pass(1);
        // Press acts at once, while Touch could let time pass between the two buttons. That puts
        // the cancelling into the same frame as the ending.
        for (const char* button : {ending, "cancelRecording"})
            sight::FindAll(button).at(0)->GetComponent<Button>()->Press();
        // Gives the coding time to finish, so that a result which ignored the cancelling would
        // show up.
        anna.Pass(6);
        EXPECT_FALSE(anna.Sees("discardRecording"));
    }
    anna.Touch("record");
    anna.Pass(1);
    // Here the panel is closed in the middle of a recording, which must end it as well.
    anna.Back();
    anna.AwaitGone("FriendsPanel");
    anna.Touch("FriendsButton");
    anna.Pass(1);
    EXPECT_FALSE(anna.Sees("cancelRecording"));
    Say(anna, "Only words");
    anna.Await("MessageList/Only words");
    // Three recordings were given up, and the one message is the typed one. The touch that follows
    // shows that the recorder is free again.
    EXPECT_EQ(MessageCount(), 1);
    anna.Touch("record");
    anna.Await("cancelRecording");
}

// Nobody waits for an upload, nor for the coding of a recording.
TEST(Conversations, WhatWasSentArrivesAlsoWhenItsConversationHasClosed) {
    Venue venue;
    Player anna(venue, Talker("Anna", {"--platform", "ios"}));
    OpenConversationToRecordIn(venue, anna);
    Phone::Current().pictures.Script({"Take the picture"});
    // The delay makes sure that the conversation is closed before the upload has been answered.
    venue.Faults().answerDelay = 0.5;

    anna.Touch("camera");
    anna.Touch("closeConversation");
    anna.AwaitGone("ConversationPanel");
    anna.Touch("ConversationListItem");
    anna.Await("bubble/media/Picture");

    anna.Touch("record");
    anna.Pass(1);
    // Both buttons are pressed without a frame between them, so the conversation closes before the
    // recording can have been coded.
    for (const char* button : {"send", "closeConversation"})
        sight::FindAll(button).at(0)->GetComponent<Button>()->Press();
    anna.AwaitGone("ConversationPanel");
    anna.Touch("ConversationListItem");
    anna.Await("MessageList/playVoice", 200);
    // One picture and one voice message: both have arrived, and neither came twice.
    EXPECT_EQ(MessageCount(), 2);
}

TEST(Conversations, ARecordingThatCouldNotBeSentComesBack) {
    Venue venue;
    Player anna(venue, Talker("Anna", {"--platform", "ios"}));
    OpenConversationToRecordIn(venue, anna);
    anna.Tolerate();
    // The upload fails after the recording has been coded, so nothing of it has reached the
    // friend.
    venue.Faults().calls["DataUploadService.BeginUpload"] = devserver::Faults::Mishap::Error;
    anna.Touch("record");
    anna.Pass(1);
    anna.Touch("send");
    // The discard button is the sign that the recording lies ready again. It can then be sent
    // without being spoken anew, and arrives once.
    anna.Await("discardRecording", 200);
    venue.Faults().calls.clear();
    anna.Touch("send");
    anna.Await("MessageList/playVoice", 200);
    EXPECT_EQ(MessageCount(), 1);
}

TEST(Conversations, ARecordingEndsAsAnotherBegins) {
    Venue venue;
    Player anna(venue, Talker("Anna", {"--platform", "ios"}));
    devserver::Player& ben = OpenConversationToRecordIn(venue, anna);
    anna.Touch("record");
    anna.Pass(1);
    anna.Touch("ConversationPanel/options");
    anna.Await("ConversationOptionsDialog");
    devserver::WriteTo(anna.Account(), ben, "Are you there?");
    // The banner opens the same conversation a second time, as a dialog over the panel in which
    // the first recording is still running.
    anna.Touch("Banner/openChat");
    anna.Touch("ConversationsDialog/record");
    // Nobody touches stop, so the second recording has to end by itself within these 44 seconds.
    // The first must have been dropped, neither running nor waiting to be sent in the panel below.
    anna.Pass(44);
    EXPECT_FALSE(anna.Sees("FriendsPanel/cancelRecording"));
    EXPECT_FALSE(anna.Sees("FriendsPanel/discardRecording"));
    EXPECT_TRUE(anna.Sees("ConversationsDialog/discardRecording"));
}

TEST(Conversations, APictureForSomebodyWhoHasLeftCostsNothing) {
    Venue venue;
    Player anna(venue, Talker("Anna", {"--platform", "ios"}));
    OtherPlayer ben(venue, Talker("Ben"));
    devserver::MakeFriends(anna.Account(), ben.Account());
    OpenFirstConversation(anna);
    const int charges = anna.Get<ChargesManager>().TotalCharges();
    Phone::Current().pictures.Script({"Take the picture"});
    // Ben ends the friendship while the picture is on its way, so the refusal meets a picture that
    // was already taken.
    venue.Faults().answerDelay = 1;
    anna.Touch("camera");
    ben.Do([](Player& me, const std::string& userId) { me.Get<FriendsManager>().RemoveFriend(userId); },
           anna.Account().Id());
    anna.Await("NOTIFICATION_SENDINGMESSAGEFAILED");
    // The charges are read some seconds after the failure, so that a late deduction would be
    // noticed too.
    anna.Pass(3);
    EXPECT_EQ(anna.Get<ChargesManager>().TotalCharges(), charges);
}

static bool isPhotographThere = false;
// The flag is read at each request, so the same address answers 404 at first and gives the picture
// once the test has set it. The test needs the flag to be false when it begins.
static const devserver::Page
    photograph("/files/photograph", "a file that comes late", [](devserver::World&, const devserver::HttpRequest&) {
        const PixelImage grey{8, 8, std::vector<std::uint8_t>(8 * 8 * 4, 128)};
        return isPhotographThere ? devserver::HttpReply{200, EncodeJpeg(grey)} : devserver::HttpReply{404, "not yet\n"};
    });

TEST(Conversations, WhatCouldNotBeFetchedIsFetchedAgain) {
    Venue venue;
    Player anna(venue, Talker("Anna"));
    devserver::Player& ben = SilentFriend(venue, anna, "Ben");
    const std::string address = venue.Server().WebAddress("/files/photograph");
    devserver::WriteTo(anna.Account(), ben, ChatMessageJsonWithUrl(CustomJsonType::IMAGE, address).ToMessage());
    OpenFirstConversation(anna);
    anna.Pass(2);
    EXPECT_TRUE(anna.Sees("bubble/media/Picture/LoadingSign"));
    isPhotographThere = true;
    // Closing and reopening the panel has to start a new fetch. A remembered failure would keep
    // the loading sign there for good.
    anna.Back();
    anna.AwaitGone("FriendsPanel");
    anna.Touch("FriendsButton");
    anna.Await("bubble/media/Picture");
    anna.AwaitGone("bubble/media/Picture/LoadingSign");
}

TEST(Conversations, HostileMessagesBreakNothingAndOpenNothing) {
    Venue venue;
    Player anna(venue, Talker("Anna"));
    devserver::Player& mallory = SilentFriend(venue, anna, hostileName);
    ExpectNoMarkupObeyed();
    anna.Tolerate("Emote not found");
    OpenFirstConversation(anna);
    std::vector<std::string> messages = HostileMessages();
    // The same stored file is sent once as a picture and once as a voice message, so both ways of
    // decoding have to give up on it.
    const std::string rubbish = devserver::StoreFile(venue.Server(), "\xFF\xD8 neither a picture nor a recording");
    for (const CustomJsonType kind : {CustomJsonType::IMAGE, CustomJsonType::VOICE})
        messages.push_back(ChatMessageJsonWithUrl(kind, rubbish).ToMessage());
    // If the game fetched this address as a picture, the server would raise the level to 77. The
    // level that is checked below must still be 10.
    const std::string levelUp = venue.Server().WebAddress("/debug/profile/level?level=77"); // obeys whoever asks
    messages.push_back(ChatMessageJsonWithUrl(CustomJsonType::IMAGE, levelUp).ToMessage());
    for (std::size_t i = 0; i < messages.size(); ++i) {
        devserver::WriteTo(anna.Account(), mallory, messages[i]);
        anna.Pass(0.7f);
        ExpectNoMarkupObeyed();
        if (i % 3 == 1)
            anna.Shoot("FriendsPanel_hostile" + std::to_string(i));
    }
    // Waits until the fetches have been given up, because the checks that follow mean nothing
    // while one is still running.
    anna.AwaitGone("media/Picture", 200);
    anna.AwaitGone("media/Waiting", 200);
    EXPECT_FALSE(anna.Sees("playVoice"));
    EXPECT_EQ(anna.Account().rep.Level, 10) << "a message has made the game call an address";
    // Each message has its bubble, also those whose content couldn't be shown.
    EXPECT_EQ(MessageCount(), std::ssize(messages));
    EXPECT_EQ(anna.ForemostDialog(), "");
    Say(anna, "Still here");
    anna.Await("MessageList/Still here");

    devserver::AskToBeFriends(venue.Server().NewPlayer(hostileName), anna.Account());
    anna.Pass(1);
    ExpectNoMarkupObeyed();
    // Banners announcing the messages could cover the dialogs in the pictures.
    Banners::HideAllNotifications();
    for (const char* dialog : {"UI/FriendListDialog", "UI/FriendRequestListDialog", "UI/CleanFriendListDialog"}) {
        anna.Get<DialogManager>().CreateDialog(dialog);
        anna.Pass(1);
        ExpectNoMarkupObeyed();
        anna.Shoot(anna.ForemostDialog() + "_hostile");
        anna.Back();
    }
}

TEST(Conversations, NewMessagesWaitWhileOldOnesAreRead) {
    Venue venue;
    Player anna(venue, Talker("Anna"));
    devserver::Player& ben = SilentFriend(venue, anna, "Ben");
    for (int i = 0; i < 90; ++i)
        devserver::WriteTo(anna.Account(), ben, "Line " + std::to_string(i));
    venue.Page("/debug/friends/add?count=12");
    anna.Pass(1);
    anna.CloseDialogs();
    Banners::HideAllNotifications();
    anna.Touch("FriendsButton");
    anna.Pass(1);
    anna.Shoot("FriendsPanel_unread");
    anna.Touch("friendRows/Ben");
    anna.Await("MessageList/Line 89");
    anna.Pass(1);
    anna.Shoot("FriendsPanel_many");
    EXPECT_TRUE(SwipeUpTo(anna, "Line 0"));
    // Exactly 90 shows that the older pages were joined without a gap and without a line shown
    // twice.
    EXPECT_EQ(MessageCount(), 90);

    devserver::WriteTo(anna.Account(), ben, "The latest");
    anna.Pass(1);
    // A new message must not scroll the list away from what is being read; the toNewest button
    // leads down to it.
    EXPECT_TRUE(anna.Sees("Line 0"));
    anna.Shoot("FriendsPanel_readingUp");
    anna.Touch("toNewest");
    anna.Await("MessageList/The latest");

    anna.Touch("options");
    anna.Touch("ConversationOptionsDialog/delete");
    anna.Touch("ConfirmationDialog/right");
    anna.AwaitGone("MessageList/The latest");
}

// Only what nothing covers has been read.
TEST(Conversations, ABannerLeadsToThemOverWhateverIsOpen) {
    Venue venue;
    Player anna(venue, Talker("Anna"));
    devserver::Player& ben = SilentFriend(venue, anna, "Ben");
    // The storage is held by reference, so its count can be followed through the whole test.
    const auto& unread = anna.Get<UnreadConversationCountStorage>();
    const auto answerBanner = [&](const std::string& message) {
        devserver::WriteTo(anna.Account(), ben, message);
        anna.Touch("Banner/openChat");
        anna.Await("ConversationsDialog/MessageList/" + message);
        anna.Pass(1);
        // A field that can be touched proves that no other dialog lies over the conversation, and
        // the count of 0 that opening it has marked the message as read.
        EXPECT_TRUE(anna.CanTouch("ConversationsDialog/message"));
        EXPECT_EQ(unread.UnreadConversationCount(), 0);
    };
    anna.Touch("FriendsButton");
    anna.Touch("friendRows/Ben");
    anna.Touch("ConversationPanel/options");
    anna.Await("ConversationOptionsDialog");
    answerBanner("Are you there?");
    anna.Shoot("ConversationsDialog_fromBanner");

    anna.Touch("ConversationsDialog/options");
    anna.Pass(1);
    // The options now cover the conversation, so this message raises a banner and stays unread
    // until they are closed.
    devserver::WriteTo(anna.Account(), ben, "Hello?");
    anna.Pass(1);
    EXPECT_TRUE(anna.Sees("Banner/openChat"));
    EXPECT_EQ(unread.UnreadConversationCount(), 1);
    anna.Leave("ConversationOptionsDialog");
    EXPECT_TRUE(anna.PassUntil([&] { return unread.UnreadConversationCount() == 0; }));
    anna.Leave("ConversationsDialog");
    // These are the options opened over the panel at the beginning, which were below the
    // conversation's dialog until now.
    anna.Leave("ConversationOptionsDialog");
    anna.Back();
    anna.AwaitGone("FriendsPanel");

    // At a table the banner has to lead there as well, again over a dialog that is already open.
    SitDown(anna);
    anna.Touch("TableMenu");
    anna.Touch("HOW_TO_PLAY");
    anna.Await("HowToPlayDialog");
    answerBanner("Are you winning?");
    anna.Shoot("ConversationsDialog_atTheTable");
    anna.Leave("ConversationsDialog");
    anna.Leave("HowToPlayDialog");
}

TEST(Conversations, ALongMessageIsAnnouncedWithItsNameAndFirstWords) {
    Venue venue;
    Player anna(venue, Talker("Anna"));
    devserver::Player& dana = SilentFriend(venue, anna, "דנה");
    devserver::WriteTo(anna.Account(), dana, "שלום לך, אולי נשחק הערב שוב ביחד סיבוב אחד או שניים?");
    // The expected text is in the order of drawing, where Hebrew letters stand reversed: the name
    // דנה is looked for as הנד and stands at the right end, before the first words.
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Reads("ךל םולש :הנד"); })); // from the right
    anna.Pass(0.5f);
    anna.Shoot("Banner_longMessage");

    // A name of two words turns no short message around.
    devserver::WriteTo(anna.Account(), SilentFriend(venue, anna, "נועה כהן"), "Good evening");
    // The name is reversed as a whole, but it stays in front and the English words keep their
    // order. The space inside the name is looked for as U+2005.
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Reads("ןהכ\u2005העונ: Good evening"); }));
    anna.Pass(0.5f);
    anna.Shoot("Banner_shortMessage");
}

TEST(Conversations, OpenAsDialogsToo) {
    Venue venue;
    Player anna(venue, Talker("Anna"));
    devserver::WriteTo(anna.Account(), SilentFriend(venue, anna, "Ben"), "Good evening");
    anna.Pass(8);
    anna.Get<DialogManager>().CreateDialog("UI/FriendsDialog");
    anna.Touch("FriendsDialog/conversationList");
    anna.Touch("ConversationListDialog/ConversationListItem");
    anna.Await("ChatDialog/Good evening");
    Say(anna, "Good night");
    anna.Await("ChatDialog/MessageList/Good night");
    anna.Touch("ChatDialog/emotes");
    anna.Await("CloseEmotes");
    // The back key closes the sheet of emotes and leaves the dialog open, which the touch on its
    // close button below relies on.
    anna.Back();
    anna.AwaitGone("CloseEmotes");
    anna.Shoot("ChatDialog_written");
    anna.Touch("ChatDialog/closeConversation");
    anna.AwaitGone("ChatDialog");
}

}
