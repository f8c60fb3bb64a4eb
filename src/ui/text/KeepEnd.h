#pragma once
#include <string>
#include <string_view>

// Words that may run the other way than the line in which they stand, with the signs at their end still there: a name
// in an Arabic text is "Dara!", not "!Dara".
std::string KeepEnd(std::string_view words);
