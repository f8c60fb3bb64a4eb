#pragma once
#include "engine/device/Screen.h"
#include "tests/support/GameTest.h"
#include "tests/support/OnTheMap.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/nodes/OvrenComponent.h"
#include "world/map/nodes/WorldNodeCacheManager.h"
#include "world/model/WorldItemModel.h"

// A player who looks at the world map, and the visible part of it.
class MapGame : public GameTest {
protected:
    void StartOnMap() {
        Start();
        OnTheMap::FlyOut(*this);
    }

    static WorldCameraController& View() { return *WorldCameraController::Instance(); }
    static ViewLevel Level() { return WorldMapManager::Instance()->GetViewLevel(); }
    static Vector2 Middle() { return Vector2(Screen::Width(), Screen::Height()) / 2.f; }
    static Msg::WPoint Beside(const Msg::WPoint& tile, int x, int y) { return {.x = tile.x + x, .y = tile.y + y}; }
    static float Between(const Msg::WPoint& one, const Msg::WPoint& other) {
        return WPoint_Extension::Distance(one, other);
    }

    void SetHeight(float height) {
        SceneObject& camera = View().Owner();
        camera.SetPosition(View().CameraGridPosition() + View().GetCameraOffset() * (height / camera.Position().y));
        camera.SetPosition({camera.Position().x, height, camera.Position().z});
        Step(4);
    }

    // The map is empty, and the server's views are held back.
    void ClearMap() {
        Model<WorldItemModel>()->UpdateMapData(
            MakeRef<Msg::S2CWorldGet>(Msg::S2CWorldGet{.point = Msg::Clone(OnTheMap::Center())}));
    }
};
