#include "city/screen/UseResItemInfoUI.h"

#include "city/bag/ItemCellEntity.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/EffectModel.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/controls/Toggle.h"
#include "engine/text/Text.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(UseResItemInfoUI, ToggleR1, ToggleR2, ToggleR3, ToggleR4, resourceIcon, value, protectedValue, Metal, Fule, Gold,
     Plasma)

namespace {

constexpr int kFulePage = static_cast<int>(ResourceDetailsType::Fule),
              kMetalPage = static_cast<int>(ResourceDetailsType::Metal),
              kGoldPage = static_cast<int>(ResourceDetailsType::Gold),
              kPlasmaPage = static_cast<int>(ResourceDetailsType::Plasma);

struct Resource {
    ResourcesType type;
    int protection;  // the effect of the warehouses
};

Resource ResourceOfPage(int page) {
    switch (page) {
        case kFulePage: return {ResourcesType::Energy, EffectModel::EnergyLimit};
        case kGoldPage: return {ResourcesType::Adamantium, EffectModel::AdamantiumLimit};
        case kPlasmaPage: return {ResourcesType::Psychic, EffectModel::PsychicLimit};
        default: return {ResourcesType::Metal, EffectModel::MetalLimit};
    }
}

}  // namespace

void UseResItemInfoUI::InitUIData(const Values& parameters) {
    const auto& levels = ServerConfigManager::Instance()->GetResOpenLevel();
    const int ship = Model<BuildingInfoModel>()->GetShipLevel();
    if (levels.size() > 4) {
        ToggleR3->Owner().SetActive(ship >= levels[3]);
        ToggleR4->Owner().SetActive(ship >= levels[4]);
    }
    const int page = parameters[0].As<int>();
    resourceDetailsType = page;
    InitQuickUse();
    (page == kFulePage     ? ToggleR2
     : page == kGoldPage   ? ToggleR3
     : page == kPlasmaPage ? ToggleR4
                           : ToggleR1)
        ->SetOn(true);
    OpenResourceDetails(page);
}

void UseResItemInfoUI::Metal(bool open) {
    if (open) OpenResourceDetails(kMetalPage);
}
void UseResItemInfoUI::Fule(bool open) {
    if (open) OpenResourceDetails(kFulePage);
}
void UseResItemInfoUI::Gold(bool open) {
    if (open) OpenResourceDetails(kGoldPage);
}
void UseResItemInfoUI::Plasma(bool open) {
    if (open) OpenResourceDetails(kPlasmaPage);
}

void UseResItemInfoUI::OpenResourceDetails(int type) {
    if (resourceDetailsType == 0) return;  // the tabs are being made
    resourceDetailsType = type;
    const Resource resource = ResourceOfPage(type);
    const int number = static_cast<int>(resource.type);
    resourceIcon->SetSprite(ResourceModel::GetResourceSprite(number));
    value->SetText(OvrenUtils::GetStrForNumber(Model<ResourceModel>()->GetResourceForType(number)));
    protectedValue->SetText(LocalizationMgr::GetTextForKey(
        "UI.WarehouseProtectionQuantity",
        {OvrenUtils::GetSymbolForNumber(double{OvrenUtils::WareHouse(resource.protection)})}));
    ShowOffers({.quickUseItemId = type});
}
