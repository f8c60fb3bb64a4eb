/*
 * Shows the condition that ShipUpgradeServices holds at the cell's index and keeps it, so that a
 * click can run its action.
 */
#include "city/buildings/ship/ShipUpgradeConditionItem.h"

#include "content/AssetManager.h"

BIND(ShipUpgradeConditionItem, number, icon, enoushResource, NotEnoughtResource, ClickNotEnoughtResource)

void ShipUpgradeConditionItem::ChangeData(int index, const Value&) {
    condition = ShipUpgradeServices::GetInstance()->GetDataForIndex(index);
    if (!condition) return;
    // Conditions without an amount show their name instead.
    number->SetText(condition->resourceNum.empty() ? condition->conditionName : condition->resourceNum);
    icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(condition->iconName, AssetManager::Atlas_UIButton));
    enoushResource->SetActive(condition->isEnough);
    NotEnoughtResource->SetActive(!condition->isEnough);
}

void ShipUpgradeConditionItem::ClickNotEnoughtResource() {
    // The action runs only while something is missing, and not if the index had no condition.
    if (condition && !condition->isEnough) condition->NotEnoughAction(Values());
}
