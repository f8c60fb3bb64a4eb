#pragma once

class DragUnit;
class OvrenRTSManager;
class SkillItem;
struct BattleUnit;

// A card of the battle screen: a hero, the titan or a stack of troops that the player can land for some energy. A tap
// lands it at once, a drag at a chosen place. A hero's card then shows the hero's health and skill. A stack's card
// offers the next waiting stack.
class BattleLander : public Component {
public:
    static constexpr const char* kUsualMark = "ef_Scene_SkillNotice_Circle_R3";

    // ---- Set by the battle's screen before the card is used

    Handle<OvrenRTSManager> RTSManager;
    Delegate<void(int)> useEnergyCallBack;  // spends this many points of energy
    int heroId = 0;                         // id of the hero or the titan; 0 for troops

    void InitData(const Ref<::BattleUnit>& unit);
    const Ref<::BattleUnit>& BattleUnit() const { return battleUnit; }
    bool IsLanded() const { return isLanded; }
    void SetBattleStart() { isStartBattle = true; }
    void StartUpdateTitanCd();  // starts the countdown after which the titan can be landed

    // ---- Landing

    // Handles a tap: lands the unit at the battle's default place, except in the tutorial. If the energy doesn't
    // suffice, the cost jumps instead.
    void JoinBattle();
    // Lands the unit at this place, even if the card isn't ready; the tutorial calls it directly.
    void JoinBattleInNewPlay(Vector3 position);
    void InitBattleLander(Vector3 position);
    void CanUseLander();
    void DoNotUseLander();
    void DestroyBattleLander();  // removes the craft that has brought the unit

    // ---- The card of a hero who is on the field

    void PutHeroModel();
    void InitHeroSkill();
    void UpdateHPVal(float val);
    // Shows the countdown until the fallen hero comes back in `rt` seconds, and locks the skill.
    void FreezeHero(float rt);
    void ResumeHero();
    void HeroDie();

    // ---- Parts of the card, which the tutorial points at

    Handle<Image> heroIcon, qualityIcon;
    Handle<SceneObject> Candown;  // part of the card that is shown while its unit can be landed
    Handle<SkillItem> Skill;
    Handle<SceneObject> fearedSign;     // shown by the screen while the husks on the field fear the card's troops
    std::string dragIcon = kUsualMark;  // name of the mark that shows the landing place while the player drags the card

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
    Handle<Image> landedTitan;  // pale portrait that stays on the card after the titan has landed
    std::vector<Handle<Image>> QulityImages;
    Handle<Text> armyCount, energy, titanStateTxt, reliveTime;
    Handle<SceneObject> energyObj, HpObj, reliveGo, clickBtn, heroRim, movePnl;
    // heroObjs and titanObjs: parts of the card that are shown only for heroes, and only for the titan. armyObjs: parts
    // for the titan and for troops.
    std::vector<Handle<SceneObject>> heroObjs, titanObjs, armyObjs;
    Handle<DragUnit> dragUnit;

    Ref<::BattleUnit> battleUnit;
    bool isStartBattle = false;
    bool isLanded = false;       // whether the card's unit has landed, or is on its way
    bool energyNumFlag = false;  // whether the energy is too low to land the unit; then each frame checks it again
    int useEnergy = 0, currentEnergyNum = 0;
    int enterMode = 0, reliveCD = 0;
    std::string playedSound = "card_played";  // heard when the card is played; each kind of troops has its own
    float flyJoinTime = 0.8f;
    Vector3 initPosition{0};
    Handle<SceneObject> dropPodGo;
};
