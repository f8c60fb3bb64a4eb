#include "alliance/members/AllianceFlagCellInfo.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"

BIND(AllianceFlagCellInfo, Icon, isColour_)
TEMPLATES(AllianceFlagCellInfo, "AllianceFlag_cell", "AllianceColour_cell")

void AllianceFlagCellInfo::ChangeData(int index, const Value& item) {
    choice_ = item.As<FlagChoice>();
    if (isColour_)
        Icon->SetColor(OvrenUtils::HexToColor(choice_.value));
    else
        Icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(choice_.value, AssetManager::Atlas_Alliance));
    BaseItemDataCanSelect::ChangeData(index, item);
}
