/*
 * Draws the talent tree: a column hands its talents to ShowNodes, which places them by GetPosY,
 * and a node takes its level and lock from TechModel. ShowWaysBack then draws the lines to the
 * talents that it needs. Refresh repeats this for a single talent when its id is announced.
 */
#include "city/tech/StrategyTreeCellitemInfo.h"

#include "city/tech/StrategyUpdateUi.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(StrategyTreeCellInfo)
BIND(StrategyTreeCellitemInfo, BackImage, ShuLine1, lockGo, learnedGo, completeGo, Research)

void StrategyTreeCellInfo::ChangeData(int, const Value& item) {
    info = item;
    ShowNodes("Strategy_cell", item.As<TechModel::Column<TechModel::Talent>>().second,
              [](const auto& talent) { return talent.GetPosY(); });
}

void StrategyTreeCellitemInfo::ChangeData(int, const Value& item) {
    tech = item.As<TechModel::Talent>();
    Show("Strategy", tech->GetID(), tech->GetPlayerTechName(), tech->GetPlayerTechDesc(), tech->GetPostTech());
    StrategyUpdateUi::ShowPicture(*tech, Icon, BackImage);
    const auto model = Model<TechModel>();
    const int level = model->GetStrategyLevleById(techid);
    const bool isOpen = model->GetIsCanUnlock(techid) >= 0, isComplete = level >= tech->GetMaxLevel();
    TechLevelText->SetText(LevelText(level, tech->GetMaxLevel()));
    lockGo->SetActive(!isOpen);
    // For a maximum of 5, level 0 shows neither mark, level 3 the learned one and level 5 the
    // complete one.
    learnedGo->SetActive(level > 0 && !isComplete);
    completeGo->SetActive(isComplete);
    UIManager::SetButtonInteractable(&Owner(), isOpen);
    for (const auto& line : {LeftLine, RightLine, ShuLine, ShuLine1}) Light(*line, isOpen);
    // Hidden first, because the cell may have shown another talent before and ShowWaysBack uses
    // this line only when several talents are needed.
    ShuLine1->Owner().SetActive(false);
    ShowWaysBack();
}

void StrategyTreeCellitemInfo::ShowWaysBack() const {
    static constexpr float kToNextColumn = 51;
    const auto& before = tech->GetPrePlayerTech();
    // An empty list or a first id below 1 means that the talent needs no other.
    if (before.empty() || before[0] < 1) return;
    // Lines go to the lowest and the highest id: for {12, 13, 15} ShuLine leads to 12 and ShuLine1
    // to 15, and 13 gets no line of its own.
    const auto first = PlayerTechManager::Instance()->GetDataByID(std::ranges::min(before));
    const auto last = PlayerTechManager::Instance()->GetDataByID(std::ranges::max(before));
    if (!first) return;
    ShowLeftLine(mIndex - Model<TechModel>()->GetStrategyPreAxisX(first->GetPosX()), kToNextColumn);
    ShowUpright(*ShuLine, tech->GetPosY(), first->GetPosY());
    if (last && before.size() > 1) ShowUpright(*ShuLine1, tech->GetPosY(), last->GetPosY());
}

void StrategyTreeCellitemInfo::Refresh(const Value& talent) {
    if (talent.As<int>() == techid) ChangeData(mIndex, TechModel::Talent(tech));
}

void StrategyTreeCellitemInfo::Research() {
    // Comes first, so that the list can note the tapped column before the talent's window opens.
    parCellInfo->OnClick();
    StrategyUpdateUi::Open(tech);
}
