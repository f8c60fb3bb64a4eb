/*
 * Keeps one plan tab selected and tells the owner through changed_ when another plan is shown.
 * page_ is the last accepted plan: TogglePlan compares a toggle with it, moves it for an unlocked
 * page and otherwise switches back to its tab.
 */
#include "city/tech/StrategyPlans.h"

#include "city/tech/TechModel.h"
#include "core/OvrenUtils.h"
#include "engine/controls/Toggle.h"
#include "events/shop/VipModel.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(StrategyPlans, tog, InUseObjects, Locked, TogglePlan)

void StrategyPlans::Init(int page, Delegate<void()> changed) {
    // page_ is set before the tab comes on, so TogglePlan sees no change and doesn't report the
    // initial plan to the owner.
    page_ = std::max(1, page);
    tog.at(page_ - 1)->SetOn(true);
    SetPageState();
    changed_ = std::move(changed);
}

bool StrategyPlans::IsUnlocked(int page) {
    return page == 1 || Model<VipModel>()->GetVipLevel() >= ServerConfigManager::Instance()->GetTalentUnlockVipLevel();
}

void StrategyPlans::SetPageState() {
    for (int page = 1; page <= static_cast<int>(tog.size()); ++page) {
        InUseObjects.at(page - 1)->SetActive(Model<TechModel>()->GetCurrentPageId() == page);
        Locked.at(page - 1)->SetActive(!IsUnlocked(page));
    }
}

void StrategyPlans::TogglePlan(int page) {
    if (!tog.at(page - 1)->IsOn() || page == page_) return;
    if (!IsUnlocked(page)) {
        OfferVip();
        // With page_ at 1, a tap on a locked plan 3 opens the offer and turns tab 1 on again. The
        // toggle of tab 1 then ends at the check above, without calling changed_.
        return tog.at(page_ - 1)->SetOn(true);
    }
    page_ = page;
    changed_();
}

void StrategyPlans::OfferVip() {
    UIManager::OpenConfirmPopupUI(
        {LocalizationMgr::GetTextForKey("Tips.VIPUnlockPrompt",
                                        {ServerConfigManager::Instance()->GetTalentUnlockVipLevel()}),
         0, LocalizationMgr::GetTextForKey("Btn.UpgradeVIP")},
        [] { OvrenUtils::OpenVipUpgrade(); });
}
