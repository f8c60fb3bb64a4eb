/*
 * Shows one thing that a ship level opens, either a building or an area of land. ChangeData tries
 * the building id first and looks for an area only if no building type is found.
 */
#include "city/buildings/ShipLevelUpUnlockCell.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingPicture.h"
#include "city/buildings/ShiplevelUpUnlockUI.h"
#include "content/AssetManager.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "gds/ServerConfig.h"
#include "gds/UnlockTable.h"
#include "ui/text/LocalizationMgr.h"

BIND(ShipLevelUpUnlockCell, Icon, Title, Desc)
TEMPLATES(ShipLevelUpUnlockCell, "ShipLevelUpUnlock_cell")

namespace {
constexpr int kFirstMineBlock = 100;
}

void ShipLevelUpUnlockCell::ChangeData(int index, const Value& item) {
    mIndex = index;
    const auto opened = item.As<UnclockType>();
    if (const auto type = BuildingInfoModel::GetBuildingTypeForId(opened.BuildID)) {
        // Only the first build position decides. A type whose list starts with 100 or more gets
        // the text for resource buildings, one that starts with 12 the ordinary text. The test for
        // an empty list must come first, because front needs an element.
        const bool isMine = !type->GetBuildPos().empty() && type->GetBuildPos().front() >= kFirstMineBlock;
        Icon->SetSprite(BuildingPicture(*type));
        Title->SetText(LocalizationMgr::GetTextForKey(isMine ? "Tips.UnlockResBuilding" : "UI.BuildingConstruction"));
        Desc->SetText(LocalizationMgr::GetTextForKey(type->GetName()));
    } else if (const auto area = UnlockTableManager::Instance()->GetDataByID(opened.ShipID)) {
        Icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(ServerConfigManager::Instance()->GetBlankIcon(),
                                                                      AssetManager::Atlas_Building));
        Title->SetText("");
        // The text receives the number of blocks in the area.
        Desc->SetText(LocalizationMgr::GetTextForKey("Tips.UnlockNewBlock", {area->GetIncludeLand().size()}));
    }
}
