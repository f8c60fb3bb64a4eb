#pragma once

class Battle;
class BaseUnitController;
class UnitController;
class UseSkill;
namespace Ovren::GDS {
class FightSkill;
}
namespace engine {
class Image;
class Text;
}  // namespace engine

// A hero's skill on his card: its cost, how long it still rests, and the way to cast it. A tap casts it where it helps
// most; its UseSkill lets the player aim.
class SkillItem : public Component {
public:
    void InitSkill(Battle& screen, int heroId);
    const Ref<Ovren::GDS::FightSkill>& FightSkill() const { return fightSkill; }
    Handle<UnitController> CurController() const;  // the hero, while he lives
    Battle& Screen() const { return *screen_; }
    bool IsUsable() const { return isUsable_; }  // rested, and there is enough energy

    // ---- Casting

    void ClickUseSkill();
    void DragSkillHandler(Vector3 position);
    Vector3 GetUseSkillPosition() const;  // where a tap would cast it

    // ---- While another skill is being aimed, and what becomes of the hero

    void FreezeSkill() { SetFrozen(true); }
    void ResumeSkill() { SetFrozen(false); }
    void HeroDie();

    void OnFrame() override;
    void OnDestroy() override;

private:
    BOUND(SkillItem)
    void HearOfAim(const Value& skill);
    void HearOfEnd(const Value&) { ResumeSkill(); }
    void SetFrozen(bool isFrozen);
    void SetUsable(bool isUsable);
    void Cast(UnitController& hero, Vector3 position);
    Handle<BaseUnitController> FindTarget(UnitController& hero) const;

    Handle<Image> dragIcon, cooldownImage;
    Handle<Text> cost;
    Handle<SceneObject> skillCostGo, effectSkillGo;
    Handle<UseSkill> useSkill;

    Handle<Battle> screen_;
    Ref<Ovren::GDS::FightSkill> fightSkill;
    int heroId_ = 0;
    bool isUsable_ = false, isFrozen_ = false;
};
