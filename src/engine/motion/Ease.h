#pragma once

namespace engine {

// How a change spreads over its time: In begins gently, Out ends gently.
enum class Ease {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,  // doubles its pace ten times
    InBack,
    OutBack,
    InOutBack,  // swings a little too far
    InElastic,
    OutElastic,
    InOutElastic,  // swings several times, like a spring
    InBounce,
    OutBounce,
    InOutBounce,  // falls and hops
};

// How much of the change is done when `part` of the time has passed, both from 0 to 1.
double Eased(Ease ease, double part);

}  // namespace engine
