/*
 * Fills a panel of text lines in one of two ways: it shows a line per given value for the caller
 * to write, or it writes the translated name and formatted value of each known effect itself. Both
 * take their lines from GetText, which clones a template on demand.
 */
#include "hero/roster/HeroAtributeTips.h"

#include "core/OvrenUtils.h"
#include "gds/Effect.h"
#include "ui/text/LocalizationMgr.h"

BIND(HeroAtributeTips, attrText)

void HeroAtributeTips::InitUIData(const Values& lines) {
    InfoUiBase::InitUIData(lines);
    for (size_t line = 0; line < lines.size(); ++line) GetText(line)->Owner().SetActive(true);
}

void HeroAtributeTips::InitUIData(const OrderedMap<int, int>& effects) {
    Owner().SetActive(true);
    for (size_t line = 0; const auto& [id, value] : effects) {
        const auto effect = EffectManager::Instance()->GetDataByID(id);
        // An id without a table row is skipped before the counter moves, so it leaves no blank
        // line.
        if (!effect) continue;
        const auto text = GetText(line++);
        text->Owner().SetActive(true);
        const auto form = static_cast<EffectDataType>(effect->GetType());
        text->SetText(
            Word("UI.NameAndNumber", {Word(effect->GetName()), OvrenUtils::GetEffectDataForType(value, form)}));
    }
}

Handle<Text> HeroAtributeTips::GetText(size_t index) {
    while (index >= textList.size()) textList.push_back(attrText->Owner().Clone(&Owner())->GetComponent<Text>());
    return textList[index];
}

void HeroAtributeTips::OnDisable() {
    // The clones are hidden, not destroyed, so the next showing reuses them.
    for (const auto& line : textList)
        if (line) line->Owner().SetActive(false);
}
