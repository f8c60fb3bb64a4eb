#pragma once
#include "alliance/members/AllianceCard.h"
#include "alliance/members/AllianceModel.h"
#include "ui/windows/BaseUI.h"

namespace engine {
class Button;
}

// What an alliance tells about itself, and what the player can do about it.
class CheckAllianceInfoUi : public BaseUI, public AllianceCard {
public:
    void InitUIData(const Values& parameters) override;  // [Ref<Msg::AllianceInfo>]
    void OnResume() override;
    void JoinNow();
    void ApplyJoinAlliance();
    void CanceApplying();
    void CheckMemberList();
    void ContectLeader();
    void CheckAllicanRelations();  // all of his own alliance
    void SetAllicanRelations();

private:
    BOUND(CheckAllianceInfoUi)
    bool IsOfficerOfAnother() const;
    bool RefuseWithoutHall() const;  // and tells him
    void SetButtonState();

    Handle<Text> RankText, AllicanDeclarationText, AllicanRelationsText;
    Handle<Button> ApplyNow, Apply;  // one of these three is shown, or none
    Handle<SceneObject> Applying, SetRelationsButton;
    AllianceModel::Alliance info;
    bool isCanJoinAlliance = false;
};
