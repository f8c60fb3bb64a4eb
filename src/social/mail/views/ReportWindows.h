#pragma once
// The popups for reports of battles and scouts.
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
class ShareBattleInfo;
class ShareScoutInfo;

// The popup that lists the armies on one side of a battle.
class BattleReportDetailUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [Ref<Msg::BattleReportInfo>]
    void OnValueChangeAttack(bool isOn);
    void OnValueChangeDefence(bool isOn);

private:
    BOUND(BattleReportDetailUi)
    void Refresh(int type);  // 0 lists the attackers, 1 the defenders

    Handle<Toggle> DefaultToggle;
    Handle<LoopScrollRect> LoopScroll;
    Ref<Msg::BattleReportInfo> ReportInfo;
};

// The popup with the combat record, round by round.
class BattleProcessInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [Ref<Msg::BattleReportInfo>]

private:
    BOUND(BattleProcessInfo)
    Handle<LoopScrollRect> scrollRect;
};

// The popup with the allies who guard a scouted place.
class MailTroopGarrisonDetailUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [Ref<Msg::SpyReport>]

private:
    BOUND(MailTroopGarrisonDetailUi)
    Handle<LoopScrollRect> LoopScroll;
};

// The popup with a report that was shared in the chat.
class ChatShareBattleAndScoutUi : public BaseUI {
public:
    // `parameters`: [Ref<Msg::SpyReport> or Ref<Msg::BattleReportInfo>, the content of the chat line that shares the
    // report]
    void InitUIData(const Values& parameters) override;

private:
    BOUND(ChatShareBattleAndScoutUi)
    Handle<ShareBattleInfo> BattleReport;
    Handle<ShareScoutInfo> ScoutReport;
};
