#include "player/GameItemTips.h"

#include "engine/text/Text.h"
#include "player/BagModel.h"
#include "player/ItemInfoEntity.h"
#include "ui/LocalizationMgr.h"

BIND(GameItemTips, name, count, desc)
TEMPLATES(GameItemTips, "NoItemIcon_TipsCell")

void GameItemTips::ChangeData(int index, const Value& item) {
    mIndex = index;
    const auto entity = item.As<Ref<ItemInfoEntity>>();
    const auto row = ItemNewManager::Instance()->GetDataByID(entity->id);
    name->SetText(LocalizationMgr::GetTextForKey(row->GetName()));
    // Some are never held, such as diamonds, which go to the purse at once.
    count->SetText(row->GetIsShow() ? LocalizationMgr::GetTextForKey("UI.HaveCount", {entity->count}) : "");
    desc->SetText(BagModel::GetItemTipsDesc(entity->id));
}
