#include "engine/render/Quality.h"

#include "engine/render/gl/GraphicsDevice.h"

namespace engine {

namespace {
constexpr Quality::Settings kLevels[] = {
    {0, 0, false}, {1024, 0, false}, {1024, 0, true}, {2048, 4, false}, {2048, 4, false}};
// A processor that has to do the work of a graphics card cannot afford more samples.
constexpr Quality::Settings kSoftwareLevels[] = {
    {0, 0, false}, {1024, 0, false}, {1024, 0, true}, {1024, 0, true}, {1024, 0, true}};
int level = 3;
}  // namespace

int Quality::Level() { return level; }
void Quality::SetLevel(int wanted) { level = std::clamp(wanted, 0, static_cast<int>(std::size(kLevels)) - 1); }

const Quality::Settings& Quality::Current() {
    return GraphicsDevice::IsSoftware() ? kSoftwareLevels[level] : kLevels[level];
}

}  // namespace engine
