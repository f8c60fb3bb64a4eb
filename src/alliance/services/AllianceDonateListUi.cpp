#include "alliance/services/AllianceDonateListUi.h"

#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RankingListUI.h"
#include "player/RoleModel.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/widgets/SelectTab.h"
#include "ui/windows/UIEntity.h"

BIND(AllianceDonateListUi, PlayerToggles, LoopScroll, NoRankData, PlayIco, MyRank, MyName, MyValue, ChcekType1,
     ChcekType2, ChcekType3)

void AllianceDonateListUi::InitUIData(const Values& parameters) {
    const auto& player = *Model<PlayerInfoModel>()->GetPlayerInfo();
    RoleModel::SetHeadImage(PlayIco, player.HeadId);
    MyName->SetText(OvrenUtils::CovrtToALlName(Model<AllianceModel>()->GetAllianceInfo()->shortName, player.name));
    MyValue->SetText("--");
    MyRank->SetText("");
    NoRankData->SetActive(false);
    const int tab = parameters[0].Is<Ref<NormalUiEntity>>() ? parameters[0].As<Ref<NormalUiEntity>>()->TypeId : 1;
    if (tab > 0 && tab <= std::ssize(PlayerToggles)) SelectTab(*PlayerToggles[tab - 1]);
    Model<AllianceModel>()->Follow({this, &AllianceDonateListUi::Ask});
}

void AllianceDonateListUi::GetRankList(int type, bool on) {
    if (!on) return;
    type_ = type;
    LoopScroll->ClearCells();
    Ask();
}

void AllianceDonateListUi::Ask() {
    AllianceModel::GetAllianceDonateRankList(type_, {this, &AllianceDonateListUi::RankListS2CInfo});
}

void AllianceDonateListUi::RankListS2CInfo(const Ref<Msg::RankS2C>& result) {
    MyValue->SetText(OvrenUtils::GetStrForNumber(result->myValue));
    MyRank->SetText(std::to_string(result->myRank));
    std::vector<Rank> lines;
    for (const auto& info : result->ranks) lines.push_back({info, RankingKind::PlayerPower});
    NoRankData->SetActive(lines.empty());
    FillCells(LoopScroll, lines);
}
