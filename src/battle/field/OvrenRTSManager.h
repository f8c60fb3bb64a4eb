#pragma once
#include "battle/field/BattleData.h"
#include "battle/screen/BaseBattleUI.h"
#include "battle/screen/CameraController.h"

class BaseWeapon;
class BloodImage;
class BaseUnitController;
class BattleBuildingController;
class ChapterModel;
class DamageEffect;
class RTSUnitManager;
class SoundPlayLogic;
class UnitController;
struct UnitBuilder;
namespace Ovren::GDS {
class FightBuff;
class FightSkill;
}  // namespace Ovren::GDS

// Runs a battle. It stands in the battle's scene, builds the field from the campaign's BattleData, lands troops, casts
// active skills, lets all units act, and ends the battle once. docs/battle.md shows how the classes work together.
class OvrenRTSManager : public Component {
public:
    // ---- The course of the battle

    Handle<BaseBattleUI> GetBattleObject() const { return battle; }
    const Ref<RTSUnitManager>& GetUnitManager() const { return unitManager; }  // units, towers and bases of both sides

    void SetStartCalPosition() { startCalPosition = true; }  // starts the fight: from now on, the units move
    bool EndBattle = false;                                  // whether the battle is over; then no unit moves any more
    void EndPVEBattle(EndBattleType result);  // ends the battle with this result; only the first call counts
    // Lines up the player's living units before the camera; they cheer. At the end of a chapter, its beaten boss sits
    // behind them.
    void ShowWinners(bool isChapterOver);
    void LiftWinners();       // turns the camera so that the rewards don't cover the winners
    void ShowRuin();          // shows the player's fallen base from the ground
    void ShowTitanLanding();  // shows the player's titan, who falls from the sky now, unless the player is aiming
    void BattleTimeOut() { EndPVEBattle(EndBattleType::TimeOut); }
    // Adds to the report the ids of the player's heroes who have never fallen, including heroes who weren't landed.
    void GetEndPveData(Msg::EndPve& endPve) const;

    // ---- Units that enter the field (OvrenRTSManagerUnits.cpp)

    // Lands the player's stack with this `teamIndex`.
    void LoadAttackTroopsByTeamIndex(int teamIndex, Vector3 position);
    void LoadDefenderTroops();  // lands the enemy's next wave, if there is one
    // Returns where the enemy's next wave would arrive, and skips that wave. Returns zero if there is none.
    Vector3 GetCurTroopPosition();
    // The side of a new unit, its parent object, and its position in the parent's space.
    struct Place {
        int group = 0;
        Handle<SceneObject> parent;
        Vector3 position{0};
        int ranksBelow = 0;  // by how many ranks lower than its own a husk looks, at most
    };
    // Builds all units of a stack. InitArmyUnit, InitHeroUnit and InitTitanUnit build a single unit.
    void InitUnitData(const BattleUnit& stack, const Place& place);
    Handle<UnitController> InitArmyUnit(const BattleUnit& unit, const Place& place);
    Handle<UnitController> InitHeroUnit(const BattleUnit& unit, const Place& place, int level);
    Handle<UnitController> InitTitanUnit(const BattleUnit& unit, const Place& place, int level);
    static Ref<BaseWeapon> GetWeaponObjectForType(int weaponType, BaseUnitController& unit);
    bool IsUnitIdUsed(int heroId) const;  // returns whether a hero with this id has entered the field, on either side
    // Returns the unit of this hero of the player, dead or alive; nothing if the hero hasn't entered the field.
    Handle<UnitController> GetHeroControllerForId(int heroId) const;
    int GetTeamPower() const;     // returns the power of the heroes who were chosen for this battle
    bool GetHeroInField() const;  // whether the player's heroes stand on the field from the beginning

    // ---- The area where the player can land units (OvrenRTSManagerField.cpp). It grows with the front.

    bool IsBaseUnderAttack() const;  // whether the player's base has lost health just now
    // Returns the middle of the greatest melee; nothing while nobody fights.
    const std::optional<Vector3>& Melee() const { return melee; }
    int CountFighters() const;  // number of units of both sides that have an enemy in their reach
    float GetMinXSize() const;
    float GetMaxXSize() const;
    float GetMinZSize() const;
    float GetMaxZSize() const;
    bool ContainRectPosition(float x, float z) const;
    // Returns the landing place of units for which the player doesn't choose one.
    Vector3 GetLanderPosition() const { return originAttackPosition; }
    // Returns the titan's landing place if the player doesn't choose one: beside the player's foremost unit, so that he
    // fights at once.
    Vector3 GetTitanPosition() const;
    Vector3 GetTargetPositionForGroup(int group) const;  // returns the place to which the units of this side march

    // ---- Skills (OvrenRTSManagerSkills.cpp)

    void UseSkill(const Ovren::GDS::FightSkill& skill, BaseUnitController& caster, Vector3 position);
    void UseAoeList(const Ovren::GDS::FightSkill& skill, BaseUnitController& caster, Vector3 position);
    void UseBuffList(const Ovren::GDS::FightSkill& skill, BaseUnitController& caster, Vector3 position);
    // Returns the units around `position` that get the buff. A unit of the caster's own team is in the list twice if
    // the buff is both for the team and for the whole side.
    std::vector<Handle<BaseUnitController>> FilterUnitForDistance(const Ovren::GDS::FightBuff& buff,
                                                                  const BaseUnitController& caster, float angle,
                                                                  float radius, Vector3 position) const;

    // ---- Called by units

    // Ends the battle if a unit's death decides it, and reports a hero's death to the screen. Called when a unit has
    // died for good.
    void UnitDie(bool isHero, int id);
    void UpdateHeroHP(float part, int heroId);
    // Returns the sound of husks that are hit or fall, as the material of this place has it.
    std::string HuskSound(std::string_view usual) const;
    // Shows what a hero has dealt at `place`, or beside it if another number is there.
    void ShowNumber(const Handle<DamageEffect>& number, Vector3 place);
    void HoldForSkill();  // lets the battle nearly stand still for a moment, because a skill of the player has hit

    // ---- Parts of the scene. The scene's file refers to these names.

    int Attack_Group = 1, Defender_Group = -1;  // numbers of the player's side and of the enemy's side
    bool isVideo = false;                       // true in the opening battle, whose scene places the units itself
    struct {
        double begin = -1e9;   // in game time
        int64_t severity = 0;  // the higher, the more severe
        Handle<SoundPlayLogic> sound;
    } heroCall;                 // the last call of the player's heroes that was heard
    double lastWarning = -1e9;  // when a blow on the player's gate was last heard as a warning
    Handle<BattleBuildingController> attackBase, defenderBase;
    // The area where the player can land units, and the enemy's area: flat boxes, 10 world units long at scale 1.
    Handle<SceneObject> attackWalkPosition, defendWalkPosition;
    Handle<BloodImage> attackGrid;            // the visible grid over attackWalkPosition
    Color huskPlates{0, 0, 0, 0};             // colour of the husks' armour in this place; clear: that of their rank
    std::string huskMaterial;                 // material of the husks of this place, for their sounds; empty means tin
    Handle<SceneObject> enemyPosition;        // area at whose left edge the enemy's waves arrive
    Handle<SceneObject> mParentGo, mEnemyGo;  // parents of the player's units and of the enemy's
    std::vector<Handle<SceneObject>> towersGo;

    void OnCreate() override;
    void OnFixedStep() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroy() override;

private:
    BOUND(OvrenRTSManager)

    void OpenScreen(std::string_view window);
    void StartOpening();
    void StartMission();
    void InitBases();
    void InitTowers();
    void InitHeroes();
    void ShowComboEff();
    float GetFightRatio() const;

    Handle<UnitController> InitUnit(const BattleUnit& unit, const Place& place);
    UnitBuilder GetBuilder(const Place& place) const;
    void Enlist(const Handle<UnitController>& unit, const Place& place);
    Vector3 GetWavePosition() const;

    void LeadCamera();
    void WatchBase();
    bool IsTitanNew() const;
    Handle<UnitController> FindFighter() const;
    // What the camera has to show.
    struct View : CameraController::Subject {
        bool isBase = false;                   // whether the camera shows the player's base
        bool isFight = false, isLull = false;  // `isLull`: whether nobody has fought for a while
    };
    View FindView();
    float FindFront(const UnitController& fighter) const;
    std::optional<Vector3> FindMelee();
    void ZoomTo(const View& view, CameraController& camera) const;
    void SetCameraAttackCenterPoint(const View& view);
    void ShowFallen(const BaseUnitController& goal);
    void ShowBeatenBoss(Vector3 place) const;
    Routine WatchTitanLand();
    Routine SlowLastBlow();
    Routine ShowFaces(Vector3 near, Vector3 far);
    Routine HoldBreath();
    void CalUnitInitPosition();
    void KeepEnemyArea(float step);
    void SyncGridSize();
    void ShowAttackGroupArea();
    void HideAttackGroupArea();

    Handle<SceneObject> defaultEffPoint;  // parent of skill effects whose table row names no place
    Handle<BaseBattleUI> battle;
    Ref<ChapterModel> chapterModel;
    Ref<Ovren::GDS::ExpeditionMission> mission;
    Ref<RTSUnitManager> unitManager;
    bool startCalPosition = false;
    int unitIndex = 0;             // number of units built so far; each new unit gets the next number
    std::vector<int> useUnitList;  // ids of the heroes who have entered the field, on both sides
    Vector3 originAttackPosition{0}, originDefenderPosition{0};
    double lastClickTime = -1e9;  // when the player last dragged or zoomed the view, in game time
    bool isFieldTouched = false;  // whether the last touch began on the field, not on a card or button
    // When the player's base last lost health, and when the present attack on it began; in game time.
    double lastBaseHit = -1e9, alarmTime = -1e9;
    Handle<UnitController> titan_;  // the player's titan, once it has come
    double titanTime = 0;           // when the titan came, in game time
    // Place along the road that the player's last skill has hit, and when it was cast, in game time.
    float skillPlace = 0;
    double skillTime = -1e9;
    double holdTime = -1e9;                     // when HoldForSkill last had an effect, in game time
    double lastFightTime = 0;                   // when a unit in the picture was last being hit, in game time
    std::vector<Handle<DamageEffect>> numbers;  // those that were shown last; some may have disappeared
    float baseHealth = 0;                       // health of the player's base in the previous frame
    bool isFallenShown = false;    // whether the camera shows the base or the boss whose end has decided the battle
    std::optional<Vector3> melee;  // where most blows fall; nothing while nobody fights
    double meleeTime = -1e9;       // when blows last fell there, in game time
    // Place that the camera follows, which moves gently to the fight; nothing while the camera stays.
    std::optional<Vector3> shownPlace;
    Vector3 shownSpeed{0};
};
