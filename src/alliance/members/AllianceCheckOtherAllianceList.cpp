#include "alliance/members/AllianceCheckOtherAllianceList.h"

#include "engine/controls/InputField.h"
#include "net/ModelManager.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(AllianceCheckOtherAllianceList, SearchField, LoopScroll, NoListObj, Search)
TEMPLATES(AllianceCheckOtherAllianceList, "AllianceCheckOtherAllianceList")

void AllianceCheckOtherAllianceList::InitUIData(const Values&) {
    NoListObj->SetActive(false);
    AllianceModel::CheckAllianceList({this, &AllianceCheckOtherAllianceList::Refresh});
}

void AllianceCheckOtherAllianceList::Search() {
    Model<AllianceModel>()->SearchAllianceForJoin(
        SearchField->GetText(), {this, &AllianceCheckOtherAllianceList::Refresh}, /*isForJoining=*/false);
}

void AllianceCheckOtherAllianceList::Refresh(const AllianceModel::Alliances& alliances) {
    NoListObj->SetActive(alliances.empty());
    FillCells(LoopScroll, alliances);
}
