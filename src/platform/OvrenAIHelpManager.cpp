/*
 * Sends the player's data and requests for support screens to the in-app support library. The
 * methods that send the player's name or id first call RefreshPlayerInfo, which fills UserName,
 * Uid and VipLevel from the player's record and the saved settings. The calls return nothing, and
 * none of them waits for isAIHelpInited.
 */
#include "platform/OvrenAIHelpManager.h"

#include "app/App.h"
#include "core/OvrenDebug.h"
#include "core/PlayerPreferenceData.h"
#include "engine/device/Preferences.h"
#include "net/ModelManager.h"
#include "platform/NativeService.h"
#include "platform/PluginManager.h"
#include "platform/SDKManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"

BIND(OvrenAIHelpManager)

namespace {

// Wraps one named value in the two levels of objects in which the calls below pass their metadata.
Json SupportMetadata(const char* name, Json value) {
    return Json::Members{{"elva-custom-metadata", Json::Members{{name, std::move(value)}}}};
}

std::string VipTag(int level) { return fmt::format("VIP{}", level); }
// Level 3 gives the tags "VIP3" and "ServerID" followed by the server's id.
Json SupportTags(int vipLevel) {
    return SupportMetadata("elva-tags", Json::List{VipTag(vipLevel), "ServerID" + App::ServerId});
}

void IntroduceApp() {
    const std::string chosen = Preferences::GetText(LocalizationMgr::Ovren_Language);
    kInAppSupport.Call("setName", {{"name", Word("Name.APP")}});
    // The language chosen in the game comes first; the one from PluginManager counts only while
    // none has been chosen.
    kInAppSupport.Call("setLanguage", {{"language", chosen.empty() ? PluginManager::GetLanguage() : chosen}});
}

}  // namespace

void OvrenAIHelpManager::OnStart() { InitSDK(); }
void OvrenAIHelpManager::InitSDK() {}

void OvrenAIHelpManager::OnAIHelpInitialized(const std::string& message) {
    isAIHelpInited = true;
    OvrenDebug::Log("the support is ready: " + message);
}

void OvrenAIHelpManager::RefreshPlayerInfo() {
    const auto player = Model<PlayerInfoModel>() ? Model<PlayerInfoModel>()->GetPlayerInfo() : nullptr;
    // Without a record the name is unknown: the last one may belong to another account.
    UserName = player ? player->name : "";
    // The level is saved and then read back, so that without a record the last saved level is
    // used.
    if (player) Preferences::SetInt(PlayerPreferenceData::AihelpVipLevel, player->aiHelpVip);
    VipLevel = Preferences::GetInt(PlayerPreferenceData::AihelpVipLevel);
    // An empty id must not replace the saved one, which is the id that Uid gets when the check has
    // brought none.
    if (const std::string& cid = SDKManager::Instance().GetCheckInfo.cid; !cid.empty())
        Preferences::SetText(PlayerPreferenceData::OvrenKarnveldeCid, cid);
    Uid = Preferences::GetText(PlayerPreferenceData::OvrenKarnveldeCid);
    kInAppSupport.Call("setServerId", {{"serverId", App::ServerId}});
}

void OvrenAIHelpManager::SetVip(int vipLevel) {
    RefreshPlayerInfo();
    Json tags = Json::Array();
    // Uses the level passed in, not VipLevel, which may still hold the saved value.
    tags.Add(VipTag(vipLevel));
    kInAppSupport.Call(
        "setVip", {{"userName", UserName}, {"userId", Uid}, {"configuration", SupportMetadata("elva-tags", tags)}});
}

void OvrenAIHelpManager::SetUser() {
    RefreshPlayerInfo();
    kInAppSupport.Call("setUserId", {{"userId", Uid}});
    kInAppSupport.Call("setUserName", {{"userName", UserName}});
    IntroduceApp();
}

void OvrenAIHelpManager::ShowFAQs() {
    SetUser();
    // The tags need VipLevel, so SetUser, which refreshes it, has to come first.
    Json configuration = SupportTags(VipLevel);
    configuration.Set("showContactButtonFlag", "1");
    configuration.Set("showConversationFlag", "1");
    kInAppSupport.Call("showFAQs", {{"configuration", configuration}});
}

void OvrenAIHelpManager::ShowSingleFAQ(const std::string&) { SetUser(); }

void OvrenAIHelpManager::ShowElva() {
    IntroduceApp();
    // Must come before the call, whose arguments are read from the refreshed fields.
    RefreshPlayerInfo();
    kInAppSupport.Call("showElva", {{"userName", UserName},
                                    {"userId", Uid},
                                    {"serverId", App::ServerId},
                                    {"showConversationFlag", "1"},
                                    {"configuration", SupportTags(VipLevel)}});
}

void OvrenAIHelpManager::ShowElvaOP() {
    RefreshPlayerInfo();
    // Unlike ShowElva, this sends a welcome text in place of the tags, so the VIP level isn't
    // passed on.
    kInAppSupport.Call("showElvaOP", {{"userName", UserName},
                                      {"userId", Uid},
                                      {"serverId", App::ServerId},
                                      {"showConversationFlag", "1"},
                                      {"configuration", SupportMetadata("anotherWelcomeText", "Hello")},
                                      {"defaultTabIndex", 1}});
}

void OvrenAIHelpManager::ShowConversation() {
    RefreshPlayerInfo();
    kInAppSupport.Call("showConversation", {{"userId", Uid}, {"serverId", App::ServerId}});
}
