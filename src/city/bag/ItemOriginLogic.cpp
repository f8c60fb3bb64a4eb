#include "city/bag/ItemOriginLogic.h"

#include "city/bag/BagModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/HeroColourItem.h"
#include "gds/ItemNew.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(ItemOriginLogic, QualityImage, IconImage, NameText, CountText, DescText, ScrollRect)

void ItemOriginLogic::InitUIData(const Values& parameters) {
    const int itemId = parameters[0].As<int>();
    CountText->SetText(
        LocalizationMgr::GetTextForKey("UI.HaveCount", {Model<BagModel>()->GetBagInfoForId(itemId)->count}));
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
    }
}
