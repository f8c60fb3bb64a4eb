/*
 * When the scene starts, hides optional objects at low image quality and lets the size controls
 * scale their objects to the current tile type.
 */
#include "world/map/ground/GameObjectController.h"

#include "core/PlayerPreferenceData.h"

BIND(WorldMapSizeControll, scales)
BIND(GameObjectController, HideOnLowSettingGameObjects, sizeControlls)

static constexpr int kBestOfLowQualities = 2;

void WorldMapSizeControll::ResetSize(TileType type) {
    // A type without a scale leaves the object as it is; a negative one becomes a huge index and
    // fails the same test.
    if (const auto index = static_cast<size_t>(type); index < scales.size()) Owner().SetLocalScale(scales[index]);
}

void GameObjectController::OnStart() {
    if (PlayerPreferenceData::GetImageQuality.Get() <= kBestOfLowQualities) RefreshSetting();
    ControllMapSize();
}

void GameObjectController::RefreshSetting() {
    for (const auto& object : HideOnLowSettingGameObjects)
        if (object) object->SetActive(false);
}

void GameObjectController::ControllMapSize() {
    for (const auto& control : sizeControlls) control->ResetSize(MapGridManager::CurTileType());
}
