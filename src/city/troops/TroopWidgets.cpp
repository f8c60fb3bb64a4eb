/*
 * Fills two small widgets with what the screen supplies. TroopsNumber ignores the list's item and
 * hands itself to handlerItemData, so the screen chooses the Msg::Troop to show.
 */
#include "city/troops/TroopWidgets.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"

BIND(TroopsNumber, numText)
BIND(TrainCostInfo, cost, icon)

void TroopsNumber::ChangeData(int, const Value&) { handlerItemData(this); }

void TroopsNumber::InitData(const Msg::Troop& troop) { numText->SetText(OvrenUtils::GetStrForNumber(troop.count)); }

void TrainCostInfo::InitData(const std::string& text, const std::string& spriteName) {
    cost->SetText(text);
    if (!spriteName.empty())
        icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(spriteName, AssetManager::Atlas_Item));
}
