#include "alliance/members/AllianceCheckOtherAllianceList.h"

#include "engine/controls/InputField.h"
#include "net/ModelManager.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(AllianceCheckOtherAllianceList, SearchField, LoopScroll, NoListObj, createButton, Search, CreatAlliance)
TEMPLATES(AllianceCheckOtherAllianceList, "AllianceCheckOtherAllianceList")

void AllianceCheckOtherAllianceList::InitUIData(const Values&) {
    NoListObj->SetActive(false);
    createButton->SetActive(!Model<AllianceModel>()->IsInAlliance());
    AllianceModel::CheckAllianceList({this, &AllianceCheckOtherAllianceList::Refresh});
}

void AllianceCheckOtherAllianceList::Search() {
    AllianceModel::SearchAllianceForJoin(SearchField->GetText(), {this, &AllianceCheckOtherAllianceList::Refresh},
                                         /*isForJoining=*/false);
}

void AllianceCheckOtherAllianceList::Refresh(const AllianceModel::Alliances& alliances) {
    NoListObj->SetActive(alliances.empty());
    FillCells(LoopScroll, alliances);
}

void AllianceCheckOtherAllianceList::CreatAlliance() { UIManager::OpenPopupByName(UIName::UI_CreateAlliance); }
