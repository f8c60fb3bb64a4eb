/*
 * Plays a building's tap sound, if the block has a building with a table row, and calculates
 * warehouse effects.
 */
#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/EffectModel.h"
#include "core/AudioManager.h"
#include "core/OvrenUtils.h"
#include "gds/BuildingType.h"
#include "net/ModelManager.h"
#include "rules/Shares.h"

void OvrenUtils::PlayClickPopSfx(int blockId) {
    const auto building = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId);
    const auto type = building ? BuildingTypeManager::Instance()->GetDataByID(building->GetType()) : nullptr;
    if (type) AudioManager::PlaySfx(type->GetClickPopMedia());
}

float OvrenUtils::WareHouse(int effectId) {
    const auto effects = Model<EffectModel>();
    const double ofWarehouses = effects->Get(effectId);
    // The addition is a share of kWholeShare: with half of it, an effect of 1000 becomes 1500.
    return static_cast<float>(ofWarehouses + ofWarehouses * effects->Get(EffectModel::DepotAddition) / kWholeShare);
}
