#include "engine/render/gl/GraphicsDevice.h"

#include <epoxy/gl.h>
#include <malloc.h>

#include <cstdlib>

namespace engine {

namespace {
bool isReady = false, isSoftware = false;
}

bool GraphicsDevice::IsReady() { return isReady; }
bool GraphicsDevice::IsSoftware() { return isSoftware; }

void GraphicsDevice::Start() {
    const std::string name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    isSoftware = name.find("llvmpipe") != std::string::npos || name.find("softpipe") != std::string::npos ||
                 name.find("SwiftShader") != std::string::npos;
    // It takes and returns some megabytes in every frame; if the system got them back each time, that would
    // cost more than all the drawing.
    if (isSoftware) mallopt(M_TRIM_THRESHOLD, 64 << 20);
    LogInfo("graphics device: {}", name);
    isReady = true;
    // Assets that outlive the device must not talk to it any more.
    std::atexit([] { isReady = false; });
}

}  // namespace engine
