#pragma once
#include <cstdint>
#include <vector>

// Many tables say what something gives as a list of [effect, value]. This is the value of one effect, or 0.
inline int32_t EffectIn(const std::vector<std::vector<int32_t>>& pairs, int effect) {
    for (const auto& pair : pairs)
        if (!pair.empty() && pair[0] == effect) return pair.size() > 1 ? pair[1] : 0;
    return 0;
}
