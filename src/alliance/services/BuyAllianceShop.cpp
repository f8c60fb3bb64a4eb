#include "alliance/services/BuyAllianceShop.h"

#include "alliance/members/AllianceModel.h"
#include "city/bag/BagModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "gds/ItemNew.h"
#include "gds/LeagueShop.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/AmountChooser.h"
#include "ui/windows/UIManager.h"

BIND(BuyAllianceShop, title, Quality, Icon, Name, HaveCount, Desc, amount, MoneyIcon, Money, confirmText,
     BuyAllianceShopItem)
TEMPLATES(BuyAllianceShop, "AllianceShopBuyItem_win")

namespace {

constexpr const char* kTooDear = "E0604F";
constexpr int kMostOrdered = 999;

}  // namespace

void BuyAllianceShop::InitUIData(const Values& parameters) {
    line_ = parameters[0].As<AllianceShop>();
    const int item = line_.leagueShop->GetItemId();
    const auto row = ItemNewManager::Instance()->GetDataByID(item);
    if (!row) return CloseImmediate(true);
    BagModel::SetItemFrame(Quality, *row);
    BagModel::SetItemIcon(Icon, *row);
    Name->SetText(Word(row->GetName()));
    title->SetText(Word(line_.isOrder ? "UI.OrderForAlliance" : "UI.BuyFromAlliance"));
    confirmText->SetText(Word(line_.isOrder ? "Btn.Order" : "Btn.Buy"));
    HaveCount->SetText(line_.isOrder ? Word("UI.LeagueStock", {line_.Count})
                                     : Word("UI.HaveCount", {Model<BagModel>()->GetBagInfoForId(item)->count}));
    MoneyIcon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(line_.MoneyIcon(), AssetManager::Atlas_UI));
    const int most = std::min(line_.Funds() / line_.Price(), line_.isOrder ? kMostOrdered : line_.Count);
    amount->Init(1, most, {this, &BuyAllianceShop::ShowItemDesc});
    ShowItemDesc();
}

void BuyAllianceShop::ShowItemDesc() {
    const int cost = line_.Price() * amount->Count();
    const std::string price = OvrenUtils::GetStrForNumber(int64_t{cost});
    Money->SetText(cost <= line_.Funds() ? price : OvrenUtils::GetStringWithSpecialColor(price, kTooDear));
    Desc->SetText(BagModel::GetItemDesc(line_.leagueShop->GetItemId(), amount->Count()));
}

// Whoever has too little is shown how to get more: by giving for technologies.
void BuyAllianceShop::BuyAllianceShopItem() {
    if (line_.Funds() < line_.Price()) {
        const char* reason = line_.isOrder ? "Tips.LeagueShopPoorPoint" : "Tips.TooLittleHonour";
        return UIManager::OpenConfirmPopupUI({Word(reason), 0, Word("Btn.go")},
                                             {this, [this] {
                                                  CloseImmediate(true);
                                                  UIManager::OpenMenuUI(UIName::UI_AllianceTech);
                                              }});
    }
    const int count = amount->Count(), id = line_.leagueShop->GetID();
    if (line_.isOrder) return AllianceModel::OrderShopItem(id, count, {this, [this] { CloseImmediate(false); }});
    AllianceModel::BuyShopItem(id, count,
                               {this, [this, count] {
                                    UIManager::ShowNoticeByLangueKey("Tips.BuyItemTips", {count, Name->GetText()});
                                    CloseImmediate(false);
                                }});
}
