#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/windows/BaseUI.h"

class AllianceCheckMemberItem;
class BaseItemData;
class LoopScrollRect;
class MemberManagerLogic;

// The window that lists the members of an alliance. One tab shows all members, one the officers with the leader, and
// one each lower rank. A tap on a member shows a menu of actions.
class AllianceCheckMemberList : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [Ref<Msg::AllianceInfo>]
    void OnResume() override;
    void Change0Toggle(bool on);
    void Change1Toggle(bool on);
    void Change2Toggle(bool on);
    void Change3Toggle(bool on);
    void ChangeAllToggle(bool on);
    void CheckMyInfo();  // scrolls the list of members back to the top
    void CheckApplyList();
    void ShowHudTool(Handle<BaseItemData> row);

private:
    BOUND(AllianceCheckMemberList)
    void ChangeTab(int listType, bool on);
    void ShowScrollViewUi(int listType);
    void Ask();
    void Refresh();
    void ShowMenu(const AllianceCheckMemberItem& row);
    void FollowRow();

    Handle<Toggle> allTab;
    // Number of members on each tab: the lower ranks from the lowest, the officers with the leader, all members.
    std::vector<Handle<Text>> MemberTexts;
    Handle<SceneObject> OnLindeObj;  // button that opens the applications; shown only for the player's own alliance
    Handle<LoopScrollRect> LoopScroll;
    Handle<MemberManagerLogic> MemberManager;
    AllianceModel::Alliance allianceInfo;
    int posType = AllianceModel::kAllMembers;
    int64_t chosen_ = 0;  // uid of the member whose menu was opened last
    float menuX_ = 0;
};
