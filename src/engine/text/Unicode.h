#pragma once

namespace engine {

// Convert between UTF-8, in which texts are kept, and UTF-16, whose units count the positions in a text. A surrogate
// pair is two units. Invalid parts become U+FFFD.
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);
void AppendCharacter(std::u16string& text, char32_t character);

// Convert the letters of all scripts, not only Latin ones.
std::string ToUpper(std::string_view text);
std::string ToTitle(std::string_view text);  // each word starts with a capital letter

// Change or ignore the case of the letters A to Z only, as needed for names of files, headers and languages.
std::string ToLower(std::string_view text);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);

// Return the next or previous position between two characters as a reader sees them: a letter with its marks, or a
// composed emoji, counts as one.
int NextCharacter(std::u16string_view text, int position);
int PreviousCharacter(std::u16string_view text, int position);

}  // namespace engine
