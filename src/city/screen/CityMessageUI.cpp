#include "city/screen/CityMessageUI.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/CityInfoResBuildingCell.h"
#include "city/screen/EffectModel.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenUtils.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "rules/BuildingRules.h"
#include "rules/ResourceRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(CityMessageUI, tabs, yields, names, locks, R2Expend, PlantType, BaseYields, SumAddtion, HouseProtect, Fuel,
     UnitScrollView, MetalInfoButton, EnergyInfoButton, AdamantiumInfoButton, PsychicInfoButton)

namespace {

struct Output {
    std::vector<Ref<PlantData>> plants;
    int64_t base = 0, bonus = 0;
};

Output OutputOf(int resourceType) {
    Output output;
    const auto effects = Model<EffectModel>();
    for (const auto& [block, row] :
         Model<BuildingInfoModel>()->GetBuildingDatasByTyoe(OvrenUtils::ResourcesTypeToBuildType(resourceType))) {
        const int base = effects->GetBaseProduction(resourceType, block);
        const int bonus = static_cast<int>(effects->GetEffectProduction(resourceType, base));
        output.plants.push_back(MakeRef(PlantData{.id = block, .baseValue = base, .addValue = bonus}));
        output.base += base;
        output.bonus += bonus;
    }
    return output;
}

}  // namespace

void CityMessageUI::InitUIData(const Values&) {
    Unlocked();
    tabs.front()->SetOn(true);
    // ShowResource also fills in the output on the resource's tab, so it is called for all tabs. The first tab comes
    // last: the list then shows its mines.
    for (auto type = static_cast<int>(tabs.size()); type >= ResourcesType::Metal; --type) ShowResource(type);
}

void CityMessageUI::Unlocked() {
    const auto& levels = ServerConfigManager::Instance()->GetResOpenLevel();
    const int ship = Model<BuildingInfoModel>()->GetShipLevel();
    for (size_t i = 0; i < tabs.size(); ++i) {
        const int level = levels.at(i + ResourcesType::Metal);
        tabs[i]->SetInteractable(ship >= level);
        names[i]->Owner().SetActive(ship >= level);
        locks[i]->SetText(ship >= level ? "" : Word("UI.Resourcelocked", {level}));
    }
}

void CityMessageUI::ShowResource(int resourceType) {
    const Output output = OutputOf(resourceType);
    UnitScrollView->ClearCells();
    FillCells(UnitScrollView, output.plants);
    BulidingName(OvrenUtils::ResourcesTypeToBuildType(resourceType));
    yields.at(resourceType - ResourcesType::Metal)->SetText(Word("UI.OutPut", {output.base + output.bonus}));
    BaseYields->SetText(Word("UI.BasicProduction", {output.base}));
    SumAddtion->SetText(Word("UI.TotalAddition", {output.bonus}));
    const float safe = OvrenUtils::WareHouse(ResourceRules::EffectOf(resourceType, EffectModel::EnergyLimit));
    HouseProtect->SetText(Word("UI.WarehouseProtectionQuantity", {static_cast<int64_t>(safe)}));

    const int eaten = Model<ResourceModel>()->GetFule();
    const std::string warning = OvrenUtils::GetStringWithSpecialColor(eaten, "#FF0000");
    if (resourceType == ResourcesType::Energy) R2Expend->SetText(Word("UI.Consume", {warning}));
    // The tab of a resource without mines leaves the line about the troops as it is.
    if (!output.plants.empty())
        Fuel->SetText(resourceType == ResourcesType::Energy && eaten != 0 ? Word("UI.FuelConsumption", {warning}) : "");
}

void CityMessageUI::BulidingName(int buildType) {
    const auto buildings = Model<BuildingInfoModel>();
    const auto type = BuildingInfoModel::GetBuildingTypeForId(buildType);
    PlantType->SetText(
        Word("UI.NameAndNumber",
             {Word(type->GetName()), OvrenUtils::OutOf(buildings->GetBuildCountForBuildType(buildType),
                                                       BuildingRules::MostAt(buildings->GetShipLevel(), *type))}));
}
