#pragma once
#include "engine/core/Input.h"
#include "engine/core/Scenes.h"
#include "engine/core/World.h"
#include "tests/play/player/Sight.h"
#include "tests/play/player/Venue.h"

#include <gmock/gmock.h>
#include <source_location>

namespace kivo::play {

class Impatience;

// The real game, composed as the program is, and a person in front of it, who has a mouse, or a finger where the
// program is told to be an iPhone. A logged error or a raw text key fails the test; so does waiting in vain, with a
// description of the screen. Sight.h says what names are. Impatience.h makes any journey that of somebody in a hurry.
//
//     TEST(Store, SellsCoins) {
//         Venue venue;
//         Player anna(venue, {.level = 10, .coins = 500});   // in the menu, its opening closed; not a first log-in
//         anna.Touch("buyCoins");
//         anna.Await("CoinStoreDialog");
//         anna.Touch("CoinStoreDialog/offer", 2);
//         EXPECT_TRUE(anna.PassUntil([&] { return anna.Account().rep.Coins > 500; }));
//     }
//
// There is one in a process; OtherPlayer.h brings more, and one who can be killed and started again.
class Player : Venue::Guest {
public:
    explicit Player(Venue& venue, Arrival arrival = {});
    ~Player() override;

    // --- time
    void Pass(float seconds);
    bool PassUntil(const std::function<bool()>& done, float longest = 20);
    void Await(std::string_view name, float longest = 20); // until it is shown
    void AwaitGone(std::string_view name, float longest = 20);
    void AwaitScene(std::string_view scene, float longest = 30);

    // --- looking
    bool Sees(std::string_view name) const { return !sight::FindAll(name).empty(); }
    bool Reads(std::string_view partOfAText) const;
    bool CanTouch(std::string_view name) const;
    std::string TextOf(std::string_view name); // the first text at or below it, once it is shown
    std::string ForemostDialog() const;        // its file's name; empty without one
    template <class T> Ref<T> Find() const { return World::Current().Find<T>(); }
    template <class T> T& Get(const BindingId& id = {}) const { // a service of the scene or of the program
        return *(Scenes::Current() ? *Scenes::Current() : Scenes::Project()).Get<T>(id);
    }
    void Shoot(const std::string& name); // "MatchMakingDialog_found"; every scene and dialog is taken by itself

    // --- doing. Each waits until its object stands still within reach, and moves lists until it does.
    void Touch(std::string_view name, int which = -1); // among several: that one, else the first within reach
    void Touch(const SceneObject& object);
    void TouchBeside(std::string_view neighbour, std::string_view name); // the one nearest in the tree: a row's button
    void Write(std::string_view field, std::string_view text);           // in place of what it holds
    void ScrollTo(std::string_view name);
    void Press(Key key);
    void Back() { Press(Key::Escape); }
    void Leave(std::string_view dialog); // the foremost one, by one press of the back key
    bool TapThroughGifts();              // once, if an opened giftbox or a won card lies foremost

    // The menu shows one dialog after the other as it opens: the back key closes them, until none has come for a while
    // or until something has happened. Whatever else is open has to be named, in any order.
    void CloseDialogs(std::initializer_list<std::string_view> others = {},
                      std::source_location where = std::source_location::current());
    bool CloseDialogsUntil(const std::function<bool()>& done, float longest = 60);

    Vec2 PlaceOf(std::string_view name);
    void Tap(Vec2 at);
    void Drag(Vec2 from, Vec2 to, float seconds = 0.3f);
    void Finger(TouchPhase phase, Vec2 at); // or the mouse's left button; and one frame
    void TurnWheel(Vec2 at, int notches);   // up is positive

    // --- what happens to players
    void PutAway(float seconds);     // the window, into the background
    void HoldUpFrame(float seconds); // by a busy machine

    // --- the server's view
    devserver::Player& Account();

    // Errors in the log that contain this are expected. Without a text, all are that aren't exceptions, but only while
    // the server or the way to it is at fault, and for some seconds afterwards.
    void Tolerate(std::string partOfAnError = {}) { tolerated.push_back(std::move(partOfAnError)); }
    const std::string& WholeLog() const { return log; } // KIVO_LOG=1 prints it as it comes

    // A game whose clock is kept elsewhere: `frame` lets one pass and calls Frame.
    struct Device {
        std::string folder, server;
        std::int64_t utcTicks;
        bool isNewcomer, closesDialogs;
        std::vector<std::string> arguments;
    };
    Player(const Device& device, std::function<void(Player&)> frame);
    void Frame(std::int64_t utcTicks) override;

private:
    struct Game;
    void Start(const Device& device);
    void LogInAgain();
    void Hear(const LogLine& line);
    void Look(bool again = false);
    void TouchFound(std::string_view name, const std::function<std::vector<Ref<SceneObject>>()>& find);
    bool ScrollTowards(const SceneObject& object, int attempt);
    void LeaveForemost();
    [[noreturn]] void GiveUp(const std::string& why);

    Venue* venue = nullptr;
    std::function<void(Player&)> frame;
    std::unique_ptr<Game> game;
    std::string userId, log, inView;
    std::vector<std::string> tolerated;
    std::set<std::string> complaints;
    int framesInView = 0;
    float nextFrame = Venue::frame;
    double lastTrouble = -1e9;
    bool hasFinger = false;
    std::unique_ptr<Impatience> impatience;
};

}
