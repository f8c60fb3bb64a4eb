/*
 * Finds emoji in UTF-16 text by a table that is read from EmojiInfo.txt when the single instance
 * is first used. UnitAt cuts a text into whole characters, and filtering, counting and shortening
 * all walk through the text with it, so they agree on what one character is. Without the file the
 * table stays empty, and FilterEmoji then uses its fallback picture.
 */
#include "ui/text/EmojiInUguiManager.h"

#include "content/AssetManager.h"
#include "engine/content/Assets.h"

EmojiInUguiManager& EmojiInUguiManager::Instance() {
    static EmojiInUguiManager manager;
    return manager;
}

// Returns the characters with these hexadecimal codes, such as "1f44b-1f3fb".
static std::u16string GetConvertedString(const std::string& code) {
    std::u16string text;
    std::istringstream parts(code);
    for (std::string part; std::getline(parts, part, '-');) {
        // Stays 0 if the part doesn't begin with a hexadecimal number.
        uint32_t character = 0;
        std::from_chars(part.data(), part.data() + part.size(), character, 16);
        AppendCharacter(text, character);
    }
    return text;
}

void EmojiInUguiManager::ParseEmojiInfo() {
    const auto file = Assets::Current().Open("EmojiInfo.txt");
    if (!file) return;
    std::istringstream lines(std::string(file->Text()));
    // Reading stops at the first line shorter than two characters, so a blank line ends the table.
    for (std::string line; std::getline(lines, line) && line.size() >= 2;) {
        const std::string code = line.substr(0, line.find(' '));
        emojiRects[GetConvertedString(code)] = code;
    }
}

std::u16string_view EmojiInUguiManager::KeyAt(std::u16string_view text, size_t at) const {
    // The longest match goes first: 1f44b-1f3fb is four units, and trying two first could find
    // 1f44b alone and leave the skin tone behind.
    for (const size_t length : {4, 2, 1})
        if (at + length <= text.size() && emojiRects.contains(text.substr(at, length))) return text.substr(at, length);
    return {};
}

std::string EmojiInUguiManager::IsEmojiValue(std::u16string_view key) const {
    const auto found = emojiRects.find(key);
    return found == emojiRects.end() ? "" : found->second;
}

bool EmojiInUguiManager::isEmojiCharacter(char16_t c) {
    return c == 0 || c == u'\t' || c == u'\n' || c == u'\r' || (c >= 0x20 && c <= 0xD7FF) ||
           (c >= 0xE000 && c <= 0xFFFD);
}

bool EmojiInUguiManager::containsEmoji(std::string_view text) {
    return !std::ranges::all_of(ToUtf16(text), isEmojiCharacter);
}

// Returns the whole character at this position: an emoji, a surrogate pair or a single UTF-16 unit.
std::u16string_view EmojiInUguiManager::UnitAt(std::u16string_view text, size_t at) const {
    // Ordinary characters are returned before the table is asked, so emoji of a single ordinary
    // unit stay plain text. For a valid position the result has at least one unit, which the
    // callers' loops need to move on.
    if (isEmojiCharacter(text[at])) return text.substr(at, 1);
    const std::u16string_view key = KeyAt(text, at);
    const bool isPair = text[at] >= 0xD800 && text[at] < 0xDC00;
    return key.empty() ? text.substr(at, isPair ? 2 : 1) : key;
}

std::string EmojiInUguiManager::FilterEmoji(std::string_view text) {
    static constexpr const char* kUnknown = "2754";
    const std::u16string units = ToUtf16(text);
    std::u16string filtered;
    for (size_t at = 0; at < units.size();) {
        const std::u16string_view unit = Instance().UnitAt(units, at);
        at += unit.size();
        if (isEmojiCharacter(unit[0])) {
            filtered += unit;
            continue;
        }
        const std::string code = Instance().IsEmojiValue(unit);
        filtered += ToUtf16(fmt::format("<b=1,{0},{1}>", code.empty() ? kUnknown : code, AssetManager::Atlas_Emoji));
    }
    return ToUtf8(filtered);
}

int EmojiInUguiManager::GetTextLength(const std::string& text) {
    const std::u16string units = ToUtf16(text);
    int length = 0;
    for (size_t at = 0; at < units.size(); at += Instance().UnitAt(units, at).size()) ++length;
    return length;
}

std::u16string_view EmojiInUguiManager::Beginning(std::u16string_view text, size_t length) {
    size_t end = 0;
    // Whole units are added, so the cut never falls inside a surrogate pair or a known emoji.
    for (; length > 0 && end < text.size(); --length) end += Instance().UnitAt(text, end).size();
    return text.substr(0, end);
}
