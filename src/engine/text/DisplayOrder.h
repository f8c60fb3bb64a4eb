#pragma once
#include "engine/text/TextLayout.h"

namespace engine {

// Options for ToDisplayOrder.
struct DisplayOrderOptions {
    bool keepMarks = false;     // if true, vowel signs and other marks above and below the letters stay
    bool arabicDigits = false;  // if true, ٠ to ٩ replace 0 to 9
};

// Returns a line of text in the order in which it is shown, from left to right, with the Arabic letters in their joined
// forms. For code that itself breaks right-to-left texts into lines; Text takes other texts as they are typed. A line
// without right-to-left letters keeps its order.
//
// All round and angle brackets in the result face the wrong way, and the caller has to mirror them. A tag such as
// <color=red> stays whole, but in a right-to-left line the closing tag stands before the opening one.
std::string ToDisplayOrder(std::string_view line, DisplayOrderOptions options = {});

// Returns the text with an invisible mark at its end, if it needs one. That is the case if it ends with a full stop or
// similar, and its first and last words have another direction than the line. Without the mark, the full stop would be
// shown before the first word.
std::u16string KeepEndWithWords(std::u16string text, TextDirection line);

// ---- Functions for the layout of texts ----

// Returns a level for each UTF-16 unit: text at even levels runs to the right, at odd ones to the left. Parts with a
// higher level are nested in those with a lower one. Empty if everything runs to the right.
std::vector<int8_t> ReadingLevels(std::u16string_view text, TextDirection direction);

// `levels` are the direction levels of a line's characters or groups of characters. Returns their indices in the order
// in which they are shown, from left to right.
std::vector<int> OrderByLevels(std::vector<int8_t> levels);

}  // namespace engine
