#pragma once
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIMaskManager.h"

class InfoUiBase;
class LoopScrollRect;
class MarchDetail;
class MarchHero;
class MarchToggle;
class MarchTroopEditor;

// The dispatch window: the player fits out a march with heroes and troops, and sends it. WorldMarchContainer stores the
// choices, opens the window and describes its parameters.
class MarchUiInfo : public BaseUI, public PointerHandler {
public:
    void InitUIData(const Values& parameters) override;

    void OnClickBattle();
    void ConfirmInstantUpgrade();  // closes the window and sends the march
    void OnClickQuickChoose();
    void OnClickTips();
    void OnClickCombo(const Handle<SceneObject>& button);
    void OpenHelpDetail();
    void OnUiBack();

    void ClerHeros();
    Handle<SceneObject> GetFirstSoldierCell() const;  // returns the first row of soldiers; nothing if none are at home
    void QuickChooseHero();
    UIMaskManager::OvrenUiClickEvent MaskClickEvent() const;

    // ---- Formations (MarchUiInfoFormations.cpp)

    void OnSelectGroud(int index);
    void OnShowGroudSave();
    void OnHideGroudSave();

    void OnCreate() override;
    bool HandlesPress() const override { return true; }
    void OnPointerClick(const PointerEvent& event) override;

private:
    BOUND(MarchUiInfo)
    bool StartDraft(const Values& parameters);
    int GetEffectType() const;
    void SortSoldier();
    void InitSoldiers();
    void CountKinds();  // of the soldiers at home
    void ShowHero(int slot, int heroId);
    void ChooseSoldiersAnew();
    void CollectPlayerAttribute();
    void CollectHeroAttribute(bool isNeedUpdate);
    void CollectTitanAttribute(bool isSelect);
    bool RecalculateLimits();
    void RefreshCombo();

    void OnUpdateHeroSelect(const Value& hero);
    void OnUpdateHero();
    void OnUpdateSoldier();
    void OnSelectTitan(const Value& isSelected);
    void OnSoldierCount(Handle<BaseItemData> cell);

    void UpdateGroudToggle();
    // LoadHeroes and LoadTroops put a saved formation's heroes and soldiers into the march. They return the heroes who
    // are busy, and the kinds of soldiers of which some are at home, but too few.
    Values LoadHeroes(const Msg::Team& team);
    Values LoadTroops(const Msg::Team& team);

    Handle<Text> titleText;
    Handle<LoopScrollRect> soldierScroll;
    Handle<SceneObject> soldierFlag;  // shown if no soldiers are at home
    Handle<Button> march;             // gray then
    std::vector<Handle<MarchHero>> marchHeros;
    Handle<SceneObject> titanMarch;  // part in which the player adds the titan; may be missing in the template
    Handle<MarchDetail> marchDetail;
    Handle<SceneObject> detailGo;
    Handle<MarchTroopEditor> groundItem;
    Handle<SceneObject> plans;  // the saved formations; hidden while the player has only one kind of troops
    std::vector<Handle<MarchToggle>> groundToggles;
    Handle<InfoUiBase> marchDefault;         // lists the heroes and troops of a loaded formation that can't march now
    Handle<SceneObject> marchDefaultParent;  // has a child for each formation, at whose place marchDefault appears
    Handle<InfoUiBase> heroAttribute;        // panel about the heroes' attributes; may be missing in the template
    Handle<Button> comboImage;
    Handle<SceneObject> comboEff;
    std::vector<Handle<Image>> li_comboPiece;
    Handle<UIMaskManager> mask;

    Msg::MarchType marchType = Msg::MarchType::Battle;
    int nodeCid = -1, nodeType = -1;
    int selectGround = -1;
};
