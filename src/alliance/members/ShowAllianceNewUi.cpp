#include "alliance/members/ShowAllianceNewUi.h"

#include "net/ModelManager.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(ShowAllianceNewUi, LoopScroll)

void ShowAllianceNewUi::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    AllianceModel::GeAllianceLogs(Model<AllianceModel>()->GetAllianceInfo()->allianceId,
                                  AllianceModel::Answer<AllianceModel::News>(this, &ShowAllianceNewUi::Refresh));
}

void ShowAllianceNewUi::Refresh(const AllianceModel::News& news) { FillCells(LoopScroll, news); }
