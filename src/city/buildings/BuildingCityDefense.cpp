/*
 * Shows the wall's points, its fire and its cooldown, and sends the orders that change them.
 * FlushInfoPage redraws the page from the model's BridgeInfo when the window opens, when the
 * defence changes and on a timer, so the methods that send orders don't touch the display. Paid
 * actions go through Pay, which gives Purchase both a live price and the price that the button
 * shows. The free repair is sent without a confirmation.
 */
#include "city/buildings/BuildingCityDefense.h"

#include "city/bag/BagModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingPicture.h"
#include "city/scene/CityManager.h"
#include "city/screen/Purchase.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "gds/ItemNew.h"
#include "gds/ServerConfig.h"
#include "gds/Shop.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(BuildingCityDefense, DefenseProgressBar, ProgressBarImage, DefenseValue, DefenceValue, IsburnIcon, DefenseFullNode,
     DefenseNotFullNode, OutFireNode, RepaireOnceBtn, RepaireAllBtn, RepaireCDInfo, RepaireAllInfo, RepairMoney,
     OutFireCost, ItemRepairIcon, ItemFireIcon, PartRecover, AllRecover, Extinguishment, picture)

namespace {

constexpr int kRampartPixels = 400;
constexpr Color kWhole{0.39f, 0.81f, 0.55f, 1}, kBurning{0.88f, 0.38f, 0.31f, 1};

// A function and not a stored pointer, so the manager is fetched at each use and not while static
// objects are being initialized.
const auto Config = [] { return ServerConfigManager::Instance(); };

// A burning wall can't be repaired, so a fire that breaks out during the confirmation also makes
// the repair unneeded.
bool CanBeRepaired(const Msg::BridgeInfo& wall) { return wall.CurDefence < wall.MaxDefence && !wall.IsBurn; }
bool IsOnFire(const Msg::BridgeInfo& wall) { return wall.IsBurn; }

bool HasItem(int item) { return Model<BagModel>()->GetBagInfoForId(item)->count > 0; }

int RepairPrice() {
    // The id of the repair item also serves as the id of its offer in the shop.
    const auto offer = ShopManager::Instance()->GetDataByID(Config()->GetRepair());
    return offer ? offer->GetDiscountPrice() : 0;
}

// Returns the seconds until the next free repair; 0 or less if it is possible now.
int64_t RepairWait(const Msg::BridgeInfo& wall) {
    // With a repair at 1000 and a cooldown of 300, the result is 200 at 1100, 0 at 1300 and
    // negative after that.
    return wall.LastRepairTime + Config()->GetFreeRepairCD() - OvrenUtils::GetCurrentSeverTime();
}

}  // namespace

void BuildingCityDefense::InitUIData(const Values& parameters) {
    // The window also works without a city scene or without parameters; then no building gets the
    // focus.
    if (const auto city = CityManager::GetInstance(); city && !parameters.empty())
        city->SetFoucsBuilding(city->GetBuildingObj(parameters[0].As<int>()));
    if (const auto rampart = Model<BuildingInfoModel>()->GetBuildingDataForType(BuildType::Bridge))
        picture->SetSprite(BuildingPicture(*BuildingInfoModel::GetBuildingTypeForId(BuildType::Bridge),
                                           rampart->GetLevel(), kRampartPixels));
    RepaireAllInfo->SetText(Word("UI.Expend"));
    AddEventHandler(EventName::BuildingDefenseUpdate, &BuildingCityDefense::FlushInfoPage);
    ShowPrice(ItemFireIcon, OutFireCost, Config()->GetOutfire(), Config()->GetStopBurnCost());
    ShowPrice(ItemRepairIcon, RepairMoney, Config()->GetRepair(), RepairPrice());
    FlushInfoPage();
    // The countdowns go on without any message from the server, so the event handler alone
    // wouldn't keep them current.
    CallEvery(1, &BuildingCityDefense::FlushInfoPage, 1);
}

void BuildingCityDefense::OnDestroy() {
    // Takes back the focus that InitUIData may have set. The city is fetched again because it can
    // be null by now.
    if (const auto city = CityManager::GetInstance()) city->SetFoucsBuilding(nullptr);
    BaseUI::OnDestroy();
}

// Shows what an action costs: an item if the player has it, otherwise diamonds.
void BuildingCityDefense::ShowPrice(const Handle<Image>& icon, const Handle<Text>& text, int item, int diamonds) {
    // Records what the player sees, for Pay. An owned item gives 0, by the same rule as the live
    // price there.
    shownPrices_[item] = HasItem(item) ? 0 : diamonds;
    const auto row = ItemNewManager::Instance()->GetDataByID(item);
    if (row && HasItem(item)) {
        icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(row->GetIcon(), AssetManager::Atlas_Item));
        return text->SetText("1");
    }
    icon->SetSprite(ResourceModel::GetResourceSprite(ResourcesType::Money));
    const std::string price = std::to_string(diamonds);
    // The two handles are compared to tell the two prices apart. The price of a repair keeps its
    // normal colour; only the price for putting out the fire turns red if the player has too few
    // diamonds.
    const bool isEnough = text == RepairMoney || Model<ResourceModel>()->IsEnoughMoney(diamonds);
    text->SetText(isEnough ? price : OvrenUtils::GetStringWithSpecialColor(price, "#FF0000"));
}

void BuildingCityDefense::FlushInfoPage() {
    const auto info = Model<BuildingInfoModel>()->GetBridgeInfo();
    if (!info) return;
    const Msg::BridgeInfo& wall = *info;
    const bool isWhole = wall.CurDefence >= wall.MaxDefence;
    // Without the cast, 300 of 400 points would give 0 instead of 0.75. The lower bound of 1
    // prevents a division by zero if the maximum is 0.
    DefenseProgressBar->SetValue(static_cast<double>(wall.CurDefence) / std::max(1, wall.MaxDefence));
    DefenseValue->SetText(OvrenUtils::OutOf(wall.CurDefence, wall.MaxDefence));
    ProgressBarImage->SetColor(wall.IsBurn ? kBurning : kWhole);
    DefenseFullNode->SetActive(isWhole);
    DefenseNotFullNode->SetActive(!isWhole);

    for (const auto& object : {IsburnIcon, OutFireNode}) object->SetActive(wall.IsBurn);
    const int64_t burns = std::max<int64_t>(0, wall.EndBurnTime - OvrenUtils::GetCurrentSeverTime());
    // The burning flag and the end time are separate values. If the time has run out but the flag
    // is still set, the fire stays visible and only its countdown disappears.
    DefenceValue->Owner().SetActive(wall.IsBurn && burns > 0);
    DefenceValue->SetText(LocalizationMgr::GetTextForKey("UI.WallDurabilityFire",
                                                         {OvrenUtils::GetHoursString(static_cast<int>(burns), true)}));

    const int64_t wait = RepairWait(wall);
    // A fire hides the cooldown even if the wait isn't over, and the text names the points of a
    // free repair instead.
    RepaireCDInfo->SetText(
        wait > 0 && !wall.IsBurn
            ? OvrenUtils::GetTimeString(static_cast<int>(wait), OvrenUtils::kAllUnits)
            : LocalizationMgr::GetTextForKey("UI.AddDurability", {Config()->GetFreeRepairAddDefense()}));
    // The flags passed here are the reasons against a repair. A fire stops both kinds, while the
    // cooldown concerns only the free one.
    UIManager::SetButtonInteractableWithGray(RepaireOnceBtn, wall.IsBurn || wait > 0);
    UIManager::SetButtonInteractableWithGray(RepaireAllBtn, wall.IsBurn);
}

// ---- Repairs. The server then sends the wall's new state in a push.

void BuildingCityDefense::PartRecover() {
    const auto wall = Model<BuildingInfoModel>()->GetBridgeInfo();
    // Checks the model again, since the wall may have changed after the last redraw of the
    // buttons.
    if (wall->CurDefence >= wall->MaxDefence) return;
    if (RepairWait(*wall) > 0) return OvrenDebug::LogError("PartRecover cd====");
    OvrenDebug::Log("PartRecover ====");
    SendOrder(Msg::BridgeRepair{.IsMax = false}, {});
}

// Lets the player pay for an action on the wall, with an item or with diamonds, and then runs the action. If the wall
// no longer needs it while the confirmation is open, the price becomes -1, which closes the confirmation.
void BuildingCityDefense::Pay(int item, int diamonds, bool (*isNeeded)(const Msg::BridgeInfo& wall),
                              void (BuildingCityDefense::*action)()) {
    // Computed at each call and not once: if the player receives the item while the confirmation
    // is open, the price falls from the diamonds to 0. The values are captured by copy, so the
    // function doesn't depend on this call's parameters.
    const auto price = [=] {
        if (!isNeeded(*Model<BuildingInfoModel>()->GetBridgeInfo())) return -1;
        return HasItem(item) ? 0 : diamonds;
    };
    // InitUIData has run ShowPrice for both items, so the lookup finds an entry and doesn't insert
    // a new one with 0.
    Purchase{.price = price, .buy = {this, action}}.Offer(shownPrices_[item]);
}

void BuildingCityDefense::AllRecover() {
    const auto wall = Model<BuildingInfoModel>()->GetBridgeInfo();
    // With 950 of 1000 points and 100 points for a free repair, the missing 50 are covered. With
    // 850, 150 are missing and the player has to pay.
    const bool isFreeEnough = wall->MaxDefence - wall->CurDefence <= Config()->GetFreeRepairAddDefense();
    // If the free repair is possible now and is enough, uses it, so that the player doesn't pay for nothing.
    if (isFreeEnough && RepairWait(*wall) <= 0) return PartRecover();
    Pay(Config()->GetRepair(), RepairPrice(), &CanBeRepaired, &BuildingCityDefense::AllRepair);
}

void BuildingCityDefense::AllRepair() { SendOrder(Msg::BridgeRepair{.IsMax = true}, {}); }

void BuildingCityDefense::Extinguishment() {
    // Depends on the fire alone; unlike a repair, it is offered whatever the wall's points are.
    Pay(Config()->GetOutfire(), Config()->GetStopBurnCost(), &IsOnFire, &BuildingCityDefense::OutfireInfo);
}

void BuildingCityDefense::OutfireInfo() { SendOrder(Msg::OutFire{}, {}); }
