#pragma once
#include "ui/windows/BaseUI.h"

namespace engine {
class RawImage;
}  // namespace engine
class LoopScrollRect;

// The window with the kingdom's milestones side by side, on a scroll that unrolls.
class ServerMilestoneUIInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnItemSelect(Handle<BaseItemData> cell);
    void OnFrame() override;

private:
    BOUND(ServerMilestoneUIInfo)
    void ScrollToWhatMatters();
    void BeginToUnroll();
    void ShowUnrolled(float part);
    void TurnRollers(float left, float right);
    float ListPosition() const;

    Handle<LoopScrollRect> scrollRect;
    // The visible part of the scroll, which grows while it unrolls; the scroll's full size.
    Handle<UIRect> maskTrans, autoTrans;
    Handle<SceneObject> leftTrans, rightTrans;
    Handle<RawImage> leftRawImage, rightRawImage, centerRawImage;
    float startWidth = 200, startDelayTime = 0.5f, timescale = 1;
    float delta = 1;  // how far the scroll's pictures move when the list of milestones moves by one unit
    int scrollSpeed = 200000;

    Vector3 leftEndVector{0}, rightEndVector{0};
    float startAnimatioTime = 0;
    bool IsOpenAnimation = false;
    float offset = 0, shift_ = 0;  // position of the list of milestones; position of the scroll's pictures behind it
};
