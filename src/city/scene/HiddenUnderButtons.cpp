#include "city/scene/HiddenUnderButtons.h"

#include "city/scene/CityManager.h"
#include "city/screen/City.h"
#include "city/screen/TopBar.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/device/Screen.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "ui/windows/UIManager.h"

BIND(HiddenUnderButtons)

namespace {

constexpr double kInterval = 0.15;  // seconds between two looks
constexpr float kFadeTime = 0.15f;
constexpr float kUpperRow = 76;  // height of the row of resources; between them, a sign would look half hidden
constexpr float kSpared = 0.3f;  // share of the element's width and height that may be covered at each edge

}  // namespace

bool IsUnderButtons(Vector2 low, Vector2 high, float spared) {
    CityManager* city = CityManager::GetInstance();
    if (!city || high.x < 0 || high.y < 0 || low.x > Screen::Width() || low.y > Screen::Height()) return false;
    if (high.y > static_cast<float>(Screen::Height()) - kUpperRow * UIManager::GetCanvas()->ScaleFactor()) return true;
    const Handle<City> screen = city->GetCityObject();
    const Handle<TopBar> bar = city->GetTopBarObject();
    for (const Vector2 part :
         {Vector2(spared), Vector2(1 - spared), Vector2(spared, 1 - spared), Vector2(1 - spared, spared)})
        for (const auto& graphic : UIManager::GetCanvas()->GraphicsAt(low + (high - low) * part))
            if ((screen && graphic->Owner().IsInside(screen->Owner())) ||
                (bar && graphic->Owner().IsInside(bar->Owner())))
                return true;
    return false;
}

void HiddenUnderButtons::OnEnable() {
    if (!group_) group_ = Owner().GetOrAddComponent<CanvasGroup>();
    nextLook_ = 0;
}

void HiddenUnderButtons::OnLateFrame() {
    if (Clock::GameTime() >= nextLook_) {
        nextLook_ = Clock::GameTime() + kInterval;
        isCovered_ = IsCovered();
    }
    const float target = isCovered_ ? 0 : 1, step = Clock::DeltaTime() / kFadeTime;
    group_->SetAlpha(std::clamp(target, group_->Alpha() - step, group_->Alpha() + step));
    group_->SetCatchesTouches(!isCovered_);
}

bool HiddenUnderButtons::IsCovered() const {
    if (OvrenTaskManager::IsInGuide() || GuideManager::IsInNewPlayerGuide()) return false;
    const auto corners = Owner().Rect()->WorldCorners();
    return IsUnderButtons(Vector2(corners[0]), Vector2(corners[2]), kSpared);
}
