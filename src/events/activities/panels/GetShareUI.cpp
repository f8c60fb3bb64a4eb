/*
 * Shows the gift for visiting a web page and claims it. The activity's id decides the background,
 * the gift and the page to open. OpenUrl opens the page and sends the order, and the gift pops up
 * through ShowReward once the order succeeds.
 */
#include "events/activities/panels/GetShareUI.h"

#include "engine/device/Device.h"
#include "gds/ServerConfig.h"
#include "net/ServerRequests.h"
#include "platform/DataStatisticsManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(GetShareUI, title, content, facebookBg, discordBg, gift, OpenUrl)

static ActivityRewards::Items GiftOf(int id) {
    const auto config = ServerConfigManager::Instance();
    if (id == ShareActivity::Page) return ItemInfoEntity::OfPairs(config->GetFacebookReward());
    if (id == ShareActivity::Community) return ItemInfoEntity::OfPairs(config->GetDiscordReward());
    // An id other than these two has no gift, so the list is empty.
    return {};
}

void GetShareUI::ShowActivity() {
    title->SetText(Word(activityCenter->GetActivityTitle()));
    content->SetText(Word(activityCenter->GetActivityDesc()));
    facebookBg->SetActive(activityInfo->id == ShareActivity::Page);
    discordBg->SetActive(activityInfo->id == ShareActivity::Community);
    ActivityRewards::Show(GiftOf(activityInfo->id), gift, giftCells_);
}

void GetShareUI::OpenUrl() {
    const int id = activityInfo->id;
    const auto config = ServerConfigManager::Instance();
    if (id == ShareActivity::Page) Device::Current().OpenPage(config->GetShareOpenUrl());
    if (id == ShareActivity::Community) Device::Current().OpenPage(config->GetShareDiscordOpenUrl());
    // The callback holds only the id and ShowReward is static, so the gift can pop up even if the
    // panel is gone by then.
    SendOrder(Msg::GetShareReward{.type = id}, [id] { ShowReward(id); });
    DataStatisticsManager::ShareEvent();
}

void GetShareUI::ShowReward(int id) {
    ActivityRewards::PopUp(GiftOf(id));
    DataStatisticsManager::FaceBookShare();
}
