#include "player/RankModel.h"

#include "protocol/RouteName.h"
#include "ui/windows/UIManager.h"

void RankModel::GetRankC2SData(int rankType, int startRank, int endRank, Answer<Msg::RankS2C> callback) {
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::GetRankC2S, Msg::GetRankC2S{.rankType = rankType, .startRank = startRank, .endRank = endRank},
        [callback](const Ref<Msg::RankS2C>& ranking) { callback(ranking); }, /*isBlock=*/true);
}

void RankModel::GetOtherPlayerData(int64_t playerID, Answer<Msg::OtherPlayerInfo> callback) {
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::LookOther, Msg::LookOther{.Uid = playerID},
        [callback](const Ref<Msg::OtherPlayerInfo>& player) {
            if (player->ErrorCode < 1) return callback(player);
            OvrenUtils::ErrorCodeShow(player->ErrorCode);
            callback(nullptr);
        },
        /*isBlock=*/true);
}

void RankModel::GetAllianceData(int64_t allianceId, Answer<Msg::AllianceInfo> callback) {
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::GetAllianceInfo, Msg::GetAllianceInfo{.allianceId = allianceId},
        [callback](const Ref<Msg::AllianceInfo>& alliance) {
            if (alliance->allianceId > 0) return callback(alliance);
            UIManager::ShowNoticeByLangueKey("Tips.AllianceIsNotExistOrHasBeenDissolved");
            callback(nullptr);
        });
}
