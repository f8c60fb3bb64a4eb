#pragma once

// The emoji that the game has pictures of.
class EmojiInUguiManager {
public:
    static EmojiInUguiManager& Instance();

    // Returns the emoji that begins at this position, up to four UTF-16 units long; empty if there is none.
    std::u16string_view KeyAt(std::u16string_view text, size_t at) const;
    // Name of the emoji's picture, such as "1f600"; empty if there is none.
    std::string IsEmojiValue(std::u16string_view key) const;

    // Replaces each emoji by a picture tag of an EmojiInUguiText, except the few that are a single UTF-16 unit. Emoji
    // without a picture become a question mark.
    static std::string FilterEmoji(std::string_view text);
    static int GetTextLength(const std::string& text);  // length in UTF-16 units, but every emoji counts as one
    // Returns the beginning of the text, at most `length` characters long.
    static std::u16string_view Beginning(std::u16string_view text, size_t length);
    static bool containsEmoji(std::string_view text);
    // In spite of its name, returns true for ordinary characters. Returns false for the halves of surrogate pairs, with
    // which most emoji begin, and for some control characters.
    static bool isEmojiCharacter(char16_t character);

private:
    EmojiInUguiManager() { ParseEmojiInfo(); }
    void ParseEmojiInfo();
    std::u16string_view UnitAt(std::u16string_view text, size_t at) const;

    std::map<std::u16string, std::string, std::less<>> emojiRects;
};
