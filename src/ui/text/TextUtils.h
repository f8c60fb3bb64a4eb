#pragma once

// Tells right-to-left texts from others.
class TextUtils {
public:
    // Returns whether the text contains right-to-left letters. Those inside tags don't count, except Arabic vowel
    // signs.
    static bool IsRTLInput(std::string_view text);
    static bool IsRTLCharacter(char16_t character);
};
