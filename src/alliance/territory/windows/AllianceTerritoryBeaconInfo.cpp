/*
 * Fills the window about beacons: the alliance's logo, the beacon's icon and cost, how many
 * beacons stand, and a ranking of the members who placed them. InitUIData() picks the beacon kind
 * that the two button handlers later pass on to other windows, so it has to run before them.
 * ShowRanking() hands the sorted members to the list, whose cells draw themselves in ChangeData().
 */
#include "alliance/territory/windows/AllianceTerritoryBeaconInfo.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "alliance/members/AllianceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueBuilding.h"
#include "net/ModelManager.h"
#include "rules/TerritoryRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(AllianceTerritoryBeaconInfo, CostText, CountText, Icon, Logo, LoopObj, TitleObj, LoopScroll, BuildNow,
     ShowBeaconDetailInfo)
BIND(AllianceTerritoryBeaconInfoItem, RankImage, RankText, NameText, CountText)

void AllianceTerritoryBeaconInfo::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    const auto model = Model<AllianceModel>();
    // The model must return at least one building here, because at() throws on an empty list.
    building = model->GetBuildingsByType(TerritoryRules::kBeacons).at(0);
    Logo->InitLogo(model->GetAllianceInfo()->logo);
    TerritoryScreens::ShowIcon(Icon, building);

    // The count is green while beacons are left and red at the limit: 3/5 is green, 5/5 is red.
    const int used = TerritoryScreens::BeaconsPlaced(), total = AllianceModel::GetBeaconCountAll();
    const std::string tinted =
        OvrenUtils::GetStringWithSpecialColor(used, used < total ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1});
    CountText->SetText(Word("UI.LeagueBeaconNumber", {tinted + "/" + std::to_string(total)}));
    const std::string icon = OvrenUtils::GetImageRegexText("UI_AllianceContribution", AssetManager::Atlas_UI, 32, 32);
    CostText->SetText(Word("UI.TextAndRest",
                           {Word("UI.BuildingBeaconCost"), Word("UI.TextAndMore", {icon, building->GetNeedScore()})}));
    ShowRanking();
}

void AllianceTerritoryBeaconInfo::ShowRanking() {
    std::vector<BeaconPlacer> placers;
    if (const auto& beacons = Model<AllianceModel>()->GetBuildingInfo().flagInfo)
        for (const auto& [name, count] : beacons->flags) placers.push_back({name, count});
    // Members with equal counts keep the order in which the server's data lists them.
    std::ranges::stable_sort(placers, std::greater(), &BeaconPlacer::count);
    LoopObj->SetActive(!placers.empty());
    TitleObj->SetActive(!placers.empty());
    // With no beacon information or no placers, the list and its title are hidden and no cells are
    // filled.
    if (!placers.empty()) FillCells(LoopScroll, placers);
}

void AllianceTerritoryBeaconInfo::BuildNow() {
    // The check runs at each press, since the conditions may have changed while the window was
    // open.
    if (TerritoryScreens::MayPlaceBeacon())
        UIManager::OpenPopupByName(UIName::UI_AlliancePlacingBulding_win, {building});
}

void AllianceTerritoryBeaconInfo::ShowBeaconDetailInfo() {
    UIManager::OpenPopupByName(UIName::UI_AllianceBuildingDetail_win, {building});
}

void AllianceTerritoryBeaconInfoItem::ChangeData(int index, const Value& item) {
    static constexpr int kMedals = 3;
    // The index starts at 0: index 0 shows the picture for rank 1, while index 3 has no medal and
    // shows the text "4". Medal and text are both set on each call, so a reused cell shows nothing
    // of its earlier rank.
    const bool hasMedal = index < kMedals;
    RankImage->Owner().SetActive(hasMedal);
    if (hasMedal)
        RankImage->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(
            fmt::format("Activity_ico_Ranking{0}", index + 1), AssetManager::Atlas_Activity));
    RankText->SetText(hasMedal ? "" : std::to_string(index + 1));
    const auto placer = item.As<BeaconPlacer>();
    NameText->SetText(placer.name);
    CountText->SetText(std::to_string(placer.count));
}
