#include "world/marches/DisbandItem.h"

#include "city/bag/BagModel.h"
#include "content/AssetManager.h"
#include "gds/ItemQuickUse.h"
#include "gds/Shop.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/marches/MarchSpeedUpData.h"

std::optional<DisbandItem> DisbandItem::Find() {
    const auto offer = ItemQuickUseManager::Instance()->GetDataByID(MarchSpeed_Item_Disband);
    if (!offer || offer->GetQuickBuyItem().empty()) return std::nullopt;
    const auto row = ItemNewManager::Instance()->GetDataByID(offer->GetQuickBuyItem().front());
    return row ? std::optional(DisbandItem(row)) : std::nullopt;
}

bool DisbandItem::IsHeld() const {
    const auto held = Model<BagModel>()->GetBagInfoForId(row_->GetId());
    return held && held->count > 0;
}

std::optional<int> DisbandItem::Price() const {
    const auto shop = ShopManager::Instance()->GetDataByID(row_->GetId());
    return shop ? std::optional(shop->GetDiscountPrice()) : std::nullopt;
}

void DisbandItem::AskToUse(Delegate<void()> confirmed) const {
    static constexpr int kPricedInItems = 2;
    UIManager::OpenConfirmPopupUI(
        {Word("Tips.AggregationAndDissolution", {Word(row_->GetName())}), kPricedInItems,
         IsHeld() ? "1" : "<color=#ff0000>1</color>",
         AssetManager::Instance()->LoadSpriteFromAtlas(row_->GetIcon(), AssetManager::Atlas_Item)},
        std::move(confirmed));
}

std::string DisbandItem::BuyQuestion() const {
    return Word("Tips.AggregationDissolutionCostCrystal", {Word(row_->GetName())});
}
