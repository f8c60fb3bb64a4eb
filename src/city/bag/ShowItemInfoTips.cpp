#include "city/bag/ShowItemInfoTips.h"

#include "city/bag/ItemInfoEntity.h"
#include "city/bag/ShowItemTipsEntity.h"
#include "core/AudioManager.h"
#include "engine/text/Text.h"

BIND(ShowItemInfoTips, title, itemParent)
TEMPLATES(ShowItemInfoTips, "ShowItemInfo_tips")

void ShowItemInfoTips::InitUIData(const Values& parameters) {
    AudioManager::PlaySfx(AudioManager::TipsOpenSound);
    const auto request = parameters[0].As<Ref<ShowItemTipsEntity>>();
    clickEvent = request->clickEvent;
    title->SetText(request->titleTxt);
    title->Owner().SetActive(!request->titleTxt.empty());
    OvrenUtils::AddItems(request->dataList, itemParent, rows_, "NoItemIcon_TipsCell");
    PointAt(request->element);
}
