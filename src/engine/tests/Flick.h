#pragma once
#include <gtest/gtest.h>

#include "engine/input/Input.h"

// Moves a finger as in a real flick, which takes a tenth of a second. `frame` is the length of a frame in seconds,
// `start` the part of the first frame after which the flick begins. At a low frame rate, the game sees the whole flick
// in two frames.
inline void Flick(Vector2 from, Vector2 way, double frame, double start = 0.5) {
    constexpr int kSteps = 10;
    double time = start * frame;
    const auto put = [&](TouchPhase phase, float part) {
        for (; time >= frame; time -= frame) Engine::Current().Frame(frame);
        Input::Current().PutTouch(0, phase, from + way * part);
        time += 0.1 / kSteps;
    };
    put(TouchPhase::Began, 0);
    for (int i = 1; i < kSteps; ++i) put(TouchPhase::Moved, static_cast<float>(i) / kSteps);
    put(TouchPhase::Ended, 1);
    for (int i = 0; i < 2; ++i) Engine::Current().Frame(frame);  // until the game has seen that the finger has lifted
}

// Checks that a flick moves something equally far at all frame rates. `flickWith` flicks it, starting at a certain part
// of a frame, and returns the distance.
inline void ExpectAsFarHoweverFewFrames(const std::function<float(double frame, double start)>& flickWith,
                                        float least) {
    const float usual = flickWith(1. / 60, 0.5);
    EXPECT_GT(usual, least);
    for (const double frame : {1. / 60, 1. / 30, 0.07, 0.1, 0.2})
        for (const double start : {0.1, 0.3, 0.5, 0.7, 0.9}) {
            const float way = flickWith(frame, start);
            EXPECT_TRUE(way > usual * 0.6f && way < usual * 1.4f) << way << " of " << usual << " at " << frame;
        }
}
