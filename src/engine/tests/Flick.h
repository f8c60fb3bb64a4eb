#pragma once
#include <gtest/gtest.h>

#include "engine/input/Input.h"

// A flick as fingers do it, in real time: a tenth of a second, from some moment of a frame on. At few frames a second
// the game sees it in two of them.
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
    for (int i = 0; i < 2; ++i) Engine::Current().Frame(frame);  // until it is seen that the finger has lifted
}

// `flickWith` flicks something from some moment of a frame on, and says how far that has moved it.
inline void ExpectAsFarHoweverFewFrames(const std::function<float(double frame, double start)>& flickWith, float least) {
    const float usual = flickWith(1. / 60, 0.5);
    EXPECT_GT(usual, least);
    for (const double frame : {1. / 60, 1. / 30, 0.07, 0.1, 0.2})
        for (const double start : {0.1, 0.3, 0.5, 0.7, 0.9}) {
            const float way = flickWith(frame, start);
            EXPECT_TRUE(way > usual * 0.6f && way < usual * 1.4f) << way << " of " << usual << " at " << frame;
        }
}
