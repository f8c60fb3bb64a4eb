/*
 * Draws one stop of the growth road, with its level, title, picture and state, and the line that
 * leads to the next stop. The stops alternate between two sides according to their index, which
 * makes the road a zigzag. The state comes from GrowthRoad and the picture from the same list of
 * opened things that the unlock window shows.
 */
#include "city/buildings/ShipGrowthItem.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingPicture.h"
#include "city/buildings/GrowthRoad.h"
#include "city/buildings/ShiplevelUpUnlockUI.h"
#include "content/AssetManager.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "gds/ServerConfig.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(ShipGrowthItem, uiPoint, titleIcon, levelTxt, titleTxt, normalState, lockState, redPoint, hasGet, line, height,
     slope, titleDistance)
TEMPLATES(ShipGrowthItem, "ShipGrowth_cell")

namespace {

constexpr Color kDone{0.39f, 0.81f, 0.55f, 1}, kToCome{0.23f, 0.3f, 0.4f, 1};

// The first building that comes with this level; new land when there is none.
Ref<Sprite> PictureFor(int level) {
    // Entries without a known building type are passed over, so areas of land don't end the
    // search.
    for (const UnclockType& opened : ShiplevelUpUnlockUI::OpenedBy(level))
        if (const auto type = BuildingInfoModel::GetBuildingTypeForId(opened.BuildID)) return BuildingPicture(*type);
    return AssetManager::Instance()->LoadSpriteFromAtlas(ServerConfigManager::Instance()->GetBlankIcon(),
                                                         AssetManager::Atlas_Building);
}

}  // namespace

void ShipGrowthItem::ChangeData(int index, const Value& item) {
    mIndex = index;
    const auto step = item.As<GrowthRoad::Step>();
    const GrowthRoad::State state = GrowthRoad::StateOf(*step);
    levelTxt->SetText(std::to_string(step->GetLevel()));
    titleTxt->SetText(LocalizationMgr::GetTextForKey(step->GetWarshipGrowthTitle()));
    normalState->SetActive(state != GrowthRoad::State::ToCome);
    lockState->SetActive(state == GrowthRoad::State::ToCome);
    titleIcon->SetSprite(PictureFor(step->GetLevel()));
    UIManager::SetImageGray(titleIcon, state == GrowthRoad::State::ToCome);
    redPoint->SetActive(state == GrowthRoad::State::Waiting);
    hasGet->SetActive(state == GrowthRoad::State::Taken);

    // Even stops use 1 and odd ones -1. This one sign flips point, title and slope together, so
    // stop 3 has its point at -height and its line at -slope.
    const float side = index % 2 == 0 ? 1 : -1;
    uiPoint->SetLocalPosition({0, side * height, 0});
    titleTxt->Owner().SetLocalPosition({0, side * titleDistance, 0});  // on the side that the road leaves free
    line->Owner().SetLocalAngles({0, 0, side * slope});
    // The steps are linked by consecutive ids. The last step finds no successor, so its line is
    // hidden.
    const auto next = WarshipGrowthRewardManager::Instance()->GetDataByID(step->GetId() + 1);
    line->Owner().SetActive(bool(next));
    // The line takes its colour from the step it leads to, so it turns to the done colour only
    // when that step is reached. The test for a successor also protects the access after it.
    line->SetColor(next && GrowthRoad::StateOf(*next) != GrowthRoad::State::ToCome ? kDone : kToCome);
}
