#include "city/bag/BagInfoUI.h"

#include "city/bag/BagItem.h"
#include "city/screen/DooberManager.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/AmountChooser.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/widgets/RedPointToggle.h"
#include "ui/windows/HasWindow.h"
#include "ui/windows/UIManager.h"

BIND(BagInfoUI, Toggles, scrollView, noItem, itemDataGo, shopGo, itemIcon, qulityBg, itemName, itemCount, itemDesc,
     RecoveryDesc, useTxtGo, amount, useBtnGo, ClickUse, LeaveHotShopDisplay)
TEMPLATES(BagInfoUI, "BagView")

namespace {

constexpr int kItemShelf = 3;      // of the shop
constexpr int kStartsWithOne = 2;  // otherwise all of an item are offered for use
constexpr int kResourcePack = 3;   // a type of items
constexpr int kMostFlyingIcons = 8;

// Some things are used in a window of their own.
std::string_view WindowOf(int item) {
    const auto config = ServerConfigManager::Instance();
    if (item == config->GetChangeNameItemID()) return UIName::UI_ChangeName_win;
    if (item == config->GetGashaponGoldItemId() || item == config->GetGashaponNormalItemId()) return UIName::UI_Gacha;
    return "";
}

bool MovesTheCity(int item) {
    const auto config = ServerConfigManager::Instance();
    return item == config->GetMoveItem() || item == config->GetRandomMoveItem();
}

}  // namespace

void BagInfoUI::InitUIData(const Values&) {
    AddEventHandler(EventName::Refresh_BagItemData, &BagInfoUI::RefreshScrollViewData);
    RegisterHandler();
    scrollView->RegisterHandler({this, &BagInfoUI::ClickItem});
    shopGo->SetActive(HasWindow(UIName::UI_Shop));
    for (const auto& toggle : Toggles) toggle->OnToggleAction = {this, &BagInfoUI::OpenPage};
    if (Toggles.front()->IsOn())
        OpenPage(true, static_cast<int>(SelectBagType));
    else
        Toggles.front()->SetOn(true);
}

void BagInfoUI::OnResume() {
    BaseUI::OnResume();
    BagTypeRedTips();
}

// By now the player has seen all that was new.
void BagInfoUI::OnDestroy() {
    BaseUI::OnDestroy();
    if (const auto bag = Model<BagModel>()) bag->RemoveEachitemAddCount();
    OvrenEventManager::SendMessage(EventName::Refresh_ItemAwardSum);
}

void BagInfoUI::LeaveHotShopDisplay() { UIManager::OpenMenuUI(UIName::UI_Shop, {kItemShelf}); }

// ---- Pages

void BagInfoUI::OpenPage(bool isOn, int page) {
    if (!isOn) return;
    SelectBagType = static_cast<BagType>(page);
    currentItem = nullptr;
    RefreshScrollViewData(Value());
}

void BagInfoUI::BagTypeRedTips() {
    for (const auto& toggle : Toggles)
        toggle->ShowRedPoint(Model<BagModel>()->IsShowNewItemTips(static_cast<BagType>(toggle->Index)));
}

// The chosen item stays chosen as long as there is one of it.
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
    const bool isSameList = currentItem && items.size() == scrollView->GetCurDataList().size();
    scrollView->SetItemData(items);
    if (isSameList) {
        scrollView->CurSelectIndex = index;
        scrollView->RefreshCellsInPlaying();
    } else {
        scrollView->SetCurrentSelectIndex(index);
        scrollView->RefillCells(index);
    }
}

// ---- The chosen item

void BagInfoUI::ClickItem(Handle<BaseItemData> cell) {
    const auto before = std::exchange(CurBagitemCell, Cast<BagItem>(cell));
    if (before && before != CurBagitemCell) before->CancleSelectItem();
    currentItem = CurBagitemCell->GetBagInfo();
    row_ = ItemNewManager::Instance()->GetDataByID(currentItem->id);
    BagTypeRedTips();
    RefreshSelectItemData();
}

void BagInfoUI::RefreshSelectItemData() {
    BagModel::SetItemIcon(itemIcon, *row_);
    BagModel::SetItemFrame(qulityBg, *row_);
    itemName->SetText(LocalizationMgr::GetTextForKey(row_->GetName()));
    itemCount->SetText(LocalizationMgr::GetTextForKey("UI.HaveCount", {currentItem->count}));

    const bool isForSale = Model<BagModel>()->FindSale(row_->GetId()).has_value();
    const std::string_view window = WindowOf(row_->GetId());
    const bool isUsable = row_->GetPackageUse() && (window.empty() || HasWindow(window));
    useBtnGo->SetActive(isUsable || isForSale);
    useTxtGo->SetText(LocalizationMgr::GetTextForKey(isForSale ? "UI.BtnRecovery" : "UI.BtnUse"));
    amount->Owner().SetActive((isUsable && row_->GetMultiUse() && window.empty()) || isForSale);
    amount->Init(1, currentItem->count, {this, &BagInfoUI::ShowItemDesc});
    amount->SetCount(row_->GetMultiUseDefault() == kStartsWithOne ? 1 : currentItem->count);
    ShowItemDesc();
}

void BagInfoUI::ShowItemDesc() {
    const int id = row_->GetId();
    itemDesc->SetText(row_->GetPackageUse() ? BagModel::GetItemDesc(id, amount->Count())
                                            : BagModel::GetItemTipsDesc(id));
    const auto sale = Model<BagModel>()->FindSale(id);
    RecoveryDesc->SetText(sale ? LocalizationMgr::GetTextForKey(
                                     "ToolRecoveryTips3", {sale->GetRecoveryTypeName(),
                                                           OvrenUtils::GetStrForNumber(int64_t{sale->price} * Count())})
                               : "");
}

int BagInfoUI::Count() const { return amount->Owner().IsActive() ? amount->Count() : 1; }

// ---- What its button does

void BagInfoUI::ClickUse() {
    const int id = row_->GetId();
    if (const auto sale = Model<BagModel>()->FindSale(id)) return ClickRecoveryItem(*sale);
    if (const std::string_view window = WindowOf(id); !window.empty()) {
        UIManager::OpenMenuUI(window);
    } else if (MovesTheCity(id)) {
        UIManager::OpenConfirmPopupUI({BagModel::GetItemTipsDesc(id), 0, LocalizationMgr::GetTextForKey("UI.BtnUse")},
                                      {this, &BagInfoUI::ClickUseItem});
    } else {
        ClickUseItem();
    }
}

void BagInfoUI::ClickUseItem() {
    Model<BagModel>()->UseBagItem(row_->GetId(), Count(), [self = Handle(this), count = Count()](const auto& answer) {
        if (self) self->ShowWhatCameOfIt(answer, count);
    });
}

void BagInfoUI::ShowWhatCameOfIt(const Msg::DropItems& answer, int count) {
    if (!answer.items.empty()) {
        UIManager::OpenMenuUI(UIName::UI_DropItem, {answer.items});
        return;
    }
    UIManager::ShowNoticeByLangueKey("Balloon.CommonlyItem", {count, LocalizationMgr::GetTextForKey(row_->GetName())});
    if (row_->GetItemType() == kResourcePack) FlyResources();
}

void BagInfoUI::FlyResources() const {
    DooberManager::CreaterDoober({.startPos = itemIcon->Owner().Position(),
                                  .targetPos = OvrenUtils::GetTipRewardTargetPosition(row_->GetFlyDir()),
                                  .iconName = row_->GetIcon(),
                                  .iconPath = std::string(AssetManager::Atlas_Item),
                                  .count = kMostFlyingIcons});
}

void BagInfoUI::ClickRecoveryItem(const BagModel::Sale& sale) {
    const int count = Count();
    const Values told = {LocalizationMgr::GetTextForKey(row_->GetName()), sale.GetRecoveryTypeName(),
                         OvrenUtils::GetStrForNumber(int64_t{sale.price} * count)};
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::SellItem, Msg::SellItem{.id = row_->GetId(), .count = count},
        [told](const Msg::DropItems& answer) {
            if (answer.ErrorCode >= 1) return OvrenUtils::ErrorCodeShow(answer.ErrorCode);
            UIManager::ShowNoticeByLangueKey("ToolRecoveryTips2", told);
        },
        /*isBlock=*/true);
}
