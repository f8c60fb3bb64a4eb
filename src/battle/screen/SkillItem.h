#pragma once
#include "engine/input/PointerEvent.h"

class BaseUnitController;
class OvrenRTSManager;
class UnitController;
class UseSkill;
namespace Ovren::GDS {
class FightSkill;
}

// A hero's skill on the hero's card, with its cost and its cooldown. A tap casts it at the best target; UseSkill lets
// the player aim.
class SkillItem : public Component, public PointerHandler {
public:
    // ---- Set by the card before the skill is used

    Handle<OvrenRTSManager> RTSManager;
    Delegate<void(int)> useEnergyCallback;  // called with the skill's cost in energy points when it is cast
    Delegate<void()> NormalGameSpeed, SlowGameSpeed;

    // Shows the active skill of this hero, who must be on the field; hides the slot if the hero has none.
    void InitSkill(int uid);
    const Ref<Ovren::GDS::FightSkill>& FightSkill() const { return fightSkill; }
    const Handle<UnitController>& CurController() const { return controller; }
    Handle<UseSkill> useSkill;  // handles the player's aiming and casting; nothing in the opening battle

    // ---- Casting

    void ClickUseSkill();
    void DragSkillHandler(Vector3 position);
    // Returns the target of a tap: an enemy, or the hero. Sets `position` to the place where the skill is to be cast.
    // With `isRotationCtrl` the hero turns to the enemy.
    Handle<BaseUnitController> GetUseSkillPosition(const Ovren::GDS::FightSkill& skill, Vector3& position,
                                                   bool isRotationCtrl) const;
    static bool IsClickSkill(int triggerType);

    // Answers a tap for which the energy doesn't suffice: it sounds refused, and the cost jumps.
    static void RefuseTap(const Handle<SceneObject>& cost);

    // ---- Whether the skill can be cast

    void CanUseSkill() { SetUsable(true); }
    void DoNotUseSkill() { SetUsable(false); }
    void VideoUseSkill();  // for the opening battle: makes the skill usable, whatever its cost and cooldown
    // Disables the skill while a skill is being aimed, or after the hero has fallen. `skillId`: the aimed skill, which
    // stays enabled; nothing if the hero has fallen.
    void FreezeSkill(const Value& skillId = {});
    void ResumeSkill();
    void HeroDie();

    // Takes taps while the skill can't be cast. At other times, `useSkill` takes them.
    bool HandlesPress() const override { return bool(useSkill); }
    void OnPointerClick(const PointerEvent&) override;

    void OnCreate() override;
    void OnFrame() override;

private:
    BOUND(SkillItem)
    bool IsHeroLive() const;
    void ReceiveEnergyNum();
    void SetUsable(bool isUsable);
    void Cast(Vector3 position);
    void SkillCast();
    void PlayeSkillAnimation();

    void ShowCost();
    void ShowLost(bool isLost);

    Handle<Image> dragIcon, cooldownImage;
    Handle<Text> cost;
    Handle<Button> clickBtn;
    Handle<SceneObject> skillCostGo, effectSkillGo, dragCancle;
    // Elements that the card in the opening battle lacks: the hero's health; `costObj`, the panel that is shown when
    // the hero has died for good; `cost1`, the skill's cost in this panel.
    Handle<Image> HpSlider;
    Handle<SceneObject> costObj;
    Handle<Text> cost1;

    Handle<UnitController> controller;
    Ref<Ovren::GDS::FightSkill> fightSkill;
    // Whether each frame checks if the hero lives and the energy suffices, to enable the skill.
    bool energyNumFlag = false;
    // Whether a sound has announced that the skill can be cast. After that it is silent until the next cast: each
    // landing takes the energy away for a moment.
    bool isAnnounced_ = false;
};
