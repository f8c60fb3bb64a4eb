#include "alliance/kingdom/castles/CoronationUI.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "alliance/members/AllianceModel.h"
#include "content/AssetManager.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(CoronationUI, kingName, meaning, portrait, logo)

void CoronationUI::InitUIData(const Values& parameters) {
    const auto king = parameters[0].As<std::string>();
    const auto& player = Model<PlayerInfoModel>()->GetPlayerInfo();
    const auto& alliance = Model<AllianceModel>()->GetAllianceInfo();
    const bool isOwn = king == player->name;
    kingName->SetText(king);
    meaning->SetText(Word(isOwn ? "UI.YouAreKing" : "UI.AllyIsKing"));
    RoleModel::SetHeadImage(portrait, isOwn ? player->HeadId : 0);
    if (alliance) logo->InitLogo(alliance->logo);
    if (alliance && !isOwn) Model<AllianceModel>()->AskMembers(alliance->allianceId, {this, &CoronationUI::ShowLeader});
    UIManager::ShowWorldModel("Coronation", AssetManager::Platform_Model_Path, 2);
    UIManager::ResetModelCamera(0, 1.45f, -15.3f, 32);
}

void CoronationUI::ShowLeader() {
    for (const auto& member : Model<AllianceModel>()->GetMembers())
        if (member->name == kingName->GetText()) RoleModel::SetHeadImage(portrait, member->headIconId);
}

void CoronationUI::OnExit() {
    UIManager::DestroyWorldModel();
    BaseUI::OnExit();
}
