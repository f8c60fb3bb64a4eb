#include "core/AppState.h"

#include "core/OvrenDebug.h"
#include "engine/device/Screen.h"
#include "engine/render/Quality.h"

void AppState::setDesignContentScale(int designWidth, int designHeight) {
    if (scaleWidth == 0 && scaleHeight == 0) {
        const int width = Screen::Width(), height = Screen::Height();
        if (designWidth * height < width * designHeight)
            designWidth = width * designHeight / height;
        else
            designHeight = designWidth * height / width;
        if (designWidth >= width) return;
        scaleWidth = designWidth;
        scaleHeight = designHeight;
    }
    // Changes the width by one pixel at each call: the engine creates a new render target only if the size has changed.
    // The device may have dropped the old target while the game was paused.
    scaleWidth ^= 1;
    OvrenDebug::Log(fmt::format("Android Use Resolution : {} * {}", scaleWidth, scaleHeight));
    Quality::SetResolution({scaleWidth, scaleHeight});
}
