#include "alliance/members/AllianceRight.h"

#include "alliance/members/AllianceModel.h"
#include "gds/LeagueAuthority.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(AllianceRight, Loop)

void AllianceRight::InitUIData(const Values&) {
    std::vector<AllianceModel::Right> rights;
    for (const auto& [id, right] : LeagueAuthorityManager::Instance()->GetAllDataDict()) rights.push_back(right);
    std::ranges::sort(rights, {}, [](const AllianceModel::Right& right) { return right->GetID(); });
    FillCells(Loop, rights);
}
