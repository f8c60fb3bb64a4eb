/*
 * Looks for right-to-left letters one UTF-16 unit at a time and stops at the first hit.
 */
#include "ui/text/TextUtils.h"

bool TextUtils::IsRTLInput(std::string_view text) {
    bool isInTag = false;
    for (const char16_t character : ToUtf16(text)) {
        // An Arabic vowel sign makes the text right-to-left, even inside a tag.
        if (character >= 0x064B && character <= 0x0653) return true;
        // The last bracket decides, so tags don't nest, and a "<" that is never closed hides the
        // letters behind it.
        if (character == u'<' || character == u'>') isInTag = character == u'<';
        if (!isInTag && IsRTLCharacter(character)) return true;
    }
    return false;
}

bool TextUtils::IsRTLCharacter(char16_t character) {
    // Both ends belong to a range. The ranges from 0xFB56 on are joined forms, by which
    // LocalizationMgr recognises a text in display order, so a change here affects that too.
    static constexpr std::pair<char16_t, char16_t> kRanges[] = {
        {0x0621, 0x063A}, {0x0640, 0x064A}, {0x067E, 0x067E}, {0x0686, 0x0686}, {0x0698, 0x0698}, {0x06A9, 0x06A9},
        {0x06AF, 0x06AF}, {0x06CC, 0x06CC}, {0x200C, 0x200C}, {0xFB56, 0xFB59}, {0xFB7A, 0xFB7D}, {0xFB8A, 0xFB95},
        {0xFBFC, 0xFBFF}, {0xFE80, 0xFEF5}, {0xFEF7, 0xFEF7}, {0xFEF9, 0xFEF9}};
    return std::ranges::any_of(
        kRanges, [&](const auto& range) { return character >= range.first && character <= range.second; });
}
