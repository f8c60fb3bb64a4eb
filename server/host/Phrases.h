#pragma once

namespace server {

// The game's texts, for what the server writes: letters, lines of the chat, names of offers.

using Phrases = std::map<std::string, std::string, std::less<>>;  // texts in one language, by their keys
const Phrases& PhrasesOf(bool isArabic);

std::string PhraseFor(const std::string& key, bool isArabic);       // returns a text by its key
constexpr std::string_view kNameGap = "{0}";                        // a gap of a phrase for a player's name
std::string WithName(std::string phrase, const std::string& name);  // puts the name into all of these gaps
bool IsArabic(int32_t language);  // returns whether the language with this id in the table LanguageSet is Arabic
bool HasArabicLetters(std::string_view text);

}  // namespace server
