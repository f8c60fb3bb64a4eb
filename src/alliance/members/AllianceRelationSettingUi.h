#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/windows/BaseUI.h"

// The window that makes another alliance a friend or an enemy.
class AllianceRelationSettingUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [the other alliance, a Ref<Msg::AllianceInfo>]
    void ChangeNeutralToggle(bool on);
    void ChangeFriendlyToggle(bool on);
    void ChangeEnemyToggle(bool on);
    void SetRelationNow();

private:
    BOUND(AllianceRelationSettingUi)
    void ShowScrollViewUi(AllianceRelationType::Id relation, bool on);

    Handle<Text> RelationTip;
    std::vector<Handle<Toggle>> Toggles;
    Handle<Button> ButtonObj;
    AllianceModel::Alliance info;
    AllianceRelationType::Id posType = AllianceRelationType::NeutralCoord;
};
