/*
 * Fills a window with an item's picture, name, owned count, description and list of sources. The
 * kind of the id decides whether the row comes from the table of hero equipment or from that of
 * ordinary items, and one lambda displays either. For shards of a hero whom the player lacks, a
 * second step then shortens the list of sources and may replace the description.
 */
#include "city/bag/ItemOriginLogic.h"

#include "city/bag/BagModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/HeroColourItem.h"
#include "gds/ItemNew.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "rules/EffectId.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(ItemOriginLogic, QualityImage, IconImage, NameText, CountText, DescText, ScrollRect)

namespace {

// Returns the hero to whom these shards belong; nothing for other items.
Ref<HeroData> HeroOf(const Ovren::GDS::ItemNew& item) {
    const auto& effects = item.GetEffect();
    // The first effect must hold at least two numbers, the effect's id and the hero's id, because
    // the next line reads index 1.
    const bool isShard = !effects.empty() && effects[0].size() > 1 && effects[0][0] == ItemEffectId::HeroShard;
    return isShard ? Model<HeroModel>()->GetHeroDataForId(effects[0][1]) : nullptr;
}

}  // namespace

void ItemOriginLogic::InitUIData(const Values& parameters) {
    const int itemId = parameters[0].As<int>();
    CountText->SetText(
        LocalizationMgr::GetTextForKey("UI.HaveCount", {Model<BagModel>()->GetBagInfoForId(itemId)->count}));
    // Generic, because the two tables have different row types; it works for each row that has
    // these getters.
    const auto show = [&](const auto& row, const char* atlas, const std::string& description) {
        NameText->SetText(LocalizationMgr::GetTextForKey(row.GetName()));
        DescText->SetText(description);
        const auto assets = AssetManager::Instance();
        IconImage->SetSprite(assets->LoadSpriteFromAtlas(row.GetIcon(), atlas));
        BagModel::GetQualityIcon(row.GetQuality(), QualityImage);
        FillCells(ScrollRect, row.GetItemSource());
    };
    if (OvrenUtils::GetGameDataTypeById(itemId) == GameDataType::Equipment) {
        const auto piece =
            HeroColourItemManager::Instance()->GetDataByID(OvrenUtils::GetHeroColorItemIdForItemId(itemId));
        if (piece) show(*piece, AssetManager::Atlas_Eq, LocalizationMgr::GetTextForKey(piece->GetShortDes()));
    } else if (const auto item = ItemNewManager::Instance()->GetDataByID(itemId)) {
        show(*item, AssetManager::Atlas_Item, BagModel::GetItemTipsDesc(itemId));
        const auto hero = HeroOf(*item);
        if (!hero || hero->IsHaveHero) return;
        // The shards in the alliance's shop only fit heroes who have joined, and some heroes don't answer calls yet.
        enum { kCalls = 5, kAllianceShop = 7 };  // ids in ItemSource
        // `auto` makes a copy here, so the erasures below leave the table's row as it is.
        auto sources = item->GetItemSource();
        const std::string way = HeroModel::GetWayToJoin(*hero, /*isShort=*/false);
        std::erase(sources, kAllianceShop);
        if (!way.empty()) std::erase(sources, kCalls);
        // Fills the list again, since `show` has filled it with the full sources. If these are 3,
        // 5 and 7 and `way` isn't empty, only 3 remains.
        FillCells(ScrollRect, sources);
        if (!way.empty()) DescText->SetText(way);
    }
}
