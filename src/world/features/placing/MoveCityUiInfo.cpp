/*
 * Fills the placing menu with the name, the hint and the cost of what is placed, and carries out
 * the player's decision. MoveCity reports the chosen tile and whether it is allowed; the cost is
 * worked out here from EditorHelp and the player's bag. A confirmation goes through Purchase to
 * Confirm, which settles the kind of payment, places the object and closes the window. Closing by
 * any route ends the placing exactly once.
 */
#include "world/features/placing/MoveCityUiInfo.h"

#include "alliance/members/AllianceModel.h"
#include "city/bag/BagModel.h"
#include "city/bag/ItemOrPrice.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/City.h"
#include "city/screen/Purchase.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueBuilding.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/BuildType.h"
#include "rules/ItemId.h"
#include "rules/TerritoryRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/effects/CityEditorHelper.h"
#include "world/map/effects/MapEffectManager.h"

BIND(MoveCityUiInfo, btnSure, btnSureFree, btnSureText, btnSureFreeText, countText, nameText, posText, tipsText,
     icoImage, OnCityMove, OnCityMoveCancle)

namespace {

using TerritoryRules::kBeacon, TerritoryRules::kHeadquarters;
constexpr int kItem = static_cast<int>(Msg::CostType::Item), kMoney = static_cast<int>(Msg::CostType::Money);

// Prefers the beginner's item, but only while the ship is below the novice level and the bag holds
// one. If that level were 6, a ship of level 5 with one such item would use it; at level 6, or
// with none left, the ordinary item is used.
int ItemForCity() {
    const auto ship = Model<BuildingInfoModel>()->GetMaxBuildingLevelDataByType(BuildType::Ship);
    const bool isNovice = ship && ship->GetLevel() < ServerConfigManager::Instance()->GetNoviceWarpjumpLevel();
    const bool hasItem = Model<BagModel>()->GetBagInfoForId(ItemId::MoveBeginner)->count > 0;
    return isNovice && hasItem ? ItemId::MoveBeginner : ItemId::MoveCity;
}

// Returns the id of the item that the player uses up or buys; 0 if placing is free or the alliance pays.
int CostItem() {
    const CityEditorHelper& placed = MapEffectManager::Instance()->EditorHelp;
    if (placed.TypeId == CityEditorHelper::kOwnCity) return ItemForCity();
    // Both types lead to the same item, because Confirm switches CostType between them. If only
    // one counted, the cost would change its meaning after that switch.
    const bool isPaidByPlayer = placed.CostCount != 0 && (placed.CostType == kItem || placed.CostType == kMoney);
    return isPaidByPlayer ? ServerConfigManager::Instance()->GetAllianceBeaconCostId() : 0;
}

// Works out the price afresh at each call, so it can differ from shownPrice_ if the bag has
// changed since the last ShowCost.
int Price() { return CostItem() == 0 ? 0 : Model<BagModel>()->PriceToUse(CostItem()); }

void ShowMainScreenOfMap(bool isShown) {
    if (const auto world = WorldMapManager::Instance(); world && world->CityUI)
        world->CityUI->Owner().SetActive(isShown);
}

}  // namespace

void MoveCityUiInfo::InitUIData(const Values&) {
    ShowMainScreenOfMap(false);
    const int typeId = MapEffectManager::Instance()->EditorHelp.TypeId;
    const bool isCity = typeId == CityEditorHelper::kOwnCity;
    isCity ? ShowCityMove() : ShowBuilding(typeId);
    // Both buttons get the label, since SetAllianceCostItem decides which of them is visible.
    for (const auto& label : {btnSureText, btnSureFreeText})
        label->SetText(Word(isCity ? "Btn.CityMove" : "Btn.Place"));
}

void MoveCityUiInfo::ShowCityMove() {
    // Must run before the check below, which needs shownPrice_ and replaces the text that ShowCost
    // has written with a red one if the player lacks the money.
    ShowCost();
    if (!Model<ResourceModel>()->IsEnoughMoney(shownPrice_))
        countText->SetText(fmt::format("<color=#FF0000>({0})</color>", OvrenUtils::GetStrForNumber(shownPrice_)));
    tipsText->SetText(Word("Tips.MoveMap"));
    const std::string& tag = Model<AllianceModel>()->GetAllianceInfo()->shortName;
    const std::string& name = Model<PlayerInfoModel>()->GetPlayerInfo()->name;
    // Without an alliance there is no tag, so the player's name stands alone.
    nameText->SetText(tag.empty() ? name : Word("UI.LeagueBuildingName", {tag, name}));
}

void MoveCityUiInfo::ShowBuilding(int typeId) {
    SetAllianceCostItem();
    // Any type other than a beacon or headquarters gets the hint for resource buildings.
    tipsText->SetText(Word(typeId == kBeacon         ? "Tips.LeagueBuildingLocationWeapon"
                           : typeId == kHeadquarters ? "Tips.LeagueBuildingLocationHead"
                                                     : "Tips.LeagueBuildingLocationResourch"));
    if (const auto row = LeagueBuildingManager::Instance()->GetDataByID(typeId))
        nameText->SetText(Word("UI.LeagueBuildingName", {Model<AllianceModel>()->GetAllianceInfo()->shortName,
                                                         Word(row->GetLeagueBuildingName())}));
}

// Distinguishes three cases: a CostCount of 0 shows the free button and no amount; a cost borne by
// the player shows the item or its price; otherwise the alliance pays, and CostCount itself is
// shown beside the alliance's score icon. With a CostCount of 500 and a type that is neither item
// nor money, the amount shown is 500.
void MoveCityUiInfo::SetAllianceCostItem() {
    const CityEditorHelper& placed = MapEffectManager::Instance()->EditorHelp;
    btnSure->Owner().SetActive(placed.CostCount != 0);
    btnSureFree->Owner().SetActive(placed.CostCount == 0);
    if (placed.CostCount == 0) return countText->SetText("");
    if (CostItem() != 0) return ShowCost();
    AllianceModel::SetAllianceAllScoreImage(icoImage);
    countText->SetText(OvrenUtils::GetStrForNumber(int64_t{placed.CostCount}));
}

void MoveCityUiInfo::ShowCost() {
    // Keeps the displayed price, because OnCityMove later makes its offer with exactly this value.
    shownPrice_ = Price();
    ShowItemOrPrice(icoImage, countText, CostItem(), 1, shownPrice_);
}

void MoveCityUiInfo::UpdateEnabled(bool enabled) {
    // The second argument says whether the button is greyed out, hence the negation.
    for (const auto& button : {btnSure, btnSureFree}) UIManager::SetButtonInteractableWithGray(button, !enabled);
}

void MoveCityUiInfo::UpdatePosition(int key) {
    const Msg::WPoint tile = MapGridManager::Key2GridPoint(key);
    posText->SetText(OvrenUtils::GetPos(tile));
}

void MoveCityUiInfo::OnCityMove() {
    // Stops the camera. Otherwise the chosen place would move while the player reads the question.
    const auto view = WorldCameraController::Instance();
    view->MoveCameraDirect(view->CameraGridPosition(), /*interruptCurrentTween=*/true);
    // Passes Price as a function beside the shown price, so that the current price can be worked
    // out again during the purchase.
    Purchase{.price = &Price,
             .buy = {this, &MoveCityUiInfo::Confirm},
             .cancelled = {this, &MoveCityUiInfo::OnQuestionClosed}}
        .Offer(shownPrice_);
}

// The player has declined to pay diamonds, so placing ends. If the player has meanwhile received the item that pays for
// it, placing goes on.
void MoveCityUiInfo::OnQuestionClosed() { Price() == 0 ? ShowCost() : OnCityMoveCancle(); }

void MoveCityUiInfo::Confirm() {
    CityEditorHelper& placed = MapEffectManager::Instance()->EditorHelp;
    // Checks again how the player pays: the item may have been received or lost while the question was open.
    if (CostItem() != 0) placed.CostType = Price() == 0 ? kItem : kMoney;
    // Must happen before closing, because closing hides the marks and clears the selection that is
    // to be placed.
    MapEffectManager::Instance()->OnMoveCity();
    OnCityMoveCancle();
}

void MoveCityUiInfo::OnCityMoveCancle() { CloseImmediate(false); }

void MoveCityUiInfo::OnExit() {
    BaseUI::OnExit();
    EndPlacing();
    ShowMainScreenOfMap(true);
}

// Also covers a window that is destroyed without OnExit; hasEnded_ keeps the placing from being
// ended twice.
void MoveCityUiInfo::OnDestroy() {
    EndPlacing();
    BaseUI::OnDestroy();
}

// Ends the placing, but only at the first call: while this window fades, the next placing may have begun.
void MoveCityUiInfo::EndPlacing() {
    if (!std::exchange(hasEnded_, true)) MapEffectManager::Instance()->HideMoveCity();
}
