#include "city/buildings/ship/ShipLevelUpUnlockCell.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingPicture.h"
#include "city/buildings/ship/ShiplevelUpUnlockUI.h"
#include "content/AssetManager.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(ShipLevelUpUnlockCell, Icon, Title, Desc)

// Some have stood there behind a lock until now.
static const char* NewsOf(const UnclockType& opened) {
    if (opened.Type == UnclockType::Mine) return "Tips.UnlockResBuilding";
    const auto buildings = Model<BuildingInfoModel>();
    const bool isBehindLock =
        buildings->GetBuildingDataForType(opened.BuildID) && !buildings->GetUnlockStateByBuildType(opened.BuildID);
    return isBehindLock ? "Tips.BuildingMayOpen" : "Tips.UnlockBuilding";
}

void ShipLevelUpUnlockCell::ChangeData(int index, const Value& item) {
    mIndex = index;
    const auto opened = item.As<UnclockType>();
    if (opened.Type == UnclockType::Building || opened.Type == UnclockType::Mine) {
        const auto type = BuildingInfoModel::GetBuildingTypeForId(opened.BuildID);
        Icon->SetSprite(BuildingPicture(*type));
        Title->SetText(Word(NewsOf(opened)));
        Desc->SetText(LocalizationMgr::GetTextForKey(type->GetName()));
    } else if (opened.Type == UnclockType::Land) {
        Icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(ServerConfigManager::Instance()->GetBlankIcon(),
                                                                      AssetManager::Atlas_Building));
        Title->SetText(Word("Plain.Grows"));
        Desc->SetText(Word("Plain.Plots", {opened.Plots}));
    }
}
