#include "core/OvrenUtils.h"
#include "core/extensions/CommonExtensions.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/SizeFitter.h"
#include "engine/device/Screen.h"
#include "ui/widgets/ContentImmediate.h"
#include "ui/windows/UIManager.h"

// In canvas units, longer than any screen. The video keeps its proportions and fits into the given size, so this side
// never limits it: only the other side does.
static constexpr float kFreeSide = 10000;

static Vector2 ScreenInUnits() { return Screen::Size() / UIManager::GetCanvas()->ScaleFactor(); }

void OvrenUtils::HideHudRoot(bool isShown) {
    if (UIManager::Instance()) CommonExtensions::SetActiveOnce(UIManager::GetHUDRoot(), isShown);
}

void OvrenUtils::FitterContenSizeImmediate(const Handle<SceneObject>& trans) {
    for (const auto& fitter : trans->GetComponentsInChildren<SizeFitter>()) {
        SceneObject& object = fitter->Owner();
        fitter->FitItself(Axis::Vertical);
        object.Rect()->SetHeight(object.GetOrAddComponent<ContentImmediate>()->GetPreferredSize().y);
        Layout::RebuildMarked();
    }
}

void OvrenUtils::ChangeLayerForObject(const Handle<SceneObject>& tran, int layerIndex) {
    for (const auto& object : CommonExtensions::GetGameObjectsInChildren(tran)) object->SetLayer(layerIndex);
}

void OvrenUtils::VideoFitter(UIRect& uiRect, UIRect& video) {
    uiRect.SetSize(ScreenInUnits());
    video.SetSize({uiRect.Width(), kFreeSide});
}

void OvrenUtils::VideoFitterCutLeftRight(UIRect& uiRect, UIRect& video) {
    uiRect.SetSize(ScreenInUnits());
    video.SetSize({kFreeSide, uiRect.Height()});
}
