#pragma once
#include "engine/input/PointerEvent.h"

class OvrenRTSManager;
class SkillItem;
namespace engine {
class Image;
}

// A hero's skill in the opening battle. It reacts to touches only during its lesson.
class VideoSkill : public Component, public PointerHandler {
public:
    Handle<SkillItem> skillItem;
    int heroId = 0;

    void InitSkill(int hero, const Handle<OvrenRTSManager>& manager);
    void EnableBtn();

    bool HandlesPress() const override { return isEnabled_; }
    bool HandlesDrag() const override { return isEnabled_; }
    void OnPointerDown(const PointerEvent&) override { OnClickDown(); }
    void OnDrag(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override {
        if (!event.isCancelled) ClickSkill();
    }

private:
    BOUND(VideoSkill)
    void InitDragSkillEffect();
    void OnClickDown();
    void ClickSkill();

    Handle<Image> heroIcon;
    bool isEnabled_ = false;
    Handle<SceneObject> dragTarget_icon, drag_icon;  // mark of the hero's range; mark that follows the finger
};
