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

// Returns the memory of the graphics device in MB. Only some devices report it. Others share the memory of the whole
// machine and can use about half of it.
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
    // The software driver allocates and frees several megabytes in each frame. Returning them to the system each time
    // would cost more than the drawing.
    if (isSoftware) mallopt(M_TRIM_THRESHOLD, 64 << 20);
    LogInfo("graphics device: {}", name);
    DeviceFacts& facts = Device::Current().facts;
    facts.graphics = name;
    facts.graphicsVersion = Ask(GL_VERSION);
    facts.graphicsMemory = isSoftware ? 0 : MemoryOfGraphics(facts.memory);
    isReady = true;
    // When the program ends, some assets exist longer than the device, and must no longer use it.
    std::atexit([] { isReady = false; });
}

}  // namespace engine
