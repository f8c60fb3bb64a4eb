#include "engine/render/gl/GraphicsDevice.h"

#include <epoxy/gl.h>
#include <malloc.h>

#include <cstdlib>

#include "engine/device/Device.h"

namespace engine {

namespace {

bool isReady = false, isSoftware = false;
int resets = 0;

std::string Ask(GLenum name) { return reinterpret_cast<const char*>(glGetString(name)); }

// In MB. Only some tell; others share the memory of the whole device, and can take about half of it.
int MemoryOfGraphics(int wholeMemory) {
    GLint kilobytes = 0;
    if (epoxy_has_gl_extension("GL_NVX_gpu_memory_info"))
        glGetIntegerv(GL_GPU_MEMORY_INFO_DEDICATED_VIDMEM_NVX, &kilobytes);
    return kilobytes > 0 ? kilobytes / 1024 : wholeMemory / 2;
}

}  // namespace

bool GraphicsDevice::IsReady() { return isReady; }
bool GraphicsDevice::IsSoftware() { return isSoftware; }

void GraphicsDevice::Reset() { ++resets; }
int GraphicsDevice::Resets() { return resets; }

void GraphicsDevice::Start() {
    const std::string name = Ask(GL_RENDERER);
    isSoftware = name.find("llvmpipe") != std::string::npos || name.find("softpipe") != std::string::npos ||
                 name.find("SwiftShader") != std::string::npos;
    // It takes and returns some megabytes in every frame; if the system got them back each time, that would
    // cost more than all the drawing.
    if (isSoftware) mallopt(M_TRIM_THRESHOLD, 64 << 20);
    LogInfo("graphics device: {}", name);
    DeviceFacts& facts = Device::Current().facts;
    facts.graphics = name;
    facts.graphicsVersion = Ask(GL_VERSION);
    facts.graphicsMemory = isSoftware ? 0 : MemoryOfGraphics(facts.memory);
    isReady = true;
    // Assets that outlive the device must not talk to it any more.
    std::atexit([] { isReady = false; });
}

}  // namespace engine
