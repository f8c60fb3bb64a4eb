#pragma once

namespace engine {

// Objects are sorted into 32 layers, which cameras, lights and ray casts pick by a mask.
class Layers {
public:
    static constexpr int kDefault = 0, kUI = 5;
    static constexpr uint32_t kAll = 0xFFFFFFFF;

    static void SetName(int layer, std::string_view name);
    static int Find(std::string_view name);  // returns the number of the layer with this name, or -1
    static uint32_t Mask(std::string_view name) {
        const int layer = Find(name);
        return layer < 0 ? 0 : 1u << layer;
    }
};

}  // namespace engine
