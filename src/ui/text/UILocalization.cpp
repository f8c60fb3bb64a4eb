#include "ui/text/UILocalization.h"

#include "engine/controls/Dropdown.h"
#include "engine/text/Text.h"
#include "engine/text/Unicode.h"
#include "ui/text/LocalizationMgr.h"

BIND(UILocalization, key, wordCase)
BIND(LocalizationOnDropDown, keys)

void UILocalization::RefreshText() {
    const auto text = GetComponent<Text>();
    std::string shown = key.empty() ? text->GetText() : LocalizationMgr::GetTextForKey(key);
    if (wordCase == WordCase::AllCapitalLetters) shown = ToUpper(shown);
    if (wordCase == WordCase::TitleCase) shown = ToTitle(shown);
    text->SetText(shown);
}

void LocalizationOnDropDown::OnCreate() {
    std::vector<std::string> texts;
    for (const std::string& key : keys)
        if (!key.empty()) texts.push_back(LocalizationMgr::GetTextForKey(key));
    GetComponent<Dropdown>()->SetOptions(texts);
}
