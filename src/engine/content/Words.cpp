/*
 * Splits an identifier into lower-case words and joins words into a sentence. WordsOf followed by
 * Sentence turns "maxHP" into "Max hp".
 */
#include "engine/content/Words.h"

#include <cctype>

namespace engine {

// Words begin after a character that is neither letter nor digit, at a capital after a small
// letter, and between letters and digits: "HeroLevel_2b" gives "hero", "level", "2", "b".
std::vector<std::string> WordsOf(std::string_view name) {
    std::vector<std::string> words;
    // Acts as a separator before the name, so the first letter or digit begins a word.
    char before = '_';
    for (size_t i = 0; i < name.size(); ++i) {
        const char c = name[i];
        if (!std::isalnum(static_cast<unsigned char>(c))) {
            before = '_';
            continue;
        }
        const bool isUpper = std::isupper(static_cast<unsigned char>(c));
        const bool isNextLower = i + 1 < name.size() && std::islower(static_cast<unsigned char>(name[i + 1]));
        // "UIName" is "ui name": the last capital of a row begins the next word.
        const bool begins =
            before == '_' || (isUpper && (std::islower(static_cast<unsigned char>(before)) || isNextLower)) ||
            std::isdigit(static_cast<unsigned char>(c)) != std::isdigit(static_cast<unsigned char>(before));
        if (begins || words.empty()) words.emplace_back();
        words.back() += static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
        before = c;
    }
    return words;
}

// Only the very first letter becomes a capital; no words give an empty text.
std::string Sentence(const std::vector<std::string>& words) {
    std::string sentence;
    for (const std::string& word : words) sentence.append(sentence.empty() ? "" : " ").append(word);
    if (!sentence.empty()) sentence[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(sentence[0])));
    return sentence;
}

}  // namespace engine
