#include "alliance/members/AllianceRightCell.h"

#include "alliance/members/AllianceModel.h"
#include "gds/LeagueAuthority.h"
#include "ui/text/LocalizationMgr.h"

BIND(AllianceRightCell, NameText, SureObjs)

void AllianceRightCell::ChangeData(int, const Value& item) {
    const auto right = item.As<AllianceModel::Right>();
    NameText->SetText(LocalizationMgr::GetTextForKey(right->GetName()));
    for (int rank = 0; const auto& mark : SureObjs) mark->SetActive(rank++ >= right->GetLevel());
}
