/*
 * Fills a button with its text, a sprite from the button atlas and the callback that ClickButton
 * later calls with buildingType.
 */
#include "city/scene/props/ShipMenu.h"

#include "content/AssetManager.h"

BIND(ShipMenu, buildingType, buttonImg, buttonTxt, ClickButton)

void ShipMenu::InitData(const std::string& text, const std::string& sprite, Delegate<void(int)> click) {
    buttonTxt->SetText(text);
    buttonImg->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(sprite, AssetManager::Atlas_UIButton));
    clickButton = std::move(click);
}
