#pragma once
#include "alliance/AllianceModel.h"
#include "ui/BaseUI.h"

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
