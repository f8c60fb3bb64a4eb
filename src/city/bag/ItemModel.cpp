/*
 * Collects the data of an item for display, counts items in a map and builds texts for items and
 * towers. ItemData copies the fields of the table row when it is created, while the ItemModel
 * functions other than the two for counts use no stored state.
 */
#include "city/bag/ItemModel.h"

#include "city/troops/UnitAttribute.h"
#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "ui/text/LocalizationMgr.h"

// Fewer than two numbers throw std::out_of_range. An id below 1 gives an empty entry without a log
// message; an unknown id is logged. In both cases mItem stays empty.
ItemData::ItemData(const std::vector<int>& paramsObjects) : itemId(paramsObjects.at(0)), count(paramsObjects.at(1)) {
    if (itemId < 1) return;
    mItem = ItemNewManager::Instance()->GetDataByID(itemId);
    if (!mItem) {
        OvrenDebug::LogError(fmt::format("不存在 itemid：{}", itemId));
        return;
    }
    Name = mItem->GetName();
    _icon = mItem->GetIcon();
    Desc = mItem->GetDes();
    IsShow = mItem->GetIsShow();
    showRank = mItem->GetShowOrder();
}

std::string ItemData::GetItemTypeLanguage() const {
    // For a tower, mTower must be set: type 2 gives the key "Tower.Type2".
    return Word(GetGameDataType == GameDataType::Tower ? "Tower.Type" + std::to_string(mTower->GetType()) : "");
}

int ItemModel::GetOwnCountById(int itemId) const {
    const auto held = itemInfo.find(itemId);
    return held == itemInfo.end() ? 0 : held->second;
}

int ItemModel::ReduceOwnItem(int itemId, int count) {
    if (!itemInfo.contains(itemId)) return 0;
    // Taking 7 from 5 returns -2 and removes the entry, so that itemInfo keeps only counts above
    // 0.
    const int left = itemInfo[itemId] -= count;
    if (left < 1) itemInfo.erase(itemId);
    return left;
}

std::string ItemModel::GetStringBuilder(std::string_view key, const Values& list) {
    Values numbers;
    for (const Value& value : list) {
        if (value.Is<int32_t>() || value.Is<double>()) numbers.push_back(value);
        // Values of other types are dropped. The list {2, {3, 4}} becomes 2, 3, 4 with the sum 9;
        // 5 and -5 add up to 0 and give no text.
        if (!value.Is<std::vector<int>>()) continue;
        for (const int number : value.As<std::vector<int>>()) numbers.push_back(number);
    }
    double sum = 0;
    for (const Value& number : numbers) sum += number.As<double>();
    return sum <= 0 ? "" : Word(key, numbers) + "\n";
}

std::string ItemModel::GetTowerDes(const Ovren::GDS::Tower& mArmy) {
    // An attack value of 200 and an interval of 1500 give 300000, shown as 300 after the division
    // below.
    const float damage = static_cast<float>(mArmy.GetAttackValue()) * static_cast<float>(mArmy.GetAttackInterval());
    return fmt::format(
        "{}\n{}\n{}", UnitAttribute::GetProtectAttribute(mArmy.GetArmorType(), static_cast<double>(mArmy.GetHP())).text,
        UnitAttribute::GetDamageAttribute(mArmy.GetWeaponType(), damage / 1000).text,
        UnitAttribute::GetTargetAttribute(mArmy.GetTargetType(), mArmy.GetAttackRange() / 1000.0).text);
}

Ref<Sprite> ItemModel::CommonSprite(const char* name) {
    return AssetManager::Instance()->LoadSpriteFromAtlas(name, AssetManager::Atlas_Common);
}
