#include "city/bag/BagModel.h"

namespace {

struct RecipePart {
    int item, need;
};

// Returns the parts that a piece of hero equipment is made of. Returns none if the tables lack the piece or one of its
// parts.
std::vector<RecipePart> PartsOfPiece(int id) {
    const auto pieces = HeroColourItemManager::Instance();
    const auto piece = pieces->GetDataByID(id);
    if (!piece) return {};
    std::vector<RecipePart> parts;
    const auto& needs = piece->GetNeedItemNum();
    for (const int partId : piece->GetNeedItemId()) {
        const auto part = pieces->GetDataByID(partId);
        if (!part) return {};
        parts.push_back({part->GetToItemID(), parts.size() < needs.size() ? needs[parts.size()] : 0});
    }
    return parts;
}

}  // namespace

// ---- Items of an effect

void BagModel::InitBagItemsByEffect(const std::vector<int>& effect) {
    EffectItemIds.clear();
    for (const Item& held : GetAllBagCount()) {
        const int own = GetItemEffectId(*ItemNewManager::Instance()->GetDataByID(held->id));
        if (own != 0) EffectItemIds.insert(EffectItemIds.end(), std::ranges::count(effect, own), held);
    }
    std::ranges::sort(EffectItemIds, {}, [](const Item& item) { return item->id; });
}

BagModel::Item BagModel::GetEffectItemListByIndex(int index) const {
    return index >= 0 && index < GetEffectItemsCount() ? EffectItemIds[index] : nullptr;
}

BagModel::ItemRow BagModel::InitEmtyEffectItems(const std::vector<int>& effect) {
    for (const auto& [id, row] : ItemNewManager::Instance()->GetAllDataDict())
        if (row->GetIsShow() && GetItemEffectId(*row) == effect.at(0)) return row;
    return nullptr;
}

void BagModel::InitUseItems(const std::vector<ExpsItem>& items) {
    UseItems.clear();
    for (const ExpsItem& item : items) UseItems[item.ItemId] = MakeRef<ExpsItem>(item);
}

Ref<ExpsItem> BagModel::GetUseItemsById(int id) const {
    const auto item = UseItems.find(id);
    return item == UseItems.end() ? nullptr : item->second;
}

// ---- Recipes of equipment

bool BagModel::CanComposeEquipmentById(int id) const {
    const auto parts = PartsOfPiece(id);
    return !parts.empty() && std::ranges::all_of(parts, [this](const RecipePart& part) {
        return part.need > 0 && GetBagInfoForId(part.item)->count >= part.need;
    });
}

bool BagModel::CanComposeThisId(int id) {
    return std::ranges::any_of(PartsOfPiece(id), [](const RecipePart& part) { return part.need > 0; });
}

void BagModel::SetHeroColourEffectByIndex(Ref<Ovren::GDS::HeroColourItem> heroCData) {
    heroColourItemTableData = std::move(heroCData);
}
