#include "player/OtherStatiscalUIInfo.h"

#include "player/RankModel.h"
#include "player/RoleModel.h"
#include "player/StatisticeEffect.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(OtherStatiscalUIInfo, Icon, AllianceShortName, PlayerName, loopScrollRect)

void OtherStatiscalUIInfo::InitUIData(const Values& parameters) {
    RankModel::GetOtherPlayerData(parameters[0].As<int64_t>(), {this, &OtherStatiscalUIInfo::OtherPlayerStatiscalData});
}

void OtherStatiscalUIInfo::OtherPlayerStatiscalData(const Ref<Msg::OtherPlayerInfo>& info) {
    if (!info) return CloseImmediate(false);
    RoleModel::SetHeadImage(Icon, info->HeadId);
    AllianceShortName->SetText(info->AllianceShortName.empty() ? "" : "[" + info->AllianceShortName + "]");
    PlayerName->SetText(info->Name);
    FillCells(loopScrollRect, StatisticeEffect::List(info->Tg ? *info->Tg : Msg::PlayerTgS2C{}, "UI.RoleDevelopment"));
}
