#include "city/bag/GameItemTips.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemInfoEntity.h"
#include "core/OvrenUtils.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(GameItemTips, name, count, desc)
TEMPLATES(GameItemTips, "NoItemIcon_TipsCell")

void GameItemTips::ChangeData(int index, const Value& item) {
    mIndex = index;
    const auto entity = item.As<Ref<ItemInfoEntity>>();
    const auto row = ItemNewManager::Instance()->GetDataByID(entity->id);
    const std::string number = entity->count > 0 ? " × " + OvrenUtils::GetStrForNumber(int64_t{entity->count}) : "";
    name->SetText(LocalizationMgr::GetTextForKey(row->GetName()) + number);
    const int held = Model<BagModel>()->GetBagInfoForId(entity->id)->count;
    // Some are never held, such as diamonds, which go to the purse at once.
    count->SetText(row->GetIsShow() ? LocalizationMgr::GetTextForKey("UI.HaveCount", {held}) : "");
    desc->SetText(BagModel::GetItemTipsDesc(entity->id));
}
