/*
 * Fills one cell of the experience item list from two sources: the list entry gives the item and
 * the number held, and BagModel gives the number selected. AddExpInfoUI stores a new selection
 * there before it refreshes the cells, so a cell catches up on its next ChangeData.
 */
#include "hero/roster/growth/AddExpItem.h"

#include "city/bag/BagModel.h"
#include "city/scene/BlockButtonModel.h"
#include "gds/ItemNew.h"
#include "hero/roster/HeroWidgets.h"
#include "hero/roster/growth/ExpsItem.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(AddExpItem, itemIcon, itemQulityIcon, itemName, itemCount, itemHave)

void AddExpItem::ChangeData(int, const Value& item) {
    const auto notes = item.As<ExpsItem>();
    itemId = notes.ItemId;
    // The entry's own AddExpNeedCount is ignored in favour of the stored selection.
    useItem = Model<BagModel>()->GetUseItemsById(itemId);
    const auto row = ItemNewManager::Instance()->GetDataByID(notes.ItemId);
    BagModel::SetItemIcon(itemIcon, *row);
    BagModel::SetItemFrame(itemQulityIcon, *row);
    itemName->SetText(LocalizationMgr::GetTextForKey("UI.IncreaseExperience", {notes.AddExpValue}));
    itemCount->SetText(std::to_string(GetAddExpCount()));
    itemHave->SetText(LocalizationMgr::GetTextForKey("UI.Have", {notes.count}));
    UIManager::SetImageGray(itemIcon, GetAddExpCount() == 0);
}

// AddExpInfoUI::OnLearnt lifts icons only from cells with a number above 0, so a missing selection
// counts as none.
int AddExpItem::GetAddExpCount() const { return useItem ? useItem->AddExpNeedCount : 0; }

void AddExpItem::OnClick() {
    BaseItemData::OnClick();
    BlockButtonModel::OpenOrigionUi({itemId});
}

Handle<SceneObject> AddExpItem::LiftIcon() const { return LiftPicture(*itemIcon); }
