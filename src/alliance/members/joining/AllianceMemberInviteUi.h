#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/windows/BaseUI.h"

class BaseItemData;
class LoopScrollRect;
namespace engine {
class InputField;
}  // namespace engine

// The window that lists players without an alliance, whom the player can invite.
class AllianceMemberInviteUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void Search();
    void InviteAll();  // posts an invitation in the world's chat, for a price

private:
    BOUND(AllianceMemberInviteUi)
    void Refresh();
    void DropTaken();  // removes players from the list who have joined an alliance meanwhile
    void OnClickItem(Handle<BaseItemData> cell);

    Handle<InputField> SearchField;
    Handle<LoopScrollRect> LoopScroll;
    Handle<Text> Cost;
    std::string sought_;
};
