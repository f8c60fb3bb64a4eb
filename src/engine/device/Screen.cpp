#include "engine/device/Screen.h"

namespace engine {

namespace {
int screenWidth = 1280, screenHeight = 720, notch = 0;
}

int Screen::Width() { return screenWidth; }
int Screen::Height() { return screenHeight; }

void Screen::SetSize(int width, int height) {
    if (width == screenWidth && height == screenHeight) return;
    screenWidth = width;
    screenHeight = height;
    OnResized()();
}

Rect Screen::SafeArea() {
    return {static_cast<float>(notch), 0, static_cast<float>(screenWidth - notch), static_cast<float>(screenHeight)};
}

void Screen::SetNotch(int pixels) {
    notch = pixels;
    OnResized()();
}

Signal<>& Screen::OnResized() {
    static Signal<> onResized;
    return onResized;
}

}  // namespace engine
