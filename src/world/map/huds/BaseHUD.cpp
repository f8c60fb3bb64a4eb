#include "world/map/huds/BaseHUD.h"

#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/huds/NameRoom.h"
#include "world/map/huds/WorldEntityIcon.h"

BIND(BaseHUD, entityIcon, plate, names, minScalar)

// Height up to which controls cover the lower edge of the screen, as a share of the screen's height.
static constexpr float kControls = 0.135f;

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

void BaseHUD::SetFollowTarget(Handle<SceneObject> target, float ringRadius) {
    followTarget = std::move(target);
    ringRadius_ = ringRadius;
    Place();
}

void BaseHUD::FocusToTarget() {
    WorldCameraController::Instance()->FocusAtLocation(followTarget->Position(), WorldCameraController::kCloseDistance);
}

void BaseHUD::Place() {
    if (!followTarget || !placement_.Place(Owner(), *followTarget, minScalar)) return;
    if (!plate) {
        if (entityIcon && entityIcon->Owner().IsActive())
            NameRoom::KeepFree(entityIcon->GetComponentInChildren<Image>()->GetRect());
        return;
    }
    PlaceNames();
    plate->SetAlpha(NameRoom::Take(*plate->GetComponent<UIRect>(), IsOwn()) ? 1 : 0);
}

// Moves the names down until they don't cover the model, but not behind the controls.
void BaseHUD::PlaceNames() {
    float down = 0;
    if (followTarget->IsActive()) {
        const auto camera = Camera::Main();
        const Vector3 ahead = camera->Owner().Forward();
        const Vector3 front = glm::normalize(Vector3(ahead.x, 0, ahead.z)) * -ringRadius_;
        const float upper = plate->GetComponent<UIRect>()->WorldCorners()[2].y;
        float lower = upper;
        for (const auto& row : names->GetComponentsInChildren<UIRect>())
            if (row->Owner().Parent() == names) lower = std::min(lower, row->WorldCorners()[0].y);
        const float lowest = std::max(camera->WorldToScreen(followTarget->Position() + front).y,
                                      static_cast<float>(Screen::Height()) * kControls + upper - lower);
        const float top = upper - names->Position().y;
        down = std::min(lowest - top - Owner().Position().y, 0.f);
    }
    const Vector3 place = Owner().Position() + Vector3(0, down, 0);
    if (glm::distance(place, names->Position()) > 0.01f) names->SetPosition(place);
}
