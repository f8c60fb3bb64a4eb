#pragma once

namespace engine {

// The course of a change over its time. In… starts gently, Out… ends gently, InOut… does both.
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
    InOutBack,  // goes a little beyond its limit and returns
    InElastic,
    OutElastic,
    InOutElastic,  // swings several times, like a spring
    InBounce,
    OutBounce,
    InOutBounce,  // bounces like a falling ball
};

// Returns how much of the change is done when `part` of the time has passed, both from 0 to 1.
double Eased(Ease ease, double part);

}  // namespace engine
