#pragma once
#include "gds/ExpeditionMission.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIMaskManager.h"

class ExpeditionItem;
class ExpeditionMonster;
class GameChapter;
class OvrenButton;

// The window with the details of a mission, beside its place on the map: the enemies, the goals for the stars, the
// possible rewards, and the button that starts the mission. A tap on another mission moves the window there.
class ExpeditionDetailUI : public BaseUI, public PointerHandler {
public:
    // `parameters`: [Vector3: position of the mission on the screen, id of the mission,
    // UIMaskManager::OvrenUiClickEvent that finds the map's missions]. While the window is open, these missions can
    // still be tapped.
    void InitUIData(const Values& parameters) override;
    void RefreshDetailUi(const Handle<GameChapter>& gc);
    void OnResume() override;

    void ClickChallengeBtn();
    void ClickCleanBtn();
    void OpenChooseHeroUI();
    void OpenHelpUI();

    bool HandlesPress() const override { return true; }
    void OnPointerUp(const PointerEvent& event) override;

private:
    BOUND(ExpeditionDetailUI)
    void PlaceBeside(Vector3 position);
    void PlayAnimation();
    void Refresh();
    void InitItemDatas();
    void InitMonsterDatas();
    void InitLockStatus();
    void ShowStarTips();
    void ShowGrayChallengeTips();
    void ShowGrayMoppingTips();
    int ChallengesLeft() const;
    void GoOnTo(std::string_view uiName);

    Handle<SceneObject> bgGo, arrowImg, helpGo;
    Handle<UIRect> infoTransform;
    Handle<UIMaskManager> maskManager;
    Handle<Text> battleName, needPower, remainTime, tips, cost;
    std::vector<Handle<Text>> taskDesc;
    std::vector<Handle<SceneObject>> starsGo, starGos;  // stars beside the goals; stars beside the name
    std::vector<Handle<ExpeditionMonster>> monsters;
    std::vector<Handle<ExpeditionItem>> items;
    Handle<OvrenButton> challengeBtn, moppingBtn;

    UIMaskManager::OvrenUiClickEvent clickEvent;
    Ref<Ovren::GDS::ExpeditionMission> mission;
};
