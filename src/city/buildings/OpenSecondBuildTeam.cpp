/*
 * Fills the window with the items that hire the crew, the time that the crew still has and the VIP
 * level that brings it for good. InitUIData draws everything through Refresh and then starts a
 * timer that repeats only CountDown, so the item list isn't rebuilt at each tick. The crew's start
 * and end come from BuildingInfoModel and are measured against the server's clock.
 */
#include "city/buildings/OpenSecondBuildTeam.h"

#include "city/bag/ItemCellEntity.h"
#include "city/buildings/BuildingInfoModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "events/shop/VipModel.h"
#include "gds/ItemQuickUse.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "rules/QuickUseId.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(OpenSecondBuildTeam, Icon, Time, forGood, vipLevel, OpenVip)

static int LevelWithCrew() { return ServerConfigManager::Instance()->GetActivationSecondQueueLv(); }

void OpenSecondBuildTeam::InitUIData(const Values&) {
    Icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas("ItemIcon_25", AssetManager::Atlas_Item));
    InitQuickUse();
    Refresh();
    CallEvery(1, &OpenSecondBuildTeam::CountDown, 1);
}

void OpenSecondBuildTeam::Refresh() {
    CountDown();
    OpenBuildingTeam();
    const int points = Model<VipModel>()->PointsTo(LevelWithCrew());
    forGood->SetText(Word("Crew.ForGood", {LevelWithCrew(), OvrenUtils::GetStrForNumber(int64_t{points})}));
    vipLevel->SetText(Word("UI.VIPLevel", {LevelWithCrew()}));
}

void OpenSecondBuildTeam::OpenVip() { UIManager::OpenMenuUI(UIName::UI_VIP, {LevelWithCrew()}); }

// Lists the items that the player has, then all items that can be bought. An item may appear in both parts.
void OpenSecondBuildTeam::OpenBuildingTeam() {
    const auto row = ItemQuickUseManager::Instance()->GetDataByID(QuickUseId::SecondBuilder);
    const auto bag = Model<BagModel>();
    std::vector<Ref<ItemCellEntity>> offers;
    const auto offer = [&](int id) {
        // Each offer gets an entity of its own, so an item that is listed twice has two
        // independent cells.
        offers.push_back(MakeRef<ItemCellEntity>());
        offers.back()->quickUseItemId = QuickUseId::SecondBuilder;
        offers.back()->bagInfo = bag->GetBagInfoForId(id);
    };
    for (const int id : row->GetQucikUseItem())
        if (bag->GetBagInfoForId(id)->count > 0) offer(id);
    for (const int id : row->GetQuickBuyItem()) offer(id);
    FillCells(loop, offers);
}

void OpenSecondBuildTeam::CountDown() {
    const auto buildings = Model<BuildingInfoModel>();
    const int64_t end = buildings->GetSecondTeamTime(), left = end - OvrenUtils::GetCurrentSeverTime();
    // Length of the whole hire. The minimum of 1 keeps the division below valid when start and end
    // are equal. With start 1000, end 4600 and server time 2800, left is 1800 and whole is 3600,
    // so the slider stands at 0.5.
    const int64_t whole = std::max<int64_t>(1, end - buildings->GetSecondTeamStartTime());
    Time->SetText(left > 0 ? OvrenUtils::GetHoursString(static_cast<int>(left))
                           : LocalizationMgr::GetTextForKey("Tips.NotOpened"));
    slider->SetFraction(left > 0 ? static_cast<double>(left) / static_cast<double>(whole) : 0);
}
