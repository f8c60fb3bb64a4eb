/*
 * Fills a cell of the skill window's list from a HeroSkillInfo, whose level is also the number of
 * stars to show, because levels and stars go up together.
 */
#include "hero/roster/skills/HeroSkillInfoItem.h"

#include "hero/roster/HeroWidgets.h"
#include "hero/roster/skills/SkillInfoUi.h"
#include "ui/text/LocalizationMgr.h"

BIND(HeroSkillInfoItem, NowLevel, itemLevel, itemDescription, startObjs)

void HeroSkillInfoItem::ChangeData(int, const Value& item) {
    const auto level = item.As<HeroSkillInfo>();
    NowLevel->SetActive(level.IsNowLevel);
    itemDescription->SetText(level.SkillDes);
    itemLevel->SetText(Word("UI.Level", {level.SkillLevel}));
    ShowFirst(startObjs, level.SkillLevel);
}
