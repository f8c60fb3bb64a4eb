#pragma once
#include <string>
#include <string_view>

namespace engine {

struct DisplayOrderOptions {
    bool keepMarks = false;     // vowel signs and other marks above and below the letters
    bool arabicDigits = false;  // ٠ to ٩ in place of 0 to 9
};

// One line of text as it stands on the screen, from left to right, with the Arabic letters in their joined
// forms. It is for code that breaks right-to-left texts into lines by itself; other texts are given to Text
// as they are typed. A line without right-to-left letters keeps its order.
//
// All brackets face the wrong way, and it is up to the caller to turn them. A tag such as <color=red> stays
// whole, but in a right-to-left line the closing one stands before the opening one.
std::string ToDisplayOrder(std::string_view line, DisplayOrderOptions options = {});

}  // namespace engine
