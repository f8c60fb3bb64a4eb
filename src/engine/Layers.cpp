#include "engine/Layers.h"

namespace engine {

namespace {
std::array<std::string, 32>& Names() {
    static std::array<std::string, 32> names = [] {
        std::array<std::string, 32> first;
        first[Layers::kDefault] = "Default";
        first[Layers::kUI] = "UI";
        return first;
    }();
    return names;
}
}  // namespace

void Layers::SetName(int layer, std::string_view name) { Names().at(layer) = name; }

int Layers::Find(std::string_view name) {
    for (size_t i = 0; i < Names().size(); ++i)
        if (!name.empty() && Names()[i] == name) return static_cast<int>(i);
    return -1;
}

}  // namespace engine
