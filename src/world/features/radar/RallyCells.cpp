#include "world/features/radar/RallyCells.h"

#include "city/bag/BuffModel.h"
#include "player/RoleModel.h"

BIND(RallyNumberDetailInfoCell, headImage, nameText, leaderGo)
BIND(RallyArmyDetailInfoCell, nameText, countText, soldierContent, effectGo)

void RallyNumberDetailInfoCell::SetMarchData(const Msg::MarchDetail& march, int64_t leaderId) {
    RoleModel::SetHeadImage(headImage, march.userInfo->head);
    nameText->SetText(march.userInfo->userName);
    leaderGo->SetActive(march.userInfo->userid == leaderId);
}

void RallyArmyDetailInfoCell::ChangeData(int index, const Value& item) {
    mIndex = index;
    const auto march = item.As<Ref<Msg::MarchDetail>>();
    nameText->SetText(march->userInfo ? march->userInfo->userName : "");
    countText->SetText(march->SoldierCount);
    OvrenUtils::AddItems(march->Soldiers, soldierContent, soldierCells_, "TroopUnit2_cell");
    Values effects;
    for (const auto& [id, value] : march->effects) effects.push_back(buffdetailInfo{id, value});
    OvrenUtils::AddItems(effects, effectGo, effectCells_, "RaderBuffDetail_cell");
}
