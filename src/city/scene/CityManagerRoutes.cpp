#include <glm/geometric.hpp>

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/ChooseBuildingUI.h"
#include "city/scene/CityManager.h"
#include "city/scene/ZNRtsCameraController.h"
#include "city/screen/City.h"
#include "core/OvrenUtils.h"
#include "engine/physics/Collider.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr float kCloseUp = 24, kRouteDistance = 26, kRouteSpeed = 3;
// How far the view moves to leave room for a window, as a part of its distance.
constexpr float kBesideRight = 0.22f, kAboveLower = 0.17f;
constexpr double kFocusEnds = 0.6, kWindowLeaves = 1, kShipSettles = 1;
constexpr float kUsualPlot = 6.4f;

// Touches come back with the window, or now when it does not open.
void OpenOnArrival(std::string_view window, const Values& parameters) {
    if (!UIManager::OpenMenuUI(window, parameters)) OvrenUtils::SetTouchAnything(true);
}

}  // namespace

void CityManager::SetFoucsBuilding(int blockId, Beside window) {
    const auto camera = ZNRtsCameraController::Instance();
    const auto land = GetMainPlainLandByBlockId(blockId > 0 ? blockId : focused_);
    focused_ = blockId;
    if (!camera || !land) return;
    if (blockId > 0) {
        PlayCameraFlag = true;
        const Vector3 down = glm::normalize(Vector3(1, 0, 1) * -camera->Owner().Forward());  // on the screen
        const Vector3 aside =
            window == Beside::RightWindow ? camera->Owner().Right() * kBesideRight : down * kAboveLower;
        const auto touched = land->GetComponent<BoxCollider>();
        const float distance = kCloseUp * (touched ? std::max(1.f, touched->size.x / kUsualPlot * 0.75f) : 1);
        camera->FocusAtLocation(land->GetObjectPosition() + aside * distance, distance);
    } else {
        camera->FocusAtLocation(land->GetObjectPosition(), camera->GetDistanceForCamera());
        CallAfter(kFocusEnds, &CityManager::SetPlayCameraFlag);
    }
}

void CityManager::RefreshPopHint() {
    if (const auto screen = Cast<City>(UIManager::GetCityUI())) screen->RefreshPopHint();
}

// The ship may be upgraded in a window that wants to show its next level first.
void CityManager::CelebrateShip() { CallAfter(kShipSettles, &CityManager::RefreshPopHint); }

// ---- To a building that another one needs

void CityManager::GoToPreBuild(int buildLevelId) {
    OvrenUtils::SetTouchAnything(false);
    CallAfter(kWindowLeaves, [this, buildLevelId] { OpenBlockUpgradeUI(buildLevelId); });
}

void CityManager::OpenBlockUpgradeUI(int buildLevelId) {
    const auto wanted = BuildingLevelManager::Instance()->GetDataByID(buildLevelId);
    if (!wanted) return OvrenUtils::SetTouchAnything(true);
    const auto buildings = Model<BuildingInfoModel>();
    const int type = wanted->GetType();
    if (const int built = buildings->GetBlockIdByType(type); built > 0)
        return FlyTo(built, [built, type] {
            const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(built);
            if (!row || !Model<BuildingInfoModel>()->GetUnlockStateByBuildType(type))
                return OvrenUtils::SetTouchAnything(true);
            OpenOnArrival(UIName::UI_BuildingLevelUp,
                          {built, OvrenUtils::GetBuldingLevelIdForBuildType(type, row->GetLevel() + 1)});
        });

    const int free = buildings->GetUnlockBlockIdForBuildType(type);
    if (free > 0) return GoToPlot(free, type);
    if (free < 0) UIManager::ShowNoticeByLangueKey("Tips.BuildingNotBuild");
    OvrenUtils::SetTouchAnything(true);
}

void CityManager::GoToPlot(int blockId, int buildType) {
    FlyTo(blockId,
          [=] { OpenOnArrival(UIName::UI_ChooseBuilding_win, {MakeRef<CreateBuildingUIEntity>(blockId, buildType)}); });
}

void CityManager::FlyTo(int blockId, std::function<void()> arrived) {
    const auto land = GetMainPlainLandByBlockId(blockId);
    const auto camera = ZNRtsCameraController::Instance();
    if (!land || !camera) return arrived();
    camera->FocusAtLocation(land->GetObjectPosition(), kRouteDistance, std::move(arrived),
                            ZNRtsCameraController::Callback::OnArrival, kRouteSpeed);
}
