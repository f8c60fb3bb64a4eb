#include "platform/Store.h"

#include "core/OvrenEventManager.h"
#include "engine/device/Device.h"
#include "events/shop/ShopModel.h"
#include "gds/RechargeGift.h"
#include "msg/shop.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
#include "platform/PlatformSettings.h"
#include "rules/Offers.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

Store& Store::Current() { return Engine::Get<LocalStore>(); }

std::string LocalStore::PriceOf(int offer) const {
    const auto row = RechargeGiftManager::Instance()->GetDataByID(offer);
    if (!row) return "";
    return row->GetNowPrice() > 0 ? row->GetNowPriceShow() : Word("UI.Free");
}

void LocalStore::Buy(Order order, Delegate<void()> completed) {
    const auto row = RechargeGiftManager::Instance()->GetDataByID(order.offer);
    if (!row) return LogError("The store has no offer {}", order.offer);
    const auto operators = Model<ShopModel>()->GetServerGift(order.serverOffer);
    const int id = operators ? operators->Id : row->GetID();
    const auto deliver = [row, id, completed] {
        AskServer(kLocalPurchaseRoute, Msg::BuyItem{.id = id, .count = 1}, [row, id, completed] {
            Model<ShopModel>()->RemoveServerGift(id);
            UIManager::ShowNoticeByLangueKey("Store.Delivered");
            completed();
            if (row->GetLimit() > 0) OvrenEventManager::SendMessage(EventName::RechargeResultInSDK);
        });
    };
    if (order.isTrial || row->GetNowPrice() <= 0) return deliver();
    const std::string name = operators ? operators->Name : Word(row->GetRechargeGiftName());
    UIManager::OpenConfirmPopupUI({Word("Store.Ask", {name, PriceOf(order.offer)})}, deliver);
}

void LocalStore::ManageSubscriptions() { Device::Current().OpenPage(PlatformSettings::Load()->subscriptionsPage); }
