/*
 * Counts a journey's touches down to the ordered one, waits the ordered number of frames and makes
 * one gesture there. GoHome then leaves whatever is open, second by second, until the menu asks
 * whether to quit and stays quiet afterwards. After that the menu is compared with the server and
 * with its resting state, and a match is begun. AfterTouch drives all this and ends the journey by
 * an exception, so the lines of the test after that touch don't run.
 */
#include "tests/play/player/Impatience.h"

#include "devserver/Client.h"
#include "devserver/accounts/UserService.h"
#include "devserver/tables/Tables.h"
#include "engine/draw/Screen.h"
#include "engine/ui/InputModule.h"
#include "game/foundation/audio/GameAudioMixerGroupsData.h"
#include "game/foundation/storage/SettingsService.h"
#include "game/services/account/UserRepStorage.h"
#include "game/table/players/ControllerUser.h"
#include "game/tutorial/engine/TutorialState.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/dialogs/SequenceRunner.h"
#include "game/ui/earning/EarningTarget.h"
#include "game/ui/lists/KivoScrollSnap.h"
#include "tests/play/player/Errands.h"
#include "tests/play/player/Matches.h"

#include <sstream>

namespace kivo::play {

namespace {

// Sorted, since the set_difference in ExpectToOpenNothing needs both lists in order. Without a
// DialogManager the list is empty.
std::vector<std::string> OpenDialogs(Player& player) {
    std::vector<std::string> names;
    if (const Ref<DialogManager> manager = player.Find<DialogManager>())
        for (const Ref<IDialog>& dialog : manager->ActiveDialogs())
            names.push_back(dialog->Name());
    std::ranges::sort(names);
    return names;
}

bool IsBusy(Player& player) {
    const Ref<SequenceRunner> queue = player.Find<SequenceRunner>();
    return queue && !queue->IsEmpty();
}

// These keys are for text fields and lists. Once everything is there they open nothing.
void ExpectToOpenNothing(Player& player, const char* what, const std::function<void()>& act) {
    // What was already on its way in has to be in the first list, or the key would be blamed for
    // it.
    player.Pass(1.5f);
    const std::vector<std::string> before = OpenDialogs(player);
    const std::string scene = Scenes::ActiveName();
    // While a text field has the input, the keys belong to it and there is nothing to examine.
    if (Input::IsTextInputActive())
        return;
    act();
    player.Pass(1.5f);
    std::vector<std::string> opened;
    // Equal names count one by one: with A before and A, A, B after, A and B have opened.
    std::ranges::set_difference(OpenDialogs(player), before, std::back_inserter(opened));
    std::erase(opened, "WaitForIAPLoadingSpinnerDialog"); // comes by itself when a purchase takes long
    // A dialog from a running queue, or one that comes with a new scene, isn't the key's doing. So
    // new dialogs fail the test only in the same scene and with nothing queued.
    const bool isCalm = !IsBusy(player) && Scenes::ActiveName() == scene;
    EXPECT_FALSE(isCalm && !opened.empty()) << what << " has opened " << testing::PrintToString(opened);
}

// At rest means that the current page's left edge is less than 3 from the carousel's own. A
// carousel without a page passes, and so does one that disappears during the five seconds of
// waiting.
void ExpectCarouselsToRest(Player& player) {
    const auto isOnAPage = [](const KivoScrollSnapBase& carousel) {
        const Ref<SceneObject> page = carousel.CurrentPageObject();
        return !page || std::abs(sight::OnScreen(*page).min.x - sight::OnScreen(carousel.Owner()).min.x) < 3;
    };
    for (const Ref<KivoScrollSnapBase>& carousel : World::Current().FindAll<KivoScrollSnapBase>())
        EXPECT_TRUE(player.PassUntil([&] { return !carousel || isOnAPage(*carousel); }, 5))
            << carousel->Name() << " rests between two pages";
}

// The cross of what is still on its way in.
void CloseAtOnce(Player& player) {
    // Doesn't wait for the dialog to settle: the cross is tapped as soon as it can be touched. If
    // none comes within 1.5 seconds, the back key has to do.
    const auto isThere = [&] { return player.CanTouch("frameClose"); };
    if (player.PassUntil(isThere, 1.5f))
        player.Tap(*sight::Reach(*sight::FindAll("frameClose").back()));
    else
        player.Back();
}

// Escape, Again, Outside, Close and Stutter just act. Return and Wheel also check that nothing
// opens, while Away and Cut first announce the errors that they are bound to cause, since those
// would otherwise count against the journey.
void Make(Gesture gesture, Player& player, Vec2 at) {
    switch (gesture) {
    case Gesture::Escape:
        return player.Back();
    case Gesture::Return:
        return ExpectToOpenNothing(player, "Return", [&] { player.Press(Key::Return), player.Press(Key::Return); });
    case Gesture::Again:
        return player.Tap(at);
    case Gesture::Wheel:
        ExpectToOpenNothing(player, "the wheel", [&] {
            player.TurnWheel(at, -1);
            player.TurnWheel(Vec2(Screen::Width(), Screen::Height()) / 2.0f, -1);
        });
        return ExpectCarouselsToRest(player);
    case Gesture::Outside:
        return player.Tap({5, Screen::Height() * 0.6f});
    case Gesture::Close:
        return CloseAtOnce(player);
    case Gesture::Away:
        player.Tolerate("RpcCall"); // what was under way got no answer
        return player.PutAway(360);
    // The connection may already be gone at this touch, hence the question for the client.
    case Gesture::Cut:
        player.Tolerate();
        if (player.Account().client)
            player.Account().client->Drop();
        return;
    case Gesture::Stutter:
        return player.HoldUpFrame(0.5f);
    }
}

// Questions that have to be answered. All other screens can be left by the back key.
constexpr std::pair<const char*, const char*> answers[] = {
    {"DiceReceivedDialog", "claim"},   {"WatchAdToDoubleDialog", "collect"},
    {"KivoVideoAdDialog", "close"},    {"FriendGameInvitationDialog", "decline"},
    {"GameReconnectDialog", "resign"}, {"WaitForOpponentDialog", "leave"}};

// True means that this step of GoHome is used up, even if nothing could be touched yet. False lets
// GoHome go on to lessons, the question whether to quit, and the back key.
bool Answer(Player& player) {
    if (player.Sees("CONFIRM_QUIT_TITLE") && player.ForemostDialog() != "ConfirmationDialog")
        return player.Back(), true; // what has opened meanwhile lies below that question
    // Both questions come in the same ConfirmationDialog, so the dialog behind decides which side
    // is touched.
    for (const auto& [behind, no] : {std::pair("AvatarDialog", "right"), {"CleanFriendListDialog", "left"}})
        if (player.ForemostDialog() == "ConfirmationDialog" && player.Sees(behind))
            return player.Touch(std::string("ConfirmationDialog/") + no), true;
    if (player.TapThroughGifts())
        return true;
    if (const auto card = player.Find<ScratchCardScratcher>(); card && card->IsScratchable()) {
        // Rubbing lets frames pass, in which the card can finish or vanish. Therefore the squares
        // are copied, and the card is asked again before each of them.
        for (const Ref<ScratchableItem>& square : std::vector(card->Squares()))
            if (card && card->IsScratchable())
                RubOff(player, *square);
        return true;
    }
    for (const auto& [dialog, button] : answers)
        if (player.ForemostDialog() == dialog) {
            // The button may still be moving in. True is returned all the same, so that GoHome
            // comes back a second later instead of pressing the back key.
            if (const std::string name = std::string(dialog) + "/" + button; player.CanTouch(name))
                player.Touch(name);
            return true;
        }
    return false;
}

// In a lesson only what the hostess asks for can be touched.
void Obey(Player& player) {
    // Taps the first shown and reachable control that the filter lets through; without a filter
    // that is the first one in reach. If there is none, nothing happens and GoHome tries again.
    const auto module = player.Find<StandaloneInputModule>();
    for (const Ref<Selectable>& button : World::Current().FindAll<Selectable>())
        if (const auto place = sight::IsShown(button->Owner()) ? sight::Reach(button->Owner()) : std::nullopt)
            if (!module->OnFilterClick || module->OnFilterClick(button->Owner()))
                return player.Tap(*place);
}

bool IsAskedToQuit(Player& player) {
    return player.ForemostDialog() == "ConfirmationDialog" && player.Sees("CONFIRM_QUIT_TITLE");
}

// The menu asks whether to quit once nothing else is left to leave. False where the program or the journey has ended.
bool GoHome(Player& player) {
    // Every step begins with a second of waiting and does at most one thing, because whatever it
    // does can change the scene or the dialogs. The order matters: a table comes before the menu's
    // dialogs, and the back key is the last resort.
    for (int step = 0; step < 80; ++step) {
        player.Pass(1);
        if (World::Current().IsQuitting() || Scenes::ActiveName() == "UpdateApp")
            return false;
        if (player.Find<ControllerUser>()) {
            // A match still running at the server is lost on purpose, which brings the end dialog
            // that LeaveTable can leave by. A finished match needs only the leaving.
            if (devserver::TableOf(player.Account()) && !SeesTheEnd(player))
                Lose(player);
            LeaveTable(player);
        } else if (player.CanTouch("takeControl")) {
            player.Touch("takeControl");
        } else if (Scenes::ActiveName() != "MainMenu" || Answer(player)) {
            // Answer is asked only in the main menu; in any other scene the step just lets time
            // pass.
            continue;
        } else if (player.Get<TutorialState>().HasSteps() && player.Find<StandaloneInputModule>()->OnFilterClick) {
            Obey(player);
        } else if (IsAskedToQuit(player)) {
            // The question alone doesn't prove that this is home, as something may still be queued
            // behind it. So it is closed, and three seconds without a dialog or a busy queue must
            // follow, with the RoomPanel in sight. Otherwise the steps go on.
            player.CloseDialogsUntil([&] { return player.ForemostDialog() != "ConfirmationDialog"; }, 5);
            const auto isMoreToCome = [&] { return !player.ForemostDialog().empty() || IsBusy(player); };
            if (!player.PassUntil(isMoreToCome, 3) && player.Sees("RoomPanel"))
                return true;
        } else {
            player.Back();
        }
    }
    ADD_FAILURE() << "The back key doesn't lead home; " << sight::Describe();
    return false;
}

// Expects a menu without dialogs, lessons, refused touches or slowed time. Coins, counters and
// carousels get up to five seconds each to settle, the rest is compared at once.
void ExpectMenuAsNew(Player& player) {
    EXPECT_THAT(OpenDialogs(player), testing::IsEmpty());
    EXPECT_FALSE(player.Get<TutorialState>().HasSteps()) << "a lesson goes on";
    EXPECT_FALSE(player.Find<StandaloneInputModule>()->OnFilterClick) << "touches are refused";
    EXPECT_EQ(Time::Scale(), 1);

    const auto coins = [&] { return std::int64_t(player.Get<UserRepStorage>().UserRepData()->Coins); };
    EXPECT_TRUE(player.PassUntil([&] { return coins() == player.Account().rep.Coins; }, 5))
        << coins() << " coins here, " << +player.Account().rep.Coins << " at the server";
    // A counter may still be counting up to its value, so the visible number is awaited.
    for (const Ref<EarningTarget>& counter : World::Current().FindAll<EarningTarget>())
        EXPECT_TRUE(player.PassUntil([&] { return counter->VisibleCurrency() == counter->Currency(); }, 5))
            << counter->Name() << " shows " << counter->VisibleCurrency() << " of " << counter->Currency();

    ExpectCarouselsToRest(player);

    // In amplitude, -30 decibels are about 3 percent and -60 a thousandth. The menu's music must
    // be above the first, if the player has it on, and every group in the list below the second.
    const auto& sound = player.Get<GameAudioMixerGroupsData>();
    if (player.Get<SettingsService>().MenuMusicEnabled()) {
        EXPECT_GT(sound.GroupMusic.Decibels(), -30) << "the menu's music is gone";
    }
    for (const AudioMixerGroup* group :
         {&sound.Arena, &sound.Tournament, &sound.Giftbox, &sound.SpinTheWheel, &sound.ScratchCard, &sound.ClubClash})
        EXPECT_LT(group->Decibels(), -60) << group->Name() << " still has its music";
}

// The coins come first, since the journey may have spent what the room costs. SitDown throws if no
// cards are dealt, so a table that can't be reached fails the test.
void ExpectToBeDealtCards(Player& player) {
    constexpr std::int64_t enough = 1'000;
    devserver::Player& account = player.Account();
    account.world.options.computerAfter = 4;
    ChangeCoins(account, enough, DataMainServer::CoinChangeReason::ADMIN_MODIFICATION);
    player.Pass(1);
    SitDown(player);
}

}

// Answers null without KIVO_IMPATIENT. A number that can't be read throws, so a misspelt order
// doesn't pass as a journey without haste.
std::unique_ptr<Impatience> Impatience::IfWanted(Venue& venue, const Arrival& arrival) {
    const char* order = std::getenv("KIVO_IMPATIENT");
    if (!order)
        return {};
    if (arrival.isNewcomer)
        throw std::invalid_argument("Newcomers aren't in a hurry.");
    auto impatience = std::make_unique<Impatience>(venue);
    std::string touch, gesture, frames;
    std::istringstream words(order);
    // The innermost getline reads first: "12:Wheel:0" gives touch 12, gesture Wheel and no frames
    // of waiting.
    std::getline(std::getline(std::getline(words, touch, ':'), gesture, ':'), frames);
    impatience->touch = std::stoi(touch);
    impatience->gesture = EnumFromName<Gesture>(gesture).value();
    impatience->frames = std::stoi(frames);
    return impatience;
}

// What is left of the countdown tells whether the touch ever came. With 7 ordered and 5 made, 2
// remain and the test fails.
Impatience::~Impatience() {
    EXPECT_LE(touch, 0) << "the journey was over before";
}

// Acts at exactly zero. Further calls take the count below zero and return at once, so touches on
// the way home can't start a second gesture.
void Impatience::AfterTouch(Player& player, Vec2 at) {
    if (--touch != 0)
        return;
    player.Pass(static_cast<float>(frames) * Venue::frame);
    if (venue.IsOpen()) {
        Make(gesture, player, at);
        // Mishaps that the journey has ordered from the server must not disturb the way home.
        venue.Faults() = {};
        if (GoHome(player)) {
            ExpectMenuAsNew(player);
            ExpectToBeDealtCards(player);
        }
    }
    // What the journey still has to say makes no sense any more. This ends it, and fails nothing.
    throw testing::AssertionException({testing::TestPartResult::kSuccess, __FILE__, __LINE__, "in a hurry"});
}

}
