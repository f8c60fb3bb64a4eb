#include "core/DragSpeed.h"

void DragSpeed::Add(Vector3 way) {
    constexpr float kCounts = 0.1f, kShortestFrame = 0.001f;
    const auto secondsOf = [](auto begin, auto end) {
        return std::accumulate(begin, end, 0.f, [](float sum, const Step& step) { return sum + step.seconds; });
    };
    // Forgets movements from more than a tenth of a second ago, but always keeps the one before the newest: the newest
    // may be too short, because the finger can lift early in a frame.
    while (steps_.size() > 1 && secondsOf(steps_.begin() + 1, steps_.end()) >= kCounts) steps_.erase(steps_.begin());
    steps_.push_back({way, std::max(Clock::RealDeltaTime(), kShortestFrame)});
}

Vector3 DragSpeed::Get() const {
    Step sum{Vector3(0), 0};
    for (const Step& step : steps_) sum = {sum.way + step.way, sum.seconds + step.seconds};
    return sum.seconds > 0 ? sum.way / sum.seconds : Vector3(0);
}
