#include "city/bag/ShowBuffTips.h"

#include "city/bag/BuffModel.h"
#include "core/AudioManager.h"
#include "engine/canvas/UIRect.h"
#include "net/ModelManager.h"

BIND(ShowBuffTips, itemParent)
TEMPLATES(ShowBuffTips, "HaveBuff_tips")

void ShowBuffTips::InitUIData(const Values& parameters) {
    AudioManager::PlaySfx(AudioManager::TipsOpenSound);
    clickEvent = parameters[1].Or(Holes());
    OvrenUtils::AddItems(Model<BuffModel>()->GetAllOpenBuff(), itemParent, rows_, "HaveBuff_cell");
    PointAt(parameters[0].As<Handle<UIRect>>());
}
