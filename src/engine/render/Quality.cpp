#include "engine/render/Quality.h"

#include "engine/render/gl/GraphicsDevice.h"

namespace engine {

namespace {
constexpr Quality::Settings kLevels[] = {{0, 0, false, true},
                                         {1024, 0, false, true},
                                         {1024, 0, true, false},
                                         {2048, 4, false, false},
                                         {2048, 4, false, false}};
// Without a graphics card, the processor is too slow for several samples per pixel.
constexpr Quality::Settings kSoftwareLevels[] = {{0, 0, false, true},
                                                 {1024, 0, false, true},
                                                 {1024, 0, true, false},
                                                 {1024, 0, true, false},
                                                 {1024, 0, true, false}};
int level = 3;
Quality::Size reducedSize;
}  // namespace

int Quality::Level() { return level; }
void Quality::SetLevel(int wanted) { level = std::clamp(wanted, 0, static_cast<int>(std::size(kLevels)) - 1); }

Quality::Size Quality::Resolution() { return reducedSize; }
void Quality::SetResolution(Size size) { reducedSize = size; }

const Quality::Settings& Quality::Current() {
    return GraphicsDevice::IsSoftware() ? kSoftwareLevels[level] : kLevels[level];
}

}  // namespace engine
