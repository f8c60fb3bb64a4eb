#include "events/shop/tabs/ShopPayUIInfo.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "events/shop/ShopModel.h"
#include "net/ModelManager.h"
#include "platform/Store.h"
#include "rules/Offers.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(ShopPayUIInfo, loopScrollRectPay)
BIND(RechargeShopCell, Icon, Name, Diamond, Price, AddBonus, FirstCharge, firstIcon, BuyDiamond)

void ShopPayUIInfo::OnCreate() { loopScrollRectPay->RegisterHandler({this, &ShopPayUIInfo::OnGetRecharge}); }

void ShopPayUIInfo::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    OnGetRecharge({});
}

void ShopPayUIInfo::OnGetRecharge(Handle<BaseItemData> /*item*/) {
    Model<ShopModel>()->GetRecharGiftDataInfo(OfferList::Diamonds, {this, &ShopPayUIInfo::ShowPacks});
}

void ShopPayUIInfo::ShowPacks(const Msg::RechargeGiftListS2C& list) {
    ShopModel::GiftRows packs;
    for (const auto& offer : list.List)
        if (const auto row = RechargeGiftManager::Instance()->GetDataByID(offer->Id)) packs.push_back(row);
    std::ranges::stable_sort(packs, {}, [](const auto& pack) { return pack->GetOrder(); });
    FillCells(loopScrollRectPay, packs);
}

void RechargeShopCell::ChangeData(int, const Value& item) {
    rechargeGift = item.As<Ref<Ovren::GDS::RechargeGift>>();
    Icon->SetSprite(AssetManager::Instance()->LoadSprite(rechargeGift->GetMoneyLevelIcon(),
                                                         AssetManager::UISprite_Path_RechargeGiftPath));
    Name->SetText(Word(rechargeGift->GetRechargeGiftName()));
    Diamond->SetText(OvrenUtils::GetStrForNumber(int64_t{rechargeGift->GetNormalDiamond()}));
    Price->SetText(Store::Current().PriceOf(rechargeGift->GetID()));
    const bool isFirst = rechargeGift->GetIsLimit();
    const int64_t extra = rechargeGift->GetExtraDiamond();
    firstIcon->SetActive(isFirst);
    FirstCharge->SetText(isFirst ? Word("UI.FirstRecharge") : "");
    AddBonus->SetText(isFirst || extra != 0 ? Word("UI.RechargetDouble", {OvrenUtils::GetStrForNumber(extra)}) : "");
}

void RechargeShopCell::BuyDiamond() {
    const auto bought = [this, isLimited = rechargeGift->GetIsLimit()] {
        if (isLimited) OnClick();
    };
    Store::Current().Buy({.offer = rechargeGift->GetID()}, {this, bought});
}
