#pragma once
#include "core/OvrenTimeManager.h"
#include "gds/Boss.h"
#include "gds/Monster.h"
#include "ui/text/InlineText.h"
#include "ui/widgets/LoopScrollRect.h"
#include "world/features/NodeDetailWindow.h"

// Base class of the windows for monsters and bosses. An attack on them costs stamina.
class BeastDetailWindow : public NodeDetailWindow {
protected:
    void ShowCost(const Handle<Text>& text);  // shows the stamina that an attack costs; red if the player has less
    bool OfferStaminaIfShort() const;
    int DistanceFromHome() const;
    void ShowHealth(const Handle<Slider>& bar, const Handle<Text>& text) const;
    static int HighestBeaten();  // returns the highest level of monsters that the player has beaten
    static void FindNextMonster();

    int costPhysical = 5;

private:
    BOUND(BeastDetailWindow)
    void CloseDisplayInterface();

    Handle<Text> costShown_;
};

// The window of a monster: its strength and its rewards. If the monster is too strong, the window leads to a weaker
// one.
class MonsterDetailUiInfo : public BeastDetailWindow {
public:
    void OnClickBattle();
    void OnClickCloseBtn() { CloseUI(); }
    void OnClickMove();  // offers to store the place as a favourite
    void OpenWorldHelp();

private:
    BOUND(MonsterDetailUiInfo)
    void ShowNode() override;
    void ShowMonster(const Ovren::GDS::Monster& monster);
    bool IsOutOfReach() const { return HighestBeaten() + 1 < nodeData->level; }

    Handle<Text> monsterLevel, monsterDis, fight, cost, titleText, tips1Text, tips2Text;
    Handle<LoopScrollRect> firstScrollView, DropScrollView;
    Handle<SceneObject> tipsPhy;
};

// The window of a boss: its remaining health, and the reward for the last blow.
class BossDetailUiInfo : public BeastDetailWindow, public IOvrenTimeListener {
public:
    void StartBattle();
    void OvrenUpdate(float delta) override;

private:
    BOUND(BossDetailUiInfo)
    void ShowNode() override;
    void ShowBoss();

    Handle<Text> nameText, fightText, costText, hpText, timerText, titanEquipText;
    Handle<InlineText> disText;
    Handle<Slider> hpSlider;
    Handle<LoopScrollRect> DropScrollView;
    Ref<Ovren::GDS::Boss> mMonster;
};
