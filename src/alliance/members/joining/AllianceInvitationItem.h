#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemData.h"

class AllianceLogoImageGroup;

// A cell that shows an alliance that has invited the player, with buttons to accept or refuse.
class AllianceInvitationItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a Ref<Msg::AllianceInfo>
    void Agree();
    void Refuse();

private:
    BOUND(AllianceInvitationItem)
    void JoinInAlliance(bool agree);

    Handle<AllianceLogoImageGroup> Logo;
    Handle<Text> nameText, countText;
    AllianceModel::Alliance info;
};
