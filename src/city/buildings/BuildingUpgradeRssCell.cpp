#include "city/buildings/BuildingUpgradeRssCell.h"

#include "city/bag/BagModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingPicture.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/ItemNew.h"
#include "gds/Shop.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(BuildingUpgradeRssCell, resourceNode, jobListNode, enoughNode, jobBuildingName, jobTimeTxt, icon, needCount,
     notEnoughGo, notEnoughBtn, ClickNotEnough, ClickSpeedUp)

// ---- A cost

int UpgradeCost::PriceOfItem(int id) {
    const auto offer = ShopManager::Instance()->GetDataByID(id);
    return offer ? offer->GetNormalPrice() : 0;
}

int UpgradeCost::PriceOfRest(const std::vector<UpgradeCost>& costs) {
    int price = 0;
    for (const UpgradeCost& cost : costs) price += cost.GetPriceOfRest();
    return price;
}

std::string UpgradeCost::AsMissing(const std::string& text) {
    return OvrenUtils::GetStringWithSpecialColor(text, "#FF0000");
}

Ref<Sprite> UpgradeCost::GetSprite() const {
    if (!IsItem()) return ResourceModel::GetResourceSprite(resType);
    return AssetManager::Instance()->LoadSpriteFromAtlas(ItemNewManager::Instance()->GetDataByID(resType)->GetIcon(),
                                                         AssetManager::Atlas_Item);
}

std::vector<UpgradeCost> UpgradeCost::Of(const std::vector<int64_t>& resources) {
    std::vector<UpgradeCost> costs;
    for (size_t type = 1; type < resources.size(); ++type)  // the first entry of the list isn't used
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

// ---- The cell of a cost

void BuildingUpgradeRssCell::ChangeData(int, const Value& item) {
    CancelAllCalls();
    const bool isCost = item.Is<UpgradeCost>();
    if (resourceNode) resourceNode->SetActive(isCost);
    if (jobListNode) jobListNode->SetActive(!isCost);
    if (isCost) {
        cost_ = item.As<UpgradeCost>();
        return ShowCost();
    }
    job = item.As<Ref<JobOperation>>();
    ShowJobName();
    CallEvery(1, &BuildingUpgradeRssCell::CalTime);
}

void BuildingUpgradeRssCell::ShowCost() {
    icon->SetSprite(cost_.GetSprite());
    const bool isEnough = cost_.IsEnough(), leadsToMore = !isEnough && !cost_.IsItem();
    const std::string text = cost_.IsItem() ? fmt::format("{} / {}", cost_.GetHeld(), cost_.needResCount)
                                            : OvrenUtils::GetSymbolForNumber(cost_.needResCount);
    needCount->SetText(isEnough ? text : UpgradeCost::AsMissing(text));
    if (enoughNode) enoughNode->SetActive(isEnough);
    notEnoughGo->SetActive(leadsToMore);
    notEnoughBtn->SetInteractable(leadsToMore);
}

void BuildingUpgradeRssCell::ShowJobName() {
    const auto row = BuildingLevelManager::Instance()->GetDataByID(job->id);
    if (const auto type = row ? BuildingInfoModel::GetBuildingTypeForId(row->GetType()) : nullptr) {
        jobBuildingName->SetText(Word("UI.NameAndLevel", {Word(type->GetName()), Word("UI.Level", {row->GetLevel()})}));
        icon->SetSprite(BuildingPicture(*type, row->GetLevel()));
    }
}

std::string BuildingUpgradeRssCell::TimeLeftText(int seconds) const {
    return Word("UI.ResidualUpgradeTime", {OvrenUtils::GetHoursString(seconds)});
}

void BuildingUpgradeRssCell::CalTime() {
    const int64_t left = job->TimeLeft();
    if (left >= 1) return jobTimeTxt->SetText(TimeLeftText(static_cast<int>(left)));
    CancelAllCalls();
    handlerItemData(this);
}

void BuildingUpgradeRssCell::ClickNotEnough() {
    UIManager::OpenMenuUI(UIName::UI_QuickUseResource, {cost_.resType, cost_.needResCount});
}
void BuildingUpgradeRssCell::ClickSpeedUp() { UIManager::OpenMenuUI(UIName::UI_QuickUseSpeedUp, {job->blockId}); }
