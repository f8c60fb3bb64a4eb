#pragma once
#include "alliance/members/AllianceModel.h"
#include "alliance/war/list/AllianceBattleHead.h"
#include "core/OvrenTimeManager.h"
#include "ui/widgets/BaseItemData.h"

// A cell that shows a war of the alliance: both sides, the time left, and the buttons to take part.
class AllianceBattleItem : public BaseItemData, public IOvrenTimeListener {
public:
    // Passes the cell to the page that shows the list, which then calls InitData with the war.
    void ChangeData(int index, const Value& item) override;
    void InitData(const Ref<Msg::AllianceBattle>& battle, AllianceBattleType type, int64_t allianceId);

    // IsShowDistance returns whether this is an attack by the alliance that the player hasn't joined. For such an
    // attack, SetMinTime shows the distance to its leader, in red if the player's march of `time` seconds would come
    // too late.
    bool IsShowDistance() const;
    void SetMinTime(int time, int distance);

    void OnCheck();
    void OnJoinRally();
    void OnReinforce();

    void OvrenUpdate(float delta) override;
    void OnDisable() override;

private:
    BOUND(AllianceBattleItem)
    enum Control { kReinforce, kCheck, kJoin };
    void ShowHistory(int64_t allianceId);
    void ShowDefence();
    void ShowAttack();
    void ShowJoining(Control control, bool isFull, std::string_view label);
    void ShowState(std::string_view picture);
    void ChooseKeyWord(std::string_view ofMarching);
    void UpdateDisColor(int time);
    int Remaining() const;

    // Panels of the attacker: for a rally, and for a single march.
    Handle<AllianceBattleHead> aRallyInfoGo, normalLeftGo;
    Handle<AllianceBattleHead> dRallyInfoGo, normalRightGo;  // panels of the defender: with a garrison, and without one
    std::vector<Handle<Button>> buttons;                     // the buttons to take part, indexed by Control
    std::vector<Handle<Text>> buttonTexts;
    Handle<Text> historyText, timeText, disText;
    Handle<Image> stateImage;

    Ref<Msg::AllianceBattle> allianceBattle;
    AllianceBattleType attackType = AllianceBattleType::AllianceBattleType_None;
    std::string keyWord;  // key of the text that shows the remaining time; empty if no time is shown
    std::string whiteDis, redDis;
    int minTime = 0;
};
