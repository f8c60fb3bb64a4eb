#include "player/PlayerInfoModel.h"

#include "core/PlayerPreferenceData.h"
#include "ui/UIManager.h"

std::string PlayerInfoModel::GetRouteName(std::string_view route) {
    return (areaId_ == -1 ? "Login." : "Area.") + std::string(route);
}

void PlayerInfoModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&PlayerInfoModel::ReceivePlayerInfoMessage);
    RegisterWebSocketHandler(&PlayerInfoModel::ReceivePlayerBaseInfoMessage);
}

void PlayerInfoModel::ReceivePlayerInfoMessage(const Ref<Msg::PlayerInfo>& info) {
    mPlayerInfo = info;
    PlayerPreferenceData::OriginServerId.Set(fmt::format("OriginServerId_{}", info->originalServerId));
    NotifyUI();
    const int64_t gain = PlayerPreferenceData::CheckNeedShowValueUp(info->FightPower, PlayerPreferenceData::UserPower);
    if (gain > 0 && UIManager::Instance()) UIManager::ShowPowerTips(gain);
}
