/*
 * Draws the page of one VIP level under a title with the player's own level and points. ShowTitle
 * fetches vipInfo from VipModel, and ShowIndexData then draws level lv from that record and the
 * level's row, so ShowTitle has to run first. Opening, resuming and RefreshVipInfo all follow this
 * order. TurnPage slides the page out, draws the neighbouring level while it is away, and slides
 * it back in.
 */
#include "events/shop/VipUI.h"

#include "city/bag/ItemCells.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/bag/ShowItemInfoTips.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "events/shop/VipEffectCell.h"
#include "events/shop/VipModel.h"
#include "gds/Vip.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "platform/Store.h"
#include "rules/ItemId.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/widgets/OvrenButton.h"
#include "ui/windows/UIManager.h"

BIND(VipUI, vipLv, progress, slider, vipBtn, win, leftPoint, rightPoint, previousLevelGo, nextLevelGo, vipName,
     vipGiftName, price, dailyGiftTime, scrollRect, buyBoxGo, buyGiftTxtGo, buyGo, buyEffect, packContents, giftBoxGo,
     getGiftGo, dailyEffect, maskManager, ClickNextLevel, ClickPreviousLevel, AddVipPoint, BuyGift, GetDailyGift,
     ClickBuyBox, ClickDailyBox)

namespace {

// Length of half a turn. Moving out and moving in each take this long, so a whole turn takes 0.4.
constexpr float kTurnTime = 0.2f;

// Gives null for a level without a row. The window finds the last level this way: if no row
// follows, there is no next page and the progress bar is full.
Ref<Ovren::GDS::Vip> RowOf(int level) { return VipManager::Instance()->GetDataByID(level); }

}  // namespace

void VipUI::InitUIData(const Values& parameters) {
    AddEventHandler(EventName::RefreshVip, &VipUI::RefreshVipInfo);
    for (const auto& box : {buyBoxGo, giftBoxGo}) maskManager->AddClickArea(box->Rect());
    vipBtn->ButtonGrayHandler.Add({this, &VipUI::GrayVipPointBtn});
    // Recorded before a turn can move the page, because each turn ends by moving it back here.
    defaultPosition = win->LocalPosition();
    ShowTitle();
    ShowIndexData(parameters[0].Or(vipInfo->vipLv));
}

void VipUI::OnResume() {
    BaseUI::OnResume();
    ShowTitle();
    ShowIndexData(lv);
}

// Updates the window after a push. The shown page stays, unless the player has reached another level.
void VipUI::RefreshVipInfo() {
    // Read before ShowTitle fetches the record again. For example, a player at level 3 who looks
    // at page 5 stays there after a push that keeps level 3, but is taken to page 4 when level 4
    // is reached.
    const int before = vipInfo->vipLv;
    ShowTitle();
    if (!inTween) ShowIndexData(vipInfo->vipLv == before ? lv : vipInfo->vipLv);
}

void VipUI::ShowTitle() {
    vipInfo = Model<VipModel>()->GetVipInfo();
    const auto next = RowOf(vipInfo->vipLv + 1);
    vipLv->SetText(Word("UI.VIPLevel", {vipInfo->vipLv}));
    if (!next) vipBtn->SetButtonGray(true, AssetManager::Instance()->LoadGrayMat());
    // The cast keeps the fraction, so 150 of 600 points gives 0.25 and not 0. The lower bound of 1
    // prevents a division by zero, and the last level shows a full bar.
    slider->SetFraction(next ? static_cast<double>(vipInfo->vipExp) / std::max(1, next->GetNeedExp()) : 1);
    progress->SetText(next ? OvrenUtils::OutOf(vipInfo->vipExp, next->GetNeedExp()) : Word("UI.VIPFullscale"));
}

// ---- The page of a VIP level

void VipUI::ShowIndexData(int Level) {
    // The exchange stores the new level and yields the old one, so the list is cleared when the
    // level changes but not when the same page is drawn again.
    if (std::exchange(lv, Level) != Level) scrollRect->ClearCells();
    previousLevelGo->SetActive(lv != 1);
    nextLevelGo->SetActive(bool(RowOf(lv + 1)));
    vipName->SetText(Word("UI.VipLevelBuff", {lv}));
    vipGiftName->SetText(Word("UI.VipLevelGift", {lv}));
    ShowPack();
    std::vector<Ref<VipEffectEntity>> effects;
    for (const auto& effect : RowOf(lv)->GetEffect())
        if (effect.size() == 2) effects.push_back(MakeRef(VipEffectEntity{lv, effect[0], effect[1]}));
    FillCells(scrollRect, effects);
    ShowDailyGift();
}

void VipUI::ShowPack() {
    rechargeGift = RechargeGiftManager::Instance()->GetDataByID(RowOf(lv)->GetRechargeGiftId());
    const bool isBought = Model<VipModel>()->IsVipBuy(lv);
    // A pack is on sale from its own level upwards until it is bought. At VIP 4, page 3 offers its
    // pack if that is still unbought, while page 5 shows neither a price nor a buy button.
    const bool isOnSale = rechargeGift && !isBought && vipInfo->vipLv >= lv;
    buyGiftTxtGo->SetActive(isBought);
    buyGo->SetActive(isOnSale);
    buyEffect->SetActive(isOnSale);
    if (isOnSale) price->SetText(Store::Current().PriceOf(rechargeGift->GetID()));
    if (!rechargeGift) return;
    auto contents = ItemInfoEntity::OfPairs(rechargeGift->GetDropShow());
    // The diamonds come from a field of their own and not from the drop list, so they are put in
    // front here.
    contents.insert(contents.begin(), ItemInfoEntity::Of(ItemId::Diamonds, rechargeGift->GetNormalDiamond()));
    FillCells(packContents, contents);
}

void VipUI::ShowDailyGift() {
    // The gift can be taken on the page of the player's present level alone. Other pages get a
    // fixed text, which differs for lower and higher levels.
    const bool isHis = lv == vipInfo->vipLv, isWaiting = isHis && !vipInfo->dailyReward;
    getGiftGo->SetActive(isWaiting);
    dailyEffect->SetActive(isWaiting);
    dailyGiftTime->Owner().SetActive(!isWaiting);
    if (!isHis)
        return dailyGiftTime->SetText(lv < vipInfo->vipLv ? Word("UI.VIPNotCollected")
                                                          : Word("UI.AlreadyReceive", {lv}));
    if (isWaiting) return;
    // The page can be drawn many times while the timer runs, so a second timer must not be
    // started. The direct call below fills in the text without waiting for the timer.
    if (!IsCallPending(&VipUI::CountDown)) CallEvery(1, &VipUI::CountDown, 1);
    CountDown();
}

// The timer goes on while another page is shown. As long as time is left, it writes on the page of
// the player's level alone, so that it doesn't replace the fixed text of the others.
void VipUI::CountDown() {
    const auto left = static_cast<int>(vipInfo->nextTime - OvrenUtils::GetCurrentSeverTime());
    if (left < 1) {
        dailyGiftTime->Owner().SetActive(false);
        CancelCall(&VipUI::CountDown);
    } else if (lv == vipInfo->vipLv) {
        dailyGiftTime->SetText(OvrenUtils::GetHoursString(left));
    }
}

void VipUI::TurnPage(int step) {
    // Presses during a turn are ignored. The flag stays set through both halves and is cleared
    // when the second one ends.
    if (std::exchange(inTween, true)) return;
    const auto exit = step > 0 ? leftPoint : rightPoint, entrance = step > 0 ? rightPoint : leftPoint;
    const auto comeBack = [this, step, entrance] {
        // The page has left on one side and jumps to the other, so that it seems to be the next
        // sheet coming in.
        win->SetPosition(entrance->Position());
        // `lv` may have changed during the animation, because a purchase shows its own page again. Then the next level
        // may not exist.
        ShowIndexData(RowOf(lv + step) ? lv + step : lv);
        Tweener::MoveLocal(win, defaultPosition, kTurnTime).SetEase(Ease::Linear).OnComplete(this, [this] {
            inTween = false;
        });
    };
    Tweener::Move(win, exit->Position(), kTurnTime).SetEase(Ease::Linear).OnComplete(this, comeBack);
}

// ---- Buttons of the window

void VipUI::AddVipPoint() { UIManager::OpenMenuUI(UIName::UI_AddVIP); }
void VipUI::GrayVipPointBtn() { UIManager::OpenConfirmPopupUI({Word("ToolRecoveryTips1")}); }

void VipUI::ClickBuyBox() {
    if (rechargeGift) ShowContents(*buyBoxGo, rechargeGift->GetDropShow(), Word("UI.TimePurchasing"));
}

// Uses the level of the shown page, so the player can look into the gifts of other levels too.
void VipUI::ClickDailyBox() { ShowContents(*giftBoxGo, RowOf(lv)->GetVIPDailyGiftBag(), ""); }

void VipUI::ShowContents(const SceneObject& box, const std::vector<std::vector<int32_t>>& items, std::string title) {
    const auto request = ShowItemTipsEntity::At(*box.Rect(), ItemInfoEntity::OfPairs(items), std::move(title));
    request->direction = TipsDirection::Horizontal;
    request->sizeDelta.y = 0;
    request->clickEvent = maskManager->GetClickEvent();
    ShowItemInfoTips::Show(request);
}

void VipUI::BuyGift() {
    // Keeps the level at the time of the press, because the player may have turned the page before
    // the purchase ends.
    Store::Current().Buy({.offer = rechargeGift->GetID()}, {this, [this, page = lv] { ShowIndexData(page); }});
}

void VipUI::GetDailyGift() {
    // Built before the order is sent, so the reward window shows the gift of the level that the
    // player had when asking for it.
    std::vector<Ref<Msg::BagInfo>> gift;
    for (const auto& item : ItemInfoEntity::OfPairs(RowOf(vipInfo->vipLv)->GetVIPDailyGiftBag()))
        gift.push_back(MakeRef(Msg::BagInfo{.id = item->id, .count = item->count}));
    SendOrder(Msg::GetVipDailyReward{}, [gift] { UIManager::OpenMenuUI(UIName::UI_DropItem, {gift}); });
}
