#include "alliance/members/RecommendAllianceUI.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "engine/text/Text.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(RecommendAllianceUI, icon, name, desc, CloseUI, JoinAlliance)
TEMPLATES(RecommendAllianceUI, "LeagueRecommend")

void RecommendAllianceUI::InitUIData(const RecommendAllianceModel::Offer& offer) {
    findAlliance = offer;
    icon->InitLogo(offer->allianceLogo);
    name->SetText(OvrenUtils::CovrtToALlName(offer->allianceShortName, offer->allianceName));
    const auto& reasons = ServerConfigManager::Instance()->GetLeagueRecommendText();
    if (!reasons.empty()) desc->SetText(LocalizationMgr::GetTextForKey(reasons[offer->allianceId % reasons.size()]));
}

void RecommendAllianceUI::CloseUI() {
    Model<RecommendAllianceModel>()->AddAlarm();
    Owner().Destroy();
}

void RecommendAllianceUI::JoinAlliance() { AllianceModel::JoinAlliance(findAlliance->allianceId); }
