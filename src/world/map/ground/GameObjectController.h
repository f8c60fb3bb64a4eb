#pragma once
#include "world/map/MapGridManager.h"

// An object of the world's scene that is scaled to the size of the map.
class WorldMapSizeControll : public Component {
public:
    void ResetSize(TileType type);

private:
    BOUND(WorldMapSizeControll)

    std::vector<Vector3> scales;  // scale of the object for each TileType
};

// Fits the world's scene to the size of the map and to the graphics quality when the scene starts.
class GameObjectController : public Component {
public:
    void RefreshSetting();  // hides the details that are left out at low graphics quality
    void ControllMapSize();

    void OnStart() override;

private:
    BOUND(GameObjectController)

    std::vector<Handle<SceneObject>> HideOnLowSettingGameObjects;
    std::vector<Handle<WorldMapSizeControll>> sizeControlls;
};
