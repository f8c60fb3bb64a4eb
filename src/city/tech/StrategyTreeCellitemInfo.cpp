#include "city/tech/StrategyTreeCellitemInfo.h"

#include "city/tech/StrategyUpdateUi.h"
#include "content/AssetManager.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(StrategyTreeCellitemInfo, Icon, BackImage, NameText, TechLevelText, LockedObj, learnedGo, completeGo, Research)
TEMPLATES(StrategyTreeCellitemInfo, "Strategy_cell")

int PlannedTalent::GetLevel() const { return Model<TechModel>()->GetStrategyLevleById(page, talent->GetID()); }
bool PlannedTalent::IsOpen() const { return Model<TechModel>()->GetIsCanUnlock(page, *talent); }

void StrategyTreeCellitemInfo::ChangeData(int index, const Value& item) {
    mIndex = index;
    planned_ = item.As<PlannedTalent>();
    const auto& talent = *planned_.talent;
    const int level = planned_.GetLevel();
    Owner().SetName(fmt::format("Strategy{}", talent.GetID()));  // the task guide presses it
    StrategyUpdateUi::ShowPicture(talent, Icon, BackImage);
    NameText->SetText(LocalizationMgr::GetTextForKey(talent.GetPlayerTechName()));
    TechLevelText->SetText(fmt::format("{}/{}", level, talent.GetMaxLevel()));

    const bool isOpen = planned_.IsOpen();
    LockedObj->SetActive(!isOpen);
    learnedGo->SetActive(level > 0 && !planned_.IsComplete());
    completeGo->SetActive(planned_.IsComplete());
    UIManager::SetImageGray(Icon, !isOpen);
    UIManager::SetImageGray(BackImage, !isOpen);
}

void StrategyTreeCellitemInfo::Research() { StrategyUpdateUi::Open(planned_); }
