#pragma once
#include <string>
#include <string_view>

// What another player has written, made fit to stand in a rich text: it holds no tag, begins no line of its own, and
// has at most so many characters.
std::string AsPlainText(std::string_view written, size_t longest = 400);
