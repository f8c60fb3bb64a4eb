#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The words of a name in the source, in lower case: "li_itemIcon2" gives li, item, icon, 2.
std::vector<std::string> WordsOf(std::string_view name);

// As a reader would write them: "Item icon 2".
std::string Sentence(const std::vector<std::string>& words);

}  // namespace engine
