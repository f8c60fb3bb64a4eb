/*
 * Looks up the item for disbanding a rally through two tables, and asks the player to confirm its
 * use. Find takes the first item that the quick-use list offers; AskToUse wraps its price and the
 * caller's action in a Purchase, which the popup's callback then offers.
 */
#include "world/marches/DisbandItem.h"

#include "city/bag/BagModel.h"
#include "city/screen/Purchase.h"
#include "content/AssetManager.h"
#include "gds/ItemQuickUse.h"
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

void DisbandItem::AskToUse(OvrenUtils::Action disband) const {
    static constexpr int kPricedInItems = 2;
    const std::string name = Word(row_->GetName());
    // The price function holds the item's id and not `this`, so the popup may outlive this object.
    const Purchase purchase{.price = [item = row_->GetId()] { return Model<BagModel>()->PriceToUse(item); },
                            .buy = std::move(disband),
                            .texts = {.Desc = Word("Tips.AggregationDissolutionCostCrystal", {name})}};
    // The count of 1 turns red if the price isn't 0, that is, if the item must be bought first.
    UIManager::OpenConfirmPopupUI(
        {Word("Tips.AggregationAndDissolution", {name}), kPricedInItems,
         purchase.price() == 0 ? "1" : "<color=#ff0000>1</color>",
         AssetManager::Instance()->LoadSpriteFromAtlas(row_->GetIcon(), AssetManager::Atlas_Item)},
        [purchase] { purchase.Offer(/*shown=*/0); });
}
