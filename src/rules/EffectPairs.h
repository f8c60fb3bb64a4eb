#pragma once

// Returns the value of one effect, or 0 if the list lacks it. Many tables list effects as pairs of [effect, value].
inline int32_t EffectIn(const std::vector<std::vector<int32_t>>& pairs, int effect) {
    for (const auto& pair : pairs)
        if (!pair.empty() && pair[0] == effect) return pair.size() > 1 ? pair[1] : 0;
    return 0;
}
