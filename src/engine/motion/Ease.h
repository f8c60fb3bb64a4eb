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
    InOutExpo,  // the Expo curves double their speed ten times
    InBack,
    OutBack,
    InOutBack,  // the Back curves go a little beyond their limit and return
    InElastic,
    OutElastic,
    InOutElastic,  // the Elastic curves swing several times, like a spring
    InBounce,
    OutBounce,
    InOutBounce,  // the Bounce curves bounce like a falling ball
};

// Returns which share of the change is done when the share `part` of the time has passed. It begins at 0 and ends at 1;
// the Back and Elastic curves go beyond these limits in between.
double Eased(Ease ease, double part);

}  // namespace engine
