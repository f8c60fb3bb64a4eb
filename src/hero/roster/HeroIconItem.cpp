/*
 * Sets a portrait's picture from the hero's table row; without data or row, the icon name is
 * empty.
 */
#include "hero/roster/HeroIconItem.h"

#include "hero/roster/HeroData.h"
#include "player/RoleModel.h"

BIND(HeroIconItem, iconImage, bgImage)

void HeroIconItem::InitHeroIcon(const Ref<HeroData>& data) {
    iconImage->SetSprite(RoleModel::GetHeadIconSprite(data && data->gdsHero ? data->gdsHero->GetHeadIcon() : ""));
}
