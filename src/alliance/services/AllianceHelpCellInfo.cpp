/*
 * Shows requests for help in two kinds of cells, the second of which adds the member's name and
 * head image to the first. HelpOher leaves the change of the list to AllianceModel and then sends
 * RefreshAllianceHelpInfo, on which AllianceHelpUi redraws its lists.
 */
#include "alliance/services/AllianceHelpCellInfo.h"

#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "player/RoleModel.h"

BIND(AllianceHelpSelfCellInfo, DescText, CountText, mSlider)
BIND(AllianceHelpCellInfo, NameText, Icon, HelpOher)

void AllianceHelpSelfCellInfo::ChangeData(int, const Value& item) {
    info = item.As<AllianceModel::Help>();
    DescText->SetText(AllianceModel::DescribeHelp(*info));
    CountText->SetText(OvrenUtils::OutOf(info->count, info->totalCount));
    // With 2 of 5 helpers the slider stands at 0.4; a total of 0 is divided as 1.
    mSlider->SetValue(static_cast<double>(info->count) / std::max(info->totalCount, 1));
}

void AllianceHelpCellInfo::ChangeData(int index, const Value& item) {
    AllianceHelpSelfCellInfo::ChangeData(index, item);
    NameText->SetText(info->name);
    RoleModel::SetHeadImage(Icon, info->headId);
}

void AllianceHelpCellInfo::HelpOher() {
    Model<AllianceModel>()->HelpOher(info, [] { OvrenEventManager::SendMessage(EventName::RefreshAllianceHelpInfo); });
}
