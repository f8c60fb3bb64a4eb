#pragma once
#include "ui/windows/InfoUiBase.h"

// The page with the notice that officers of the player's alliance have written for all members. It also shows what the
// player can do together with the others now.
class ShowAlliancNotice : public InfoUiBase {
public:
    void OnCreate() override;
    void InitUIData(const Values& parameters) override;
    void EditorNotice();
    void TakePart();  // joins the rally that is shown, or opens the tasks with the goal of the week

private:
    BOUND(ShowAlliancNotice)
    void AskForRallies();
    void ChooseRally(const Ref<Msg::AllianceBattleList>& wars);
    void ShowWhoIsThere(const Ref<Msg::AllianceMemberListResult>& list);
    void ShowWhatToDo();
    void ShowGoal();

    Handle<Text> Notice;
    Handle<Text> goal;  // a rally that the player can join now, otherwise the goal of the week and how near it is
    Handle<Text> partText;
    Handle<Button> NoticButton;
    std::vector<Handle<Image>> faces;  // of other members who are online
    Handle<Text> online;

    Ref<Msg::AllianceBattle> rally;  // a rally that gathers and has room for the player, or nothing
};
