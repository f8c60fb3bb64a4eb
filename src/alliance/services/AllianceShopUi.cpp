/*
 * Shows the shop's stock to members and opens the windows for ordering and for help. Opening the
 * page and each change reported by the model lead to Ask, whose answer fills the list.
 */
#include "alliance/services/AllianceShopUi.h"

#include "alliance/members/AllianceModel.h"
#include "alliance/services/AllianceShopCell.h"
#include "gds/LeagueShop.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(AllianceShopUi, Noitem, LoopScroll, OpenSupplementDetail, OpenHelpDetail)

static constexpr int kShopHelp = 4;

void AllianceShopUi::OnCreate() { Model<AllianceModel>()->Follow({this, &AllianceShopUi::Ask}); }

void AllianceShopUi::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    Ask();
}

void AllianceShopUi::Ask() {
    // The model can report changes while the page is hidden. Those are skipped, since InitUIData
    // asks again when the page opens.
    if (Owner().IsActiveInScene()) AllianceModel::GetAllianceShopData({this, &AllianceShopUi::GetAllianceShopInfo});
}

void AllianceShopUi::GetAllianceShopInfo(const std::map<int, int>& stock) {
    std::vector<AllianceShop> lines;
    // Starts from the stock, so sold-out goods and IDs without a row in the table don't appear.
    for (const auto& [id, count] : stock)
        if (const auto row = LeagueShopManager::Instance()->GetDataByID(id); row && count > 0)
            lines.push_back({row, count});
    Noitem->SetActive(lines.empty());
    FillCells(LoopScroll, lines);
}

void AllianceShopUi::OpenSupplementDetail() { UIManager::OpenMenuUI(UIName::UI_AllianceStoreAddItem_win); }
void AllianceShopUi::OpenHelpDetail() { UIManager::OpenMenuUI(UIName::UI_Help, {kShopHelp}); }
