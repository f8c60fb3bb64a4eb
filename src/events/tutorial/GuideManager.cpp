#include "events/tutorial/GuideManager.h"

#include "content/AssetManager.h"
#include "engine/canvas/UIRect.h"
#include "engine/content/Template.h"
#include "engine/motion/Tweener.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/WindowTutorial.h"

namespace {
constexpr float kStep = 18, kStepTime = 0.45f;  // it beckons
}

void GuideManager::PointAt(const Handle<SceneObject>& element) {
    if (!finger_) {
        const auto finger = AssetManager::Instance()->LoadPrefab("GuideFinger");
        finger_ = finger ? finger->Instantiate(UIManager::GetGuideRoot()) : nullptr;
        if (!finger_) return;
        const Handle hand = finger_->Child(0);
        Tweener::MoveLocalY(hand, hand->LocalPosition().y + kStep, kStepTime)
            .SetEase(Ease::InOutSine)
            .SetLoops(-1, LoopKind::Yoyo);
    }
    finger_->SetActive(true);
    const auto corners = element->Rect()->WorldCorners();
    finger_->SetPosition((corners[1] + corners[2]) / 2.0f);  // the hand comes from above and covers nothing of it
}

void GuideManager::HidePoint() {
    if (finger_) finger_->SetActive(false);
}

bool GuideManager::IsHaveFingerGuide() { return finger_ && finger_->IsActive(); }

bool GuideManager::IsInNewPlayerGuide() {
    const auto tutorial = UIManager::Instance() ? UIManager::Instance()->GetTutorial() : nullptr;
    return tutorial && tutorial->IsForced();
}
