#pragma once

class BaseUnitController;
class OvrenRTSManager;
class UnitController;
class UseSkill;
namespace Ovren::GDS {
class FightSkill;
}
namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine

// A hero's skill on his card: its cost, how long it still rests, and the way to cast it. A tap casts it where it helps
// most; its UseSkill lets the player aim.
class SkillItem : public Component {
public:
    // ---- What its screen gives it first

    Handle<OvrenRTSManager> RTSManager;
    Delegate<void(int)> useEnergyCallback;  // spends so many points
    Delegate<void()> NormalGameSpeed, SlowGameSpeed;

    void InitSkill(int uid);  // his unit stands in the field; one without a skill has no slot
    const Ref<Ovren::GDS::FightSkill>& FightSkill() const { return fightSkill; }
    const Handle<UnitController>& CurController() const { return controller; }
    Handle<UseSkill> useSkill;  // those of the opening battle have none

    // ---- Casting

    void ClickUseSkill();
    void DragSkillHandler(Vector3 position);
    // Where a tap would cast it, and at whom: an enemy, or the hero himself. `isRotationCtrl`: he turns to a new enemy.
    Handle<BaseUnitController> GetUseSkillPosition(const Ovren::GDS::FightSkill& skill, Vector3& position,
                                                   bool isRotationCtrl) const;
    static bool IsClickSkill(int triggerType);

    // ---- Whether it can be cast

    void CanUseSkill() { SetUsable(true); }
    void DoNotUseSkill() { SetUsable(false); }
    void VideoUseSkill();                         // whatever it costs, and however short ago it was cast
    void FreezeSkill(const Value& skillId = {});  // that skill is being aimed; none: the hero has fallen
    void ResumeSkill();
    void HeroDie();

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
    // Of his card, which those of the opening battle lack: his health, and what stands there once he is gone.
    Handle<Image> HpSlider;
    Handle<SceneObject> costObj;
    Handle<Text> cost1;

    Handle<UnitController> controller;
    Ref<Ovren::GDS::FightSkill> fightSkill;
    bool energyNumFlag = false;  // it looks in each frame whether it can be cast
};
