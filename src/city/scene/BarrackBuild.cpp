#include "city/scene/BarrackBuild.h"

#include "city/scene/AirPlaneAnimation.h"
#include "city/scene/TrainTroopAnimation.h"
#include "city/scene/TransportTroopShip.h"
#include "city/scene/TroopHarbour.h"
#include "content/AssetManager.h"
#include "engine/content/Template.h"
#include "engine/motion/Tweener.h"

BIND(BarrackBuild)

namespace {

constexpr Vector3 kParade{0, 0, -4.4f};  // the place before the gate
constexpr float kFlightTime = 3, kTurnTime = 0.5f;

template <class T>
Handle<T> Place(std::string_view name, std::string_view folder, Vector3 position) {
    const auto model = AssetManager::Instance()->LoadPrefab(name, folder);
    if (!model) return nullptr;
    const auto object = model->Instantiate();
    object->SetPosition(position);
    return object->GetComponent<T>();
}

}  // namespace

void BarrackBuild::OnTipsClicked(BuildTipsStatus tips) {
    if (tips == BuildTipsStatus::FinishTrain) ShowNewTroops();
}

void BarrackBuild::ShowNewTroops() {
    RemoveTransport();
    const Vector3 parade = Owner().PointToWorld(kParade);
    airplane = Place<AirPlaneAnimation>("Troop_transport", AssetManager::BuildingModle_path, parade);
    tta = Place<TrainTroopAnimation>("Transportation_troops", AssetManager::Spine_Soldier_Path, parade);
    tta->ShowTroopByType(GetBuildType());
    CallAfter(tta->destoryTime, &BarrackBuild::MoveAirPlane);
}

void BarrackBuild::MoveAirPlane() {
    tta->Owner().Destroy();
    const auto harbour = TroopHarbour::Instance();
    const auto ship = harbour ? harbour->GetLastTransportTroopShip() : nullptr;
    if (!ship) return airplane->PlayDownAnimator();  // the first soldiers have no fleet yet
    const Handle<SceneObject> plane(&airplane->Owner());
    const Vector3 goal = ship->Owner().Position(), way = goal - plane->Position();
    Tweener::Rotate(plane, LookRotation({way.x, 0, way.z}), kTurnTime);
    Tweener::Move(plane, goal, kFlightTime)
        .SetEase(Ease::InOutSine)
        .OnComplete(airplane, &AirPlaneAnimation::PlayDownAnimator);
}

void BarrackBuild::RemoveTransport() {
    CancelCall(&BarrackBuild::MoveAirPlane);
    if (airplane) airplane->DestoryAirplaneModel();
    if (tta) tta->Owner().Destroy();
}

void BarrackBuild::OnDestroy() {
    RemoveTransport();
    BaseBuilding::OnDestroy();
}
