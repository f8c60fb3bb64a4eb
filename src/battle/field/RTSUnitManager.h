#pragma once

class BaseUnitController;
class BattleBuildingController;
class OvrenRTSManager;
class UnitController;

// The units, towers and bases of both sides in a battle. Units are listed in the order in which they entered, and stay
// in the lists when they fall.
class RTSUnitManager : public Object {
public:
    using Units = std::vector<Handle<UnitController>>;

    explicit RTSUnitManager(Handle<OvrenRTSManager> manager) : rtsManager(std::move(manager)) {}

    const Units& AttackUnitList() const { return attackUnitList; }      // units of the player
    const Units& DefenderUnitList() const { return defenderUnitList; }  // units of the enemy
    Units GetAttackLiveUnit() const;
    const Units& GetGroupUnitList(int group) const;
    const Units& GetOtherGroupUnitList(int group) const;
    const std::vector<Handle<BattleBuildingController>>& GetTowerControllers() const { return towerControllers; }

    void SaveAttackUnit(const Handle<UnitController>& unit) { attackUnitList.push_back(unit); }
    void SaveDefenderUnit(const Handle<UnitController>& unit) { defenderUnitList.push_back(unit); }
    void SaveDefenderTower(const Handle<BattleBuildingController>& tower) { towerControllers.push_back(tower); }
    // Stores both bases. If `defender` is nothing, a boss takes the place of the enemy's base.
    void SaveBase(const Handle<BattleBuildingController>& attacker, const Handle<BattleBuildingController>& defender);

    void OvrenFixUpdate();  // lets each living unit act once
    // Moves the figures of units that stand too close together a little apart, so that the player can tell who is who.
    // The units keep their own positions, so this changes nothing in the fight.
    void SpreadFigures() const;
    void MarkTargets() const;              // shows a ring around the husks that the player's heroes strike
    void EndProfiles() const;              // turns the soldiers' and heroes' models back; strikes begin at them
    void DestroyBase() { IsEndBattle(); }  // called when a base or tower has fallen; ends the battle if that decides it
    void NotifyUnitEndBattle() const;
    void IsEndBattle();  // ends the battle if a fallen base or boss decides it

    // Returns what the player has to destroy: the enemy's base, or the boss in its place.
    Handle<BaseUnitController> GetEnemyGoal() const;
    // Returns whether all waves of the enemy have come and fallen, so that nobody defends the enemy's base any more.
    bool AreDefendersBeaten() const;
    // Returns the living unit nearest to `position` on the side that fights against `group`, or nothing.
    Handle<UnitController> FindEnemyUnit(int group, Vector3 position) const;
    // Returns the unit of the player's hero, dead or alive, or nothing.
    Handle<UnitController> GetAttackHeroControllerForId(int heroId) const;
    // Returns the place of the player's foremost unit; zero if there is none.
    Vector3 CalFistAttackUnitPosition() const;
    void GetEndBattleAttackGroup(Msg::EndPve& endPve) const;
    void RemoveUnitFresnelMat() const;  // removes the coloured glow that marks units while the player aims a skill

private:
    void PushFigures(float time) const;  // a step of SpreadFigures; `time` in seconds

    Handle<OvrenRTSManager> rtsManager;
    Units attackUnitList, defenderUnitList;
    std::vector<Handle<BattleBuildingController>> towerControllers;
    Handle<BattleBuildingController> attackBase, defenderBase;
};
