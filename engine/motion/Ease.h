#pragma once
#include "engine/core/Enum.h"

namespace kivo {

// How a movement spends its time. Where nobody names one it is OutQuad.
KIVO_ENUM(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart,
          OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc,
          InBack, OutBack, InOutBack, InElastic, OutElastic, InOutElastic, InBounce, OutBounce, InOutBounce)

inline constexpr float standardOvershoot = 1.70158f; // a tenth of the way, for the Back family

// The share of the way at a share of the time; 0 at 0 and 1 at 1.
double Evaluate(Ease ease, double time, double overshoot = standardOvershoot);

}
