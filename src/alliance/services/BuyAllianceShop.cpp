/*
 * Runs one dialog in two modes, held in BuyAndSupplement: the player spends honour on goods in
 * stock, or the alliance's funds pay for an order. GetAllianceBuyInfo chooses the mode from
 * wantsToBuy_ and stock_, and Price and Funds read that flag, so the mode has to be settled before
 * a price, limit or text is computed. The slider holds the chosen number, and RefreshShopCount
 * redraws the texts from it. AskStock brings a newer stock and chooses again, so the mode can flip
 * while the window is open. The button branches on the same flag.
 */
#include "alliance/services/BuyAllianceShop.h"

#include "city/bag/BagModel.h"
#include "core/OvrenUtils.h"
#include "events/shop/ShopModel.h"
#include "gds/ItemNew.h"
#include "gds/LeagueShop.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/ChatType.h"
#include "social/chat/ChatModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(BuyAllianceShop, TitleDesc, Quality, Icon, MoneyIcon, Name, HaveCount, Desc, Tips, MaxCount, Money, TipsBg, slider,
     HaveInventory, NoInventory, BuyResource, SupplementResource, AddCount, ReduceCount, RefreshShopCount,
     BuyAllianceShopItem)

void BuyAllianceShop::InitUIData(const Values& parameters) {
    leagueShop = parameters[0].As<AllianceModel::Goods>();
    stock_ = parameters[1].As<int>();
    wantsToBuy_ = parameters[2].As<bool>();
    TitleDesc->SetText(Word("UI.Tips"));
    ShowItem();
    GetAllianceBuyInfo();
    // Comes after GetAllianceBuyInfo has set the slider's range, which includes 1 in both modes.
    slider->SetValue(1);
    Model<AllianceModel>()->Follow({this, &BuyAllianceShop::AskStock});
}

void BuyAllianceShop::OnResume() {
    BaseUI::OnResume();
    GetAllianceBuyInfo();
}

void BuyAllianceShop::AskStock() {
    const auto take = [this](const std::map<int, int>& stock) {
        const auto held = stock.find(leagueShop->GetID());
        // Goods that the answer doesn't list count as sold out, so a missing id gives 0 rather
        // than keeping the old stock.
        stock_ = held == stock.end() ? 0 : held->second;
        GetAllianceBuyInfo();
    };
    AllianceModel::GetAllianceShopData({this, take});
}

int BuyAllianceShop::Count() const { return static_cast<int>(slider->GetValue()); }
int BuyAllianceShop::Price() const { return BuyAndSupplement ? leagueShop->GetHonor() : leagueShop->GetScore(); }
int BuyAllianceShop::Funds() const {
    return BuyAndSupplement ? Model<PlayerInfoModel>()->GetPlayerInfo()->allianceScore
                            : Model<AllianceModel>()->GetAllianceInfo()->Score;
}

// Switches between buying and ordering: sold-out goods can only be ordered. If another member buys the last piece or
// orders more, the button changes its meaning. Touches are then blocked for a moment, because the player's finger may
// already be on it.
void BuyAllianceShop::GetAllianceBuyInfo() {
    constexpr double kTimeToRead = 1;
    // With wantsToBuy_ true and a stock of 0, isSoldOut is true and buys is false, so the window
    // turns to ordering. wantsToBuy_ itself stays true, which lets a later answer with new stock
    // turn it back to buying.
    const bool isSoldOut = wantsToBuy_ && stock_ < 1, buys = wantsToBuy_ && !isSoldOut;
    // The exchange must stand left of the &&: it stores the new mode even on the first run, when
    // isRead_ is still false and no touches need blocking.
    if (std::exchange(BuyAndSupplement, buys) != buys && isRead_) {
        surprise_.emplace();
        CallAfter(kTimeToRead, &BuyAllianceShop::EndSurprise);
    }
    isRead_ = true;
    const bool chooses = BuyAndSupplement || Model<AllianceModel>()->IsLeader();
    HaveInventory->SetActive(chooses);
    NoInventory->SetActive(!chooses);
    BuyResource->SetActive(BuyAndSupplement);
    SupplementResource->SetActive(!BuyAndSupplement);
    BuyAndSupplement ? AllianceModel::SetAllianceScoreImage(MoneyIcon)
                     : AllianceModel::SetAllianceAllScoreImage(MoneyIcon);
    HaveCount->SetText(BuyAndSupplement
                           ? Word("UI.HaveCount", {Model<BagModel>()->GetBagInfoForId(leagueShop->GetItemId())->count})
                           : Word("UI.LeagueStock", {stock_}));

    // The divisor is at least 1, so a price of 0 can't divide by zero. `most` is at least 1 too,
    // which keeps the slider's range valid when nothing is affordable. Funds of 250 at a price of
    // 100 give affordable = 2.
    const int affordable = Funds() / std::max(Price(), 1), most = std::max(affordable, 1);
    // A buyer sees the whole stock as the maximum, even if the slider ends earlier: with 5 in
    // stock and money for 2, the texts count up to 5 and the slider stops at 2. An order has no
    // stock limit and shows what the funds cover.
    itemCount = BuyAndSupplement || (isSoldOut && affordable < 1) ? stock_ : most;
    slider->SetWholeNumbers(true);
    // A buyer with enough honour gets a range from 0, so a single piece gives 0 to 1 instead of a
    // range without length. RefreshShopCount turns the 0 back into 1.
    slider->SetRange(BuyAndSupplement && affordable > 0 ? 0 : 1, BuyAndSupplement ? std::min(most, stock_) : most);
    // Called directly because a change of mode alters price and maximum even if the slider's value
    // stays the same.
    RefreshShopCount();
}

void BuyAllianceShop::ShowItem() {
    const auto item = ItemNewManager::Instance()->GetDataByID(leagueShop->GetItemId());
    BagModel::SetItemFrame(Quality, *item);
    BagModel::SetItemIcon(Icon, *item);
    Name->SetText(Word(item->GetName()));
    TipsBg->SetActive(item->GetAddWord() != "na");
    Tips->SetText(Word(item->GetAddWord()));
}

// ---- Choosing the number of pieces ----

void BuyAllianceShop::AddCount() { slider->SetValue(Count() + 1); }
void BuyAllianceShop::ReduceCount() {
    // Stops at 1, although the slider's own range may begin at 0.
    if (Count() > 1) slider->SetValue(Count() - 1);
}

void BuyAllianceShop::RefreshShopCount() {
    if (Count() < 1) return slider->SetValue(1);
    MaxCount->SetText(OvrenUtils::OutOf(Count(), itemCount));
    ShowItemDesc();
}

void BuyAllianceShop::ShowItemDesc() {
    const int cost = Price() * Count();
    // The slider's limit keeps the total within the funds unless not even one piece is affordable.
    // The count is then 1, so the price of one piece, shown in red, is also the total.
    Money->SetText(cost <= Funds() ? std::to_string(cost) : fmt::format("<color=\"#FF0000\">{}</color>", Price()));
    Desc->SetText(ShopModel::GetShopBuyDesc(leagueShop->GetItemId(), Desc, Count()));
}

// ---- The button. If the player's honour or the alliance's funds are too low, it offers to donate, which brings more.
// ----

void BuyAllianceShop::BuyAllianceShopItem() {
    // Tested before the funds, because a member who can only send a reminder spends nothing.
    if (!BuyAndSupplement && !Model<AllianceModel>()->IsLeader()) {
        CloseUI();
        return RemindSupplement();
    }
    // Comparing with the price of one piece is enough, since the slider already ends at the
    // affordable number.
    if (Funds() < Price())
        return UIManager::OpenConfirmPopupUI({Word("Tips.LeagueShopPoorPoint"), 0, Word("Btn.go")},
                                             {this, &BuyAllianceShop::GoDonating});
    BuyAndSupplement ? BuyAllianceItem() : SupplementAllianceItem();
}

void BuyAllianceShop::GoDonating() {
    CloseImmediate(true);
    if (!BuyAndSupplement) OvrenEventManager::SendMessage(EventName::RefreshDisplayInterface);
    UIManager::OpenMenuUI(UIName::UI_AllianceTech);
}

void BuyAllianceShop::BuyAllianceItem() {
    // Count and name are copied when the request is sent, so the notice tells what was bought even
    // if the window has gone by the time the answer arrives. Only closing the window needs `self`,
    // which is tested first.
    AllianceModel::BuyShopItem(leagueShop->GetID(), Count(),
                               [self = Handle(this), count = Count(), name = Name->GetText()] {
                                   UIManager::ShowNoticeByLangueKey("Tips.BuyItemTips", {count, name});
                                   if (self) self->CloseImmediate(false);
                               });
}

void BuyAllianceShop::SupplementAllianceItem() {
    AllianceModel::OrderShopItem(leagueShop->GetID(), Count(), {this, [this] { CloseImmediate(false); }});
}

// Reminds the officers to order goods, by a message in the alliance's chat. The pause between two reminders applies to
// all goods together.
void BuyAllianceShop::RemindSupplement() {
    static constexpr int kRemindPause = 60;
    // RemindTime is the moment from which the next reminder is allowed. After one at 1000 it is
    // 1060, so a try at 1045 shows 15 seconds left and sends nothing.
    if (const int64_t left = Model<AllianceModel>()->RemindTime - OvrenUtils::GetCurrentSeverTime(); left > 0)
        return UIManager::ShowNoticeByLangueKey("UI.RemindReplenishment", {left});
    const Msg::ChatContent line{.MsgType = ChatContentType::ChatNormal,
                                .Chars = Word("Tips.NoStock", {Name->GetText()})};
    // The pause starts in the callback, not at the tap. The callback captures nothing from the
    // window, so it doesn't depend on the window still being open.
    Model<ChatModel>()->SendChat(ChatChannelType::ChatTypeAlliance, MakeRef<Msg::ChatContent>(line), [] {
        Model<AllianceModel>()->RemindTime = OvrenUtils::GetCurrentSeverTime() + kRemindPause;
    });
}
