/*
 * Offers three ways out when no march is free: getting one home, a technology or a VIP level.
 * InitUIData decides once which of the last two to show, while Refresh runs each second and picks
 * the march anew through FirstToReturn. CallMarch asks FirstToReturn again instead of keeping the
 * march from the last tick, so it acts on the current records. Each button closes the window
 * before it leads elsewhere.
 */
#include "city/buildings/QueueNotEnoughConfirm.h"

#include "city/tech/TechModel.h"
#include "core/Countdown.h"
#include "core/OvrenUtils.h"
#include "events/shop/VipModel.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldDataManager.h"
#include "world/marches/list/MarchTroopItem.h"
#include "world/model/WorldItemModel.h"

BIND(QueueNotEnoughConfirm, MarchObj, TechObj, VipObl, marchText, marchButton, CallMarch, UpgradeTech, UpgradeVip)

namespace {

bool Returns(const Msg::MarchRecord& march) { return march.march_state == Msg::MarchState::Return; }

// Returns the player's march that can be home first: one that stands still, otherwise one that returns already,
// otherwise one on its way out. Returns nothing if all marches are fighting or belong to a rally or a garrison.
Ref<Msg::MarchRecord> FirstToReturn() {
    using enum Msg::MarchState;
    // Pairs are compared by their first number, and by end time only when that is equal. A waiting
    // march (0, 900) thus beats a returning one (1, 500), which beats one on its way out (2, 100).
    const auto rank = [](const Ref<Msg::MarchRecord>& march) {
        const auto state = march->march_state;
        return std::pair(state == Occupy || state == Wait ? 0 : state == Return ? 1 : 2, march->endTime);
    };
    Ref<Msg::MarchRecord> first;
    for (const auto& march : Model<WorldItemModel>()->GetRecords()) {
        const bool isInGroup = march->isRally || !march->captainMarchId.empty() ||
                               march->march_type == Msg::MarchType::Union ||
                               march->march_type == Msg::MarchType::YuanSolider;
        // Scouts are never offered. A march in a rally or garrison counts only once it is
        // returning, because until then it is bound to its group.
        if (march->march_type == Msg::MarchType::Scout || (isInGroup && !Returns(*march)) ||
            march->march_state == Battlle)
            continue;
        // The strict comparison keeps the earlier record when two marches rank the same.
        if (!first || rank(march) < rank(first)) first = march;
    }
    return first;
}

}  // namespace

void QueueNotEnoughConfirm::InitUIData(const Values&) {
    canUpTechId = Model<TechModel>()->IsCanGetMoreQueueCount();
    canUpVipId = Model<VipModel>()->IsCanGetMoreQueueCount();
    TechObj->SetActive(canUpTechId > 0);
    // The VIP offer stays hidden on the player's first day, even if a level would help.
    VipObl->SetActive(canUpVipId > 0 && !Model<HeroModel>()->IsFirstDay());
    marchesOut_ = Model<WorldItemModel>()->GetMarchTroopCount();
    Refresh();
    CallEvery(1, &QueueNotEnoughConfirm::Refresh);
}

void QueueNotEnoughConfirm::Refresh() {
    // The count is compared with the one taken at opening, so a drop from 3 to 2 closes the
    // window.
    if (Model<WorldItemModel>()->GetMarchTroopCount() < marchesOut_) return CloseImmediate(false);
    const auto march = FirstToReturn();
    MarchObj->SetActive(march != nullptr);
    if (!march) return;
    const int left = Countdown::Until(march->endTime).Left();
    marchText->SetText(Returns(*march) ? Word("Tips.MarchIsBackIn", {OvrenUtils::GetHoursString(left)})
                                       : Word("Tips.MarchCanReturn"));
    // The label must follow the same test as CallMarch, which recalls a march or speeds it up.
    marchButton->SetText(Word(Returns(*march) ? "MapButton.SpeedUp" : "MapButton.Recall"));
}

void QueueNotEnoughConfirm::CallMarch() {
    const auto march = FirstToReturn();
    CloseImmediate(false);
    if (!march) return;
    if (!Returns(*march)) return MarchTroopItem::Recall(*march);
    WorldDataManager::Instance()->InitMarchSpeedUp(march->id, MarchSpeed_Item_Marching);
}

void QueueNotEnoughConfirm::UpgradeTech() {
    CloseImmediate(false);
    OvrenTaskManager::Instance()->GuideForMarchQueue(canUpTechId);
}

void QueueNotEnoughConfirm::UpgradeVip() {
    CloseImmediate(false);
    UIManager::OpenMenuUI(UIName::UI_VIP, {canUpVipId});
}
