/*
 * Draws one level of the growth road: its picture, whether the ship has reached it, the marks for
 * its gift and the line to the next level. ChangeData stores the step that clicks and the reward
 * event use later. The event makes the cell read its gift's state again, so the marks change
 * without refilling the list.
 */
#include "city/buildings/ship/ShipGrowthItem.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingPicture.h"
#include "city/buildings/GrowthRoad.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(ShipGrowthItem, uiPoint, titleIcon, levelTxt, titleTxt, normalState, lockState, lockStateSelect, redPoint, hasGet,
     line, height, slope, titleDistance)

namespace {

constexpr int kPixels = 256;  // size of the ship's picture
constexpr Color kDone{0.39f, 0.81f, 0.55f, 1}, kToCome{0.23f, 0.3f, 0.4f, 1};

}  // namespace

void ShipGrowthItem::OnCreate() {
    BaseItemDataCanSelect::OnCreate();
    OvrenEventManager::RegisterMessage(EventName::ShipGrowthGetReward, this, &ShipGrowthItem::CheckRedPoint);
}

void ShipGrowthItem::OnClick() {
    BaseItemDataCanSelect::OnClick();
    UIManager::OpenMenuUI(UIName::UI_ShipGrowthDetailUI, {shipGrowth});
}

void ShipGrowthItem::CheckRedPoint() {
    // The handler is registered when the cell is created, so the event can arrive before
    // ChangeData has supplied a step.
    if (!shipGrowth) return;
    redPoint->SetActive(GrowthRoad::StateOf(*shipGrowth) == GrowthRoad::State::Waiting);
    hasGet->SetActive(GrowthRoad::StateOf(*shipGrowth) == GrowthRoad::State::Taken);
}

void ShipGrowthItem::ChangeData(int index, const Value& item) {
    shipGrowth = item.As<GrowthRoad::Step>();
    BaseItemDataCanSelect::ChangeData(index, item);
    const int level = shipGrowth->GetLevel(), ship = Model<BuildingInfoModel>()->GetShipLevel();
    levelTxt->SetText(std::to_string(level));
    // "na" in the table stands for no title, and likewise for no icon further down, where the
    // ship's own picture takes its place.
    titleTxt->Owner().SetActive(shipGrowth->GetWarshipGrowthTitle() != "na");
    if (titleTxt->Owner().IsActive()) titleTxt->SetText(Word(shipGrowth->GetWarshipGrowthTitle()));
    const std::string& icon = shipGrowth->GetWarshipGrowthIcon();
    titleIcon->SetSprite(icon == "na"
                             ? ShipPicture(level, kPixels)
                             : AssetManager::Instance()->LoadSpriteFromAtlas(icon, AssetManager::Atlas_EventIcon));
    normalState->SetActive(ship >= level);
    for (const auto& mark : {lockState, lockStateSelect}) mark->SetActive(ship < level);
    CheckRedPoint();

    // Odd levels stand above the middle and even ones below. With the default values, level 3 lies
    // at 110 with a line at -40 degrees, which leads down to level 4 at -110, whose line rises at
    // 40.
    const float side = level % 2 == 1 ? 1 : -1;
    uiPoint->SetLocalPosition({0, side * height, 0});
    titleTxt->Owner().SetLocalPosition({0, side * titleDistance, 0});  // the title stands on the side without the line
    line->Owner().SetLocalAngles({0, 0, side * slope});
    // The last level has no next item to lead to. Comparing the level with the number of rows
    // assumes levels numbered from 1 without gaps.
    line->Owner().SetActive(level < std::ssize(WarshipGrowthRewardManager::Instance()->GetAllDataDict()));
    // The line belongs to the way to the next level, so it takes the done color only once the ship
    // is past this one: at ship level 7, the line from 6 has it and the line from 7 does not.
    line->SetColor(ship > level ? kDone : kToCome);
}
