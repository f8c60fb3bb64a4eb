#pragma once
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

using Words = std::vector<std::string>;

// What the names of fields and operations tell a reader.
//
// The words of a name, in lower case: "li_itemIcon2" gives li, item, icon, 2.
Words WordsOf(std::string_view name);
bool HasAny(const Words& words, const std::set<std::string_view>& wanted);

// How a window calls the thing: "txt_timeLeft" and "timeLeftText" are "Time left", "OnClickGain" is "Gain".
std::string LabelOf(std::string_view name);

// How many words two names have in common that say what they are about. Words for the same deed count as equal:
// "button_get" has one in common with "OnClickGain".
int Likeness(std::string_view a, std::string_view b);

}  // namespace engine
