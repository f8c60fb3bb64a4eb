#include "city/buildings/QueueNotEnoughConfirm.h"

#include "city/tech/TechModel.h"
#include "events/shop/VipModel.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(QueueNotEnoughConfirm, TechObj, VipObl, UpgradeTech, UpgradeVip)

void QueueNotEnoughConfirm::InitUIData(const Values&) {
    canUpTechId = Model<TechModel>()->IsCanGetMoreQueueCount();
    canUpVipId = Model<VipModel>()->IsCanGetMoreQueueCount();
    TechObj->SetActive(canUpTechId > 0);
    VipObl->SetActive(canUpVipId > 0 && !Model<HeroModel>()->IsFirstDay());
}

void QueueNotEnoughConfirm::UpgradeTech() {
    CloseImmediate(false);
    OvrenTaskManager::Instance()->GuideForMarchQueue(canUpTechId);
}

void QueueNotEnoughConfirm::UpgradeVip() {
    CloseImmediate(false);
    UIManager::OpenMenuUI(UIName::UI_VIP, {canUpVipId});
}
