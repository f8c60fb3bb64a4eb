/*
 * Fills the label of an alliance's building from its map node: name, icon size, flag and text
 * colour. InitData() and later updates share one path through UpdateData(), so a change of owner
 * refreshes the same parts as the first display.
 */
#include "alliance/territory/map/AllianceBuildingHUD.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueBuilding.h"
#include "ui/text/LocalizationMgr.h"
#include "world/map/huds/WorldEntityIcon.h"

BIND(AllianceBuildingHUD, nameText, logo)

// Size of the icon of a building, and what each tile of the building's width adds.
static constexpr float kSmallestIcon = 0.75f, kGrowth = 0.35f;

void AllianceBuildingHUD::InitData(const Ref<Msg::WorldNodeData>& node) { UpdateData(node); }

// Updates the label: the building may belong to another alliance now.
void AllianceBuildingHUD::UpdateData(const Ref<Msg::WorldNodeData>& node) {
    BaseHUD::UpdateData(node);
    const auto build = LeagueBuildingManager::Instance()->GetDataByID(node->cid);
    // A kind that is missing from the table still gets a label, with an empty building name; only
    // the scaling below is skipped.
    SetAllianceName(
        OvrenUtils::CovrtToALlName(node->allianceShortName, build ? Word(build->GetLeagueBuildingName()) : ""));
    if (build)
        EntityIcon()->Owner().SetLocalScale(Vector3(kSmallestIcon + kGrowth * static_cast<float>(build->GetWidth())));
    EntityIcon()->SetFlag(node->allianceFlag);
    UpdateAllianceFlag(node->allianceFlag);
    UpdateNameColor(OvrenUtils::ChangeLineColor(node, 1));
}

void AllianceBuildingHUD::UpdateAllianceFlag(const std::string& flag) {
    // An alliance without a flag has its logo hidden, and InitLogo() isn't called with an empty
    // string.
    logo->Owner().SetActive(!flag.empty());
    if (!flag.empty()) logo->InitLogo(flag);
}

void AllianceBuildingHUD::SetAllianceName(const std::string& text) { nameText->SetText(text); }

void AllianceBuildingHUD::UpdateNameColor(Color color) { nameText->SetColor(color); }
