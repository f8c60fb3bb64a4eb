/*
 * Fills the cell of an item from the entity's id and count and the item's table row. Several
 * widgets are tested for null, so the same class serves layouts that lack a name, description,
 * count or label.
 */
#include "player/ItemInfoDataCell.h"

#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "player/BagModel.h"
#include "player/ItemInfoEntity.h"
#include "ui/LocalizationMgr.h"
#include "ui/OUIAnimationRewardsTips.h"

BIND(ItemInfoDataCell, count, name, desText, icon, qulityIcon, tipGo, tips)
TEMPLATES(ItemInfoDataCell, "ItemInfoData_cell")

void ItemInfoDataCell::ChangeData(int index, const Value& item) {
    mIndex = index;
    const auto entity = item.As<Ref<ItemInfoEntity>>();
    const auto row = ItemNewManager::Instance()->GetDataByID(entity->id);
    if (!row) return OvrenDebug::LogError(fmt::format("{}不存在itemNew数据表中，策划查看配置", entity->id));
    // A cell with this component also passes on the item and the position where its animation
    // ends.
    if (const auto flight = GetComponent<OUIAnimationRewardsTips>()) {
        flight->ItemId = entity->id;
        flight->endPositon = entity->endPosition;
    }
    BagModel::SetItemIcon(icon, *row);
    BagModel::SetItemFrame(qulityIcon, *row);
    if (name) name->SetText(LocalizationMgr::GetTextForKey(row->GetName()));
    if (desText) desText->SetText(BagModel::GetItemTipsDesc(entity->id));
    UpdateItemCount(entity->count);
    const std::string label = BagModel::GetItemLabel(*row);
    if (tipGo) tipGo->SetActive(!label.empty());
    if (tips) tips->SetText(label);
}

void ItemInfoDataCell::UpdateItemCount(int number) {
    // Counts below 1 leave the text empty, while 1 is shown.
    if (count) count->SetText(number < 1 ? "" : OvrenUtils::GetStrForNumber(int64_t{number}));
}

void ItemInfoDataCell::HideName() {
    // Hides the whole object, so a later ChangeData sets the text but doesn't bring it back.
    if (name) name->Owner().SetActive(false);
}
