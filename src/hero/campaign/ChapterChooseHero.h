#pragma once
#include "core/OvrenUtils.h"
#include "gds/ExpeditionMission.h"
#include "hero/roster/HeroModel.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIMaskManager.h"

class ExpeditionChooseHeroItem;
class LoopScrollRect;
class OvrenButton;
struct TaskGoal;

// The window in which the player chooses up to three heroes for a mission and starts the battle.
class ChapterChooseHero : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [id of the mission]
    void CloseUI() override;                             // closes the window, except while the battle is being started
    Handle<BaseItemData> GetCellObject(const Value& heroId) override;

    // Opens the map of missions, and this window over it. If the player can't fight a mission of the campaign now, or
    // hasn't learned yet how to find it on the map, does nothing and returns false.
    static bool OpenFor(int missionId);

    // In the first chapters, puts a hero who has just joined or been trained into the team for the next mission, in
    // place of the weakest hero, if the other is stronger. A hero who `isNew` must not break the team's combo.
    static void Invite(int heroId, bool isNew);
    static int64_t PowerOfBestTeam();  // returns the highest power that three of the player's heroes have together
    static bool IsInFormerTeam(int heroId);  // returns whether the next mission proposes this hero
    // Returns the hardest of the last missions for which the team has the power: the current one, or one that can be
    // won again. If there is none, returns the easiest. The team is the previous one, with the hero whom a task
    // demands.
    static int FindMissionForTeam();
    // Returns the mission for the fight of the day: the hardest one of the last two chapters that lacks a star and that
    // the team wins easily by the rule of this task. If none lacks a star, returns the hardest of all, and if all are
    // too hard, the first one.
    static int FindMissionForFight(const TaskGoal& fight);
    // Returns the hero with whom a task demands a victory, if this hero can be trained now, is behind the usual team,
    // and the team is too weak for a new mission with this hero. Otherwise returns nothing.
    static Ref<HeroData> FindPupil();

    // Adds the hero in this cell to the team, or removes the hero from it.
    void ChooseHeroData(Handle<BaseItemData> cell);
    // Gives the free slots to the previous team's heroes, then to those with the highest levels. If a task demands a
    // hero, this hero replaces the weakest.
    void FillTeam();
    void OnClickCombo();
    void CheckTitanEng(bool isOn);
    void ClickDeploy();
    void StartBattle();
    void ShowGrayTips();
    void OpenHelpUI();
    // Does what `wayToPower` proposes, or opens the page of the hero who can grow. If only earlier missions help,
    // closes the window, so that the player sees them on the map.
    void TakeWayToPower();

    void OnResume() override;

    // Unused: would find the elements that a tap beside the list of combos still reaches. Nothing sets it, so such a
    // tap only closes the list.
    UIMaskManager::OvrenUiClickEvent MaskClickEvent;

private:
    BOUND(ChapterChooseHero)
    static constexpr int maxSelectCount = 3;
    static std::vector<int> GetFormerTeam();
    static HeroModel::Heroes GetHeroList();
    static void PutIntoTeam(HeroModel::Heroes& heroes, const Ref<HeroData>& hero);
    HeroModel::Heroes GetProposal();
    Handle<ExpeditionChooseHeroItem> FindSlot(int heroId) const;  // the slot of this hero; heroId 0 finds a free slot
    // Adds the hero to the team, and returns the hero's slot. Returns nothing if the hero can't join the team.
    Handle<ExpeditionChooseHeroItem> Choose(int heroId);
    void UnSelectHero(const Value& heroId);
    void RefreshComboOneKey(const Value& heroId);
    void Refresh();
    void RefreshCombo();
    // Shows the rule that a task sets for this battle, in place of the advice: green if the team keeps it.
    void ShowRule();
    // If the team is too weak for the mission or has a free place, says what would raise its power most.
    void ShowWayToPower();
    void InitTitan();
    int64_t GetPower() const;
    void Begin(const std::vector<int32_t>& team);
    static void SaveHeroDataToLocal(const std::vector<int32_t>& team);

    std::vector<Handle<ExpeditionChooseHeroItem>> chooseHeros;
    Handle<LoopScrollRect> scrollView;
    Handle<SceneObject> troopContent;  // parent of the list of enemies
    OvrenUtils::Cells troopItems;
    Handle<Text> costPower, power, advice, wayToPower;
    Handle<SceneObject> wayGo;
    Handle<SceneObject> comboImage, comboEff;
    std::vector<Handle<SceneObject>> li_comboPiece;
    Handle<OvrenButton> ovrenBtn;
    Handle<SceneObject> TargetTransForm;  // parent of the hero cards that fly between the list and the team
    Handle<SceneObject> titanGo, titanCell, titanLock;
    Handle<Toggle> titanToggle;
    Handle<Image> titanImage;
    Handle<Slider> energySlider;
    Handle<Text> sliderText, unopenText;

    Ref<Ovren::GDS::ExpeditionMission> mission;
    // What `wayToPower` proposes: ids of heroes, or 0.
    struct WayToPower {
        int growing = 0, joining = 0, leaving = 0;
        bool withTitan = false;
        std::vector<int> combo = {};  // the heroes of a team that forms one
    } way;
    bool isTitanProposed = false;  // whether the titan was in the team when the window opened
    bool isStartPve = false;       // whether the request to start the battle has been sent
};
