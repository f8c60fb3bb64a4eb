/*
 * Turns a node's type and table id into a name and picture, trying castles first and alliance
 * buildings second.
 */
#include "world/features/Landmark.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/CastleDefense.h"
#include "gds/LeagueBuilding.h"
#include "ui/text/LocalizationMgr.h"
#include "world/map/WorldDataManager.h"

std::optional<Landmark> Landmark::Of(int nodeType, int cid) {
    const auto described = [](const std::string& key, const std::string& icon, const char* atlas) {
        return Landmark{Word(key), AssetManager::Instance()->LoadSpriteFromAtlas(icon, atlas)};
    };
    const GameDataType kind = OvrenUtils::GetGameDataTypeById(nodeType);
    // Relies on the order of GameDataType: each value from World_State to World_Barrack is looked
    // up as a castle. A new value placed between them would be, too.
    if (kind >= GameDataType::World_State && kind <= GameDataType::World_Barrack) {
        const auto castle = WorldDataManager::Instance()->GetCastleDefense(cid);
        // A missing row gives an empty Landmark, not nullopt, so the caller can still tell that
        // the node is of a landmark's type.
        return castle ? described(castle->GetName(), castle->GetIcon(), AssetManager::Atlas_UI) : Landmark{};
    }
    if (!OvrenUtils::IsAllianceGameDataType(nodeType)) return std::nullopt;
    const auto building = LeagueBuildingManager::Instance()->GetDataByID(cid);
    return building ? described(building->GetLeagueBuildingName(), building->GetIcon(),
                                AssetManager::Atlas_Alliance_Building)
                    : Landmark{};
}
