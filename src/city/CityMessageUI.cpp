/*
 * Shows how much of one resource the city produces, building by building and in total, with the
 * protected amount and the fuel used. Four toggles choose the resource, and each leads to Show,
 * which gathers everything anew from the models. The resource numbers 1 to 4 serve as arguments to
 * the models and also as places in the table of opening levels.
 */
#include "city/CityMessageUI.h"

#include "city/BuildingInfoModel.h"
#include "city/CityInfoResBuildingCell.h"
#include "city/EffectModel.h"
#include "city/ResourceModel.h"
#include "core/OvrenUtils.h"
#include "engine/controls/Toggle.h"
#include "engine/text/Text.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "ui/LocalizationMgr.h"
#include "ui/LoopScrollRect.h"

BIND(CityMessageUI, R1, R3, R4, PlantType, BaseYields, SumAddtion, HouseProtect, Fuel, UnitScrollView, MetalInfoButton,
     EnergyInfoButton, AdamantiumInfoButton, PsychicInfoButton)
TEMPLATES(CityMessageUI, "ProductionDetails")

namespace {

constexpr int kMetal = 1, kEnergy = 2, kAdamantium = 3, kPsychic = 4;

int ProtectionOf(int resourceType) {
    // In the order of the resource numbers, which start at 1: type 3 reads place 2,
    // AdamantiumLimit. Other types than 1 to 4 are not allowed.
    constexpr int effects[] = {EffectModel::MetalLimit, EffectModel::EnergyLimit, EffectModel::AdamantiumLimit,
                               EffectModel::PsychicLimit};
    return effects[resourceType - 1];
}

std::string Told(const char* key, int64_t amount) {
    return LocalizationMgr::GetTextForKey(key, {OvrenUtils::GetStrForNumber(amount)});
}

}  // namespace

void CityMessageUI::InitUIData(const Values&) {
    const auto& levels = ServerConfigManager::Instance()->GetResOpenLevel();
    const int ship = Model<BuildingInfoModel>()->GetShipLevel();
    // The entries are read by resource number, so place 4 must exist. With an opening level of 10,
    // a ship of level 9 hides the toggle and level 10 shows it.
    if (levels.size() > 4) {
        R3->Owner().SetActive(ship >= levels[kAdamantium]);
        R4->Owner().SetActive(ship >= levels[kPsychic]);
    }
    R1->SetOn(true);
    // Called directly too, so the page is filled even if the toggle was already on and reports no
    // change.
    Show(kMetal);
}

void CityMessageUI::MetalInfoButton(bool open) {
    // A toggle also reports when it goes off; only the one going on may fill the page.
    if (open) Show(kMetal);
}
void CityMessageUI::EnergyInfoButton(bool open) {
    if (open) Show(kEnergy);
}
void CityMessageUI::AdamantiumInfoButton(bool open) {
    if (open) Show(kAdamantium);
}
void CityMessageUI::PsychicInfoButton(bool open) {
    if (open) Show(kPsychic);
}

void CityMessageUI::Show(int resourceType) {
    const auto effects = Model<EffectModel>();
    const auto buildings = Model<BuildingInfoModel>();
    const int type = OvrenUtils::ResourcesTypeToBuildType(resourceType);
    std::vector<Ref<PlantData>> plants;
    int64_t output = 0, bonus = 0;
    for (const auto& [block, row] : buildings->GetBuildingDatasByTyoe(type)) {
        const int base = effects->GetBaseProduction(resourceType, block);
        // The model returns the total with bonuses, so the base is taken off: a base of 100 and a
        // total of 120 give 20.
        const int added = effects->GetBlockTotalProduction(resourceType, base) - base;
        plants.push_back(MakeRef<PlantData>(PlantData{.id = block, .baseValue = base, .addValue = added}));
        output += base;
        bonus += added;
    }
    FillCells(UnitScrollView, plants);

    const auto plantType = BuildingInfoModel::GetBuildingTypeForId(type);
    const auto& limits = plantType->GetNumLimit();
    const auto ship = static_cast<size_t>(buildings->GetShipLevel());
    // The limits are listed by ship level from 1, so level 3 reads place 2. A level outside the
    // list shows 0.
    PlantType->SetText(fmt::format("{} {}/{}", LocalizationMgr::GetTextForKey(plantType->GetName()), plants.size(),
                                   ship >= 1 && ship <= limits.size() ? limits[ship - 1] : 0));
    BaseYields->SetText(Told("UI.BasicProduction", output));
    SumAddtion->SetText(Told("UI.TotalAddition", bonus));
    HouseProtect->SetText(
        Told("UI.WarehouseProtectionQuantity", static_cast<int64_t>(effects->WareHouse(ProtectionOf(resourceType)))));
    // Fuel is taken from energy alone, so the line stays empty for the other resources and when
    // nothing is used.
    const int eaten = resourceType == kEnergy ? Model<ResourceModel>()->GetFule() : 0;
    Fuel->SetText(eaten > 0 ? Told("UI.FuelConsumption", eaten) : "");
}
