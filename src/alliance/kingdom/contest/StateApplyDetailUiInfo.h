#pragma once
#include "alliance/kingdom/contest/StateApplyUI.h"
#include "ui/windows/BaseUI.h"

// The window that lists the alliances that have applied for a capital, with a button to apply for the player's own
// alliance.
class StateApplyDetailUiInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [id of the capital]
    void ApplyState();

private:
    BOUND(StateApplyDetailUiInfo)
    void InitData();
    void AskForAlliances();
    void Refresh(const std::vector<Ref<Msg::AllianceInfo>>& list);
    void RefreshScroll(const Value& castleId);

    Handle<Text> titleText, nameText, applyText;
    Handle<LinkImageText> posText;
    Handle<Image> icoImage;
    Handle<Button> applyButton;
    Handle<LoopScrollRect> scroll;
    int stateId = 0;
};

// A list cell that shows an alliance that has applied for a capital. Its value is a Ref<Msg::AllianceInfo>.
class StateCaoitalSignUpCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(StateCaoitalSignUpCell)
    Handle<Text> allianceNameText, alliancePowerText, allianceRankText;
};
