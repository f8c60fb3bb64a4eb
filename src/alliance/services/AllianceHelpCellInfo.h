#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

// A player's own request for help, and how often he has got it.
class AllianceHelpSelfCellInfo : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // a Ref<Msg::AllianceHelpInfo>

protected:
    AllianceModel::Help info;

private:
    BOUND(AllianceHelpSelfCellInfo)
    Handle<Text> DescText, CountText;
    Handle<Slider> mSlider;
};

// That of another member.
class AllianceHelpCellInfo : public AllianceHelpSelfCellInfo {
public:
    void ChangeData(int index, const Value& item) override;
    void HelpOher();

private:
    BOUND(AllianceHelpCellInfo)
    Handle<Text> NameText;
    Handle<Image> Icon;
};
