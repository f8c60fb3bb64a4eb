#pragma once

class OvrenRTSManager;
class SkillItem;

// A hero's skill in the opening battle. It reacts to touches only during its lesson, and while the player fights
// freely.
class VideoSkill : public Component, public PointerHandler {
public:
    Handle<SkillItem> skillItem;
    int heroId = 0;

    void InitSkill(int hero, const Handle<OvrenRTSManager>& manager);
    // Lets the player cast the skill. The mark of its area lies at `target`. Unless `isMarked`, it stays hidden until
    // the player touches the skill.
    void EnableBtn(Vector3 target, bool isMarked);

    bool HandlesPress() const override { return isEnabled_; }
    bool HandlesDrag() const override { return isEnabled_; }
    void OnPointerDown(const PointerEvent&) override { OnClickDown(); }
    void OnDrag(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override {
        if (!event.isCancelled) ClickSkill();
    }

    void OnDisable() override;

private:
    BOUND(VideoSkill)
    void InitDragSkillEffect(Vector3 target, bool isMarked);
    void MoveMark(Vector3 ground);
    void OnClickDown();
    void ClickSkill();

    Handle<Image> heroIcon;
    bool isEnabled_ = false;
    // The mark of the hero's range, and the mark of the skill's area, which follows the finger.
    Handle<SceneObject> dragTarget_icon, drag_icon;
};
