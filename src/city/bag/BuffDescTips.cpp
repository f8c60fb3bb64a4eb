#include "city/bag/BuffDescTips.h"

#include "city/bag/BuffModel.h"
#include "core/OvrenUtils.h"
#include "ui/text/LocalizationMgr.h"

BIND(BuffDescTips, buffIcon, buffName, buffValue, buffTime, buffSlider)

void BuffDescTips::Init(Ref<BuffOrSkillData> entry) {
    buff = std::move(entry);
    buff->SetSprite(buffIcon);
    buffName->SetText(buff->GetName());
    const auto row = buff->buffType == BuffOrSkillData::Kind::Buff
                         ? BuffStateManager::Instance()->GetDataByID(buff->BuffId)
                         : nullptr;
    buffValue->SetText(row ? BuffModel::TextOf(*row, row->GetBuffTypeSimpleName()) : buff->GetName());
    CancelCall(&BuffDescTips::RefreshBuffTime);
    RefreshBuffTime();
    CallEvery(1, &BuffDescTips::RefreshBuffTime, 1);
}

void BuffDescTips::RefreshBuffTime() {
    const auto left = static_cast<int>(buff->EndTime - OvrenUtils::GetCurrentSeverTime());
    buffTime->SetText(left > 0 ? LocalizationMgr::GetTextForKey("UI.BuffEndTime", {OvrenUtils::GetHoursString(left)})
                               : "");
    buffSlider->Owner().SetActive(left > 0);
    buffSlider->SetFraction(static_cast<double>(left) / std::max(1, buff->EndTime - buff->StartTime));
    if (left <= 0) CancelCall(&BuffDescTips::RefreshBuffTime);
}
