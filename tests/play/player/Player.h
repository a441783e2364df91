#pragma once
#include "engine/core/Input.h"
#include "engine/core/Scenes.h"
#include "engine/core/World.h"
#include "tests/play/player/Sight.h"
#include "tests/play/player/Venue.h"

#include <gmock/gmock.h>

namespace kivo::play {

// The real game, composed as the program is, and a person in front of it. A logged error or a raw text key fails the
// test; so does waiting in vain, with a description of the screen. Sight.h says what names are.
//
//     TEST(Store, SellsCoins) {
//         Venue venue;
//         Player anna(venue, {.level = 10, .coins = 500});   // in the menu, its opening closed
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

    // --- doing. Each waits until its object stands still within reach, and scrolls lists to it.
    void Touch(std::string_view name, int which = -1); // among several: that one, else the first within reach
    void Touch(const SceneObject& object);
    void TouchBeside(std::string_view neighbour, std::string_view name); // the one nearest in the tree: a row's button
    void Write(std::string_view field, std::string_view text);           // in place of what it holds
    void Press(Key key);
    void Back() { Press(Key::Escape); }
    void CloseDialogs(); // until none has come for a while; the back key first, else their buttons

    Vec2 PlaceOf(std::string_view name);
    void Tap(Vec2 at);
    void Drag(Vec2 from, Vec2 to, float seconds = 0.3f);
    void Finger(TouchPhase phase, Vec2 at); // and one frame

    // --- the server's view
    devserver::Player& Account();

    // Errors in the log that contain this are expected; without a text, all are that aren't exceptions.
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
    void Hear(const LogLine& line);
    void Look(bool again = false);
    void TouchFound(std::string_view name, const std::function<std::vector<Ref<SceneObject>>()>& find);
    [[noreturn]] void GiveUp(const std::string& why);

    Venue* venue = nullptr;
    std::function<void(Player&)> frame;
    std::unique_ptr<Game> game;
    std::string userId, log, inView;
    std::vector<std::string> tolerated;
    std::set<std::string> complaints;
    int framesInView = 0;
};

}
