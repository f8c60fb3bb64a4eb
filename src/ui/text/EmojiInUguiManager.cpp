#include "ui/text/EmojiInUguiManager.h"

#include <charconv>
#include <sstream>

#include "engine/content/Assets.h"
#include "engine/text/Unicode.h"

EmojiInUguiManager& EmojiInUguiManager::Instance() {
    static EmojiInUguiManager manager;
    return manager;
}

// "1f44b-1f3fb" becomes the two characters.
static std::u16string GetConvertedString(const std::string& code) {
    std::u16string text;
    std::istringstream parts(code);
    for (std::string part; std::getline(parts, part, '-');) {
        uint32_t character = 0;
        std::from_chars(part.data(), part.data() + part.size(), character, 16);
        if (character >= 0x10000) text += static_cast<char16_t>(0xD7C0 + (character >> 10));
        text += static_cast<char16_t>(character < 0x10000 ? character : 0xDC00 + (character & 0x3FF));
    }
    return text;
}

void EmojiInUguiManager::ParseEmojiInfo() {
    const auto file = Assets::Current().Open("EmojiInfo.txt");
    if (!file) return;
    std::istringstream lines(std::string(file->Text()));
    for (std::string line; std::getline(lines, line) && line.size() >= 2;) {
        const std::string code = line.substr(0, line.find(' '));
        emojiRects[GetConvertedString(code)] = code;
    }
}

std::u16string_view EmojiInUguiManager::KeyAt(std::u16string_view text, size_t at) const {
    for (const size_t length : {4, 2, 1})
        if (at + length <= text.size() && emojiRects.contains(text.substr(at, length))) return text.substr(at, length);
    return {};
}

std::string EmojiInUguiManager::IsEmojiValue(std::u16string_view key) const {
    const auto found = emojiRects.find(key);
    return found == emojiRects.end() ? "" : found->second;
}

int EmojiInUguiManager::GetTextLength(const std::string& text) {
    const std::u16string units = ToUtf16(text);
    int length = 0;
    for (int at = 0; at < static_cast<int>(units.size()); at = NextCharacter(units, at)) ++length;
    return length;
}
