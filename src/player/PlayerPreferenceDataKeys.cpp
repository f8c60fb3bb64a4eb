/*
 * Puts the player's uid and original server id before a key, which separates the players' values;
 * without a player record, the key stays unchanged.
 */
#include "core/PlayerPreferenceData.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"

std::string PlayerPreferenceData::GetPrivateKey(std::string_view key) {
    const auto model = Model<PlayerInfoModel>();
    const auto player = model ? model->GetPlayerInfo() : nullptr;
    if (!player) return std::string(key);
    return fmt::format("{}_OriginServerId_{}_{}", player->uid, player->originalServerId, key);
}
