#include "city/screen/CityMessageUI.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/CityInfoResBuildingCell.h"
#include "city/screen/EffectModel.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenUtils.h"
#include "engine/controls/Toggle.h"
#include "engine/text/Text.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(CityMessageUI, tabs, yields, PlantType, BaseYields, SumAddtion, HouseProtect, Fuel, UnitScrollView, ShowResource)
TEMPLATES(CityMessageUI, "ProductionDetails")

namespace {

int ProtectionOf(int resourceType) {
    constexpr int effects[] = {EffectModel::MetalLimit, EffectModel::EnergyLimit, EffectModel::AdamantiumLimit,
                               EffectModel::PsychicLimit};
    return effects[resourceType - 1];
}

std::string Told(const char* key, int64_t amount) {
    return LocalizationMgr::GetTextForKey(key, {OvrenUtils::GetStrForNumber(amount)});
}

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
        const int bonus = effects->GetBlockTotalProduction(resourceType, base) - base;
        output.plants.push_back(MakeRef<PlantData>(PlantData{.id = block, .baseValue = base, .addValue = bonus}));
        output.base += base;
        output.bonus += bonus;
    }
    return output;
}

}  // namespace

void CityMessageUI::InitUIData(const Values&) {
    const auto& levels = ServerConfigManager::Instance()->GetResOpenLevel();
    const int ship = Model<BuildingInfoModel>()->GetShipLevel();
    for (size_t i = 0; i < std::min(tabs.size(), yields.size()); ++i) {
        const size_t type = i + kMetal;
        const int level = type < levels.size() ? levels[type] : 0;
        const Output output = OutputOf(static_cast<int>(type));
        tabs[i]->SetInteractable(ship >= level);
        yields[i]->SetText(ship >= level ? Told("UI.OutputInHour", output.base + output.bonus)
                                         : LocalizationMgr::GetTextForKey("UI.Resourcelocked", {level}));
    }
    if (tabs.front()->IsOn())
        ShowResource(kMetal);
    else
        tabs.front()->SetOn(true);
}

void CityMessageUI::ShowResource(int resourceType) {
    const auto buildings = Model<BuildingInfoModel>();
    const Output output = OutputOf(resourceType);
    FillCells(UnitScrollView, output.plants);

    const auto type = BuildingInfoModel::GetBuildingTypeForId(OvrenUtils::ResourcesTypeToBuildType(resourceType));
    const auto& limits = type->GetNumLimit();
    const auto ship = static_cast<size_t>(buildings->GetShipLevel());
    PlantType->SetText(fmt::format("{} {}/{}", LocalizationMgr::GetTextForKey(type->GetName()), output.plants.size(),
                                   ship >= 1 && ship <= limits.size() ? limits[ship - 1] : 0));
    BaseYields->SetText(Told("UI.BasicProduction", output.base));
    SumAddtion->SetText(Told("UI.TotalAddition", output.bonus));
    HouseProtect->SetText(Told("UI.WarehouseProtectionQuantity",
                               static_cast<int64_t>(Model<EffectModel>()->WareHouse(ProtectionOf(resourceType)))));
    const int eaten = resourceType == kEnergy ? Model<ResourceModel>()->GetFule() : 0;
    Fuel->SetText(eaten > 0 ? Told("UI.FuelConsumption", eaten) : "");
}
