#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
namespace engine {
class InputField;
}

// Players without an alliance, whom the player can ask into his.
class AllianceMemberInviteUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void Search();

private:
    BOUND(AllianceMemberInviteUi)
    void Refresh(const AllianceModel::Members& players);

    Handle<InputField> SearchField;
    Handle<LoopScrollRect> LoopScroll;
};
