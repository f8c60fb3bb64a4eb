#pragma once
#include "gds/ExpeditionMission.h"
#include "hero/roster/HeroModel.h"
#include "ui/windows/BaseUI.h"

class ExpeditionTroopItem;
class HeroItemBaseInfoShow;
class LoopScrollRect;
class OvrenButton;
class TroopUnit;
namespace engine {
class Text;
class Toggle;
}  // namespace engine

// The player chooses up to three heroes for a mission, and sends them into the battle.
class ChapterChooseHero : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [mission]
    Handle<BaseItemData> GetCellObject(const Value& heroId) override;

    void ChooseHeroData(Handle<BaseItemData> cell);  // in the list of all
    void UnSelectHero(Handle<BaseItemData> slot);    // in the team
    void CheckTitanEng(bool isOn);
    void ClickDeploy();
    void OpenHelpUI();

private:
    BOUND(ChapterChooseHero)
    static constexpr int kTeam = 3;
    void ChooseFormerTeam();
    HeroModel::Heroes SortHeroes() const;
    void ShowFlight(const SceneObject& cell, int slot, bool isChosen);
    void Refresh();
    void RefreshCombo();
    void OnClickCombo(Handle<SceneObject> button);
    void AddComboHero(const Value& heroId);
    void InitTitan();
    int GetPower() const;
    void ShowGrayTips();
    void StartBattle();
    void Begin(const std::vector<int32_t>& team);
    static void SaveHeroDataToLocal(const std::vector<int32_t>& team);

    std::vector<Handle<HeroItemBaseInfoShow>> chooseHeros;
    Handle<LoopScrollRect> scrollView;
    std::vector<Handle<ExpeditionTroopItem>> troopItems;  // enemies
    std::vector<Handle<TroopUnit>> ownTroops;             // who fight at the heroes' side
    Handle<Text> costPower, power, comboName, comboText;
    Handle<OvrenButton> ovrenBtn;
    Handle<SceneObject> TargetTransForm;  // cards fly over it
    Handle<SceneObject> titanGo;
    Handle<Toggle> titanToggle;
    Handle<Text> sliderText;  // the titan's energy

    Ref<Ovren::GDS::ExpeditionMission> mission;
    bool isStartPve = false;  // the server has been asked
};
