#pragma once
#include "core/Singleton.h"
#include "rules/BlockedWords.h"

// Finds blocked words in texts and checks names.
class BlockWordsManager : public Singleton<BlockWordsManager> {
public:
    // Whether the text contains a blocked word, also as a part of a longer word.
    bool HasBlockWords(const std::string& raw) const;
    // Replaces a blocked word by stars wherever it stands as a separate word. If the text contains several blocked
    // words, only the one that comes first in the list of blocked words is replaced.
    std::string WordsFilter(const std::string& raw) const;
    // Does so with a text that the player sends. Tells the player if a word was replaced, or if the text is an insult.
    std::string ConvertToFilterWords(const std::string& raw) const;
    static bool IsAllSpace(const std::string& inputStr);

    // Returns whether the name contains only allowed words and characters. Otherwise `tips` receives the language key
    // of the reason. The length isn't checked.
    bool VerifyName(const std::string& nameStr, std::string& tips) const;

    void LoadBlockWords();
    void OnStart() override;

private:
    BOUND(BlockWordsManager)
    BlockedWords words_;
};
