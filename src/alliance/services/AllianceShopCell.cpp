#include "alliance/services/AllianceShopCell.h"

#include "alliance/members/AllianceModel.h"
#include "city/bag/BagModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "gds/ItemNew.h"
#include "gds/LeagueShop.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(AllianceShopCell, Quality, Icon, moneyIcon, Name, Desc, Tips, money, TipBg, BuyShopBtn)
TEMPLATES(AllianceShopCell, "AllianceShop_cell")

int AllianceShop::Price() const { return std::max(1, isOrder ? leagueShop->GetScore() : leagueShop->GetHonor()); }
int AllianceShop::Funds() const {
    return isOrder ? Model<AllianceModel>()->GetAllianceInfo()->Score
                   : Model<PlayerInfoModel>()->GetPlayerInfo()->allianceScore;
}
std::string AllianceShop::MoneyIcon() const { return isOrder ? "UI_AllianceContribution" : "UI_UnionIntegral"; }

void AllianceShopCell::ChangeData(int index, const Value& item) {
    mIndex = index;
    line_ = item.As<AllianceShop>();
    money->SetText(OvrenUtils::GetStrForNumber(int64_t{line_.Price()}));
    moneyIcon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(line_.MoneyIcon(), AssetManager::Atlas_UI));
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

void AllianceShopCell::BuyShopBtn() { UIManager::OpenPopupByName(UIName::UI_AllianceShopBuyItem_win, {line_}); }
