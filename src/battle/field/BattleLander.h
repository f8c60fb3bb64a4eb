#pragma once

class Battle;
class DragUnit;
class SkillItem;
struct BattleUnit;
namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine

// A card of the battle screen: a hero, the titan or a stack of troops that the player can land for some energy. A tap
// lands it at once, a drag wherever he likes. A hero's card then shows how he is, and holds his skill; a stack's card
// offers the next one that waits.
class BattleLander : public Component {
public:
    void Join(Battle& screen);
    void InitData(const Ref<BattleUnit>& unit);
    int HeroId() const;
    void StandInField();  // the hero is there from the beginning

    void SetBattleStart();
    void StartUpdateTitanCd();  // he comes some time after the others

    // ---- Landing

    void JoinBattle();  // where the battle puts it
    void InitBattleLander(Vector3 position);
    const std::string& GetDragIcon() const { return dragIcon; }  // marks the place while the player chooses one

    // ---- What has become of the hero

    void UpdateHPVal(float part);
    void FreezeHero(float reliveTime);
    void ResumeHero();
    void HeroDie();

    void OnCreate() override;
    void OnFrame() override;

private:
    BOUND(BattleLander)
    enum class Readiness { Waiting, Ready, Landed };
    template <class Row>
    void ShowRow(const Row& row);
    void ShowHero();
    void SetReadiness(Readiness readiness);
    void UpdateTitanCd();
    void UpdateReliveTxt();
    void InitEnterMode(Vector3 position);
    void StartBattle();
    void TakeNextStack();

    Handle<Image> heroIcon, qualityIcon, mask;
    Handle<Text> armyCount, energy, titanStateTxt, reliveTime;
    Handle<SceneObject> energyObj, HpObj, reliveGo, Candown, card;
    Handle<Image> hpImg;
    Handle<Button> clickBtn;
    Handle<DragUnit> dragUnit;
    Handle<SkillItem> Skill;

    Handle<Battle> screen_;
    Ref<BattleUnit> battleUnit;
    Readiness readiness_ = Readiness::Waiting;
    bool isStartBattle = false;
    int useEnergy = 0, enterMode = 0, reliveCD = 0;
    float flyJoinTime = 0.8f;
    std::string dragIcon;
    Vector3 initPosition{0};
    Handle<SceneObject> dropPodGo;
};
