#include "hero/titan/equipment/TitanMaterialTipUIInfo.h"

#include "city/bag/ItemInfoDataCell.h"
#include "city/bag/ItemInfoEntity.h"
#include "gds/TitanEquipment.h"
#include "ui/widgets/FillCells.h"

BIND(TitanMaterialTipUIInfo, items)

void TitanMaterialTipUIInfo::InitUIData(const Values& parameters) {
    std::vector<Ref<ItemInfoEntity>> materials;
    if (parameters[0].Is<Ref<Ovren::GDS::TitanEquipment>>())
        for (const auto& need : parameters[0].As<Ref<Ovren::GDS::TitanEquipment>>()->GetRefreshDemandMaterials())
            materials.push_back(ItemInfoEntity::Of(need.at(0), 0));
    FillCells(items, materials);
}
