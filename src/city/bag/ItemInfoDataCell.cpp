#include "city/bag/ItemInfoDataCell.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/bag/ShowItemTipsEntity.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/UIRect.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/OUIAnimationRewardsTips.h"
#include "ui/windows/UIManager.h"

BIND(ItemInfoDataCell, count, name, desText, icon, qulityIcon, tipGo, tips, ClickShowTips)
TEMPLATES(ItemInfoDataCell, "ItemInfoData_cell")

void ItemInfoDataCell::ChangeData(int index, const Value& item) {
    mIndex = index;
    const auto entity = item.As<Ref<ItemInfoEntity>>();
    const auto row = ItemNewManager::Instance()->GetDataByID(entity->id);
    if (!row) return OvrenDebug::LogError(fmt::format("{}不存在itemNew数据表中，策划查看配置", entity->id));
    shownItem_ = entity->id;
    if (const auto mask = GetComponentInParents<UIMaskManager>()) mask->AddClickArea(Owner().Rect());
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
    if (count) count->SetText(number < 1 ? "" : OvrenUtils::GetStrForNumber(int64_t{number}));
}

void ItemInfoDataCell::HideName() {
    if (name) name->Owner().SetActive(false);
}

void ItemInfoDataCell::ClickShowTips() {
    if (shownItem_ == 0 || !Model<BagModel>()) return;
    const auto mask = GetComponentInParents<UIMaskManager>();
    UIManager::OpenMenuUI(UIName::UI_ShowItem,
                          {MakeRef<ShowItemTipsEntity>(ShowItemTipsEntity{
                              .dataList = {MakeRef<ItemInfoEntity>(ItemInfoEntity{.id = shownItem_})},
                              .element = Owner().Rect(),
                              .clickEvent = mask ? mask->GetClickEvent() : nullptr})});
}
