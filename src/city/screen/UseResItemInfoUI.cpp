#include "city/screen/UseResItemInfoUI.h"

#include "city/bag/ItemCellEntity.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/EffectModel.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenUtils.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "rules/ResourceRules.h"
#include "ui/text/LocalizationMgr.h"

BIND(UseResItemInfoUI, ToggleR1, ToggleR2, ToggleR3, ToggleR4, resourceIcon, value, eaten, protectedValue, Metal, Fule,
     Gold, Plasma)

namespace {

int ResourceOfPage(int page) {
    switch (page) {
        case ResourceDetailsType::Fule: return ResourcesType::Energy;
        case ResourceDetailsType::Gold: return ResourcesType::Adamantium;
        case ResourceDetailsType::Plasma: return ResourcesType::Psychic;
        default: return ResourcesType::Metal;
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
    (page == ResourceDetailsType::Fule     ? ToggleR2
     : page == ResourceDetailsType::Gold   ? ToggleR3
     : page == ResourceDetailsType::Plasma ? ToggleR4
                                           : ToggleR1)
        ->SetOn(true);
    OpenResourceDetails(page);
}

void UseResItemInfoUI::Metal(bool open) {
    if (open) OpenResourceDetails(ResourceDetailsType::Metal);
}
void UseResItemInfoUI::Fule(bool open) {
    if (open) OpenResourceDetails(ResourceDetailsType::Fule);
}
void UseResItemInfoUI::Gold(bool open) {
    if (open) OpenResourceDetails(ResourceDetailsType::Gold);
}
void UseResItemInfoUI::Plasma(bool open) {
    if (open) OpenResourceDetails(ResourceDetailsType::Plasma);
}

void UseResItemInfoUI::OpenResourceDetails(int type) {
    // The tabs call this function while they are created, before the page is known.
    if (resourceDetailsType == 0) return;
    resourceDetailsType = type;
    const int resource = ResourceOfPage(type);
    resourceIcon->SetSprite(ResourceModel::GetResourceSprite(resource));
    value->SetText(OvrenUtils::GetStrForNumber(Model<ResourceModel>()->GetResourceForType(resource)));
    const int64_t need = resource == ResourcesType::Energy ? Model<ResourceModel>()->GetFule() : 0;
    eaten->SetText(need > 0 ? Word("UI.EatenByTroops", {OvrenUtils::GetSymbolForNumber(need)}) : "");
    const auto safe =
        static_cast<int64_t>(OvrenUtils::WareHouse(ResourceRules::EffectOf(resource, EffectModel::EnergyLimit)));
    protectedValue->SetText(Word("UI.ProtectedInShort", {OvrenUtils::GetSymbolForNumber(safe)}));
    ShowOffers({.quickUseItemId = type});
}
