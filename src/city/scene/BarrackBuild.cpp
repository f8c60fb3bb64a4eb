/*
 * Stages the departure of trained soldiers from a barracks. Collecting them places a transport and
 * a group of soldiers before the gate, and a delayed call then removes the soldiers and flies the
 * transport to the ship. The troop model gets its request right after the props are placed, so the
 * show doesn't wait for an answer.
 */
#include "city/scene/BarrackBuild.h"

#include "app/App.h"
#include "city/scene/CityManager.h"
#include "city/scene/props/AirPlaneAnimation.h"
#include "city/scene/props/TrainTroopAnimation.h"
#include "city/scene/props/TransportTroopShip.h"
#include "city/troops/TroopModel.h"
#include "content/AssetManager.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"

BIND(BarrackBuild, animationPosition)

namespace {

constexpr float kFlightTime = 3, kTurnTime = 0.5f;

// Gives an empty handle if the prefab can't be loaded. The caller keeps only the component and
// reaches the placed object through its Owner().
template <class T>
Handle<T> Place(std::string_view name, std::string_view folder, Vector3 position) {
    const auto model = AssetManager::Instance()->LoadPrefab(name, folder);
    if (!model) return nullptr;
    const auto object = model->Instantiate();
    object->SetPosition(position);
    return object->GetComponent<T>();
}

}  // namespace

void BarrackBuild::GetNewTroops(bool isFromTips) {
    if (TellWithoutConnection()) return;  // shows no transport for soldiers who stay
    if (!isFromTips) PlayClickPopSFX();
    ShowNewTroops();
    Model<TroopModel>()->GetNewTroops(blockId);
}

void BarrackBuild::ShowNewTroops() {
    RemoveTransport();
    const Vector3 parade = animationPosition->Position();
    airplane = Place<AirPlaneAnimation>("Troop_transport", AssetManager::BuildingModle_path, parade);
    tta = Place<TrainTroopAnimation>("Transportation_troops", AssetManager::Spine_Soldier_Path, parade);
    tta->ShowTroopByType(GetBuildType());
    CallAfter(tta->destoryTime, &BarrackBuild::MoveAirPlane);
}

// Lets the transport fly to the fleet. If the player collects soldiers again before that, the new transport replaces
// the first and leaves when the first would have left.
void BarrackBuild::MoveAirPlane() {
    flight_.Kill();
    if (tta) tta->Owner().Destroy();
    // The soldiers go in every mode, but the flight needs the ship of the city scene.
    if (App::GetGameMode() != GameMode::City) return;
    const auto ship = CityManager::GetInstance()->GetLastTransportTroopShip();
    if (!airplane || !ship) return;
    const Handle<SceneObject> plane(&airplane->Owner());
    // Without the y of `way`, the transport turns only about the vertical axis and stays level:
    // for way = (3, 4, 0) it looks along (3, 0, 0).
    const Vector3 goal = ship->airplanePosition->Position(), way = goal - plane->Position();
    Tweener::Rotate(plane, LookRotation({way.x, 0, way.z}), kTurnTime);
    flight_ = Tweener::Move(plane, goal, kFlightTime).OnComplete(airplane, &AirPlaneAnimation::PlayDownAnimator);
}

void BarrackBuild::RemoveTransport() {
    if (airplane) airplane->DestoryAirplaneModel();
    if (tta) tta->Owner().Destroy();
}

// Both props are instantiated without a parent, so they wouldn't disappear with the building.
void BarrackBuild::OnDestroy() {
    RemoveTransport();
    BaseBuilding::OnDestroy();
}
