#include "alliance/kingdom/castles/CoronationUI.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "alliance/members/AllianceModel.h"
#include "content/AssetManager.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(CoronationUI, kingName, meaning, logo)

void CoronationUI::InitUIData(const Values& parameters) {
    const auto king = parameters[0].As<std::string>();
    const bool isOwn = king == Model<PlayerInfoModel>()->GetPlayerInfo()->name;
    kingName->SetText(king);
    meaning->SetText(Word(isOwn ? "UI.YouAreKing" : "UI.AllyIsKing"));
    if (const auto& alliance = Model<AllianceModel>()->GetAllianceInfo()) logo->InitLogo(alliance->logo);
    UIManager::ShowWorldModel("Coronation", AssetManager::Platform_Model_Path, 2);
    UIManager::ResetModelCamera(0, 1.45f, -15.3f, 32);
}

void CoronationUI::OnExit() {
    UIManager::DestroyWorldModel();
    BaseUI::OnExit();
}
