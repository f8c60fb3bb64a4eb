/*
 * Shows a material with the amount that the player has and needs. The cell's data holds the id of
 * a HeroColourItem, but the bag counts the item that its ToItemID names, so the two kinds of id
 * must be kept apart.
 */
#include "hero/roster/gear/EquipMaterialOriginItem.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemInfoEntity.h"
#include "core/OvrenDebug.h"
#include "gds/HeroColourItem.h"
#include "gds/ItemNew.h"
#include "hero/roster/HeroWidgets.h"
#include "hero/roster/gear/HeroEquipmentComposeLogic.h"
#include "net/ModelManager.h"

BIND(EquipMaterialOriginItem, icon, qulityIcon, count, tipGo, ShowOrigion)

void EquipMaterialOriginItem::ChangeData(int index, const Value& item) {
    const auto need = item.As<Ref<ItemInfoEntity>>();
    equipId_ = need->id;
    BaseItemDataCanSelect::ChangeData(index, item);
    const auto piece = HeroColourItemManager::Instance()->GetDataByID(equipId_);
    if (!ItemNewManager::Instance()->GetDataByID(piece->GetToItemID()))
        return OvrenDebug::LogError(fmt::format(
            "HeroColourItem中id ={}的装备合成材料（ToItemID）{}不存在于ItemNew配置中，请策划同志查一下配置。（>_<）",
            equipId_, piece->GetToItemID()));
    ShowPiece(*piece, icon, qulityIcon);
    const int held = Model<BagModel>()->GetBagInfoForId(piece->GetToItemID())->count;
    count->SetText(BagModel::GetNeddItemTxt(static_cast<int>(need->count), std::to_string(held)));
    // Exactly enough is enough: 9 of 9 shows the mark, 8 of 9 doesn't.
    tipGo->SetActive(held >= need->count);
}

void EquipMaterialOriginItem::ShowOrigion() {
    // Passes the cell's index, not an id, so the cells must keep the order of the materials in the
    // recipe.
    GetComponentInParents<HeroEquipmentComposeLogic>()->ShowMaterialOrigion(mIndex);
}
