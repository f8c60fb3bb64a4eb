#pragma once
#include <map>
#include <string>
#include <string_view>

// The emoji that the game has pictures of.
class EmojiInUguiManager {
public:
    static EmojiInUguiManager& Instance();

    // The emoji that begins at this place of a text, of up to four UTF-16 units; empty when there is none.
    std::u16string_view KeyAt(std::u16string_view text, size_t at) const;
    std::string IsEmojiValue(std::u16string_view key) const;  // the name of its picture: "1f600"

    // Every emoji counts as one.
    static int GetTextLength(const std::string& text);

private:
    EmojiInUguiManager() { ParseEmojiInfo(); }
    void ParseEmojiInfo();

    std::map<std::u16string, std::string, std::less<>> emojiRects;
};
