#include "world/map/huds/MainShipHUD.h"

#include "core/OvrenUtils.h"
#include "world/map/TaggedName.h"

BIND(MainShipHUD, playerNameText, playerLevText)

void MainShipHUD::UpdateData(const Ref<Msg::WorldNodeData>& node) {
    BaseHUD::UpdateData(node);
    const bool isOwn = OvrenUtils::GetRelationState(node) == AllianceRelationState::Self;
    const std::string name = isOwn ? LocalizationMgr::GetTextForKey("UI.MyBase") : node->name;
    playerNameText->SetText(TaggedName(node->allianceShortName, name));
    playerNameText->SetColor(OvrenUtils::ChangeLineColor(node, 1));
    playerLevText->SetText(std::to_string(node->level));
}
