#include "social/chat/BlockWordsManager.h"

#include "rules/NameRules.h"
#include "ui/windows/UIManager.h"

BIND(BlockWordsManager)

void BlockWordsManager::OnStart() { LoadBlockWords(); }
void BlockWordsManager::LoadBlockWords() { words_ = BlockedWords::Load(); }

bool BlockWordsManager::HasBlockWords(const std::string& raw) const { return words_.AreIn(raw); }
std::string BlockWordsManager::WordsFilter(const std::string& raw) const { return words_.Mask(raw); }

std::string BlockWordsManager::ConvertToFilterWords(const std::string& raw) const {
    std::string filtered = WordsFilter(raw);
    if (filtered != raw)
        UIManager::ShowNoticeByLangueKey("Tips.WordsMasked");
    else if (InsultsReaders(raw))
        UIManager::ShowNoticeByLangueKey("Tips.WordsHurt");
    return filtered;
}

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
