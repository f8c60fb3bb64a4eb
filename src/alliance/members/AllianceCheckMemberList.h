#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/windows/BaseUI.h"

class AllianceCheckMemberItem;
class BaseItemData;
class LoopScrollRect;
class MemberManagerLogic;
namespace engine {
class Text;
class Toggle;
}  // namespace engine

// The members of an alliance, all of them or those of a rank. A tap on one shows what can be done about him.
class AllianceCheckMemberList : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [Ref<Msg::AllianceInfo>]
    void OnResume() override;
    void Change0Toggle(bool on);
    void Change1Toggle(bool on);
    void Change2Toggle(bool on);
    void Change3Toggle(bool on);
    void ChangeAllToggle(bool on);
    void CheckMyInfo();  // back to the top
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
    std::vector<Handle<Text>> MemberTexts;  // on the tabs: how many there are by rank, then all
    Handle<SceneObject> OnLindeObj;         // only for his own alliance
    Handle<LoopScrollRect> LoopScroll;
    Handle<MemberManagerLogic> MemberManager;
    AllianceModel::Alliance allianceInfo;
    int posType = AllianceModel::kAllMembers;
    int64_t chosen_ = 0;  // whose menu was opened last
    float menuX_ = 0;
};
