#pragma once

namespace engine {

using Bytes = std::vector<uint8_t>;

// `AsBytes` and `AsText` convert between text and bytes without copying: the result refers to the memory of the
// argument.
inline std::span<const uint8_t> AsBytes(std::string_view text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}
inline std::string_view AsText(std::span<const uint8_t> bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

}  // namespace engine
