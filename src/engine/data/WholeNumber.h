#pragma once
#include <charconv>

namespace engine {

// Converts a text to a whole number. Returns nothing if the text contains anything else, even a space, or if the number
// doesn't fit into `Number`.
template <class Number = int>
std::optional<Number> ParseWhole(std::string_view text) {
    Number number{};
    const char* end = text.data() + text.size();
    const auto read = std::from_chars(text.data(), end, number);
    return read.ec == std::errc() && read.ptr == end ? std::optional(number) : std::nullopt;
}

}  // namespace engine
