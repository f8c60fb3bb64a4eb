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
    scaleWidth ^= 1;  // a new size makes a new picture: the device may have dropped the old one in a pause
    OvrenDebug::Log(fmt::format("Android Use Resolution : {} * {}", scaleWidth, scaleHeight));
    Quality::SetResolution({scaleWidth, scaleHeight});
}
