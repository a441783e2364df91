#pragma once
#include "tests/play/player/Player.h"

namespace kivo::play {

// A Player in a process of their own, on the venue's clock. Everybody's frames go on while anybody acts.
//
//     OtherPlayer ben(venue, {.name = "Ben"});
//     ben.Do([](Player& me) { me.Touch("friends"); });
//     const std::string code = ben.Do([](Player& me, const std::string& id) { return me.TextOf(id); }, "code");
//
// Actions capture nothing: they get a text and may answer one, a number or a truth value.
class OtherPlayer : Venue::Guest {
public:
    explicit OtherPlayer(Venue& venue, Arrival arrival = {});
    ~OtherPlayer() override;

    template <class Action> auto Do(Action, const std::string& argument = {}) {
        static_assert(std::is_empty_v<Action>, "an action runs in another process and can capture nothing");
        using Result = decltype(Call<Action>(std::declval<Player&>(), argument));
        const std::string answer = Run(
            [](Player& player, const std::string& text) -> std::string {
                if constexpr (std::is_void_v<Result>)
                    return Call<Action>(player, text), "";
                else if constexpr (std::is_arithmetic_v<Result>)
                    return std::to_string(Call<Action>(player, text));
                else
                    return Call<Action>(player, text);
            },
            argument);
        if constexpr (std::is_arithmetic_v<Result>)
            return static_cast<Result>(std::stold(answer));
        else if constexpr (!std::is_void_v<Result>)
            return answer;
    }

    void Kill();  // with signal 9
    void Start(); // on the same device again; the next action begins at the program's first frame

    devserver::Player& Account() { return *venue.Server().FindPlayer(userId); }

    static std::optional<int> ServeIfAsked(); // a program's first step; answers its exit code if it was such a process

private:
    using Function = std::string (*)(Player&, const std::string&);
    template <class Action> static auto Call(Player& player, const std::string& text) {
        if constexpr (std::is_invocable_v<Action, Player&>)
            return Action()(player);
        else
            return Action()(player, text);
    }
    std::string Run(Function function, const std::string& argument);
    std::string Ask(std::string_view order, std::int64_t number, const std::string& text);
    void Frame(std::int64_t utcTicks) override;

    Venue& venue;
    Player::Device device;
    std::string userId;
    int process = 0, line = -1;
};

}
