/*
 * Sends requests for rankings, players and alliances, and hands each response to the caller's
 * callback. Responses about a player or an alliance are checked first: on an error, or if the
 * alliance is gone, a notice appears and the callback gets null, so callbacks have to accept null.
 * GetAllianceData wraps its own conditions around AskAboutAlliance, which sends the request.
 */
#include "player/RankModel.h"

#include "net/ServerRequests.h"
#include "ui/windows/UIManager.h"

void RankModel::GetRankC2SData(int rankType, int startRank, int endRank, Answer<Msg::RankS2C> callback) {
    FetchFromServer<Msg::RankS2C>(Msg::GetRankC2S{.rankType = rankType, .startRank = startRank, .endRank = endRank},
                                  std::move(callback));
}

void RankModel::GetOtherPlayerData(int64_t playerID, Answer<Msg::OtherPlayerInfo> callback) {
    FetchFromServer<Msg::OtherPlayerInfo>(Msg::LookOther{.Uid = playerID},
                                          [callback](const Ref<Msg::OtherPlayerInfo>& player) {
                                              // An ErrorCode of 0 or less passes the player on;
                                              // from 1 on, its message is shown instead.
                                              if (player->ErrorCode < 1) return callback(player);
                                              OvrenUtils::ErrorCodeShow(player->ErrorCode);
                                              callback(nullptr);
                                          });
}

void RankModel::GetAllianceData(int64_t allianceId, Answer<Msg::AllianceInfo> callback) {
    // Lives until the end of the method, so it is still in place when AskAboutAlliance sends the
    // request.
    const FetchNowOrFail now;
    // Ignores the response if the player has opened another window meanwhile.
    const auto answered = [callback, window = UIManager::GetCurrentUI()](const Ref<Msg::AllianceInfo>& alliance) {
        if (window == UIManager::GetCurrentUI()) callback(alliance);
    };
    AskAboutAlliance(allianceId, answered);
}

void RankModel::AskAboutAlliance(int64_t allianceId, Answer<Msg::AllianceInfo> callback) {
    FetchFromServer<Msg::AllianceInfo>(
        Msg::GetAllianceInfo{.allianceId = allianceId},
        [callback](const Ref<Msg::AllianceInfo>& alliance) {
            if (alliance->allianceId > 0) return callback(alliance);
            UIManager::ShowNoticeByLangueKey("Tips.AllianceIsNotExistOrHasBeenDissolved");
            callback(nullptr);
        },
        /*isBlock=*/false);
}

void RankModel::OpenAlliance(const Ref<Msg::AllianceInfo>& alliance) {
    if (alliance) UIManager::OpenPopupByName(UIName::UI_AllianceInfo_win, {alliance});
}

void RankModel::OpenAllianceAlone(const Ref<Msg::AllianceInfo>& alliance) {
    // Closes windows only if there is an alliance to show, so a failed request leaves the screen
    // as it is.
    if (alliance) UIManager::CloseAllUi(UIType::TypeWindow);
    OpenAlliance(alliance);
}
