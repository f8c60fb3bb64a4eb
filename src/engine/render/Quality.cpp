#include "engine/render/Quality.h"

#include "engine/render/gl/GraphicsDevice.h"

namespace engine {

namespace {
constexpr Quality::Settings kLevels[] = {
    {0, 0, false, 720}, {1024, 0, false, 720}, {1024, 0, true, 0}, {2048, 4, false, 0}, {2048, 4, false, 0}};
// A processor that has to do the work of a graphics card cannot afford more samples.
constexpr Quality::Settings kSoftwareLevels[] = {
    {0, 0, false, 720}, {1024, 0, false, 720}, {1024, 0, true, 0}, {1024, 0, true, 0}, {1024, 0, true, 0}};
int level = 3;
}  // namespace

int Quality::Level() { return level; }
void Quality::SetLevel(int wanted) { level = std::clamp(wanted, 0, static_cast<int>(std::size(kLevels)) - 1); }

const Quality::Settings& Quality::Current() {
    return GraphicsDevice::IsSoftware() ? kSoftwareLevels[level] : kLevels[level];
}

}  // namespace engine
