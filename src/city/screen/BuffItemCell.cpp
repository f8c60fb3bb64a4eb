#include "city/screen/BuffItemCell.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemCellEntity.h"
#include "core/OvrenEventManager.h"
#include "gds/Shop.h"
#include "msg/bag.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
#include "protocol/RouteName.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"

BIND(BuffItemCell)
TEMPLATES(BuffItemCell, "BuffItem_cell")

void BuffItemCell::ChangeData(int index, const Value& item) {
    itemId_ = item.As<int>();
    const auto held = Model<BagModel>()->GetBagInfoForId(itemId_);
    UseItemCell::ChangeData(index, MakeRef<ItemCellEntity>(ItemCellEntity{.bagInfo = held}));
}

void BuffItemCell::ClickUseBtn() { SendUse(/*isBuy=*/false); }

void BuffItemCell::ClickBuyBtn() {
    const auto offer = ShopManager::Instance()->GetDataByID(itemId_);
    OvrenUtils::OpenPurchaseUi(offer ? offer->GetDiscountPrice() : 0, {this, [this] { SendUse(/*isBuy=*/true); }});
}

void BuffItemCell::SendUse(bool isBuy) const {
    AskServer(RouteName::UseBuffItem, Msg::UseBuffItem{.itemId = itemId_, .count = 1, .isBuy = isBuy},
              [id = itemId_, window = GetComponentInParents<BaseUI>()] {
                  if (window) window->CloseImmediate(false);
                  OvrenEventManager::SendMessage(EventName::RefreshBuffInterface, id);
              });
}
