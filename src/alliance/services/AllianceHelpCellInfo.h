#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemData.h"

// A cell that shows the player's own request for help, with the number of helpers so far.
class AllianceHelpSelfCellInfo : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a Ref<Msg::AllianceHelpInfo>

protected:
    AllianceModel::Help info;

private:
    BOUND(AllianceHelpSelfCellInfo)
    Handle<Text> DescText, CountText;
    Handle<Slider> mSlider;
};

// A cell that shows another member's request for help.
class AllianceHelpCellInfo : public AllianceHelpSelfCellInfo {
public:
    void ChangeData(int index, const Value& item) override;
    void HelpOher();

private:
    BOUND(AllianceHelpCellInfo)
    Handle<Text> NameText;
    Handle<Image> Icon;
};
