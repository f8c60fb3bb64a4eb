/*
 * Shows one effect of a piece as its name and its value: {12, 50} gives "+50" beside the name of
 * effect 12. An id that the table of effects lacks is logged.
 */
#include "hero/roster/gear/EQcomposeEffectItemInfo.h"

#include "core/OvrenDebug.h"
#include "gds/Effect.h"
#include "ui/text/LocalizationMgr.h"

BIND(EQcomposeEffectItemInfo, AttributeName, AttributeValue)

void EQcomposeEffectItemInfo::ChangeData(int, const Value& item) {
    const auto line = item.As<std::vector<int32_t>>();
    AttributeValue->SetText(fmt::format("+{}", line.at(1)));
    const auto effect = EffectManager::Instance()->GetDataByID(line.at(0));
    if (!effect) return OvrenDebug::LogError(fmt::format("{}不存在于表格 ：Effect", line.at(0)));
    AttributeName->SetText(Word(effect->GetName()));
}
