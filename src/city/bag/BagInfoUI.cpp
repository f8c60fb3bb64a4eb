#include "city/bag/BagInfoUI.h"

#include "city/bag/BagItem.h"
#include "core/OvrenUtils.h"
#include "engine/input/TapJudge.h"
#include "events/shop/ShopModel.h"
#include "gds/ServerConfig.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "rules/ItemId.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/AmountChooser.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/widgets/RedPointToggle.h"
#include "ui/windows/UIManager.h"

BIND(BagInfoUI, Toggles, scrollView, noItem, itemDataGo, itemIcon, qulityBg, itemName, itemTips, tipBg, itemCount,
     itemDesc, RecoveryDesc, useTxtGo, amount, useBtnGo, ClickAllTab, ClickSpeedUpTab, ClickWarTab, ClickResourceTab,
     ClickOtherTab, ClickHeroTab, ClickUse, LeaveHotShopDisplay)

namespace {

// With this value of an item's MultiUseDefault, the window first proposes to use 1 piece. With any other value it
// proposes all pieces.
constexpr int kStartsWithOne = 2;

// Returns the name of the window in which the item is used. It is empty if the bag itself uses the item.
std::string_view WindowOf(int item) {
    const auto config = ServerConfigManager::Instance();
    if (item == config->GetChangeNameItemID()) return UIName::UI_ChangeName_win;
    if (item == config->GetGashaponGoldItemId() || item == config->GetGashaponNormalItemId()) return UIName::UI_Gacha;
    if (item == ItemId::TitanCore || item == ItemId::TitanScrap) return UIName::UI_TitanInfo;
    return "";
}

// Adds the contents of a chest to the bag, because the server sends no push about them, and shows them.
void TakeDrops(const BagModel::Items& drops) {
    const auto bag = Model<BagModel>();
    for (const auto& drop : drops) bag->AddNewItemTips(*drop);
    bag->UpdateDropItems(drops);
    UIManager::OpenMenuUI(UIName::UI_DropItem, {drops});
    OvrenEventManager::SendMessage(EventName::Refresh_ItemAwardSum);
}

void ShowUsed(const Ovren::GDS::ItemNew& item, int count, Vector3 place) {
    BagModel::TellUsed(item.GetId(), count);
    if (item.GetItemType() != static_cast<int>(BagType::Resource)) return;
    const int64_t amount = int64_t{count} * BagModel::GetItemEffectValue(item);
    OvrenUtils::ShowIconTween(item.GetId(), static_cast<int>(std::min<int64_t>(amount, INT32_MAX)), place);
}

}  // namespace

void BagInfoUI::InitUIData(const Values&) {
    AddEventHandler(EventName::Refresh_BagItemData, &BagInfoUI::RefreshScrollViewData);
    CallEvery(1, &BagInfoUI::CheckSale, 1);
    scrollView->RegisterHandler({this, &BagInfoUI::ClickItem});
    if (Toggles.front()->IsOn())
        OpenPage(true, SelectBagType);
    else
        Toggles.front()->SetOn(true);
}

void BagInfoUI::OnResume() {
    BaseUI::OnResume();
    BagTypeRedTips();
}

// Removes the red points of all new items when the window closes, because the player has seen the items in it.
void BagInfoUI::OnDestroy() {
    BaseUI::OnDestroy();
    if (const auto bag = Model<BagModel>()) bag->RemoveEachitemAddCount();
    OvrenEventManager::SendMessage(EventName::Refresh_ItemAwardSum);
}

void BagInfoUI::LeaveHotShopDisplay() { UIManager::OpenMenuUI(UIName::UI_Shop, {static_cast<int>(ShopType::Hot)}); }

// ---- Pages

void BagInfoUI::OpenPage(bool isOn, BagType page) {
    if (!isOn) return;
    SelectBagType = page;
    currentItem = nullptr;
    scrollView->ClearCells();
    RefreshScrollViewData(Value());
}

void BagInfoUI::BagTypeRedTips() {
    for (const auto& toggle : Toggles)
        toggle->ShowRedPoint(Model<BagModel>()->IsShowNewItemTips(static_cast<BagType>(toggle->Index)));
}

// Shows the items of the open tab. The selected item stays selected as long as the player has any of it. After that,
// the first item is selected.
void BagInfoUI::RefreshScrollViewData(const Value&) {
    BagTypeRedTips();
    const auto items = Model<BagModel>()->GetBagList(SelectBagType);
    noItem->SetActive(items.empty());
    itemDataGo->SetActive(!items.empty());
    scrollView->Owner().SetActive(!items.empty());
    if (items.empty()) return;
    const auto chosen =
        std::ranges::find_if(items, [&](const auto& item) { return currentItem && item->id == currentItem->id; });
    const int index = chosen == items.end() ? 0 : static_cast<int>(chosen - items.begin());
    // Scrolls back to the top, because the first item is now selected.
    if (chosen == items.end()) scrollView->ClearCells();
    Values cells(items.begin(), items.end());
    // Empty cells fill up the first row.
    cells.resize(std::max<size_t>(cells.size(), scrollView->contentConstraintCount()));
    scrollView->CurSelectIndex = index;
    FillCells(scrollView, cells);
    // If the selected cell is out of view, it doesn't notify the window, so the details are shown here.
    if (!scrollView->GetCellPositionForIndex(index)) ShowDetails(items[index]);
}

// ---- The chosen item

void BagInfoUI::ClickItem(Handle<BaseItemData> cell) {
    const auto before = std::exchange(CurBagitemCell, Cast<BagItem>(cell));
    if (before && before != CurBagitemCell) before->CancleSelectItem();
    BagTypeRedTips();
    ShowDetails(CurBagitemCell->GetBagInfo());
}

// Shows the item's details. If the window shows the same item already, the number that the player has chosen is kept.
void BagInfoUI::ShowDetails(BagModel::Item item) {
    const bool isSame = currentItem && row_ && currentItem->id == item->id && row_->GetId() == item->id;
    currentItem = std::move(item);
    row_ = ItemNewManager::Instance()->GetDataByID(currentItem->id);
    RefreshSelectItemData(isSame                                         ? amount->Count()
                          : row_->GetMultiUseDefault() == kStartsWithOne ? 1
                                                                         : currentItem->count);
}

void BagInfoUI::RefreshSelectItemData(int64_t chosen) {
    BagModel::SetItemIcon(itemIcon, *row_);
    BagModel::SetItemFrame(qulityBg, *row_);
    itemName->SetText(LocalizationMgr::GetTextForKey(row_->GetName()));
    itemCount->SetText(LocalizationMgr::GetTextForKey("UI.HaveCount", {currentItem->count}));
    const std::string label = BagModel::GetItemLabel(*row_);
    tipBg->SetActive(!label.empty());
    itemTips->SetText(label);

    amount->Init(1, currentItem->count, {this, &BagInfoUI::ShowItemDesc});
    amount->SetCount(chosen);
    ShowItemDesc();
}

void BagInfoUI::ShowItemDesc() {
    const int id = row_->GetId();
    itemDesc->SetText(row_->GetPackageUse() ? BagModel::GetItemDesc(id, Count())
                                            : ShopModel::GetShopBuyDesc(id, itemDesc, 1));
    CheckRecoveryState();
}

// Updates the item's button: it sells the item if that is possible, and otherwise uses it.
void BagInfoUI::CheckRecoveryState() {
    sale_ = FindSale();
    useBtnGo->SetActive(row_->GetPackageUse() || sale_);
    useTxtGo->SetText(Word(sale_ ? "UI.BtnRecovery" : "UI.BtnUse"));
    amount->Owner().SetActive(useBtnGo->IsActive() && row_->GetMultiUse());
    RecoveryDesc->Owner().SetActive(bool(sale_));
    RecoveryDesc->SetText(sale_ ? Word("ToolRecoveryTips3", {sale_->paidIn, int64_t{sale_->price} * Count()}) : "");
}

// Updates the item's button if the server's offer for this item has begun or ended. Called every second.
void BagInfoUI::CheckSale() {
    if (row_ && FindSale() != sale_) CheckRecoveryState();
}

// Returns the price at which the item can be sold, if any. The server's offer takes precedence over the tables.
std::optional<BagInfoUI::Sale> BagInfoUI::FindSale() const {
    const auto bag = Model<BagModel>();
    const int id = row_->GetId();
    if (bag->CheckGMTRecovery(id)) return Sale{bag->GetGMTRecoveryTypeName(id), bag->GetGMTRecoveryPrice(id)};
    if (!BagModel::CheckGdsRecovery(id)) return std::nullopt;
    return Sale{BagModel::GetRecoveryTypeName(row_->GetRecoveryPrice()[0]), row_->GetRecoveryPrice()[1]};
}

int BagInfoUI::Count() const { return row_->GetMultiUse() ? amount->Count() : 1; }

// ---- Actions of the item's button

void BagInfoUI::ClickUse() {
    if (FindSale() != sale_) return CheckRecoveryState();
    const int id = row_->GetId();
    const auto config = ServerConfigManager::Instance();
    if (FindSale()) {
        ClickRecoveryItem();
    } else if (const std::string_view window = WindowOf(id); !window.empty()) {
        if (window == UIName::UI_TitanInfo && !Model<TitanModel>()->TitanIsOpen())
            return UIManager::ShowNoticeByLangueKey("ErrorCode_NotOpen");
        UIManager::OpenMenuUI(window);
    } else if (id == config->GetMoveItem() || id == config->GetRandomMoveItem()) {
        const std::string question = Word(id == config->GetMoveItem() ? "" : "Tips.RandomTransfer");
        const auto agreed = [this, id] {
            // If the item has been used up while the confirmation was open, row_ is now another item, which must not be
            // used.
            if (row_->GetId() == id) ClickUseItem();
        };
        UIManager::OpenConfirmPopupUI({question, 0, Word("UI.BtnUse")}, {this, agreed});
    } else {
        ClickUseItem();
    }
}

// Uses the selected item. Its row is kept for the notice, because a push may select another item before the answer
// arrives.
void BagInfoUI::ClickUseItem() {
    const auto used = [item = row_, count = Count(),
                       place = CurBagitemCell->Owner().Position()](const Msg::DropItems& answer) {
        answer.items.empty() ? ShowUsed(*item, count, place) : TakeDrops(answer.items);
    };
    Model<BagModel>()->UseBagItem(row_->GetId(), Count(), used);
    // Accepts quick repeated taps for items that players use one after the other. For others, such as shields, a quick
    // second tap is usually a mistake.
    if (row_->GetMultiUse() && Count() == 1) TapJudge::Current().AllowRepeat();
}

void BagInfoUI::ClickRecoveryItem() {
    const Sale sale = FindSale().value();
    const int count = Count();
    const Values told = {Word(row_->GetName()), sale.paidIn, int64_t{sale.price} * count};
    const auto sold = [told](const Msg::DropItems& answer) {
        if (answer.ErrorCode >= 1) return OvrenUtils::ErrorCodeShow(answer.ErrorCode);
        UIManager::ShowNoticeByLangueKey("ToolRecoveryTips2", told);
    };
    SendUnlessPending<Msg::DropItems>(Msg::SellItem{.id = row_->GetId(), .count = count}, sold);
}
