#pragma once
#include "battle/field/looks/UnitTints.h"
#include "battle/screen/BaseBattleUI.h"

class Battle;
class BattleBuildingController;
class BattleMap;
class UnitController;
class UnitSelection;
namespace Ovren::GDS {
class FightBuff;
class FightSkill;
}  // namespace Ovren::GDS

// Casts the skills that fire by themselves. OvrenRTSManager casts all others and runs the battle. If a scene has no
// OvrenRTSManager, this class also creates bases, towers and units, but the units don't move.
class RTSManager : public Component, public UnitTints {
public:
    static constexpr int Attack_Group = 1, Defender_Group = -1;
    static const Handle<RTSManager>& GetInstance() { return mInstance; }

    Handle<UnitSelection> unitSelection;
    const Handle<UnitSelection>& GetUnitSelection() const { return unitSelection; }
    int RedNum = 0;  // number of planes for placing units (ClosePlacementPlane) that are red now

    // ---- Skills that fire by themselves. They play no sound, and don't interrupt the caster.

    void UseSkill(const Ovren::GDS::FightSkill& fightSkill, BaseUnitController& selfUnit, Vector3 position);
    void UseAoeList(const Ovren::GDS::FightSkill& fightSkill, BaseUnitController& selfUnit, Vector3 position);
    void UseBuffList(const Ovren::GDS::FightSkill& fightSkill, BaseUnitController& selfUnit);
    // Returns the units around the caster that get the buff. A unit that gets it in several ways, such as by its team
    // and by its side, is in the list several times.
    std::vector<Handle<BaseUnitController>> FilterUnitForDistance(const Ovren::GDS::FightBuff& fightBuff,
                                                                  BaseUnitController& unit, float effectAngle,
                                                                  float effectSize) const;

    // Returns the target of a skill that the player doesn't aim: an enemy, or the caster. Sets `position` to the place
    // where the skill is to be cast.
    static Handle<BaseUnitController> GetUseSkillPosition(const Ovren::GDS::FightSkill& fightSkill,
                                                          UnitController& controller, Vector3& position,
                                                          bool isRotationCtrl);

    // ---- The battle's screen. Without a screen, energy neither grows nor is spent.

    float GetAddEnergyTime() const;
    Delegate<void(int)> GetReduceEnergyHandler() const;
    Handle<SceneObject> GetSkillParentObject() const;
    // Ends the battle with this result; only the first call counts.
    void NotifyEndBattle(EndBattleType endBattleResult);

    // ---- Battles without an OvrenRTSManager

    void LoadAttackTroopsByTeamIndex(int teamId, Vector3 position);
    void LoadDefenderTroops();
    bool IsTeamIdUsed(int teamId) const;
    static Vector3 CalLanderPosition() { return Vector3(0); }  // returns the place where the landing hint appears
    Vector3 GetLanderPosition() const;                         // returns the present place of the landing hint
    Vector3 GetTargetPositionForGroup(int group) const;
    int GetDefenderCurrentBaseHP() const;
    int GetDefenderMaxBaseHP() const;

    void OnCreate() override { mInstance = this; }
    void OnStart() override;

private:
    BOUND(RTSManager)
    Handle<Battle> GetScreen() const;
    void InitBases();
    void InitTowers();
    void InitUnitData(const BattleUnit& stack, int count, int group, Vector3 position);
    void UpdateLanderTipPosition();

    static inline Handle<RTSManager> mInstance;

    Handle<BattleMap> battleMap;
    Handle<SceneObject> mParentGo, mEnemyGO;

    Handle<OvrenRTSManager> leader_;  // runs the battle; may be nothing
    Handle<Battle> battle;
    bool endBattle = false;
    std::vector<Handle<BattleBuildingController>> buildingControllers;  // towers that this class has created
    Handle<SceneObject> landerTipsGo;
    int unitIndex = 0;
    std::vector<int> useLanderTeamId;
};
