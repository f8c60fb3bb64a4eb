/*
 * Shows one offer in a list cell and starts its purchase. ChangeData keeps the offer in gift_,
 * which the helpers read, and then takes name, picture, bonus and contents from the operator's
 * record if there is one, otherwise from the table row. The price and the purchase use the row in
 * both cases. A repeated call updates the remaining time, and when the offer ends or a limited one
 * is bought, OnClick has the list fetched again.
 */
#include "events/shop/tabs/ShopGiftCell.h"

#include "city/buildings/BuildingInfoModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/RechargeGiftEdit.h"
#include "gds/Shop.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "platform/Store.h"
#include "rules/Offers.h"
#include "rules/RewardRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(ShopGiftCell, Name, Discount, AddBonus, AwardDesc, Price, Limit, limitCountText, MaxIcon, DiscountGo, bonusGo,
     singlyGo, singly, recommend, hot, newGo, loopScrollRectGiftInfo, BuyGift)
BIND(ShopGiftContentCell, ClickShowTips)

namespace {
enum CornerMark { kRecommendedMark = 1, kHotMark = 2 };
constexpr int kDailyGiftType = 3;
}  // namespace

void ShopGiftCell::ChangeData(int, const Value& item) {
    if (!item.Is<Ref<GetGiftData>>()) return;
    const auto gift = item.As<Ref<GetGiftData>>();
    // Compares with the old offer, so this must come before the assignment to gift_. A refresh of
    // the same offer keeps its cells.
    if (!gift_ || gift_->serverId != gift->serverId) loopScrollRectGiftInfo->ClearCells();
    gift_ = gift;
    const auto& row = *gift_->clientGift;
    gift_->serverGift ? ShowOperators(*gift_->serverGift) : ShowRow(row);
    newGo->SetActive(!gift_->serverGift && row.GetGiftType() == kDailyGiftType && row.GetIsFree());
    AwardDesc->SetText(Word("UI.GiftBagCrystal"));
    Price->SetText(row.GetNowPrice() == 0 ? Word("UI.Free") : Store::Current().PriceOf(row.GetID()));

    // On the first day, only the operator's offers hurry the player to buy.
    const bool isQuiet = !gift_->serverGift && Model<HeroModel>()->IsFirstDay();
    // Hides the text only. The repeated call below still runs on the first day, so the list is
    // fetched again when the offer ends.
    Limit->Owner().SetActive(!gift_->ends.IsOver() && !isQuiet);
    // The cell is filled repeatedly, and without the check each filling would add another call.
    // One is enough, because LimitTime reads the current gift_.
    if (!gift_->ends.IsOver() && !IsCallPending(&ShopGiftCell::LimitTime)) CallEvery(1, &ShopGiftCell::LimitTime, 1);
    ShowTimeLeft();
    limitCountText->Owner().SetActive(gift_->buyCount >= 1);
    limitCountText->SetText(
        Word(IsLimitOfMonth(row.GetLimit()) ? "Btn.ShopLeftThisMonth" : "Btn.ShopBuyLimit", {gift_->buyCount}));
}

void ShopGiftCell::ShowRow(const Ovren::GDS::RechargeGift& row) {
    Name->SetText(Word(row.GetRechargeGiftName()));
    ShowPicture(row.GetBackgroup());
    ShowBonus(row.GetDiscountShow(), row.GetNormalDiamond(), row.GetExtraDiamond(), row.GetSmallIconType());
    std::vector<Ref<GiftShopNumber>> contents;
    for (const auto& line : RewardRules::ItemsFor(row.GetDropShow(), Model<BuildingInfoModel>()->GetShipLevel()))
        contents.push_back(MakeRef(GiftShopNumber{line[0], line[1]}));
    ShowContents(contents);
}

void ShopGiftCell::ShowOperators(const Msg::RechargeGiftInfo& offer) {
    Name->SetText(offer.Name);
    if (const auto banner = RechargeGiftEditManager::Instance()->GetDataByID(offer.BannerId))
        ShowPicture(banner->GetIcon());
    ShowBonus(offer.Offer, offer.BaseMoney, offer.ExtraMoney, offer.Tag);
    std::vector<Ref<GiftShopNumber>> contents;
    for (const auto& line : offer.Items)
        contents.push_back(MakeRef(GiftShopNumber{line->Id, line->Count, line->Index}));
    // Lines with the same index keep the server's order: indexes 2, 1, 1 become 1, 1, 2.
    std::ranges::stable_sort(contents, {}, [](const auto& line) { return line->index; });
    ShowContents(contents);
}

// Beside the contents stands what they would cost one by one in the tab with items, if that sells all of them.
void ShopGiftCell::ShowContents(const std::vector<Ref<GiftShopNumber>>& contents) {
    FillCells(loopScrollRectGiftInfo, contents);
    int64_t sum = 0;
    // A free or empty offer gets no comparison. Once false, the flag stays false, so a single item
    // that isn't sold hides the sum.
    bool areAllSold = gift_->clientGift->GetNowPrice() > 0 && !contents.empty();
    for (const auto& line : contents) {
        const auto goods = ShopManager::Instance()->GetDataByID(line->id);
        areAllSold &= goods && goods->GetIsShow();
        // Widened before multiplying, because a price of 50,000 times 50,000 pieces gives
        // 2,500,000,000, too much for 32 bits.
        if (goods) sum += int64_t{goods->GetDiscountPrice()} * line->num;
    }
    singlyGo->SetActive(areAllSold);
    singly->SetText(OvrenUtils::GetStrForNumber(sum));
}

void ShopGiftCell::ShowPicture(const std::string& picture) {
    MaxIcon->SetSprite(AssetManager::Instance()->LoadSprite(picture, AssetManager::UISprite_Path_RechargeGiftPath));
}

void ShopGiftCell::ShowBonus(int discount, int diamonds, int extra, int mark) {
    Discount->SetText(fmt::format("{}%", discount));
    DiscountGo->SetActive(discount > 0 && gift_->showType != ShopType::Daily);
    bonusGo->SetActive(diamonds >= 1);
    // 500 diamonds with 50 extra give "500+50", without extra just "500". Extra diamonds alone
    // don't show the bonus, since bonusGo depends on the normal ones.
    AddBonus->SetText(extra < 1 ? std::to_string(diamonds) : fmt::format("{}+{}", diamonds, extra));
    recommend->SetActive(mark == kRecommendedMark);
    hot->SetActive(mark == kHotMark);
}

void ShopGiftCell::ShowTimeLeft() {
    const int left = gift_->ends.Left();
    Limit->SetText(left > 0 ? Word("UI.FlashSales", {OvrenUtils::GetHoursString(left)}) : "");
}

// Updates the text with the remaining time. When the offer has ended, fetches the list of offers again.
void ShopGiftCell::LimitTime() {
    ShowTimeLeft();
    if (!gift_->ends.IsPast()) return;
    // Stops before asking, or every further call would ask again until the answer arrives.
    // ChangeData starts the call again for an offer with time left.
    CancelCall(&ShopGiftCell::LimitTime);
    if (Owner().IsActiveInScene()) OnClick();
}

void ShopGiftCell::BuyGift() {
    // The flag is copied now, because the cell may hold another offer by the time the purchase is
    // done.
    const auto bought = [this, isLimited = gift_->clientGift->GetIsLimit()] {
        if (isLimited) OnClick();
    };
    // An operator's offer is sold under a table row's id, so the server's own id goes along to
    // identify it; 0 stands for an offer from the tables.
    Store::Current().Buy({.offer = gift_->clientGift->GetID(), .serverOffer = gift_->serverGift ? gift_->serverId : 0},
                         {this, bought});
}

void ShopGiftContentCell::ChangeData(int, const Value& item) {
    const auto line = item.As<Ref<GiftShopNumber>>();
    if (ShowItem(line->id)) count->SetText(std::to_string(line->num));
}

void ShopGiftContentCell::ClickShowTips() { ShowHeldTips(*Owner().Rect()); }
