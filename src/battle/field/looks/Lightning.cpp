/*
 * Builds random bolts as lists of points and dims them within a split second. OnEnable strikes at
 * once; from then on OnFrame counts the age of the flash, strikes again when the pause is over and
 * updates the light. Strike lays out the first line before the others, because they branch off its
 * points.
 */
#include "battle/field/looks/Lightning.h"

#include <glm/common.hpp>

BIND(Lightning, height, radius, pause, lines, foot)

namespace {

constexpr float kShines = 0.16f;  // seconds
constexpr float kAboveGround = 0.15f;
constexpr int kBends = 11;
constexpr float kBendWidth = 0.55f;

float Chance(float least, float most) { return Spread(least, most).Pick(); }

// Returns `bends` + 1 points. Both ends are exact; only the points between them are shifted aside.
std::vector<Vector3> Jagged(Vector3 from, Vector3 to, int bends) {
    std::vector<Vector3> points{from};
    for (int i = 1; i < bends; ++i) {
        const Vector3 aside(Chance(-1, 1), Chance(-0.6f, 0.6f), Chance(-1, 1));
        points.push_back(glm::mix(from, to, static_cast<float>(i) / static_cast<float>(bends)) + aside * kBendWidth);
    }
    points.push_back(to);
    return points;
}

}  // namespace

void Lightning::OnEnable() { Strike(); }

void Lightning::OnFrame() {
    age_ += Clock::DeltaTime();
    if (age_ >= next_) Strike();
    Shine();
}

void Lightning::Strike() {
    age_ = 0;
    next_ = pause.Pick();
    // The square root spreads the strikes evenly over the disc; without it they would crowd at the
    // centre. A draw of 0.25 gives half the radius, and that inner circle holds a quarter of the
    // area.
    const float turn = Chance(0, 360) * kDegrees, out = radius * std::sqrt(Chance(0, 1));
    const Vector3 ground(std::cos(turn) * out, kAboveGround, std::sin(turn) * out);
    const std::vector<Vector3> flash = Jagged(ground * 0.5f + Vector3(0, height, 0), ground, kBends);
    for (size_t i = 0; i < lines.size(); ++i) {
        if (i == 0) {
            lines[i]->points = flash;
            continue;
        }
        // The cast gives an index from 1 to at most 7 among the 12 points of the flash, so a
        // branch starts at neither end.
        const Vector3 fork = flash[static_cast<size_t>(Chance(1, kBends - 4))];
        const float length = Chance(0.25f, 0.5f) * height;
        lines[i]->points = Jagged(fork, fork + Vector3(Chance(-0.8f, 0.8f), -0.8f, Chance(-0.5f, 0.5f)) * length, 4);
    }
    foot->Owner().SetLocalPosition(ground);
    foot->Play();
    Shine();
}

// The light trembles once while it goes out.
void Lightning::Shine() {
    // `part` is the age as a share of kShines. After 0.05 s it is about 0.31 and the light 0.9;
    // after 0.08 s it is 0.5, which falls into the dip of 0.25; from 0.16 s on the light is 0.
    const float part = age_ / kShines, light = part > 0.35f && part < 0.55f ? 0.25f : std::max(1 - part * part, 0.f);
    for (const auto& line : lines) line->startColor.a = line->endColor.a = light;
}
