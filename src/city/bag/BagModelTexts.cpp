#include "city/bag/BagModel.h"
#include "city/bag/BuffModel.h"
#include "city/bag/ItemInfoEntity.h"
#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "gds/Drop.h"
#include "hero/recruit/GachaModel.h"
#include "net/ModelManager.h"
#include "rules/EffectId.h"
#include "rules/ItemId.h"
#include "ui/text/LocalizationMgr.h"

namespace {

constexpr const char *kTooFewColor = "#FF0000", *kEnoughColor = "#00FF00";

bool IsAmount(const Ovren::GDS::ItemNew& item) {
    return item.GetMultiUseType() == BagModel::RESOURCE || item.GetMultiUseType() == BagModel::VIP;
}
bool IsTime(const Ovren::GDS::ItemNew& item) {
    return item.GetMultiUseType() == BagModel::BUFF || item.GetMultiUseType() == BagModel::TIME;
}

// Returns the key of the item's description. A call says so if it can't bring a hero at the moment.
std::string DescriptionOf(const Ovren::GDS::ItemNew& item) {
    const bool isGolden = item.GetId() == ItemId::GoldenTicket;
    if (!isGolden && item.GetId() != ItemId::Ticket) return item.GetDes();
    const auto model = Model<GachaModel>();
    model->InitGacha();  // otherwise the pools would be unknown until the player opens the recruitment window
    const int pool = isGolden ? GachaModel::Golden : GachaModel::Common;
    if (!model->GetHeroes(pool).empty() || !model->HasCompleteHeroes(pool)) return item.GetDes();
    return isGolden ? "Item.golden_ticket.Supplies" : "Item.ticket.Supplies";
}

}  // namespace

BagModel::ItemRow BagModel::FindRow(int id) {
    const ItemRow row = ItemNewManager::Instance()->GetDataByID(id);
    if (!row) OvrenDebug::LogError(fmt::format("{}不存在itemNew数据表中，策划查看配置", id));
    return row;
}

int BagModel::GetItemEffectValue(const std::vector<std::vector<int32_t>>& effects) {
    return effects.empty() || effects[0].size() < 2 ? 0 : effects[0][1];
}

int BagModel::GetItemEffectId(const Ovren::GDS::ItemNew& item) {
    const auto& effects = item.GetEffect();
    return effects.empty() || effects[0].empty() ? 0 : effects[0][0];
}

std::string BagModel::GetItemLabel(const Ovren::GDS::ItemNew& item) {
    const std::string& label = item.GetAddWord();
    return label.empty() || OvrenUtils::ToUpper(label) == "NA" ? "" : Word(label);
}

std::string BagModel::GetItemDesc(int itemId, int count) {
    const ItemRow item = ItemNewManager::Instance()->GetDataByID(itemId);
    const int value = GetItemEffectValue(*item);
    const int64_t sum = int64_t{value} * count;
    if (IsAmount(*item)) return Word(item->GetMultiUseDes(), {value, count, sum});
    if (!IsTime(*item)) return Word(DescriptionOf(*item));
    const auto seconds = static_cast<int>(std::min<int64_t>(sum, INT32_MAX));
    return Word(item->GetMultiUseDes(),
                {OvrenUtils::GetHoursString(value), count, OvrenUtils::GetTime(seconds, OvrenUtils::kAllUnits),
                 BuffModel::TextOfItem(itemId)});
}

std::string BagModel::GetItemTipsDesc(int itemId) {
    const ItemRow item = ItemNewManager::Instance()->GetDataByID(itemId);
    const int value = GetItemEffectValue(*item);
    if (IsAmount(*item)) return LocalizationMgr::GetTextForKey(item->GetDes(), {value, 1, value});
    const std::string time = OvrenUtils::GetHoursString(value);
    return Word(DescriptionOf(*item), IsTime(*item) ? Values{time, 1, time, BuffModel::TextOfItem(itemId)} : Values());
}

std::vector<Ref<ItemInfoEntity>> BagModel::GetContents(int itemId) {
    const ItemRow chest = ItemNewManager::Instance()->GetDataByID(itemId);
    if (!chest || chest->GetEffect().empty() || chest->GetEffect()[0].size() < 2) return {};
    std::vector<Ref<ItemInfoEntity>> items;
    const auto isListed = [&](int id) {
        return std::ranges::any_of(items, [id](const auto& item) { return item->id == id; });
    };
    for (const auto& [id, drop] : DropManager::Instance()->GetAllDataDict()) {
        if (drop->GetDropGroup() != GetItemEffectValue(*chest)) continue;
        const auto &ids = drop->GetDropIds(), &counts = drop->GetDropNums();
        for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i)
            if (!isListed(ids[i])) items.push_back(ItemInfoEntity::Of(ids[i], counts[i]));
    }
    return items;
}

// ---- Costs

std::string BagModel::GetNeddItemTxt_thou(double cost, int64_t count) {
    const std::string number = OvrenUtils::GetStrForNumber(cost);
    return cost > static_cast<double>(count) ? fmt::format("<color=\"{}\">{}</color>", kTooFewColor, number) : number;
}

std::string BagModel::GetNeddItemTxt(int cost, const std::string& AllCount) {
    const int64_t held = std::atoll(AllCount.c_str());
    return GetUseItemTxt(OvrenUtils::GetStringWithSpecialColor(held, held < cost ? kTooFewColor : kEnoughColor), cost);
}

std::string BagModel::GetUseItemTxt(const Value& cost, const Value& AllCount) {
    return cost.ToText() + "/" + AllCount.ToText();
}

// ---- Pictures

std::string BagModel::GetQualityIcon(ItemQuality quality, const Handle<Image>& im) {
    const std::string name = "Item_bg_Q" + std::to_string(static_cast<int>(quality));
    if (im) im->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(name, AssetManager::Atlas_Item));
    return name;
}

std::string BagModel::GetQualityIcon(int quality, const Handle<Image>& im) {
    const std::string name = GetQualityIcon(static_cast<ItemQuality>(quality), im);
    if (im) im->SetEnabled(bool(im->GetSprite()));
    return name;
}

void BagModel::SetItemFrame(const Handle<Image>& frame, const Ovren::GDS::ItemNew& item) {
    GetQualityIcon(item.GetQuality(), frame);
}

void BagModel::SetItemIcon(const Handle<Image>& icon, const Ovren::GDS::ItemNew& itemNew) {
    icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(
        itemNew.GetIcon(),
        GetItemEffectId(itemNew) == ItemEffectId::HeroItem ? AssetManager::Atlas_Eq : AssetManager::Atlas_Item));
}

void BagModel::SetItemIcon(const Handle<Image>& icon, int id) {
    if (const ItemRow row = FindRow(id)) SetItemIcon(icon, *row);
}
