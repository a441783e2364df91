/*
 * Plays the real game in this process as a person would, frame by frame. Whatever waits or acts
 * calls the `frame` function, which goes through the venue or, in another process, through the
 * journey's line, and comes back to Player::Frame, where the world takes its step. Touches look
 * for their object, wait until it rests, and then feed Input through Tap and Finger. Start has to
 * set folder, clock and seed before the game is built. Failures come in two kinds: log errors and
 * raw keys are noted and the journey goes on, while GiveUp throws.
 */
#include "tests/play/player/Player.h"

#include "engine/app/App.h"
#include "engine/core/MainThread.h"
#include "engine/core/Repeatable.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Window.h"
#include "engine/net/WebSocket.h"
#include "engine/phone/Device.h"
#include "engine/storage/DataFolder.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "game/app/GameSetup.h"
#include "game/features/store/celebrations/PurchasedAnimations.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/localization/Translator.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/UserRepStorage.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/dialogs/SequenceRunner.h"
#include "tests/play/player/Album.h"
#include "tests/play/player/Impatience.h"
#include "tests/play/player/Openings.h"

namespace kivo::play {

namespace {

constexpr float lookingAround = 0.5f; // seconds; another dialog may be on its way

// KIVO_SIZE=800x600 replaces both numbers. With 800 alone the height stays 720, since sscanf
// writes just what it has matched.
Window::Options WindowOfTests() {
    Window::Options options{"", 1280, 720, true};
    if (const char* size = std::getenv("KIVO_SIZE"))
        std::sscanf(size, "%dx%d", &options.width, &options.height);
    return options;
}

Arguments ArgumentsOf(const Player::Device& device) {
    std::vector<const char*> words = {"kivo", "--server", device.server.c_str()};
    for (const std::string& word : device.arguments)
        words.push_back(word.c_str());
    return Arguments(static_cast<int>(words.size()), words.data());
}

using sight::Foremost;

// A dialog that no longer exists counts as going too, so callers may hold a reference across
// frames and still ask.
bool IsGoing(const Ref<IDialog>& dialog) {
    return !dialog || dialog->CurrentState() == DialogState::HIDDEN ||
        dialog->CurrentState() == DialogState::FADING_OUT;
}

// Whether the menu, which opens one dialog after the other, is still busy with that.
bool IsMenuOpening() {
    const Ref<SequenceRunner> queue = World::Current().Find<SequenceRunner>();
    return queue && !queue->IsEmpty();
}

void Pump() {
    while (WebSocket::PumpByHand())
        continue;
}

}

// The destructor's body runs before the members go, so the world quits and the scenes shut down
// while window, world and log subscription still exist.
struct Player::Game {
    ~Game() {
        world.Quit();
        Scenes::Shutdown();
    }
    Arguments arguments;
    // Stands before world and window, so the log is heard while they are built and while they are
    // destroyed.
    std::shared_ptr<void> listening;
    World world = {};
    Window window{WindowOfTests()};
    std::unique_ptr<Openings> openings = Openings::IfWanted();
    // Compared with the current scene to notice a change, and not followed: the scene may be gone
    // by then.
    const Container* scene = nullptr;
};

Player::Player(Venue& venue, Arrival arrival)
    : venue(&venue)
    , frame([](Player& player) { player.venue->Frame(); })
    , impatience(Impatience::IfWanted(venue, arrival)) {
    // Expecting and entering come before Start, because Start already passes frames through the
    // venue.
    venue.Expect(arrival, userId);
    venue.Enter(*this);
    try {
        Start({venue.NewDeviceFolder(), venue.Address(), Venue::UtcTicks(), arrival.isNewcomer, arrival.closesDialogs,
               arrival.arguments});
    } catch (...) {
        // A constructor that throws gets no destructor call, so the venue has to be left here.
        venue.Leave(*this);
        throw;
    }
}

// Without a venue, impatience stays empty, Account throws, and each frame counts as one in
// trouble.
Player::Player(const Device& device, std::function<void(Player&)> frame)
    : frame(std::move(frame)) {
    Start(device);
}

Player::~Player() {
    if (venue)
        venue->Leave(*this);
    // Done by hand because `game` is declared before the log and the complaints. Left to itself it
    // would go after them, and Hear would write into strings that are already destroyed.
    game.reset();
    Pump();
}

void Player::Start(const Device& device) {
    album::NotePlayer(device.isNewcomer);
    DataFolder::Choose(device.folder);
    const char* language = std::getenv("KIVO_LANGUAGE");
    kivo::Device::Current().locale = kivo::Device::Current().language = language ? language : "en";
    Time::UseManualClock();
    Time::SetUtc(device.utcTicks);
    // The same in every run, and another for each device and each of its starts.
    Repeatable::Begin(std::hash<std::string>()(std::filesystem::path(device.folder).filename()) + device.utcTicks);
    Pump();

    game.reset(new Game{ArgumentsOf(device), Log::Subscribe([this](const LogLine& line) { Hear(line); })});
    Renderer::Current().drawsEveryFrame = game->openings != nullptr;
    Renderer::Current().mayBeCaptured = album::TakesPictures();
    AppSetup setup = GameSetup();
    // Wraps the game's own install, which has to run first: the stats service is fetched from what
    // it has set up. The device is caught by reference, so this function must not outlive Start.
    setup.install = [install = setup.install, &device](Container& project) {
        install(project);
        if (!device.isNewcomer)
            project.Get<LocalStatsService>()->Modify([](LocalStats& stats) {
                stats.GDPR_Accepted = true;
                stats.TutorialFinished = stats.MenuTutorialFinished = 1;
            });
    };
    StartApp(setup, game->arguments);
    // Read after StartApp, since the arguments can make the program an iPhone.
    hasFinger = kivo::Device::Current().platform == Platform::iOS;
    // A newcomer's journey begins right here, with no scene awaited and no dialog closed.
    if (device.isNewcomer)
        return;
    AwaitScene("MainMenu");
    LogInAgain();
    if (device.closesDialogs)
        CloseDialogs();
    if (game->openings)
        PassUntil([] { return !Openings::IsRehearsing(); }, 60);
}

// Most of a player's log-ins aren't the account's first, and the server's records then come another way.
void Player::LogInAgain() {
    Pass(lookingAround); // what the menu has asked for is answered by then
    auto& server = Get<MainServerConnection>();
    server.Disconnect();
    // Without seeing the connection go first, the next wait could be content with the old log-in.
    PassUntil([&] { return !server.IsConnected(); });
    PassUntil([&] { return server.IsAuthenticated(); });
}

void Player::Hear(const LogLine& line) {
    if (line.type == LogType::Info && !MainThread::IsCurrent())
        return; // it comes when it likes, also while the journey reads the log
    const std::string text = Log::WithoutColors(line.text);
    log += text + "\n";
    // A missing translation is remarked on in the album and doesn't fail the journey by itself.
    if (text.find("falling back to fallback language") != text.npos)
        album::Remark("Texts: " + text);
    if (line.type == LogType::Info || line.type == LogType::Warning)
        return;
    constexpr double aftermath = 15; // seconds
    // With trouble last seen at second 40, errors pass until second 55. The starting value of -1e9
    // means that there has been none yet.
    const bool isInTrouble = Time::UnscaledNow() < lastTrouble + aftermath;
    // An empty part excuses errors in times of trouble, but no exceptions. A part with text
    // excuses whatever contains it, exceptions included, at any time.
    for (const std::string& part : tolerated)
        if (part.empty() ? isInTrouble && line.type != LogType::Exception : text.find(part) != text.npos)
            return;
    // The same text fails the journey once, however often it is logged.
    if (complaints.insert(text).second)
        ADD_FAILURE() << "The log says: " << text << "\n" << line.stack;
}

void Player::Frame(std::int64_t utcTicks) {
    // A length set by HoldUpFrame holds for a single frame, then the usual one is back.
    const float length = std::exchange(nextFrame, Venue::frame);
    Time::SetUtc(utcTicks);
    // Noted before the sockets are pumped, so errors that their messages cause in this very frame
    // are already excused. Without a venue nobody here can tell, so trouble is assumed.
    if (!venue || venue->IsInTrouble(userId))
        lastTrouble = Time::UnscaledNow();
    // Pumped on either side of the step but outside BeginFrame and EndFrame, so this work isn't
    // measured as part of an opening.
    Pump();
    if (game->openings)
        game->openings->BeginFrame();
    game->world.Step(length);
    if (game->openings)
        game->openings->EndFrame();
    Pump();
    if (Time::Frame() % 5 != 0)
        return;
    const std::string dialog = ForemostDialog();
    const std::string now = dialog.empty() ? Scenes::ActiveName() : dialog;
    const bool isNewScene = std::exchange(game->scene, Scenes::Current()) != Scenes::Current(); // not laid out yet
    // Counts in fives, as this is reached each fifth frame. A dialog first noticed at frame 100
    // has 45 at frame 145 and 150 at frame 250, and is looked at then. Both limits must stay
    // multiples of the step, or the comparison below would miss them.
    framesInView = now == std::exchange(inView, now) && !isNewScene ? framesInView + 5 : 0;
    if (framesInView == 45 || framesInView == 150) // what moved in at leisure has arrived by then
        Look(framesInView > 45);
}

// Raw keys are searched for in any state, but a picture waits for a dialog that is fully shown.
// Tap by name and Press come here as well, since they may end a view before its 45 frames are
// over.
void Player::Look(bool again) {
    for (const std::string& key : album::RawTextKeys())
        if (complaints.insert(key).second)
            ADD_FAILURE() << "A text key is shown: " << key;
    const Ref<IDialog> dialog = Foremost();
    if (!dialog || dialog->CurrentState() == DialogState::SHOWN)
        album::Shoot(dialog ? dialog->Name() : Scenes::ActiveName(), again);
}

void Player::Shoot(const std::string& name) {
    album::Shoot(name);
}

void Player::GiveUp(const std::string& why) {
    // The process number keeps the pictures of journeys that fail side by side apart.
    album::Shoot(std::string("failed_") + std::to_string(getpid()));
    // In another player's process ServeIfAsked catches this and sends it to the journey as
    // "failed".
    throw std::runtime_error(why + "; " + sight::Describe());
}

void Player::Pass(float seconds) {
    for (float gone = 0; gone < seconds; gone += Venue::frame)
        frame(*this);
}

// Asks every second frame and once more at the end, so what the last frames bring still counts. A
// `longest` of 0 asks without passing any time. Running out of time is no failure here: the caller
// has to look at the answer.
bool Player::PassUntil(const std::function<bool()>& done, float longest) {
    for (float gone = 0; gone < longest; gone += 2 * Venue::frame) {
        if (done())
            return true;
        frame(*this);
        frame(*this);
    }
    return done();
}

void Player::Await(std::string_view name, float longest) {
    if (!PassUntil([&] { return Sees(name); }, longest))
        GiveUp("There is no " + std::string(name));
}

void Player::AwaitGone(std::string_view name, float longest) {
    if (!PassUntil([&] { return !Sees(name); }, longest))
        GiveUp(std::string(name) + " stays");
}

void Player::AwaitScene(std::string_view scene, float longest) {
    // The name alone isn't enough, as a scene may carry it while loading still goes on.
    if (!PassUntil([&] { return Scenes::ActiveName() == scene && !Scenes::IsLoading(); }, longest))
        GiveUp("The scene " + std::string(scene) + " doesn't come");
}

// The part has to lie within a single text and match in case. Words spread over two objects aren't
// found.
bool Player::Reads(std::string_view part) const {
    return std::ranges::any_of(sight::Texts(),
                               [&](const Ref<Text>& text) { return text->GetText().find(part) != std::string::npos; });
}

bool Player::CanTouch(std::string_view name) const {
    return std::ranges::any_of(sight::FindAll(name), [](const auto& object) { return !!sight::Reach(*object); });
}

std::string Player::TextOf(std::string_view name) {
    Await(name);
    // Await has just seen the name and no frame has passed since, so the list isn't empty.
    const Ref<Text> text = sight::FindAll(name).back()->GetComponentInChildren<Text>();
    return text ? text->GetText() : "";
}

std::string Player::ForemostDialog() const {
    const Ref<IDialog> dialog = Foremost();
    return dialog ? dialog->Name() : "";
}

Vec2 Player::PlaceOf(std::string_view name) {
    Await(name);
    return sight::OnScreen(*sight::FindAll(name).back()).Center();
}

// Waits until one of the found objects can be reached and rests, then taps it. `find` is called
// anew at each try, because objects come and go while frames pass.
void Player::TouchFound(std::string_view name, const std::function<std::vector<Ref<SceneObject>>()>& find) {
    std::optional<Vec2> place;
    int attempts = 0;
    const auto standsStill = [&] {
        // The place is forgotten at each try, so a dialog that starts to move also resets the
        // comparison. Two tries in a row, two frames apart, must agree within 3 pixels.
        const std::optional<Vec2> before = std::exchange(place, std::nullopt);
        const Ref<IDialog> dialog = Foremost();
        if (dialog && dialog->CurrentState() != DialogState::SHOWN)
            return false;
        const std::vector<Ref<SceneObject>> found = find();
        for (auto object = found.begin(); object != found.end() && !place; ++object)
            place = sight::Reach(**object);
        // Every fourth try without a reachable place scrolls, which leaves the list time to
        // settle. The objects take turns: with three of them, tries 4, 8 and 12 go to the first,
        // second and third, and 16 to the first again.
        if (!place && !found.empty() && ++attempts % 4 == 0)
            ScrollTowards(*found[(attempts / 4 - 1) % found.size()], attempts / 4);
        return place && before && glm::distance(*place, *before) < 3;
    };
    if (!PassUntil(standsStill))
        GiveUp(std::string(name) + (find().empty() ? " isn't there" : " can't be touched"));
    Look();
    Tap(*place);
}

// One turn of the wheel, or one swipe, in the outermost list that hides it. Where one achieves nothing the other may.
bool Player::ScrollTowards(const SceneObject& object, int attempt) {
    Ref<ScrollView> list;
    for (const SceneObject* above = object.Parent(); above && object.GetComponent<RectTransform>();
         above = above->Parent())
        if (const Ref<ScrollView> view = above->GetComponent<ScrollView>(); view && view->Content() &&
            !sight::OnScreen(view->Viewport().Owner()).Contains(sight::OnScreen(object).Center()))
            list = view;
    if (!list)
        return false;
    const Rect window = sight::OnScreen(list->Viewport().Owner());
    // The way from the object to the middle of the list's window. An axis that the list doesn't
    // scroll, or whose content fits, is set to zero, and the longer rest decides where the wheel
    // turns.
    Vec2 missing = window.Center() - sight::OnScreen(object).Center();
    for (const int axis : {0, 1})
        if (!(axis == 0 ? list->horizontal : list->vertical) || !list->IsContentLarger(axis))
            missing[axis] = 0;
    const int axis = std::abs(missing.x) > std::abs(missing.y) ? 0 : 1;
    const float height[] = {0.5f, 0.3f, 0.7f}; // another list may lie under the pointer
    // Attempt 1 points at half the height, 2 and 3 at 0.3, 4 and 5 at 0.7, then it begins again.
    const Vec2 from = window.min + window.size * Vec2(0.5f, height[attempt / 2 % 3]);
    if (!hasFinger && attempt % 2 == 1) {
        // Sensitivity is in the viewport's own units and has to become pixels: 40 units in a
        // viewport of 300 that covers 600 pixels make 80 pixels a notch, so 240 missing pixels
        // take 3 notches. The lower bound of 1 prevents a division by zero.
        const float notch =
            std::max(list->scrollSensitivity, 1.0f) * window.size[axis] / list->Viewport().GetRect().size[axis];
        const int notches = std::clamp(static_cast<int>(std::lround(missing[axis] / notch)), -5, 5);
        TurnWheel(from, axis == 0 ? notches : -notches);
    } else {
        // A swipe covers at most 0.4 of the window, 240 pixels of 600. Longer ways take several
        // attempts.
        const Vec2 farthest = window.size * 0.4f;
        Drag(from, from + glm::clamp(missing, -farthest, farthest), 0.2f);
    }
    return true;
}

void Player::ScrollTo(std::string_view name) {
    Await(name);
    // Starts at 1, so that a mouse tries the wheel first, and ends as soon as no list hides the
    // object.
    for (int attempt = 1; attempt < 100; ++attempt, Pass(0.2f))
        if (!ScrollTowards(*sight::FindAll(name).at(0), attempt))
            return;
    GiveUp(std::string(name) + " doesn't come into sight");
}

void Player::Touch(std::string_view name, int which) {
    TouchFound(name, [&] {
        const std::vector<Ref<SceneObject>> all = sight::FindAll(name);
        // An index beyond the end yields nothing, so the touch waits for more objects to appear
        // before it gives up.
        return which < 0 ? all : which < std::ssize(all) ? std::vector{all[which]} : std::vector<Ref<SceneObject>>();
    });
}

void Player::Touch(const SceneObject& object) {
    // The reference notices when the object is destroyed during the wait. The search then comes
    // back empty instead of touching freed memory.
    const Ref<SceneObject> held(const_cast<SceneObject*>(&object));
    TouchFound(object.Path(), [&] { return held ? std::vector{held} : std::vector<Ref<SceneObject>>(); });
}

void Player::TouchBeside(std::string_view neighbour, std::string_view name) {
    TouchFound(std::string(name) + " beside " + std::string(neighbour), [&] {
        std::vector<Ref<SceneObject>> found, branches = sight::FindAll(neighbour);
        // Searches below the neighbours, then below their parents, and so on up until something is
        // found. For a label in a row, the label's own branch has no button, but the row's has.
        // Branches that have passed the root are dropped, which ends the search.
        for (; found.empty() && !branches.empty(); std::erase_if(branches, [](const auto& above) { return !above; }))
            for (Ref<SceneObject>& branch : branches) {
                std::ranges::copy(sight::FindAll(name, branch.Get()), std::back_inserter(found));
                branch = branch->Parent();
            }
        return found;
    });
}

void Player::Write(std::string_view name, std::string_view text) {
    Touch(name);
    Ref<InputField> field;
    PassUntil(
        [&] {
            // The focus comes some frames after the touch, so it is awaited, for a second at most.
            for (const Ref<InputField>& other : World::Current().FindAll<InputField>())
                field = other->IsFocused() ? other : field;
            return !!field;
        },
        1);
    // Selecting everything and deleting it makes the new text replace the old one instead of
    // joining it.
    if (field && !field->GetText().empty()) {
        field->SelectAll();
        Press(Key::Backspace);
    }
    Input::Type(text);
    Pass(0.1f);
}

void Player::Press(Key key) {
    // The key may close what is shown, so it is looked at beforehand. The key is then held for one
    // whole frame, or the game wouldn't see it down.
    Look();
    Input::PressKey(key);
    frame(*this);
    Input::ReleaseKey(key);
    Pass(0.1f);
}

// The back key leaves them alone.
bool Player::TapThroughGifts() {
    const Ref<IDialog> dialog = Foremost();
    constexpr const char* gifts[] = {"GiftboxOpeningDialog", "GiftboxExtraRewardsDialog", "WildCardDialog"};
    // A dialog that the back key does close is left to that key.
    if (!dialog || dialog->ShouldEscapeClose() || std::ranges::count(gifts, dialog->Name()) == 0)
        return false;
    Tap({40, 300});
    return true;
}

// Needs a foremost dialog, as it is used at once. The name is copied, because the dialog may be
// gone by the time that GiveUp wants it.
void Player::LeaveForemost() {
    const Ref<IDialog> dialog = Foremost();
    const std::string name = dialog->Name();
    PassUntil([&] { return !dialog || dialog->CurrentState() != DialogState::FADING_IN; });
    PassUntil([this] { return !Find<PurchasedAnimation>(); }); // whoever is thanked watches
    // Giftboxes and cards show one thing after the other. All else goes at the first press.
    const bool hasSteps =
        name == "GiftboxOpeningDialog" || name == "GiftboxExtraRewardsDialog" || name == "WildCardDialog";
    const auto isGoing = [&] { return IsGoing(dialog); };
    // Gifts get up to 60 presses with half a second after each, other dialogs a single press and
    // ten seconds to react.
    for (int press = 0; press < (hasSteps ? 60 : 1) && !isGoing(); ++press) {
        if (!TapThroughGifts())
            Back();
        PassUntil(isGoing, hasSteps ? 0.5f : 10);
    }
    if (!isGoing())
        GiveUp("The back key doesn't close " + name);
    // The dialog may still be fading out. Waiting until another or none is foremost keeps the
    // caller from meeting it again.
    PassUntil([&] { return Foremost() != dialog; }, 5);
}

void Player::Leave(std::string_view dialog) {
    const auto isForemost = [&] { return ForemostDialog() == dialog; };
    PassUntil(isForemost);
    // Something may still open on top, and the back key would then hit the wrong dialog, hence the
    // second check.
    Pass(lookingAround);
    if (!isForemost())
        GiveUp(std::string(dialog) + " isn't the foremost dialog");
    LeaveForemost();
}

void Player::CloseDialogs(std::initializer_list<std::string_view> others, std::source_location where) {
    // Ends when 2.5 seconds bring no dialog. Those already fading out count towards the 50 as
    // well, so the loop can't go on forever.
    for (int left = 0; PassUntil([] { return !!Foremost(); }, 2.5f); ++left) {
        if (left == 50)
            GiveUp("The dialogs don't end");
        Pass(lookingAround);
        if (IsGoing(Foremost()))
            continue;
        const std::string name = ForemostDialog();
        if (!IsMenuOpening() && std::ranges::count(others, name) == 0)
            ADD_FAILURE_AT(where.file_name(), static_cast<int>(where.line()))
                << name << " is open, and not because the menu opens: name it";
        LeaveForemost();
    }
}

bool Player::CloseDialogsUntil(const std::function<bool()>& done, float longest) {
    // Measured by the clock and not by counted frames, since closing a dialog takes a varying
    // number of them.
    for (const double end = Time::UnscaledNow() + longest; !done() && Time::UnscaledNow() < end;) {
        Pass(lookingAround);
        // Asked again after looking around: a dialog that came along with the awaited event should
        // stay open for the journey.
        if (const Ref<IDialog> dialog = Foremost(); !done() && dialog && dialog->CurrentState() == DialogState::SHOWN)
            LeaveForemost();
    }
    return done();
}

// Each phase gets a frame of its own, so the game sees them one by one. The mouse is moved before
// its button changes, so the press lands at the new place.
void Player::Finger(TouchPhase phase, Vec2 at) {
    if (hasFinger) {
        Input::MoveFinger(0, phase, at);
    } else {
        Input::MovePointer(at);
        if (phase == TouchPhase::Began)
            Input::PressButton();
        if (phase == TouchPhase::Ended)
            Input::ReleaseButton();
    }
    frame(*this);
}

void Player::Tap(Vec2 at) {
    album::NoteTouch(at);
    Finger(TouchPhase::Began, at);
    Finger(TouchPhase::Ended, at);
    frame(*this);
    if (impatience)
        impatience->AfterTouch(*this, at);
}

void Player::Drag(Vec2 from, Vec2 to, float seconds) {
    Finger(TouchPhase::Began, from);
    for (float share = 0; share < 1; share += Venue::frame / seconds)
        Finger(TouchPhase::Moved, glm::mix(from, to, share));
    // The shares needn't land on 1 exactly, so the last move goes to the end point itself before
    // letting go.
    Finger(TouchPhase::Moved, to);
    Finger(TouchPhase::Ended, to);
}

void Player::TurnWheel(Vec2 at, int notches) {
    Input::MovePointer(at);
    Input::TurnWheel({0, static_cast<float>(notches)});
    frame(*this);
}

void Player::HoldUpFrame(float seconds) {
    nextFrame = seconds;
    if (venue)
        venue->SkipTime(seconds - Venue::frame);
    frame(*this);
}

void Player::PutAway(float seconds) {
    constexpr float hiddenFrame = 0.1f;
    World& world = World::Current();
    // Keys and fingers are let go first, or they would still be down when the window comes back.
    Input::ReleaseAll();
    world.Focus(false);
    world.Pause(true);
    // Ten seconds away are about a hundred frames of 0.1 seconds. Coming back undoes pause and
    // focus in reverse order.
    for (float gone = 0; gone < seconds; gone += hiddenFrame)
        HoldUpFrame(hiddenFrame);
    world.Pause(false);
    world.Focus(true);
}

devserver::Player& Player::Account() {
    const std::string loggedIn = Get<UserRepStorage>().UserId();
    // The account that is logged in goes first, as it may differ from the one that the player
    // arrived with. Before a log-in that one is used.
    devserver::Player* player = venue ? venue->Server().FindPlayer(loggedIn.empty() ? userId : loggedIn) : nullptr;
    if (!player)
        throw std::logic_error("this player has no account in this process");
    return *player;
}

}
