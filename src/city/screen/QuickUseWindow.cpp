#include "city/screen/QuickUseWindow.h"

#include "city/bag/ItemCellEntity.h"
#include "gds/ItemQuickUse.h"
#include "gds/Shop.h"
#include "net/ModelManager.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(QuickUseWindow, loop)

void QuickUseWindow::InitQuickUse() {
    AddEventHandler(EventName::Refresh_QuickUse, &QuickUseWindow::Refresh);
    RegisterHandler();
}

void QuickUseWindow::OnResume() {
    BaseUI::OnResume();
    Refresh();
}

void QuickUseWindow::ShowOffers(const ItemCellEntity& offer) {
    const auto row = ItemQuickUseManager::Instance()->GetDataByID(offer.quickUseItemId);
    std::vector<Ref<ItemCellEntity>> held, forSale;
    const auto add = [&](std::vector<Ref<ItemCellEntity>>& list, int id) {
        const auto entity = MakeRef<ItemCellEntity>(offer);
        entity->bagInfo = Model<BagModel>()->GetBagInfoForId(id);
        list.push_back(entity);
    };
    if (row) {
        for (const int id : row->GetQucikUseItem())
            if (Model<BagModel>()->GetBagInfoForId(id)->count > 0) add(held, id);
        for (const int id : row->GetQuickBuyItem())
            if (Model<BagModel>()->GetBagInfoForId(id)->count < 1 && ShopManager::Instance()->GetDataByID(id))
                add(forSale, id);
    }
    held.insert(held.end(), forSale.begin(), forSale.end());
    loop->SetItemData(held);
    // After a use, the list stays where it is.
    if (std::exchange(shownOffer_, offer.quickUseItemId) == offer.quickUseItemId)
        loop->RefreshCellsInPlaying();
    else
        loop->RefillCells();
}

BagModel::Items QuickUseWindow::FindBest(int quickUseId, int64_t need) const {
    const auto row = ItemQuickUseManager::Instance()->GetDataByID(quickUseId);
    return row ? Model<BagModel>()->GetOneClickUse(need, row->GetQucikUseItem(), row->GetQuickBuyItem())
               : BagModel::Items();
}

int QuickUseWindow::CountOf(const BagModel::Items& items) {
    int count = 0;
    for (const auto& item : items) count += item->count;
    return count;
}

void QuickUseWindow::Use(const BagModel::Items& items, int quickUseId, const std::string& target,
                         std::function<void()> action) {
    Msg::QuickUseItems use{.quickUseId = quickUseId, .targetId = target};
    for (const auto& item : items) use.items.Set(item->id, item->count);
    Model<BagModel>()->SendUseItemData(use, std::move(action));
}
