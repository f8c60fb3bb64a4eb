#include "world/map/huds/BaseHUD.h"

#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/huds/NameRoom.h"
#include "world/map/huds/WorldEntityIcon.h"

BIND(BaseHUD, entityIcon, plate, minScalar)

void BaseHUD::UpdateColor(Color color) {
    if (entityIcon) entityIcon->SetEntityIconColor(color);
}

void BaseHUD::EnableHUD(bool enable) {
    const auto world = WorldMapManager::Instance();
    if (!enable || !world || !entityIcon) return;
    entityIcon->SetButtonEnable(world->GetViewLevel() == ViewLevel::A4);
    entityIcon->FocusTarget = {this, &BaseHUD::FocusToTarget};
}

void BaseHUD::Show() {
    activeByLev = false;
    Owner().SetActive(true);
    if (entityIcon) entityIcon->Owner().SetActive(false);
    EnableHUD(true);  // needed if the HUD was already active, because SetActive then doesn't call OnEnable
}

void BaseHUD::ShowEntityIcon() {
    Owner().SetActive(true);
    if (entityIcon) entityIcon->ShowEntityIcon();
    EnableHUD(true);  // sets up the icon's button again, which was disabled when the icon was hidden
}

void BaseHUD::Hide() {
    activeByLev = true;
    Owner().SetActive(false);
}

void BaseHUD::SetInRectangle(bool isInRect) {
    if (!followTarget || activeByLev || Owner().IsActive() == isInRect) return;
    Owner().SetActive(isInRect);
    if (isInRect) Place();
}

void BaseHUD::SetFollowTarget(Handle<SceneObject> target) {
    followTarget = std::move(target);
    Place();
}

void BaseHUD::FocusToTarget() {
    WorldCameraController::Instance()->FocusAtLocation(followTarget->Position(), WorldCameraController::kCloseDistance);
}

void BaseHUD::Place() {
    if (!followTarget || !placement_.Place(Owner(), *followTarget, minScalar) || !plate) return;
    plate->SetAlpha(NameRoom::Take(*plate->GetComponent<UIRect>(), IsOwn()) ? 1 : 0);
}
