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

    // Every emoji becomes a picture tag of an EmojiInUguiText; one that the game lacks, a question mark.
    static std::string FilterEmoji(std::string_view text);
    static int GetTextLength(const std::string& text);  // in UTF-16 units, but every emoji counts as one
    static std::u16string_view Beginning(std::u16string_view text, size_t length);  // of that length at most
    static bool containsEmoji(std::string_view text);
    static bool isEmojiCharacter(char16_t character);  // true for ordinary ones, with which no emoji begins

private:
    EmojiInUguiManager() { ParseEmojiInfo(); }
    void ParseEmojiInfo();
    std::u16string_view UnitAt(std::u16string_view text, size_t at) const;

    std::map<std::u16string, std::string, std::less<>> emojiRects;
};
