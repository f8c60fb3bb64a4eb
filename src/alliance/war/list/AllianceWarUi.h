#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/InfoUiBase.h"

// The page of the alliance's window that lists the running attacks by and against the alliance.
class AllianceWarUi : public InfoUiBase {
public:
    void OnCreate() override;
    void InitUIData(const Values& parameters) override;

    void OnValueChange0(bool isOn);  // shows all wars
    void OnValueChange1(bool isOn);  // shows attacks
    void OnValueChange2(bool isOn);  // shows defences
    void OnToggleValueChange(AllianceBattleType type);
    void RefreshRedTips();
    void OnHistroy();

    // Returns the seconds that the player's fastest troops would take to this tile, with the speed bonus of a rally.
    // INT32_MAX if the player has no troops.
    int CalMaxMarchSpeed(const Msg::WPoint& point);

    void OnDisable() override;

private:
    BOUND(AllianceWarUi)
    void Unsubscribe();
    void OnAllianceBattleList(const Value& type);
    void OnMarchStateChange();
    void AskAgain();
    void UpdateData(Handle<BaseItemData> cell);
    static int MaxSpeed();
    static int SpeedEffect();

    Handle<LoopScrollRect> battleListScroll;
    std::vector<Handle<SceneObject>> RedTips;
    std::vector<Handle<Toggle>> toggls;
    Handle<SceneObject> warningGo;  // notice that the alliance is in no war

    Ref<Msg::AllianceBattleList> BattleList;
    AllianceBattleType selectType = AllianceBattleType::AllianceBattleType_None;
    double lastReqTime = 0;  // real time until which changes of marches don't reload the list of wars
    // Speed of the player's fastest troops, and the speed bonus of a rally; -1 until first needed.
    int maxSpeed = -1, effctValue = -1;
};
