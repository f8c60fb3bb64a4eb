#include "city/bag/BagModel.h"
#include "city/bag/ItemInfoEntity.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "gds/Drop.h"
#include "ui/text/LocalizationMgr.h"

namespace {

enum Counting { kResource = 3, kVip = 4, kBuff = 5, kTime = 7 };  // what the text of an item counts
constexpr int kShowsDuration = 2;
constexpr int kEquipment = 1161;  // the effect of what heroes wear
constexpr int kChest = 1180;      // and of what holds other things
constexpr int kAllUnits = -100;

bool IsAmount(const Ovren::GDS::ItemNew& item) {
    return item.GetMultiUseType() == kResource || item.GetMultiUseType() == kVip;
}
bool IsTime(const Ovren::GDS::ItemNew& item) {
    return item.GetMultiUseType() == kBuff || item.GetMultiUseType() == kTime;
}

}  // namespace

int BagModel::GetItemEffectValue(const Ovren::GDS::ItemNew& item) {
    const auto& effects = item.GetEffect();
    return effects.empty() || effects[0].size() < 2 ? 0 : effects[0][1];
}

std::string BagModel::GetItemLabel(const Ovren::GDS::ItemNew& item) {
    if (item.GetNumType() == kShowsDuration) return OvrenUtils::GetTime(GetItemEffectValue(item), kAllUnits);
    const std::string& label = item.GetAddWord();
    return label.empty() || label == "na" || label == "NA" ? "" : LocalizationMgr::GetTextForKey(label);
}

std::string BagModel::GetItemDesc(int itemId, int count) {
    const ItemRow item = ItemNewManager::Instance()->GetDataByID(itemId);
    const int64_t value = GetItemEffectValue(*item);
    if (IsAmount(*item)) return LocalizationMgr::GetTextForKey(item->GetMultiUseDes(), {value, count, value * count});
    if (IsTime(*item))
        return LocalizationMgr::GetTextForKey(item->GetMultiUseDes(),
                                              {OvrenUtils::GetHoursString(static_cast<int>(value)), count,
                                               OvrenUtils::GetTime(static_cast<int>(value * count), kAllUnits)});
    return LocalizationMgr::GetTextForKey(item->GetDes());
}

std::string BagModel::GetItemTipsDesc(int itemId) {
    const ItemRow item = ItemNewManager::Instance()->GetDataByID(itemId);
    const int value = GetItemEffectValue(*item);
    if (IsAmount(*item)) return LocalizationMgr::GetTextForKey(item->GetDes(), {value, 1, value});
    const std::string time = OvrenUtils::GetHoursString(value);
    return LocalizationMgr::GetTextForKey(item->GetDes(), IsTime(*item) ? Values{time, 1, time} : Values());
}

std::vector<Ref<ItemInfoEntity>> BagModel::GetContents(int itemId) {
    const ItemRow chest = ItemNewManager::Instance()->GetDataByID(itemId);
    if (!chest || chest->GetEffect().empty() || chest->GetEffect()[0].size() < 2) return {};
    if (chest->GetEffect()[0][0] != kChest) return {};
    std::vector<Ref<ItemInfoEntity>> items;
    const auto isListed = [&](int id) {
        return std::ranges::any_of(items, [id](const auto& item) { return item->id == id; });
    };
    for (const auto& [id, drop] : DropManager::Instance()->GetAllDataDict()) {
        if (drop->GetDropGroup() != GetItemEffectValue(*chest)) continue;
        const auto &ids = drop->GetDropIds(), &counts = drop->GetDropNums();
        for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i)
            if (!isListed(ids[i]))
                items.push_back(MakeRef<ItemInfoEntity>(ItemInfoEntity{.id = ids[i], .count = counts[i]}));
    }
    return items;
}

void BagModel::SetItemIcon(const Handle<Image>& icon, const Ovren::GDS::ItemNew& item) {
    const auto& effects = item.GetEffect();
    const bool isEquipment = !effects.empty() && !effects[0].empty() && effects[0][0] == kEquipment;
    icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(
        item.GetIcon(), isEquipment ? AssetManager::Atlas_Eq : AssetManager::Atlas_Item));
}

void BagModel::SetItemFrame(const Handle<Image>& frame, const Ovren::GDS::ItemNew& item) {
    frame->SetSprite(
        AssetManager::Instance()->LoadSpriteFromAtlas(GetQualityIcon(item.GetQuality()), AssetManager::Atlas_Item));
}
