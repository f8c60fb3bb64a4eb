#include "platform/SDKAccountUIInfo.h"

#include "app/AccountData.h"
#include "app/App.h"
#include "city/buildings/BuildingInfoModel.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "platform/SDKManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(PlatformInfo, type, accountInfoText, blindText, blindGo, unBlindGo, blindBtnGo, OnBlindAccount)
BIND(SwitchAccountHelp, type, OnSwitchAccount)
BIND(SDKAccountUIInfo, platforms, headImage, nameText, fightText, cityLevelText, serverIdText, blindTips,
     OnSwitchAcccount, OnLoginOut)
BIND(SwitchAccountUIInfo, googleGo, OnClickSwitch)

static bool IsAccountLinked() { return SDKManager::Instance().GetAccountInfo.bBlindCount; }

void PlatformInfo::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    const AccountInfo& links = SDKManager::Instance().GetAccountInfo;
    switch (type) {
        case PlatformType::FaceBook: return InitData(links.faceBook);
        case PlatformType::Google: return InitData(links.google);
        case PlatformType::Email: return InitData(links.email);
    }
}

void PlatformInfo::InitData(const std::string& blindMsg) {
    const bool isLinked = !blindMsg.empty();
    accountInfoText->SetText(blindMsg);
    blindGo->SetActive(isLinked);
    unBlindGo->SetActive(!isLinked);
    blindText->SetText(Word(isLinked ? "Btn.Unbound" : "Btn.Binding"));
    blindBtnGo->SetActive(!isLinked);
}

void PlatformInfo::OnBlindAccount() { SDKManager::SDKSender().BlindAccount(static_cast<int>(type)); }

void SwitchAccountHelp::OnSwitchAccount() {
    const auto change = [to = static_cast<int>(type)] { SDKManager::SDKSender().SwichAccount(to); };
    if (IsAccountLinked()) return change();
    UIManager::OpenConfirmPopupWithTwoButtonUi({Word("Tips.Switchtips4")}, change);
}

void SDKAccountUIInfo::InitUIData(const Values&) {
    AddEventHandler(EventName::Update_BlindAccountInfo, &SDKAccountUIInfo::AccountInfo);
    if (const auto player = Model<PlayerInfoModel>()->GetPlayerInfo()) ShowPlayer(*player);
    AccountInfo();
}

void SDKAccountUIInfo::ShowPlayer(const Msg::PlayerInfo& player) {
    fightText->SetText(OvrenUtils::GetStrForNumber(player.FightPower));
    if (const auto ship = Model<BuildingInfoModel>()->GetMaxBuildingLevelDataByType(BuildType::Ship))
        cityLevelText->SetText(Word("UI.LevelInShort", {ship->GetLevel()}));
    serverIdText->SetText(App::Instance()->ServerAccountData->ServerId);
    nameText->SetText(player.name);
    RoleModel::SetHeadImage(headImage, player.HeadId);
}

void SDKAccountUIInfo::AccountInfo() {
    for (const auto& platform : platforms) platform->InitUIData({});
}

void SDKAccountUIInfo::OnSwitchAcccount() { SDKManager::SDKSender().OpenUserCenter(); }

void SDKAccountUIInfo::OnLoginOut() {
    UIManager::OpenConfirmPopupWithTwoButtonUi({Word(IsAccountLinked() ? "Tips.Restarttips3" : "Tips.Restarttips4")},
                                               [] { SDKManager::Instance().Logout(); });
}

void SwitchAccountUIInfo::InitUIData(const Values&) {}
void SwitchAccountUIInfo::OnClickSwitch(int) {}
