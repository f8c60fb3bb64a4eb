/*
 * Puts the texts of language keys into a Text or a drop-down. RefreshText sets the text, then
 * applies the word case, and last may start a delayed rebuild of the layout.
 */
#include "ui/text/UILocalization.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/LayoutGroup.h"
#include "engine/controls/Dropdown.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/OUIText.h"

BIND(UILocalization, key, wordCase, IsRebuildForImageGrid)
BIND(LocalizationOnDropDown, keys)

void UILocalization::OnStart() {
    RefreshText();
    // RefreshWordCase sets the text again from within this callback. That ends because OUIText
    // ignores an equal text: "Gold" becomes "GOLD", and "GOLD" stays.
    if (const auto text = GetComponent<OUIText>()) text->onTextChanged = {this, &UILocalization::RefreshWordCase};
}

void UILocalization::RefreshText() {
    // With an empty key, or a key without a text, the element keeps the text it has.
    if (const std::string text = key.empty() ? "" : Word(key); !text.empty()) GetComponent<Text>()->SetText(text);
    RefreshWordCase();
    if (IsRebuildForImageGrid && Owner().IsActiveInScene()) StartRoutine(SetCancas(0.2f));
}

void UILocalization::RefreshWordCase() {
    const auto text = GetComponent<Text>();
    if (wordCase == WordCase::AllCapitalLetters) text->SetText(ToUpper(text->GetText()));
    if (wordCase == WordCase::TitleCase) text->SetText(ToTitle(text->GetText()));
}

Routine UILocalization::SetCancas(float time) {
    co_await Seconds(time);
    const auto group = GetComponentInParents<LayoutGroup>();
    group ? Layout::Rebuild(group->Owner()) : Canvas::UpdateAll();
}

void LocalizationOnDropDown::OnCreate() {
    std::vector<std::string> texts;
    // Keys without a text are left out, so the index of an option can be lower than that of its
    // key.
    for (const std::string& key : keys)
        if (!key.empty() && !Word(key).empty()) texts.push_back(Word(key));
    GetComponent<Dropdown>()->SetOptions(texts);
}
