/*
 * Fills the cell for one level of a skill: the mark of the current level, the description, and
 * `startObjs`, shown according to the level.
 */
#include "hero/HeroSkillInfoItem.h"

#include "engine/text/Text.h"
#include "hero/HeroWidgets.h"
#include "hero/SkillInfoUi.h"

BIND(HeroSkillInfoItem, NowLevel, itemDescription, startObjs)
TEMPLATES(HeroSkillInfoItem, "HeroSkillInfo_cell")

void HeroSkillInfoItem::ChangeData(int index, const Value& item) {
    mIndex = index;
    const auto level = item.As<HeroSkillInfo>();
    NowLevel->SetActive(level.IsNowLevel);
    itemDescription->SetText(level.SkillDes);
    ShowFirst(startObjs, level.SkillLevel);
}
