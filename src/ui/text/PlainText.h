#pragma once
#include <string>
#include <string_view>

// What another player has written, made fit to stand in a rich text: it holds no tag, begins no line of its own, and
// has at most 400 characters, each emoji being one.
std::string AsPlainText(std::string_view written);
// The same for what he says, which may run the other way than the line in which it stands.
std::string AsPlainMessage(std::string_view written);
// The same for a letter, which may have several lines.
std::string AsPlainLetter(std::string_view written);
// The words that fill a text, some of which are names.
engine::Values PlainWords(const std::vector<std::string>& words);
