#pragma once
#include "engine/input/PointerEvent.h"

class BaseUnitController;
class SkillItem;
class UnitController;

// The touch that casts a hero's skill. A tap leaves the choice of the place to the hero. Whoever drags sees how far the
// hero reaches and whom he would hit, while the battle slows down; back on the icon, he casts nothing.
class UseSkill : public Component, public PointerHandler {
public:
    void Join(SkillItem& skill) { GetSkillItem = &skill; }
    void NotityHeroDie() { EndAim(); }

    bool HandlesPress() const override { return true; }
    bool HandlesDrag() const override { return true; }
    void OnPointerClick(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnPointerEnter(const PointerEvent& event) override { SetCancel(event, true); }
    void OnPointerExit(const PointerEvent& event) override { SetCancel(event, false); }
    void OnDisable() override { EndAim(); }

private:
    BOUND(UseSkill)
    Handle<SceneObject> ShowMark(const std::string& name, float width, float length) const;
    void SetDraggedPosition(Vector2 finger);
    void MarkTargets();
    bool Covers(const BaseUnitController& unit) const;
    void SetCancel(const PointerEvent& event, bool isBack);
    void EndAim();
    float ValueOf(size_t index) const;

    Handle<SceneObject> useTF;  // the icon, which is lifted while the player aims

    Handle<SkillItem> GetSkillItem;
    Handle<UnitController> controller;
    Handle<SceneObject> drag_icon, dragTarget_icon;  // what it would hit, and how far the hero reaches
    bool isCancle = false;
};
