#pragma once

class BattleBuildingController;
class UnitController;
namespace engine {
class Animator;
}

// The units and bases that RTSManager has created, by side and team. Dead units stay in the lists; only fallen bases
// are removed. Also has functions to select units, but the game selects none.
class UnitSelection : public Component {
public:
    using Units = std::vector<Handle<UnitController>>;

    // ---- Lists of units. A unit's team is its saveKey.

    std::vector<Handle<BattleBuildingController>> selfBuilds, enemyBuilds;

    void AddUnit(const Handle<UnitController>& unit);
    Units GetUnitListForGroup(int group) const;
    // Returns the units of a team, or nothing if the side has no such team.
    const Units* GetUnitControllersByTeam(int group, int saveKey) const;
    Units GetSelfGroupListWithoutTeamId(int group, int saveKey) const;
    Units GetEnemysList(int group) const;  // returns the units of the other side's first team only
    // Returns the nearest living unit of the other side's first team, or nothing.
    Handle<UnitController> FindEnemyUnit(int group, Vector3 position) const;
    Handle<UnitController> GetUnitControllerForId(int group, int saveKey, int unitId) const;

    // ---- The end

    void DestroyBase(const Handle<BattleBuildingController>& building);
    void FighterDie(const UnitController& /*unit*/) { IsEndBattle(); }
    void IsEndBattle();
    void NotifyUnitEndBattle() const;
    // Adds all landed units to the report, and one unit for each stack that wasn't landed.
    void GetEndBattleAttackGroup(Msg::EndPve& endPve) const;

    // ---- Selecting

    Units curSelected;
    Vector2 startLoc{0}, endLoc{0};  // two opposite corners of the selection box on the screen
    Rect selectionRect;  // on the ground: x and y are the lowest x and z, width and height the highest x and z
    Rect windowRect;     // part of the screen in which the player selects; y counts from the top

    void SetTarget(const SceneObject& object, Vector3 point);  // marks the destination of the selected units
    void Select();
    void Deselect() { curSelected.clear(); }
    void AddBuilding(const Handle<SceneObject>& object) { buildingList.push_back(object); }
    void RemoveBuilding(const Handle<SceneObject>& object);
    void AddSelectedBuilding(const Handle<SceneObject>& object);
    const std::vector<Handle<SceneObject>>& SelectedBuildings() const { return selectedBuildings_; }
    void ResizeSelectionWindow(Vector2 ratio);
    Vector2 WithinScreen(Vector2 loc) const;

    // ---- Conversion between points on the screen, on its small map, and on the ground

    // mapWorldBounds: the area of the battlefield that the small map shows. mapLocalBounds: the small map's place on
    // the screen. If they are empty, there is no small map.
    Rect mapWorldBounds, mapLocalBounds;
    Vector3 Determine3dLoc(Vector2 loc) const;
    Vector2 Determine2dLoc(Vector3 point) const;
    // Returns where the camera has to be to show `position` in the middle of the screen.
    static Vector3 FocusAtLocation(Vector3 position);
    static Vector3 GroundPositionFromScreenAndYOffGround(Vector2 screen, float y);

    void OnFrame() override;

private:
    BOUND(UnitSelection)
    using Teams = OrderedMap<int, Units>;
    const Teams& TeamsOf(int group) const;

    Handle<Animator> clickEffect;  // the animator of the mark on a tapped place

    Teams selfTeamUnitList, enemyTeamUnitList;
    std::vector<Handle<SceneObject>> buildingList, selectedBuildings_;
    Vector3 startLocV3{0}, endLocV3{0};
    Rect localWindow;
};
