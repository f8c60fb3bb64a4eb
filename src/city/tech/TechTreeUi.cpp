#include "city/tech/TechTreeUi.h"

#include "city/tech/TechModel.h"
#include "city/tech/TreeCells.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(TechTreeUi, titleText, levelText, LoopScroll)

namespace {

constexpr float kAtOnce = 200'000;  // a scroll speed so high that the list arrives at once

int ColumnOf(int technology) {
    const auto tech = LibiaryTechManager::Instance()->GetDataByID(technology);
    return tech ? Model<TechModel>()->GetPreAxisX(tech->GetBibiaryLevel()) : -1;
}

}  // namespace

void TechTreeUi::InitUIData(const Values& parameters) {
    group_ = parameters[0].As<int>();
    titleText->SetText(TechModel::GetTechGroupName(group_));
    ChooseGroup();
    FillCells(LoopScroll, Model<TechModel>()->GetCurrentTeches());
    const int id = parameters[1].Or(0);
    if (const auto tech = LibiaryTechManager::Instance()->GetDataByID(id)) {
        ScrollToCell(id);
        UIManager::OpenPopupByName(UIName::UI_TechResearch_win, {tech});
    }
}

void TechTreeUi::OnResume() {
    BaseUI::OnResume();
    ChooseGroup();  // chooses this group again, because another group's tree may have been open over this window
    LoopScroll->RefreshCells();
}

void TechTreeUi::ChooseGroup() const {
    Model<TechModel>()->InitTechTree(group_);
    Model<TechModel>()->GetAllLibiaryTechesCurrentType();
    levelText->SetText(Word("UI.LaboratoryLevel", {TechModel::GetLibraryLevel()}));
}

Handle<BaseItemData> TechTreeUi::GetCellObject(const Value& technology) {
    const int id = technology.As<int>();
    const auto column = LoopScroll->GetCellPositionForIndex(ColumnOf(id));
    return column ? column->GetComponent<TreeColumn>()->FindNode(id) : nullptr;
}

void TechTreeUi::ScrollToCell(const Value& technology) {
    if (const int column = ColumnOf(technology.As<int>()); column >= 0) LoopScroll->SrollToCell(column, kAtOnce, true);
}
