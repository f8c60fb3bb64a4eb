/*
 * Shows one building in the state it is in: another alliance's, not built, recovering after its
 * fall, or standing, with or without a fire. InitUIData keeps the parameters, and Show picks the
 * state from them and from AllianceModel's records, so Reload can fetch new data and simply run
 * Show again. Show first stops the countdowns and hides the parts that depend on the state, so
 * that each state only turns on what it needs. The countdowns and BuildNow read the condition that
 * Show has stored.
 */
#include "alliance/territory/windows/AllianceTerritoryBuildingDetailUi.h"

#include "alliance/members/AllianceModel.h"
#include "city/bag/BagModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/ItemNew.h"
#include "gds/LeagueBuilding.h"
#include "gds/MapBuildingType.h"
#include "gds/MapModelConfig.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "player/RankModel.h"
#include "rules/TerritoryRules.h"
#include "ui/text/InlineText.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(AllianceTerritoryBuildingDetailUi, TitleText, NameText, DescText, ValueText, TimeText, SliderText, CostText,
     PointText, DurabilitySlider, SliderIcon, CostIcon, BuildBtn, RepairBtn, RecoveryBtn, OtherAllianceBtn, FireObj,
     BuildNow, RecoveryNow, RepairNow, ShowOtherAllianceInfo, OpenWorldHelp)

static constexpr Color kIntactColor{1, 1, 1, 1}, kBurningColor{1, 0, 0, 1};
static constexpr std::string_view hpLocalKey = "UI.LeagueDurability";

static int FireRepairItem() { return ServerConfigManager::Instance()->GetAllianceBuildFireRepairItemId(); }

void AllianceTerritoryBuildingDetailUi::InitUIData(const Values& parameters) {
    // Kept whole because Show reads the tile and the alliance's id from it again after each
    // reload.
    lists = parameters;
    building = lists[0].As<TerritoryScreens::Building>();
    ShowModel();
    Show();
    Model<AllianceModel>()->Follow({this, &AllianceTerritoryBuildingDetailUi::Reload});
}

void AllianceTerritoryBuildingDetailUi::Show() {
    // Show also runs after a reload, when a burning building may have fallen. Without this stop,
    // ShowFireCd could go on writing over the text of the recovery time.
    StopTimers();
    ShowKind();

    const auto model = Model<AllianceModel>();
    // Exactly three parameters mean that the map opened the window. Otherwise the tile is null and
    // the id is that of the player's own alliance.
    const bool isFromMap = lists.size() == 3;
    const auto point = isFromMap ? lists[1].As<Ref<Msg::WPoint>>() : nullptr;
    allianceID = isFromMap ? lists[2].As<int64_t>() : model->GetAllianceInfo()->allianceId;
    // The records looked up further down belong to the player's own alliance, so another
    // alliance's building gets only its description, its coordinate and the button that leads to
    // that alliance.
    if (!model->IsMyAlliance(allianceID)) {
        OtherAllianceBtn->SetActive(true);
        return TerritoryScreens::ShowCoordinate(PointText, point);
    }
    // Several beacons share one building id, so the tile has to tell them apart. Without a tile,
    // the lookup goes by the id alone.
    allianceBuilding = IsBeacon() && point ? model->GetTheAllianceBuilding(building->GetID(), *point)
                                           : model->GetTheAllianceBuilding(building->GetID());
    // Reset before the check for a record, so that a building without one does not keep an earlier
    // recovery time, which BuildNow would still report.
    condition_ = {};
    if (!allianceBuilding) return ShowNotBuilt();
    condition_ = TerritoryScreens::Condition(building, allianceBuilding);
    condition_.isFallen ? ShowRecovering() : ShowStanding();
}

void AllianceTerritoryBuildingDetailUi::OnDestroy() {
    // ShowModel puts the model up through UIManager and this window holds no handle to it, so it
    // is taken down here.
    UIManager::DestroyWorldModel();
    BaseUI::OnDestroy();
}

bool AllianceTerritoryBuildingDetailUi::IsBeacon() const {
    return building->GetBuildType() == TerritoryRules::kBeacons;
}

// ---- The states of the building ----

void AllianceTerritoryBuildingDetailUi::ShowModel() {
    const auto kind = MapBuildingTypeManager::Instance()->GetDataByID(building->GetMapBuidlingType());
    // A missing row in either table leaves the window without a model instead of failing.
    if (const auto look = kind ? MapModelConfigManager::Instance()->GetDataByID(kind->GetMapModel()) : nullptr)
        UIManager::ShowWorldModel(look->GetModel(), AssetManager::Art_WorldResource_Path, kind->GetLength());
}

void AllianceTerritoryBuildingDetailUi::ShowKind() {
    const bool isUnique = building->GetBuildType() == TerritoryRules::kUniqueBuildings;
    TitleText->SetText(Word(isUnique ? "Title.BuildingDetail" : "UI.AllianceBeaconDetail"));
    NameText->SetText(Word(building->GetLeagueBuildingName()));
    DescText->SetText(Word(building->GetLeagueBuildingDes()));
    PointText->SetText("");
    for (const auto& text : {ValueText, CostText, TimeText}) text->SetText("");
    for (const auto& part : {RepairBtn, RecoveryBtn, OtherAllianceBtn, FireObj}) part->SetActive(false);
    BuildBtn->Owner().SetActive(false);
    DurabilitySlider->Owner().SetActive(false);
}

void AllianceTerritoryBuildingDetailUi::ShowNotBuilt() {
    const TerritoryScreens::Prospects prospects(building);
    ValueText->SetText(Word("UI.LeagueNotBuilt"));
    // A locked building without a previous building still shows its button, though disabled. A
    // locked building that names a previous one shows no button at all.
    BuildBtn->Owner().SetActive(prospects.IsUnlocked() || building->GetPreBuilding() == 0);
    UIManager::SetButtonInteractable(
        BuildBtn, prospects.IsUnlocked() && prospects.hasRight && TerritoryScreens::HeadquartersStands());
}

void AllianceTerritoryBuildingDetailUi::ShowRecovering() {
    ValueText->SetText(Word("UI.LeagueNotBuilt"));
    BuildBtn->Owner().SetActive(true);
    // The button stays visible but disabled until ShowCds finds that the wait is over.
    UIManager::SetButtonInteractable(BuildBtn, false);
    StartTimer(&AllianceTerritoryBuildingDetailUi::ShowCds);
}

void AllianceTerritoryBuildingDetailUi::ShowStanding() {
    // Other types keep the empty coordinate text that ShowKind has set.
    if (building->GetBuildType() == TerritoryRules::kUniqueBuildings)
        TerritoryScreens::ShowCoordinate(PointText, allianceBuilding->point);
    RecoveryBtn->SetActive(building->GetCanRecycle());
    DurabilitySlider->Owner().SetActive(true);
    ShowDurability();

    // Durability falls while the fire burns and grows otherwise. This one flag picks the rate, the
    // text, the colour and the countdown, so that they agree with each other.
    const bool burns = !condition_.fire.IsOver();
    const int inHour = burns ? building->GetDurabilityReduce() : building->GetDurabilityAdd();
    const Color color = burns ? kBurningColor : kIntactColor;
    const std::string change = Word(burns ? "UI.LossInAnHour" : "UI.GainInAnHour", {inHour});
    ValueText->SetText(
        Word("UI.TextAndRest", {Word(hpLocalKey), OvrenUtils::GetStringWithSpecialColor(change, color)}));
    SliderIcon->SetColor(color);
    FireObj->SetActive(burns);
    StartTimer(burns ? &AllianceTerritoryBuildingDetailUi::ShowFireCd
                     : &AllianceTerritoryBuildingDetailUi::ShowDurabilityAddCd);
    // A full building without a fire needs no repair, so the price and the button stay hidden. At
    // 15000 of 15000 with a fire they still appear, because the fire is taking durability away.
    if (!burns && condition_.Durability() >= condition_.most) return;
    ShowRepairCost();
    RepairBtn->SetActive(true);
}

void AllianceTerritoryBuildingDetailUi::ShowDurability() {
    // A maximum of 0 gives an empty slider instead of a division by zero. The conversion to double
    // keeps the fraction: 7500 of 15000 gives 0.5, where integer division would give 0.
    DurabilitySlider->SetFraction(condition_.most > 0 ? double(condition_.Durability()) / condition_.most : 0);
    SliderText->SetText(condition_.DurabilityText());
}

// Ends the countdown that has called it and replaces the text of the hourly change, because there
// is nothing left to count.
void AllianceTerritoryBuildingDetailUi::ShowIntact() {
    StopTimers();
    ValueText->SetText(
        Word(hpLocalKey, {OvrenUtils::GetStringWithSpecialColor(building->GetDurabilityAdd(), kIntactColor)}));
}

// Refreshes the price on each call, so the number that RepairNow checks is the one the player
// sees. A bag without the item counts as 0.
int AllianceTerritoryBuildingDetailUi::ShowRepairCost() {
    const auto stack = Model<BagModel>()->GetBagInfoForId(FireRepairItem());
    const int held = stack ? static_cast<int>(stack->count) : 0;
    BagModel::SetItemIcon(CostIcon, FireRepairItem());
    CostText->SetText(BagModel::GetNeddItemTxt(AllianceModel::FireRepairItemUseCount, held));
    return held;
}

// ---- Countdowns ----

void AllianceTerritoryBuildingDetailUi::StartTimer(Tick tick) {
    // Cancelled first, so that starting the same tick again leaves only one of it running.
    CancelCall(tick);
    CallEvery(1.0, tick);
}

void AllianceTerritoryBuildingDetailUi::StopTimers() {
    CancelCall(&AllianceTerritoryBuildingDetailUi::ShowCds);
    CancelCall(&AllianceTerritoryBuildingDetailUi::ShowDurabilityAddCd);
    CancelCall(&AllianceTerritoryBuildingDetailUi::ShowFireCd);
}

void AllianceTerritoryBuildingDetailUi::ShowCds() {
    const std::string left = condition_.WaitText();
    TimeText->SetText(left);
    // An empty text is the sign that the wait is over. The button is enabled at once, and the
    // reload then lets Show rebuild the window from the new records.
    if (!left.empty()) return;
    UIManager::SetButtonInteractable(BuildBtn, true);
    StopTimers();
    Reload();
}

void AllianceTerritoryBuildingDetailUi::ShowDurabilityAddCd() {
    ShowDurability();
    if (condition_.Durability() >= condition_.most) ShowIntact();
}

void AllianceTerritoryBuildingDetailUi::ShowFireCd() {
    ShowDurability();
    if (const int left = condition_.fire.Left(); left > 0)
        return TimeText->SetText(
            Word("UI.TextAndRest", {Word("UI.LeagueBurningTime"), OvrenUtils::GetHoursString(left)}));
    TimeText->SetText("");
    SliderIcon->SetColor(kIntactColor);
    FireObj->SetActive(false);
    ShowIntact();
    // What ShowIntact has just shown stands in only until the answer comes. Show then picks the
    // state anew, for example the hourly gain if the fire has left the durability below the
    // maximum.
    Reload();
}

void AllianceTerritoryBuildingDetailUi::Reload() {
    const AllianceModel::Action show(this, &AllianceTerritoryBuildingDetailUi::Show);
    // The second request starts only when the first has been answered, so Show runs once, after
    // both the buildings and the tech have arrived.
    Model<AllianceModel>()->GetAllianceBuilding([show] { Model<AllianceModel>()->GetAllianceTech(show); });
}

// ---- Buttons of the window ----

void AllianceTerritoryBuildingDetailUi::BuildNow() {
    // The checks run in order, and the first that fails tells its reason and ends the call, so the
    // player sees one notice at a time.
    if (IsBeacon() && TerritoryScreens::BeaconsLeft() < 1) return TerritoryScreens::TellNoBeaconIsLeft();
    if (const int left = condition_.recovery.Left(); left > 0)
        return UIManager::ShowNoticeByLangueKey("UI.AllianceBuildingCD", {OvrenUtils::GetHoursString(left)});
    // The headquarters are exempt from the rule that they must already stand; otherwise this check
    // would stop their own placing.
    const bool isHeadquarters = building->GetID() == ServerConfigManager::Instance()->GetLeagueHeadquarters();
    if (!isHeadquarters && !TerritoryScreens::HeadquartersStands())
        return UIManager::ShowNoticeByLangueKey("Tips.FirstSetLeagueHead");
    const TerritoryScreens::Prospects prospects(building);
    if (!prospects.IsUnlocked()) return UIManager::ShowNotice(prospects.WhyLocked());
    if (!prospects.hasRight) return UIManager::ShowNoticeByLangueKey("Tips.LowRightLeagueBuilding");
    // A beacon is never free, so its price has to be above 0: with 0 the menu on the map would call it free.
    Model<AllianceModel>()->BuildNow(building, static_cast<int>(Msg::CostType::Money), IsBeacon() ? 1 : 0);
}

void AllianceTerritoryBuildingDetailUi::RecoveryNow() {
    const AllianceModel::Action close(this, [this] {
        StopTimers();
        CloseImmediate(false);
    });
    // The id and the tile are captured now, because a reload may set allianceBuilding to another
    // record, or to none, while the question is open.
    UIManager::OpenConfirmPopupUI(
        {Word(IsBeacon() ? "Tips.RecoveryDefensePlatform" : "Tips.AllianceArchitectureDismantle"), 0},
        [id = building->GetID(), point = allianceBuilding->point, close] {
            AllianceModel::TakeBackBuildingNow(id, point, close);
        });
}

void AllianceTerritoryBuildingDetailUi::RepairNow() {
    static constexpr int kShopPage = 3;
    if (ShowRepairCost() >= AllianceModel::FireRepairItemUseCount) {
        // The answer may come after the window is gone. The handle is therefore tested before
        // closing, and the callback holds its own reference to the building, so the notice can
        // still name it.
        const auto repaired = [self = Handle(this), repairedBuilding = building] {
            if (self) self->CloseImmediate(false);
            UIManager::ShowNoticeByLangueKey("Tips.LeagueBuildingFixed",
                                             {Word(repairedBuilding->GetLeagueBuildingName())});
        };
        const Msg::WPoint& tile = *allianceBuilding->point;
        return AllianceModel::RepairFireNow(building->GetID(), tile.x, tile.y, repaired);
    }
    const auto goShopping = [this] {
        CloseImmediate(false);
        Model<AllianceModel>()->OpenAllianceController(kShopPage, 0);
    };
    const auto item = ItemNewManager::Instance()->GetDataByID(FireRepairItem());
    // If the item has no table row, the question is still asked, with an empty name.
    UIManager::OpenConfirmPopupUI({Word("Tips.LeagueRestoreProps", {item ? Word(item->GetName()) : ""}), 0},
                                  {this, goShopping});
}

void AllianceTerritoryBuildingDetailUi::ShowOtherAllianceInfo() {
    RankModel::GetAllianceData(allianceID, &RankModel::OpenAllianceAlone);
}

void AllianceTerritoryBuildingDetailUi::OpenWorldHelp() {
    static constexpr int kBuildingHelp = 48;
    UIManager::OpenMenuUI(UIName::UI_WorldHelp_win, {kBuildingHelp});
}
