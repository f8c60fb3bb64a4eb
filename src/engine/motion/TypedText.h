#pragma once
#include <cstddef>

namespace engine {

// Returns how many characters of a text are seen, in UTF-16 units. Tags such as <color=#FF0000> don't count; a picture
// in the text counts as one character.
size_t TypedLength(std::string_view text);

// Returns the beginning of a text with this number of visible characters. Tags that are still open are closed.
std::string TypedStart(std::string_view text, size_t length);

}  // namespace engine
