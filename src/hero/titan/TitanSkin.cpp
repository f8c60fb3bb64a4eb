#include "hero/titan/TitanSkin.h"

#include "city/bag/BagModel.h"
#include "core/OvrenUtils.h"
#include "gds/ItemQuickUse.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"

bool TitanSkin::UpdateTime(int time) { return std::exchange(activeTime, time) != time; }

bool TitanSkin::IsActive() const { return activeTime == kForGood || OvrenUtils::GetCurrentSeverTime() < activeTime; }

void TitanSkin::UpdateState() {
    if (Appearance->GetId() == Model<TitanModel>()->GetCurTitanSkin())
        State = Worn;
    else
        State = IsActive() ? Activated : IsItemHeld() ? Activatable : Locked;
}

bool TitanSkin::IsItemHeld() const {
    const auto items = ItemQuickUseManager::Instance()->GetDataByID(Appearance->GetQuickUseId());
    return items && std::ranges::any_of(items->GetQucikUseItem(),
                                        [](int id) { return Model<BagModel>()->GetBagInfoForId(id)->count != 0; });
}
