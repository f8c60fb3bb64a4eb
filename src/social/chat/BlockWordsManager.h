#pragma once
#include <string>
#include <vector>

#include "core/Singleton.h"
#include "engine/data/Regex.h"

// Knows the words that nobody should have to read, and which names are good ones.
class BlockWordsManager : public Single<BlockWordsManager> {
public:
    bool HasBlockWords(const std::string& text);
    std::string ConvertToFilterWords(std::string text);  // with stars in their place
    // Otherwise `tips` is the key of the text that says what is wrong with the name. How long it may be, others decide.
    bool VerifyName(const std::string& name, std::string& tips);

private:
    void LoadBlockWords();

    std::vector<Regex> words_;
    bool isLoaded_ = false;
};
