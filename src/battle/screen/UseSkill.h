#pragma once
#include "battle/field/Skill.h"
#include "battle/field/looks/UnitTints.h"

class BaseUnitController;
class SkillItem;

// Handles the touch that casts a hero's skill. A press shows the hero's range and the units that would be hit, while
// the battle slows down. After a tap, the hero chooses the place; with a drag, the player does. Dragging back to the
// icon cancels.
class UseSkill : public Component, public PointerHandler {
public:
    Handle<SkillItem> GetSkillItem;  // the slot that shows this skill
    Handle<SceneObject> dragCancle;  // hint on how to cancel the cast; shown while the finger is over the field
    bool IsEnoughEnergy = false;     // whether the player has enough energy, and the cooldown is over

    void CanUse() { Owner().SetActive(true); }
    void CanNotUse() { Owner().SetActive(false); }
    void NotityHeroDie() { GiveUp(); }

    bool HandlesPress() const override { return true; }
    bool HandlesDrag() const override { return true; }
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override { OnPointerDown(event); }
    void OnDrag(const PointerEvent& event) override { SetDraggedPosition(event); }
    void OnEndDrag(const PointerEvent& event) override;
    void OnPointerEnter(const PointerEvent& event) override { SetCancel(event, true); }
    void OnPointerExit(const PointerEvent& event) override { SetCancel(event, false); }

    void OnFrame() override;
    void OnDisable() override { GiveUp(); }  // stops aiming, because a disabled component gets no more events

private:
    BOUND(UseSkill)
    bool IsTap(const PointerEvent& event) const;
    void ShowSkil(const PointerEvent& event);
    bool ChooseTargetType();  // sets targetType; returns false if the skill affects only its caster or no unit
    void SetDraggedPosition(const PointerEvent& event);
    Vector3 GetHitPosition() const;
    void MoveTargetArea(float reach);
    void LookAtTargetArea();
    void SetCancel(const PointerEvent& event, bool isBack);

    void CalDamageForCycle(float radius, float angle);
    void CalDamageForRect(float length, float width);
    bool CanHit(const BaseUnitController& unit) const;

    bool WouldMiss() const;
    void UseSkillOnTap();
    void UseSkillOnDrag();
    void LeavePreview();
    void GiveUp();
    void EndAim();

    Handle<SceneObject> useTF;  // the icon, which is lifted while the player aims

    Handle<SceneObject> drag_icon, dragTarget_icon;  // mark of the area that is hit; mark of the hero's range
    Handle<SceneObject> lastPreview_;                // the mark on the ground, which stays until the skill hits
    PointerEvent pointer_;                           // the latest pointer event
    bool isShowSkillNow = false, isCancle = false;
    bool hasMarks_ = true;  // whether aiming this skill shows marks; false, for example, if it only affects its caster
    TARGET_TYPE targetType = TARGET_TYPE::ANY;
    UnitTints tints_;
};
