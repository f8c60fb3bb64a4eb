#pragma once

// How much of the screen a notch takes away on each side, in pixels.
struct SafeAreaInsets {
    float left = 0, right = 0, top = 0, bottom = 0;
    static SafeAreaInsets Current();
};
