#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/CollectPoint.h"
#include "rules/DropType.h"
#include "rules/ItemId.h"
#include "rules/Prices.h"
#include "rules/QuickUseId.h"
#include "ui/text/LocalizationMgr.h"

int ResourceModel::TransforMoneyForResource(int64_t missing) { return PriceOfResource(missing); }

int ResourceModel::TransforQuickUseIdForResource(int resourceType) {
    static constexpr int groups[] = {0, QuickUseId::Metal, QuickUseId::Energy, QuickUseId::Adamantium,
                                     QuickUseId::Psychic};
    return resourceType >= 1 && resourceType <= 4 ? groups[resourceType] : 0;
}

int ResourceModel::TransforResourceId(int resourceType) {
    return resourceType >= 1 && resourceType <= 4 ? resourceType * 100 + 300001 : 0;
}

int ResourceModel::ChangeItemId(int id) { return id == ObjectTypeMoney ? ItemId::Diamonds : id; }

std::string ResourceModel::GetMoneyTxt(double cost) { return OvrenUtils::GetStrForNumber(cost); }

bool ResourceModel::GetResourceOpenByLev(int resourceType, int playerLevel) {
    const auto row = CollectPointManager::Instance()->GetDataByID(TransforResourceId(resourceType));
    return row && playerLevel >= row->GetUnlockLevel();
}

std::string ResourceModel::GetMainUIResourceIconName(int resourceType) {
    switch (resourceType) {
        case -1: return "RSS_ico_Money";
        case 0: return "RSS_ico_R0";
        case 1:
        case QuickUseId::Metal: return "RSS_ico_R1";
        case 2:
        case QuickUseId::Energy: return "RSS_ico_R2";
        case 3:
        case QuickUseId::Adamantium: return "RSS_ico_R3";
        case 4:
        case QuickUseId::Psychic: return "RSS_ico_R4";
        case QuickUseId::Stamina: return "Item_ico_Energy";
        case QuickUseId::MissionStamina: return "Item_ico_Morale";
        case QuickUseId::PlayerExp: return "Item_ico_Exp";
        default: return "";
    }
}

Ref<Sprite> ResourceModel::GetResourceSprite(int resourceType) {
    return AssetManager::Instance()->LoadSpriteFromAtlas(GetMainUIResourceIconName(resourceType),
                                                         AssetManager::Atlas_Common);
}

Ref<Sprite> ResourceModel::GetResourceSprite(int dropType, int resourceType) {
    if (dropType == ObjectTypeResource && resourceType >= 0 && resourceType <= 4)
        return GetResourceSprite(resourceType);
    return dropType == ObjectTypeMoney ? GetResourceSprite(ResourcesType::Money) : nullptr;
}

std::string ResourceModel::GetResourceName(int dropType, int resourceType) {
    if (dropType == ObjectTypeMoney) return LocalizationMgr::GetTextForKey("ResourceTypeName");
    if (dropType != ObjectTypeResource || resourceType < 1 || resourceType > 4) return "";
    return LocalizationMgr::GetTextForKey("ResourceTypeName" + std::to_string(resourceType));
}

CostDesc ResourceModel::GetCostDescForResources(int64_t cost, int resourceType) const {
    const std::string amount = OvrenUtils::GetStrForNumber(cost);
    const int64_t held = GetResourceForType(resourceType);
    const bool isEnough = held >= cost;
    return {isEnough ? amount : OvrenUtils::GetStringWithSpecialColor(amount, "#FF0000"),
            GetMainUIResourceIconName(resourceType), isEnough,
            GameResourcesSliderValueByType(resourceType, static_cast<float>(cost))};
}

std::vector<CostDesc> ResourceModel::GetCostDescForResources(const std::vector<int64_t>& costs) const {
    static constexpr const char* icons[] = {"RSS_ico_Coin", "RSS_ico_Metal", "RSS_ico_Energy", "RSS_ico_Adamantium",
                                            "RSS_ico_Psychic"};
    std::vector<CostDesc> list;
    for (size_t type = 0; type < costs.size(); ++type) {
        if (costs[type] <= 0) continue;
        list.push_back(GetCostDescForResources(costs[type], static_cast<int>(type)));
        list.back().iconName = type < std::size(icons) ? icons[type] : "";
    }
    return list;
}

int ResourceModel::GetCreatResourceValue(int maxValue, int curValue) {
    if (maxValue <= 0) return curValue > 0 ? 10 : 0;
    return std::clamp(static_cast<int>(int64_t{curValue} * 10 / maxValue) + 1, 1, 10);
}
