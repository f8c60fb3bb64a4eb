#include "social/chat/BlockWordsManager.h"

#include <sstream>

#include "engine/content/Assets.h"
#include "rules/NameRules.h"

BIND(BlockWordsManager)

void BlockWordsManager::OnStart() { LoadBlockWords(); }

// Reads BlockWords.txt, which contains regular expressions separated by commas.
void BlockWordsManager::LoadBlockWords() {
    constexpr unsigned kOptions = Regex::AnyCase | Regex::OnlyNamedGroups;
    Regexes.clear();
    const auto file = Assets::Current().Open("language/BlockWords.txt");
    std::istringstream list(file ? std::string(file->Text()) : "");
    for (std::string word; std::getline(list, word, ',');) {
        while (!word.empty() && (word.back() == '\n' || word.back() == '\r')) word.pop_back();
        if (word.empty()) continue;
        Guarded("a blocked word", [&] {
            Regexes.push_back({Regex(word, kOptions), Regex("\\b" + word + "\\b", kOptions)});
        });
    }
}

bool BlockWordsManager::HasBlockWords(const std::string& raw) const {
    return std::ranges::any_of(Regexes, [&](const BlockedWord& word) { return word.anywhere.IsIn(raw); });
}

std::string BlockWordsManager::WordsFilter(const std::string& raw) const {
    for (const BlockedWord& word : Regexes)
        if (std::string masked = word.alone.Replace(raw, "***"); masked != raw) return masked;
    return raw;
}

std::string BlockWordsManager::ConvertToFilterWords(const std::string& raw) const { return WordsFilter(raw); }
bool BlockWordsManager::IsAllSpace(const std::string& inputStr) {
    return inputStr.find_first_not_of(' ') == inputStr.npos;
}

bool BlockWordsManager::VerifyName(const std::string& nameStr, std::string& tips) const {
    tips.clear();
    if (!NameRules::IsWellFormed(nameStr))
        tips = "UI.InputError";
    else if (HasBlockWords(nameStr))
        tips = "UI.InputError1";
    return tips.empty();
}
