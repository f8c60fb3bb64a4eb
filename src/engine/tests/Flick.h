#pragma once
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
