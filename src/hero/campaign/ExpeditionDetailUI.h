#pragma once
#include "engine/input/PointerEvent.h"
#include "gds/ExpeditionMission.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIMaskManager.h"

class ExpeditionItem;
class ExpeditionMonster;
class GameChapter;
class OvrenButton;
namespace engine {
class Text;
}

// All about a mission, beside its place on the map: who waits there, what the stars are for, what can be won, and the
// way into the fight. A tap on another mission shows that one instead.
class ExpeditionDetailUI : public BaseUI, public PointerHandler {
public:
    void InitUIData(const Values& parameters) override;  // [its place, the mission, the holes over the map's missions]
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
    std::vector<Handle<SceneObject>> starsGo, starGos;  // at the goals, and at the name
    std::vector<Handle<ExpeditionMonster>> monsters;
    std::vector<Handle<ExpeditionItem>> items;
    Handle<OvrenButton> challengeBtn, moppingBtn;

    UIMaskManager::OvrenUiClickEvent clickEvent;
    Ref<Ovren::GDS::ExpeditionMission> mission;
};
