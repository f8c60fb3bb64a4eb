/*
 * Shows one source of an item and keeps the action that leads there. ChangeData receives the
 * action together with the content, and GoToOrigion runs it later.
 */
#include "city/bag/ItemOriginLogicCell.h"

#include "city/scene/BlockButtonModel.h"
#include "core/OvrenDebug.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(ItemOriginLogicCell, OrigionText, ButtonObj, LockObj, GoToOrigion)

void ItemOriginLogicCell::ChangeData(int, const Value& item) {
    const auto source = ItemSourceManager::Instance()->GetDataByID(item.As<int>());
    if (!source) return OvrenDebug::LogError(fmt::format("{}不存在于 ItemSource 中", item.As<int>()));
    OrigionText->SetText(LocalizationMgr::GetTextForKey(source->GetDes()));
    const bool isUsable = BlockButtonModel::OpenItemSource(*source, action);
    const bool hasWay = source->GetType() != 0;
    ButtonObj->Owner().SetActive(hasWay);
    LockObj->SetActive(!hasWay);
    UIManager::SetButtonInteractable(ButtonObj, isUsable);
}

void ItemOriginLogicCell::GoToOrigion() {
    // The action is empty until ChangeData has supplied one, and calling an empty std::function
    // would throw.
    if (action) action();
}
