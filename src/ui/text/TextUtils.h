#pragma once
#include <string_view>

// Tells right-to-left texts from others.
class TextUtils {
public:
    static bool IsRTLInput(std::string_view text);  // letters inside tags do not count
    static bool IsRTLCharacter(char16_t character);
};
