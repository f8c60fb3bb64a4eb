#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemData.h"

// A cell that shows a player who wants to join, with buttons to accept or refuse.
class AllianceApplyListItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a Ref<Msg::AlliancePlayerInfo>
    void Agree();
    void Refuse();

private:
    BOUND(AllianceApplyListItem)
    void JoinInAlliance(bool agree);

    Handle<Image> logo;
    Handle<Text> nameText, levelText, CombateText;
    AllianceModel::Member info;
};
