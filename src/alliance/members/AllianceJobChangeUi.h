#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/windows/BaseUI.h"

// The window that gives a member of the alliance another rank, below the player's own.
class AllianceJobChangeUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [Ref<Msg::AlliancePlayerInfo> of the member]
    void TogglePos0(bool on) { SetThePosition(AlliancePositionType::Position0, on); }
    void TogglePos1(bool on) { SetThePosition(AlliancePositionType::Position1, on); }
    void TogglePos2(bool on) { SetThePosition(AlliancePositionType::Position2, on); }
    void TogglePos3(bool on) { SetThePosition(AlliancePositionType::Position3, on); }
    void SureToChangeJob();

private:
    BOUND(AllianceJobChangeUi)
    void SetThePosition(int position, bool on);
    void ShowChoice();

    Handle<Text> NameText;
    std::vector<Handle<Toggle>> JobToggles;  // choose the new rank; index: the rank, from 0
    std::vector<Handle<Text>> JobTexts;      // labels of JobToggles
    AllianceModel::Member info;
    // Rank that the member will get: the present one until the player has chosen another that is allowed.
    int currentPos = 0;
    bool isNotMax = true;  // whether the alliance has room for another officer
};
