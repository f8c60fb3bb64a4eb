#pragma once
#include "alliance/members/AllianceCard.h"
#include "alliance/members/AllianceModel.h"
#include "ui/windows/BaseUI.h"

// The window of an alliance: its figures, and the buttons to join it or to set the relation to it.
class CheckAllianceInfoUi : public BaseUI, public AllianceCard {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [the alliance, a Ref<Msg::AllianceInfo>]
    void OnResume() override;
    void JoinNow();
    void ApplyJoinAlliance();
    void CanceApplying();
    void CheckMemberList();
    void ContectLeader();
    void CheckAllicanRelations();  // opens the window with the friends and enemies of the player's own alliance
    void SetAllicanRelations();

private:
    BOUND(CheckAllianceInfoUi)
    bool IsOfficerOfAnother() const;
    bool RefuseWithoutHall() const;  // if the alliance hall is missing, shows a notice and returns true
    void SetButtonState();

    Handle<Text> RankText, AllicanDeclarationText, AllicanRelationsText;
    Handle<Button> ApplyNow, Apply;  // buttons to join at once, and to apply; at most one of them and Applying is shown
    Handle<SceneObject> Applying, SetRelationsButton;
    AllianceModel::Alliance info;
    bool isCanJoinAlliance = false;
};
