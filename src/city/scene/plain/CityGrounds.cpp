/*
 * Fits the ground around the ship to the ship's level. Refresh runs at the start and with each
 * Refresh_CityProgress message, and hands the colours of the paving to the plain's renderer;
 * OnFrame moves the parts and keeps the light in the middle of the view.
 */
#include "city/scene/plain/CityGrounds.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/ZNRtsCameraController.h"
#include "city/scene/plain/PlainMap.h"
#include "core/OvrenEventManager.h"
#include "engine/render/MeshRenderer.h"
#include "net/ModelManager.h"

BIND(CityGrounds, streets)
BIND(CityGrounds::Street, level, paving, border, light, view)

void CityGrounds::OnStart() {
    parts_.Find(Owner());
    Refresh();
    const int ship = Model<BuildingInfoModel>()->GetShipLevel();
    for (const Street& street : streets)
        if (street.level <= ship && street.view != Vector3(0)) ZNRtsCameraController::Instance()->BeginAt(street.view);
    OvrenEventManager::RegisterMessage(EventName::Refresh_CityProgress, this, &CityGrounds::Refresh);
}

void CityGrounds::Refresh() {
    const int ship = Model<BuildingInfoModel>()->GetShipLevel();
    parts_.ShowLevel(ship);
    ShaderValues& ground = PlainMap::Instance()->GetComponent<MeshRenderer>()->overrides;
    for (const Street& street : streets) {
        // `streets` must be sorted by level, so that the highest one reached wins.
        if (street.level > ship) break;
        ground.Set("_Paving", street.paving);
        ground.Set("_Border", street.border);
        light_ = street.light;
    }
}

void CityGrounds::OnFrame() {
    parts_.Move(Clock::DeltaTime());
    if (light_ == Vector2(0)) return;
    const SceneObject& eye = ZNRtsCameraController::Instance()->Owner();
    // Follows the view down to height 0: from height 20 with a forward y of -0.8, that is 25 units
    // along the view.
    const Vector3 place = eye.Position() - eye.Forward() * (eye.Position().y / eye.Forward().y);
    Material::Globals().Set("kvMiddle", Vector4(place.x, place.z, light_));
}
