/*
 * Connects the game to the help desk library: it installs the library at the start and later asks
 * it for one of two screens. Before a screen opens, GetTags collects the player's data, which go
 * to the library both as general metadata and with the request itself.
 */
#include "platform/OvrenHelpShiftManager.h"

#include "app/App.h"
#include "core/OvrenDebug.h"
#include "events/shop/VipModel.h"
#include "net/ModelManager.h"
#include "platform/NativeService.h"
#include "platform/PlatformSettings.h"
#include "player/PlayerInfoModel.h"

BIND(OvrenHelpShiftManager)

void OvrenHelpShiftManager::OnStart() {
    const auto settings = PlatformSettings::Load();
    kHelpDesk.Call("install", {{"key", settings->helpDeskKey},
                               {"domain", settings->helpDeskDomain},
                               {"appId", settings->helpDeskAppId},
                               {"configuration", Json::Object()}});
}

void OvrenHelpShiftManager::ShowFAQs() { ShowScreen("showFAQs"); }
void OvrenHelpShiftManager::ShowConversation() { ShowScreen("showConversation"); }

void OvrenHelpShiftManager::ShowScreen(std::string_view operation) {
    const Json tags = GetTags();
    // Without a native part the calls would vanish silently, so the failure is logged here.
    if (!kHelpDesk.Exists()) return OvrenDebug::LogError("there is no help desk");
    kHelpDesk.Call(operation, {{"configuration", Json::Members{{"issue-metadata", tags}}}});
}

Json OvrenHelpShiftManager::GetTags() {
    // The models or their records may be missing, for example before the login. The tags then hold
    // empty texts for name and id, and "0" for the levels.
    const auto player = Model<PlayerInfoModel>() ? Model<PlayerInfoModel>()->GetPlayerInfo() : nullptr;
    const auto vip = Model<VipModel>() ? Model<VipModel>()->GetVipInfo() : nullptr;
    const Json tags = Json::Members{{"UserName", player ? player->name : ""},
                                    {"VipLevel", std::to_string(vip ? vip->vipLv : 0)},
                                    {"UserID", player ? std::to_string(player->uid) : ""},
                                    {"PlayerLevel", std::to_string(player ? player->level : 0)},
                                    {"ServerID", App::ServerId}};
    kHelpDesk.Call("updateMetadata", {{"metadata", tags}});
    return tags;
}
