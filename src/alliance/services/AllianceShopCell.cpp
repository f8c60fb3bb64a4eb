/*
 * Draws the rows for goods of the alliance's shop and opens the window to buy or order them. The
 * base cell stores the given goods in `line_` and fills in what both kinds of row share. Each
 * derived cell must call it first, because its price comes from `line_`. The buttons read `line_`
 * too, so a click concerns the goods shown last.
 */
#include "alliance/services/AllianceShopCell.h"

#include "alliance/members/AllianceModel.h"
#include "city/bag/BagModel.h"
#include "gds/ItemNew.h"
#include "gds/LeagueShop.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(AllianceGoodsCell, Quality, Icon, moneyIcon, Name, Desc, Tips, money, TipBg)
BIND(AllianceShopCell, BuyShopBtn)
BIND(AllianceShopSupplementCell, SupplementItem)

void AllianceGoodsCell::ChangeData(int, const Value& item) {
    line_ = item.As<AllianceShop>();
    Desc->SetText(LocalizationMgr::GetTextForKey("UI.LeagueStock", {line_.Count}));
    const auto row = ItemNewManager::Instance()->GetDataByID(line_.leagueShop->GetItemId());
    if (!row) return;
    BagModel::SetItemFrame(Quality, *row);
    BagModel::SetItemIcon(Icon, *row);
    Name->SetText(LocalizationMgr::GetTextForKey(row->GetName()));
    const std::string label = BagModel::GetItemLabel(*row);
    TipBg->SetActive(!label.empty());
    Tips->SetText(label);
}

void AllianceShopCell::ChangeData(int index, const Value& item) {
    AllianceGoodsCell::ChangeData(index, item);
    money->SetText(std::to_string(line_.leagueShop->GetHonor()));
    AllianceModel::SetAllianceScoreImage(moneyIcon);
}

void AllianceShopCell::BuyShopBtn() {
    // Buying and ordering open the same window; the last parameter tells them apart, true here and
    // false in SupplementItem.
    UIManager::OpenPopupByName(UIName::UI_AllianceShopBuyItem_win, {line_.leagueShop, line_.Count, true});
}

void AllianceShopSupplementCell::ChangeData(int index, const Value& item) {
    AllianceGoodsCell::ChangeData(index, item);
    money->SetText(std::to_string(line_.leagueShop->GetScore()));
    AllianceModel::SetAllianceAllScoreImage(moneyIcon);
}

void AllianceShopSupplementCell::SupplementItem() {
    UIManager::OpenPopupByName(UIName::UI_AllianceShopBuyItem_win, {line_.leagueShop, line_.Count, false});
}
