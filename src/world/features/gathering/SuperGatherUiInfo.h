#pragma once
#include "core/Countdown.h"
#include "core/OvrenTimeManager.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/widgets/LoopScrollRect.h"
#include "world/features/gathering/DepositWindow.h"

// A cell that shows a march at a great deposit. How much a march carries is only shown for the player's own alliance.
class GatherTroopCell : public BaseItemData {
public:
    // Passes the cell to its window, which calls InitData; `item` isn't read.
    void ChangeData(int index, const Value& item) override;
    void InitData(const Ref<Msg::SuperCollectMarch>& info, const Msg::AllianceInfo& allianceInfo, double collectTime);
    void ShowProcess(double collectTime);

    void OnBack();
    void OnShowOperate();
    void OnShowTroopDetail();

private:
    BOUND(GatherTroopCell)
    Handle<Image> faceImage;
    Handle<Text> nameText, fightText;
    Handle<SceneObject> opearteGo, detailGo;
    Ref<Msg::SuperCollectMarch> collect;
    bool IsSelfAlliance = false;
};

// The window of a great deposit: its holder, the marches that gather there, and buttons for the player.
class SuperGatherUiInfo : public DepositWindow, public IOvrenTimeListener, public PointerHandler {
public:
    void OnGatherResouce();
    void OnSetAllianceBuilding();
    void OnSpeedUp() { OfferGatheringBuff(); }
    void OpenHelpUI();
    void OnBack();
    void OnMarchInfo();

    void OnResume() override;
    void OnFrame() override;
    void OvrenUpdate(float delta) override;
    bool HandlesPress() const override { return true; }
    void OnPointerClick(const PointerEvent& event) override;

private:
    BOUND(SuperGatherUiInfo)
    enum class Holder { Nobody, Others, OwnAlliance };

    void ShowNode() override;
    void ShowLeftDetail();
    void ShowSuperGatherDetail();
    // Shows the right part of the window for a deposit where no march gathers: the buttons and the extra items.
    void ShowRightState1(Holder holder);
    void ShowRightState2(Holder holder);
    void InitRow(Handle<BaseItemData> cell);
    void ShowMemOperate(const Value& row);
    void OnMarchItemUsed() { CloseImmediate(false); }

    Handle<SceneObject> rightGo1, rightGo2, rightSelfGo, occupyButton, operateGo;
    Handle<Button> rightExitGatherButton;
    Handle<Text> gatherButtonTipText, rightTipText;
    Handle<LoopScrollRect> armyScroll;

    std::vector<Ref<Msg::SuperCollectMarch>> marches_;
    std::vector<Handle<GatherTroopCell>> gatherTroops;
    Handle<GatherTroopCell> SelfTroopCell;  // the row whose menu is open
    Countdown recovery_;
    bool bTroopIn = false;  // whether the player has a march at this deposit
};
