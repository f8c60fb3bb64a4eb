#include "social/chat/BlockWordsManager.h"

#include <sstream>

#include "engine/content/Assets.h"

namespace {

// Letters, digits and common signs; Chinese and Arabic letters. A sign cannot be the first character.
const Regex& AllowedName() {
    static const Regex allowed("^([_+-=:,.!@#$%^&*()<>?]|[A-Za-z0-9]|[一-龥]|[؀-ۿ])+\\z");
    return allowed;
}
constexpr std::string_view kNotFirst = "@_+-=:,.!#$%^&*()<>?";

}  // namespace

// The file holds regular expressions with commas between them.
void BlockWordsManager::LoadBlockWords() {
    isLoaded_ = true;
    const auto file = Assets::Current().Open("language/BlockWords.txt");
    std::istringstream list(file ? std::string(file->Text()) : "");
    for (std::string word; std::getline(list, word, ',');) {
        while (!word.empty() && (word.back() == '\n' || word.back() == '\r')) word.pop_back();
        if (!word.empty())
            Guarded("a blocked word", [&] { words_.emplace_back(word, Regex::AnyCase | Regex::OnlyNamedGroups); });
    }
}

bool BlockWordsManager::HasBlockWords(const std::string& text) {
    if (!isLoaded_) LoadBlockWords();
    return std::any_of(words_.begin(), words_.end(), [&](const Regex& word) { return word.IsIn(text); });
}

std::string BlockWordsManager::ConvertToFilterWords(std::string text) {
    if (!isLoaded_) LoadBlockWords();
    for (const Regex& word : words_) text = word.Replace(text, "***");
    return text;
}

bool BlockWordsManager::VerifyName(const std::string& name, std::string& tips) {
    tips.clear();
    if (name.empty() || name == "none" || kNotFirst.find(name[0]) != std::string_view::npos ||
        !AllowedName().IsIn(name))
        tips = "UI.InputError";
    else if (HasBlockWords(name))
        tips = "UI.InputError1";
    return tips.empty();
}
