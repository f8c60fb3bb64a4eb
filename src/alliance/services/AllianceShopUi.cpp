#include "alliance/services/AllianceShopUi.h"

#include "alliance/members/AllianceModel.h"
#include "alliance/services/AllianceShopCell.h"
#include "core/OvrenUtils.h"
#include "engine/text/Text.h"
#include "gds/LeagueShop.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(AllianceShopUi, PlayerScore, orderButton, Noitem, LoopScroll, OpenSupplementDetail, OpenHelpDetail)

static constexpr int kShopHelp = 4;

void AllianceShopUi::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    PlayerScore->SetText(
        OvrenUtils::GetStrForNumber(int64_t{Model<PlayerInfoModel>()->GetPlayerInfo()->allianceScore}));
    orderButton->SetActive(Model<AllianceModel>()->IsLeader());
    AllianceModel::GetAllianceShopData({this, &AllianceShopUi::GetAllianceShopInfo});
}

void AllianceShopUi::GetAllianceShopInfo(const std::map<int, int>& stock) {
    std::vector<AllianceShop> lines;
    for (const auto& [id, count] : stock)
        if (const auto row = LeagueShopManager::Instance()->GetDataByID(id); row && count > 0)
            lines.push_back({row, count});
    Noitem->SetActive(lines.empty());
    FillCells(LoopScroll, lines);
}

void AllianceShopUi::OpenSupplementDetail() { UIManager::OpenMenuUI(UIName::UI_AllianceStoreAddItem_win); }
void AllianceShopUi::OpenHelpDetail() { UIManager::OpenMenuUI(UIName::UI_Help, {kShopHelp}); }
