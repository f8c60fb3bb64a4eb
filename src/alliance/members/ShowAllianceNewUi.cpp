#include "alliance/members/ShowAllianceNewUi.h"

#include "net/ModelManager.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(ShowAllianceNewUi, LoopScroll)

void ShowAllianceNewUi::OnCreate() {
    InfoUiBase::OnCreate();
    Model<AllianceModel>()->Follow({this, &ShowAllianceNewUi::Ask});
}

void ShowAllianceNewUi::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    Ask();
}

void ShowAllianceNewUi::Ask() {
    if (Owner().IsActiveInScene())
        AllianceModel::GeAllianceLogs(Model<AllianceModel>()->GetAllianceInfo()->allianceId,
                                      AllianceModel::Answer<AllianceModel::News>(this, &ShowAllianceNewUi::Refresh));
}

// Fills the list with the news. If the player has scrolled down, new entries don't move the lines being read.
void ShowAllianceNewUi::Refresh(const AllianceModel::News& news) {
    const int fresh = LoopScroll->ItemTypeStart() > 0 ? static_cast<int>(news.size()) - LoopScroll->totalCount : 0;
    FillCells(LoopScroll, news);
    if (fresh > 0) LoopScroll->RefreshCellForNewCount(fresh);
}
