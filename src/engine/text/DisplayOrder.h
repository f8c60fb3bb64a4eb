#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/TextLayout.h"

namespace engine {

// What is kept or changed when letters are put in their order.
struct DisplayOrderOptions {
    bool keepMarks = false;     // vowel signs and other marks above and below the letters
    bool arabicDigits = false;  // ٠ to ٩ in place of 0 to 9
};

// One line of text as it stands on the screen, from left to right, with the Arabic letters in their joined
// forms. It is for code that breaks right-to-left texts into lines by itself; other texts are given to Text
// as they are typed. A line without right-to-left letters keeps its order.
//
// All round and angle brackets face the wrong way, and it is up to the caller to turn them. A tag such as
// <color=red> stays whole, but in a right-to-left line the closing one stands before the opening one.
std::string ToDisplayOrder(std::string_view line, DisplayOrderOptions options = {});

// Adds an invisible mark when the text ends with a full stop or the like, and its last word runs the other way than the
// line in which it is to stand. Without it the full stop would stand before the first word.
std::u16string KeepEndWithWords(std::u16string text, TextDirection line);

// ---- For the layout of texts ----

// In which way each UTF-16 unit runs: to the right at even levels, to the left at odd ones, and a higher level
// lies inside a lower one. Empty when all runs to the right, as in a text that is in display order already.
std::vector<int8_t> ReadingLevels(std::u16string_view text, TextDirection direction);

// For each place of a line, from left to right, which of its items stands there.
std::vector<int> OrderByLevels(std::vector<int8_t> levels);

}  // namespace engine
