#pragma once

class DragUnit;
class OvrenRTSManager;
class SkillItem;
struct BattleUnit;
namespace engine {
class Image;
class Text;
}  // namespace engine

// A card of the battle screen: a hero, the titan or a stack of troops that the player can land for some energy. A tap
// lands it at once, a drag wherever he likes. A hero's card then shows how he is, and holds his skill; a stack's card
// offers the next one that waits.
class BattleLander : public Component {
public:
    static constexpr const char* kUsualMark = "ef_Scene_SkillNotice_Circle_R3";

    // ---- What its screen gives it first

    Handle<OvrenRTSManager> RTSManager;
    Delegate<void(int)> useEnergyCallBack;  // spends so many points
    int heroId = 0;                         // of a hero or the titan

    void InitData(const Ref<::BattleUnit>& unit);
    const Ref<::BattleUnit>& BattleUnit() const { return battleUnit; }
    void SetBattleStart() { isStartBattle = true; }
    void StartUpdateTitanCd();  // he comes some time after the others

    // ---- Landing

    void JoinBattle();                           // where the battle puts it
    void JoinBattleInNewPlay(Vector3 position);  // for the tutorial: whether it is ready or not
    void InitBattleLander(Vector3 position);
    void CanUseLander();
    void DoNotUseLander();
    void DestroyBattleLander();  // its craft

    // ---- A hero who stands in the field

    void PutHeroModel();
    void InitHeroSkill();
    void UpdateHPVal(float val);
    void FreezeHero(float rt);  // he comes back after so many seconds
    void ResumeHero();
    void HeroDie();

    // ---- Its parts, at which the tutorial points

    Handle<Image> heroIcon, qualityIcon;
    Handle<SceneObject> Candown;  // it is ready
    Handle<SkillItem> Skill;
    std::string dragIcon = kUsualMark;  // marks the place while the player chooses one

    void OnCreate() override;
    void OnFrame() override;

private:
    BOUND(BattleLander)
    template <class Row>
    void ShowRow(const Row& row, const char* atlas);
    void ShowTroop();
    void ShowHero();
    void ShowTitan();
    void ShowTitanState(int state);

    void UpdateEnergyNum(const Value& fill);
    void SetClickButton(bool canClick);
    void UpdateTitanCd();
    void UpdateReliveTxt();
    void InitEnterMode(Vector3 position);
    void StartBattle();

    Handle<Image> mask, hpImg, titanIcon;
    std::vector<Handle<Image>> QulityImages;
    Handle<Text> armyCount, energy, titanStateTxt, reliveTime;
    Handle<SceneObject> energyObj, HpObj, reliveGo, clickBtn, heroRim, movePnl;
    std::vector<Handle<SceneObject>> heroObjs, titanObjs, armyObjs;  // what only that kind of card shows
    Handle<DragUnit> dragUnit;

    Ref<::BattleUnit> battleUnit;
    bool isStartBattle = false;
    bool isLanded = false;       // its unit has come, or is on its way
    bool energyNumFlag = false;  // it waits for energy
    int useEnergy = 0, currentEnergyNum = 0;
    int enterMode = 0, reliveCD = 0;
    float flyJoinTime = 0.8f;
    Vector3 initPosition{0};
    Handle<SceneObject> dropPodGo;
};
