/*
 * Lists alliances to look at, either the general list or the results of a search. Both requests
 * end in Refresh, which replaces the rows and shows a notice object when nothing was found. The
 * window remembers the tapped row so that one row at a time stays selected.
 */
#include "alliance/members/AllianceCheckOtherAllianceList.h"

#include "alliance/members/joining/AllianceUiJoinItem.h"
#include "engine/controls/InputField.h"
#include "net/ModelManager.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(AllianceCheckOtherAllianceList, SearchField, LoopScroll, NoListObj, Search, CreatAlliance)

void AllianceCheckOtherAllianceList::InitUIData(const Values&) {
    // Hidden until an answer arrives, so that a list still loading doesn't look empty.
    NoListObj->SetActive(false);
    LoopScroll->RegisterHandler({this, &AllianceCheckOtherAllianceList::OnSelect});
    AllianceModel::CheckAllianceList({this, &AllianceCheckOtherAllianceList::Refresh});
}

void AllianceCheckOtherAllianceList::Search() {
    AllianceModel::SearchAllianceForJoin(SearchField->GetText(), {this, &AllianceCheckOtherAllianceList::Refresh},
                                         /*isForJoining=*/false);
}

void AllianceCheckOtherAllianceList::Refresh(const AllianceModel::Alliances& alliances) {
    NoListObj->SetActive(alliances.empty());
    LoopScroll->ClearCells();
    FillCells(LoopScroll, alliances);
}

void AllianceCheckOtherAllianceList::OnSelect(Handle<BaseItemData> row) {
    // A second tap on the same row must not cancel its selection.
    if (item && item != row) item->CancleSelectItem();
    item = Cast<AllianceRow>(row);
}

void AllianceCheckOtherAllianceList::CreatAlliance() { UIManager::OpenPopupByName(UIName::UI_CreateAlliance); }
