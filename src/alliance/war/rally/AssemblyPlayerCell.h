#pragma once
#include "alliance/war/rally/AssemblyOperate.h"
#include "ui/widgets/BaseItemData.h"

// A member of a rally or a garrison, or the row with which the player can join.
class AssemblyPlayerCell : public BaseItemData, public IOvrenTimeListener {
public:
    void ChangeData(int index, const Value& item) override;  // reports the cell to its window, which calls InitData
    void InitData(const Ref<Msg::MarchBaseInfo>& info, const Ref<Msg::RallyBaseInfo>& baseInfo);

    void OnJoinRally();
    void OnShowOperate();
    void OnShowTroopDetail();

    void OvrenUpdate(float delta) override;

    static constexpr int kOnTheWay = 1;  // state of a member that hasn't arrived yet
    Handle<AssemblyOperate> assemblyOperate;
    Ref<Msg::RallyBaseInfo> BaseInfo;
    Ref<Msg::MarchBaseInfo> Info;

private:
    BOUND(AssemblyPlayerCell)
    bool IsOwn() const { return Info->uid == assemblyOperate->selfPlayerId; }
    bool IsLeader() const { return Info->uid == BaseInfo->captainUid; }
    bool IsViewerOutside() const { return assemblyOperate->playerState == AssemblyOperate::Role::Outsider; }
    bool IsJoinRow() const { return IsViewerOutside() && IsOwn(); }
    bool OffersOrders() const;
    void ChangeOperate();
    void ShowOffer();
    void ShowFight();
    void ShowTimeProcess();

    Handle<Image> headImage;
    Handle<Text> nameText, fightText, joinText, timeText;
    Handle<Button> joinButton;
    Handle<Slider> timeSlider;
    Handle<SceneObject> leaderGo, readyGo, opearteGo, detailGo, timerGo;
    bool showDetail = false;
};
