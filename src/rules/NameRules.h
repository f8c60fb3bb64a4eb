#pragma once

// Rules for the names of players and alliances. The client checks a name while the player types it, the server when it
// arrives. Input fields and texts use the lengths from here.
namespace NameRules {

struct Length {
    int least, most;  // shortest and longest allowed length, in UTF-16 units
    bool Fits(std::string_view name) const;
};
inline constexpr Length kOfPlayer{4, 14}, kOfAlliance{4, 14};
inline constexpr int kLengthOfTag = 3;

// Returns whether the name has only unaccented Latin, Chinese or Arabic letters, digits and a few signs. `<` is
// refused, because it would begin a tag of rich text. Most signs can't come first, and "none" is no valid name.
bool IsWellFormed(std::string_view name);

// Returns the same text for two names that readers may confuse, such as "Ilya" and "llya", "NOVA" and "nova", or "Anna"
// and "Anna.".
std::string LookOf(std::string_view name);

// Returns the text without Arabic vowel signs, and with one form of the letters that many people write in several ways:
// ا for أ, إ and آ, ه for ة, ي for ى.
std::string PlainSpelling(std::string_view text);

// Returns the Latin letter that looks like this one: `a` for `ä` and for the Cyrillic `а`. Returns other characters
// unchanged, also Arabic ones, though an alef looks like an `l`.
char32_t LatinLike(char32_t character);

}  // namespace NameRules
