/*
 * Shows the items of a purchase reward with one button, which claims them if they are earned and
 * otherwise leads to the shop. The base class holds the list and both actions, and its two
 * subclasses supply the items and decide which action applies. ShowItems has to run before Claim,
 * because the claimed list is the one that was shown.
 */
#include "events/shop/offers/RechargeThanksUI.h"

#include "content/AssetManager.h"
#include "events/shop/ShopModel.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(RechargeThanksUI, scroll)
BIND(FirstRechargeUiInfo, rechageText, OnRecharege)
BIND(CumulativeRechargeUI, titleText, rechageText, rechageBtnText, bgImage, OnRecharege)

void RechargeThanksUI::ShowItems(std::vector<Ref<ItemInfoEntity>> items) {
    itemEntityList = std::move(items);
    FillCells(scroll, itemEntityList);
}

void RechargeThanksUI::Claim(void (*request)(Delegate<void()> granted)) {
    // The items are copied into the callback, because this window closes without waiting for the
    // answer.
    request([items = itemEntityList] { UIManager::OpenRewardsTips(items); });
    CloseOnlyInCode();
}

void RechargeThanksUI::GoToShop() {
    CloseOnlyInCode();
    UIManager::OpenMenuUI(UIName::UI_Shop, {static_cast<int>(ShopType::Pay)});
}

// ---- The reward for the first purchase

void FirstRechargeUiInfo::InitUIData(const Values&) {
    // The player can buy something while the window is open, and the button's text then has to
    // change.
    AddEventHandler(EventName::UpdateFirstRecharge, &FirstRechargeUiInfo::ShowButton);
    ShowItems(ItemInfoEntity::OfPairs(ServerConfigManager::Instance()->GetFirstRechargeSpecial()));
    ShowButton();
}

void FirstRechargeUiInfo::ShowButton() {
    const auto first = Model<ShopModel>()->FirstRechargeInfo();
    rechageText->SetText(Word(first && first->recharged ? "Btn.Get" : "Btn.GoRecharge"));
}

void FirstRechargeUiInfo::OnRecharege() {
    const auto first = Model<ShopModel>()->FirstRechargeInfo();
    if (!first) return;
    // Needs a purchase whose reward is still untaken. In each other case the press leads to the
    // shop.
    first->recharged && !first->IsFirstRechargeGet ? Claim(&ShopModel::GetFirstRechargeItems) : GoToShop();
}

// ---- The rewards for all purchases together

Ref<Ovren::GDS::CumulativeRecharge> CumulativeRechargeUI::CurrentTier() {
    // The record doesn't name its tier, so the row is found by its price: a needCount of 500 picks
    // the row whose price is 500. Without a record or a matching row the result is null.
    if (const auto info = Model<ShopModel>()->CumulativeInfo())
        for (const auto& [id, tier] : CumulativeRechargeManager::Instance()->GetAllDataDict())
            if (tier->GetChargePrice() == info->needCount) return tier;
    return nullptr;
}

void CumulativeRechargeUI::InitUIData(const Values&) {
    AddEventHandler(EventName::UpdateCumulativeInfo, &CumulativeRechargeUI::ShowProgress);
    const auto info = Model<ShopModel>()->CumulativeInfo();
    if (!info) return;
    // Found before ShowProgress runs, because the progress text is taken from the tier's row and
    // is left out without one.
    cumulativeData = CurrentTier();
    ShowProgress();
    if (cumulativeData) {
        bgImage->SetSprite(AssetManager::Instance()->LoadSprite(cumulativeData->GetChargePackagePic(),
                                                                AssetManager::UISprite_Path_Bigimage));
        titleText->SetText(Word(cumulativeData->GetChargePackageName()));
    }
    std::vector<Ref<ItemInfoEntity>> items;
    // The items come from the server's record and not from the tier's row, so they are shown even
    // if no row matches.
    for (const auto& item : info->items) items.push_back(ItemInfoEntity::Of(item->id, item->count));
    ShowItems(std::move(items));
}

void CumulativeRechargeUI::ShowProgress() {
    const auto info = Model<ShopModel>()->CumulativeInfo();
    if (!info) return;
    if (cumulativeData)
        rechageText->SetText(Word(cumulativeData->GetChargePackageDes(), {info->needCount, info->curRechargeCount}));
    // With 300 of 500 the button leads to the shop, and from 500 on it claims. OnRecharege
    // compares the same two counts, so text and action agree.
    rechageBtnText->SetText(Word(info->curRechargeCount < info->needCount ? "Btn.GoRecharge" : "Btn.Get"));
}

void CumulativeRechargeUI::OnRecharege() {
    const auto info = Model<ShopModel>()->CumulativeInfo();
    if (!info) return;
    info->curRechargeCount >= info->needCount ? Claim(&ShopModel::GetCumulativeRechargeItems) : GoToShop();
}
