/*
 * Computes easing curves from one gentle start for each family. Eased finds the family and the
 * direction from the position in the Ease enum, and mirrors In to get the Out and InOut curves.
 */
#include "engine/motion/Ease.h"

#include <numbers>

namespace engine {

namespace {

// The order has to match the groups of three in Ease.
enum class Family { Sine, Quad, Cubic, Quart, Quint, Expo, Back, Elastic, Bounce };

double Bounce(double x) {
    constexpr double kFall = 7.5625, kHop = 2.75;
    // `kFall` is `kHop` squared, so each arc reaches 1 where the next one begins: the second ends
    // with 0.25 + 0.75 at x = 2 / 2.75.
    if (x < 1 / kHop) return kFall * x * x;
    if (x < 2 / kHop) return x -= 1.5 / kHop, kFall * x * x + 0.75;
    if (x < 2.5 / kHop) return x -= 2.25 / kHop, kFall * x * x + 0.9375;
    return x -= 2.625 / kHop, kFall * x * x + 0.984375;
}

// Returns the value of a curve that starts gently. All other curves are mirrored from these.
double In(Family family, double x) {
    // `kSwing` lets the Back curves go 10 % beyond their limit.
    constexpr double kPi = std::numbers::pi, kSwing = 1.70158;
    switch (family) {
        case Family::Sine: return 1 - std::cos(x * kPi / 2);
        case Family::Quad: return x * x;
        case Family::Cubic: return x * x * x;
        case Family::Quart: return x * x * x * x;
        case Family::Quint: return x * x * x * x * x;
        case Family::Expo: return std::exp2(10 * x - 10);
        case Family::Back: return x * x * ((kSwing + 1) * x - kSwing);
        case Family::Elastic: return -std::exp2(10 * x - 10) * std::sin((x * 10 - 10.75) * 2 * kPi / 3);
        case Family::Bounce: return 1 - Bounce(1 - x);
    }
    return x;
}

}  // namespace

double Eased(Ease ease, double part) {
    // The ends bypass the formulas, because InExpo would begin at 2^-10 instead of 0. Values
    // outside 0 to 1 are returned unchanged.
    if (ease == Ease::Linear || part <= 0 || part >= 1) return part;
    // OutCubic is 8 and InSine is 1, so the place is 7: 7 / 3 = 2 is Cubic, and 7 % 3 = 1 is Out.
    const int place = static_cast<int>(ease) - static_cast<int>(Ease::InSine);
    const auto family = static_cast<Family>(place / 3);
    switch (place % 3) {
        case 0: return In(family, part);
        case 1: return 1 - In(family, 1 - part);
        default: return part < 0.5 ? In(family, 2 * part) / 2 : 1 - In(family, 2 - 2 * part) / 2;
    }
}

}  // namespace engine
