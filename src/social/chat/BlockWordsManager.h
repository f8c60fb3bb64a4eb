#pragma once
#include <string>
#include <vector>

#include "core/Singleton.h"
#include "engine/data/Regex.h"

// Knows the words that nobody should have to read, and which names are good ones.
class BlockWordsManager : public Singleton<BlockWordsManager> {
public:
    bool HasBlockWords(const std::string& raw) const;  // also inside a longer word
    // With stars in place of the first blocked word of the list that stands in it by itself.
    std::string WordsFilter(const std::string& raw) const;
    std::string ConvertToFilterWords(const std::string& raw) const;
    static bool IsAllSpace(const std::string& inputStr);

    // Otherwise `tips` is the key of the text that says what is wrong with the name. How long it may be, others decide.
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
