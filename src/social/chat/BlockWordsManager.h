#pragma once
#include <string>
#include <vector>

#include "core/Singleton.h"
#include "engine/data/Regex.h"

// Finds blocked words in texts and checks names.
class BlockWordsManager : public Singleton<BlockWordsManager> {
public:
    bool HasBlockWords(const std::string& raw) const;  // also true if a blocked word is part of a longer word
    // Returns the text with a blocked word replaced by stars: the first of the word list that occurs as a separate
    // word.
    std::string WordsFilter(const std::string& raw) const;
    std::string ConvertToFilterWords(const std::string& raw) const;
    static bool IsAllSpace(const std::string& inputStr);

    // Returns whether the name is allowed. Otherwise `tips` receives the language key of the reason. The length is
    // checked elsewhere.
    bool VerifyName(const std::string& nameStr, std::string& tips) const;

    void LoadBlockWords();
    void OnStart() override;

private:
    BOUND(BlockWordsManager)
    struct BlockedWord {
        Regex anywhere, alone;
    };

    std::vector<BlockedWord> Regexes;
};
