#include "engine/motion/Ease.h"

#include <cmath>
#include <numbers>

namespace kivo {

namespace {

using Shape = double (*)(double time, double overshoot);
constexpr double pi = std::numbers::pi;

// Every family is written once, as its "In" form.
double Sine(double t, double) {
    return 1 - std::cos(t * pi / 2);
}
template <int power> double Power(double t, double) {
    double value = t;
    for (int i = 1; i < power; ++i)
        value *= t;
    return value;
}
double Expo(double t, double) {
    return t <= 0 ? 0 : std::pow(2, 10 * (t - 1));
}
double Circ(double t, double) {
    return 1 - std::sqrt(1 - t * t);
}
double Back(double t, double overshoot) {
    return t * t * ((overshoot + 1) * t - overshoot);
}
double Elastic(double t, double) {
    constexpr double period = 0.3;
    return t <= 0 ? 0 : -std::pow(2, 10 * (t - 1)) * std::sin((t - 1 - period / 4) * 2 * pi / period);
}
double Bounce(double t, double) {
    // Four parabolas, seen from the landing: each hop starts after this share of the time and reaches this height.
    struct Hop {
        double end, middle, floor;
    };
    static constexpr Hop hops[] = {
        {1 / 2.75, 0, 0}, {2 / 2.75, 1.5 / 2.75, 0.75}, {2.5 / 2.75, 2.25 / 2.75, 0.9375}, {2, 2.625 / 2.75, 0.984375}};
    const double left = 1 - t;
    for (const Hop& hop : hops)
        if (left < hop.end)
            return 1 - (7.5625 * (left - hop.middle) * (left - hop.middle) + hop.floor);
    return 0;
}

constexpr Shape families[] = {Sine, Power<2>, Power<3>, Power<4>, Power<5>, Expo, Circ, Back, Elastic, Bounce};

}

double Evaluate(Ease ease, double t, double overshoot) {
    if (ease == Ease::Linear)
        return t;
    if (t <= 0 || t >= 1)
        return t <= 0 ? 0 : 1;
    const int number = static_cast<int>(ease) - 1;
    const Shape in = families[number / 3];
    switch (number % 3) {
    case 0:
        return in(t, overshoot);
    case 1:
        return 1 - in(1 - t, overshoot);
    default: // the two halves; Back swings further there to show as much
        overshoot *= 1.525;
        return t < 0.5 ? in(2 * t, overshoot) / 2 : 1 - in(2 - 2 * t, overshoot) / 2;
    }
}

}
