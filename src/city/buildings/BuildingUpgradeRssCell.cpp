#include "city/buildings/BuildingUpgradeRssCell.h"

#include "city/bag/BagModel.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/controls/Button.h"
#include "engine/text/Text.h"
#include "gds/ItemNew.h"
#include "gds/Shop.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(BuildingUpgradeRssCell, icon, needCount, notEnoughGo, notEnoughBtn, ClickNotEnough)

namespace {

constexpr const char* kMissing = "#FF6B5E";

int PriceOfItem(int id) {
    const auto offer = ShopManager::Instance()->GetDataByID(id);
    return offer ? offer->GetNormalPrice() : 0;
}

}  // namespace

// ---- A cost

std::vector<UpgradeCost> UpgradeCost::Of(const std::vector<int64_t>& resources) {
    std::vector<UpgradeCost> costs;
    for (size_t type = 1; type < resources.size(); ++type)  // the first entry is no cost
        if (resources[type] > 0) costs.push_back({static_cast<int>(type), resources[type]});
    return costs;
}

std::vector<UpgradeCost> UpgradeCost::Of(const Ovren::GDS::BuildingLevel& row) {
    std::vector<UpgradeCost> costs = Of(row.GetCostRSS());
    if (row.GetItemDate() > 0) costs.push_back({row.GetItemDate(), row.GetItemCount()});
    return costs;
}

bool UpgradeCost::IsItem() const { return OvrenUtils::GetGameDataTypeById(resType) == GameDataType::Item; }

int64_t UpgradeCost::GetHeld() const {
    return IsItem() ? Model<BagModel>()->GetBagInfoForId(resType)->count
                    : Model<ResourceModel>()->GetResourceForType(resType);
}

int UpgradeCost::GetPriceOfRest() const {
    const int64_t missing = std::max<int64_t>(0, needResCount - GetHeld());
    return IsItem() ? PriceOfItem(resType) * static_cast<int>(missing)
                    : ResourceModel::TransforMoneyForResource(missing);
}

// ---- Its cell

void BuildingUpgradeRssCell::ChangeData(int index, const Value& item) {
    mIndex = index;
    cost_ = item.As<UpgradeCost>();
    if (cost_.IsItem()) {
        const auto row = ItemNewManager::Instance()->GetDataByID(cost_.resType);
        icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(row->GetIcon(), AssetManager::Atlas_Item));
    } else {
        icon->SetSprite(ResourceModel::GetResourceSprite(cost_.resType));
    }
    const bool isEnough = cost_.IsEnough();
    std::string text = OvrenUtils::GetSymbolForNumber(cost_.needResCount);
    if (cost_.IsItem() && !isEnough) text = fmt::format("{} / {}", cost_.GetHeld(), cost_.needResCount);
    needCount->SetText(isEnough ? text : OvrenUtils::GetStringWithSpecialColor(text, kMissing));
    notEnoughGo->SetActive(!isEnough);
    notEnoughBtn->SetInteractable(!isEnough);
}

void BuildingUpgradeRssCell::ClickNotEnough() {
    if (cost_.IsItem())
        UIManager::OpenMenuUI(UIName::UI_BatchBuy_win, {cost_.resType, PriceOfItem(cost_.resType), 1});
    else
        UIManager::OpenMenuUI(UIName::UI_QuickUseResource, {cost_.resType, cost_.needResCount});
}
