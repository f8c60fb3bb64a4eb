#include "alliance/members/joining/RecommendAllianceUI.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "alliance/members/AllianceModel.h"
#include "alliance/members/HallNotice.h"
#include "core/OvrenUtils.h"
#include "engine/Dice.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "ui/effects/OUIAnimation.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(RecommendAllianceUI, icon, name, desc, animation, CloseUI, JoinAlliance)

void RecommendAllianceUI::InitUIData(const RecommendAllianceModel::Offer& offer) {
    if (!RecommendAllianceModel::IsShowRecommend()) {
        findAlliance = nullptr;
        SwitchOff();
    } else if (offer && offer != findAlliance) {
        findAlliance = offer;
        InitData();
    }
    isCloseByPlayer = false;
}

void RecommendAllianceUI::InitData() {
    icon->InitLogo(findAlliance->allianceLogo);
    name->SetText(OvrenUtils::CovrtToALlName(findAlliance->allianceShortName, findAlliance->allianceName));
    // Shows a random reason to join the alliance. If there are several, the last one is never chosen.
    const auto& reasons = ServerConfigManager::Instance()->GetLeagueRecommendText();
    if (!reasons.empty())
        desc->SetText(Word(reasons[Dice::Roll(0, std::max(static_cast<int>(reasons.size()) - 2, 0))]));
    CancelCall(&RecommendAllianceUI::SwitchOff);
    Owner().SetActive(true);
    animation->fromPosition = Owner().Position();
    animation->OnPlayEnter();
}

void RecommendAllianceUI::Collapse() {
    findAlliance = nullptr;
    animation->fromPosition = Owner().Position();
    animation->OnPlayExit();
    CallAfter(animation->time, &RecommendAllianceUI::SwitchOff);
}

void RecommendAllianceUI::SwitchOff() {
    Owner().SetLocalScale(Vector3(0));
    Owner().SetActive(false);
}

void RecommendAllianceUI::HideRecommend(bool isShown) {
    if (!isCloseByPlayer) Owner().SetActive(isShown && findAlliance);
}

void RecommendAllianceUI::CloseUI() {
    Model<RecommendAllianceModel>()->AddAlarm();
    Collapse();
    isCloseByPlayer = true;
}

void RecommendAllianceUI::JoinAlliance() {
    if (!AllianceModel::IsHallThere()) return TellHallIsMissing();
    if (!findAlliance) return;
    const auto enter = [self = Handle(this)] {
        Model<RecommendAllianceModel>()->ClearFindResult();
        if (!self) return;
        if (self->Owner().IsActive()) self->Collapse();
        UIManager::OpenPopupByName(UIName::UI_Alliance);
    };
    AllianceModel::JoinAlliance(findAlliance->allianceId, enter, {this, &RecommendAllianceUI::CloseUI});
}
