/*
 * Shows one line of a growth step, taking its title, description and icon from three parallel
 * lists.
 */
#include "city/buildings/ship/ShipGrowthDetailItem.h"

#include "content/AssetManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(ShipGrowthDetailItem, icon, title, desc)

void ShipGrowthDetailItem::Init(const Ovren::GDS::WarshipGrowthReward& step, size_t line) {
    // `line` must be valid in all three lists, because at() throws beyond the end of a list.
    title->SetText(Word(step.GetWarshipGrowthContentTitle().at(line)));
    desc->SetText(Word(step.GetWarshipGrowthContentDescribe().at(line)));
    const auto sprite = AssetManager::Instance()->LoadSpriteFromAtlas(step.GetWarshipGrowthContentIcon().at(line),
                                                                      AssetManager::Atlas_EventIcon);
    if (sprite) icon->SetSprite(sprite);
}
