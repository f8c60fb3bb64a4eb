/*
 * Shows one growth step, which the caller passes in and the window keeps, with its features, its
 * gift and the state of that gift. A claim only sends a request through TaskModel. The window
 * changes when the ShipGrowthGetReward event arrives, which shows the gift and reads the state
 * again.
 */
#include "city/buildings/ship/ShipGrowthDetailUI.h"

#include "city/bag/ItemInfoDataCell.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingPicture.h"
#include "city/buildings/ship/ShipGrowthDetailItem.h"
#include "content/AssetManager.h"
#include "events/tasks/TaskModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/widgets/OvrenButton.h"
#include "ui/windows/UIManager.h"

BIND(ShipGrowthDetailUI, shipDetailTitle, picture, noUnlock, details, rewards, getBtn, hasGet, OnClickClaim)

namespace {

std::vector<Ref<ItemInfoEntity>> GiftOf(const Ovren::GDS::WarshipGrowthReward& step) {
    return ItemInfoEntity::OfPairs(step.GetWarshipGrowthContentReward());
}

const char* TitleFor(int level) {
    const int ship = Model<BuildingInfoModel>()->GetShipLevel();
    // With the ship at level 7, level 6 is done, 7 is the current one and 8 is still to be
    // unlocked.
    return level < ship ? "UI.ShipGrowthHasDone" : level == ship ? "UI.ShipGrowthCurLevel" : "UI.ShipGrowthUnlock";
}

}  // namespace

void ShipGrowthDetailUI::InitUIData(const Values& parameters) {
    shipGrowth = parameters[0].As<GrowthRoad::Step>();
    AddEventHandler(EventName::ShipGrowthGetReward, &ShipGrowthDetailUI::PlayRewardTween);
    shipDetailTitle->SetText(
        LocalizationMgr::GetTextForKey(TitleFor(shipGrowth->GetLevel()), {shipGrowth->GetLevel()}));
    picture->SetSprite(ShipPicture(shipGrowth->GetLevel()));
    const auto& titles = shipGrowth->GetWarshipGrowthContentTitle();
    // A line counts as absent if the list is too short or its title is empty or "na". This also
    // keeps Init from reading titles beyond the end.
    const auto hasLine = [&](size_t i) { return i < titles.size() && !titles[i].empty() && titles[i] != "na"; };
    // The number of widgets sets the limit, so titles beyond it are not shown.
    for (size_t i = 0; i < details.size(); ++i) {
        details[i]->Owner().SetActive(hasLine(i));
        if (hasLine(i)) details[i]->Init(*shipGrowth, i);
    }
    // Only the first line is tested, so a step's features have to start at index 0.
    noUnlock->SetActive(!hasLine(0));
    FillCells(rewards, GiftOf(*shipGrowth));
    RefreshState();
}

void ShipGrowthDetailUI::RefreshState() {
    const GrowthRoad::State state = GrowthRoad::StateOf(*shipGrowth);
    getBtn->Owner().SetActive(state != GrowthRoad::State::Taken);
    // The button of a level still to come stays visible but gray; it disappears only when the gift
    // has been taken.
    getBtn->SetButtonGray(state == GrowthRoad::State::ToCome,
                          AssetManager::Instance()->LoadMaterial("ImageGray", AssetManager::Material_Path));
    hasGet->SetActive(state == GrowthRoad::State::Taken);
}

void ShipGrowthDetailUI::OnClickClaim() {
    // Tests the state again, so that a click on the gray button sends no request.
    if (GrowthRoad::StateOf(*shipGrowth) != GrowthRoad::State::ToCome)
        Model<TaskModel>()->GetShipGrowthReward(shipGrowth->GetId());
}

void ShipGrowthDetailUI::PlayRewardTween() {
    // A step without a gift opens no reward window, but the button is refreshed all the same.
    if (const auto gift = GiftOf(*shipGrowth); !gift.empty()) UIManager::OpenRewardsTips(gift);
    RefreshState();
}
