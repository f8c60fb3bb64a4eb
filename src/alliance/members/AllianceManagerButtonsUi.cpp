#include "alliance/members/AllianceManagerButtonsUi.h"

#include "alliance/members/AllianceManagerButtonCell.h"
#include "gds/LeagueAuthority.h"
#include "net/ModelManager.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(AllianceManagerButtonsUi, Scroll)
TEMPLATES(AllianceManagerButtonsUi, "AllianceManage_win")

void AllianceManagerButtonsUi::InitUIData(const Values&) {
    Scroll->RegisterHandler({this, &AllianceManagerButtonsUi::Refresh});
    const int own = Model<AllianceModel>()->GetAllianceInfo()->position;
    FillCells(Scroll, AllianceModel::GetLeagueAuthorityByPosition(AllianceModel::RightList::OfAlliance, own));
}

void AllianceManagerButtonsUi::Refresh(Handle<BaseItemData> cell) {
    const auto right = Cast<AllianceManagerButtonCell>(cell)->GetRight();
    Model<AllianceModel>()->ManagerAlliance(*right, {this, [this] { CloseImmediate(false); }});
}
