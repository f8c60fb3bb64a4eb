#include "hero/campaign/AddExpeditionEnergyInfoUI.h"

#include "city/bag/ItemCellEntity.h"
#include "city/screen/LocalPopHintManager.h"
#include "core/OvrenUtils.h"
#include "engine/controls/Slider.h"
#include "engine/motion/Tweener.h"
#include "engine/text/Text.h"
#include "gds/PlayerLevel.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"

BIND(AddExpeditionEnergyInfoUI, Tatle, Desc, Level, SliderValue, slider)
TEMPLATES(AddExpeditionEnergyInfoUI, "AddExpeditionEnergy_win")

namespace {

constexpr float kBarTime = 0.5f;

int SecondsForAPoint() { return ServerConfigManager::Instance()->GetPhysicalRecovery(); }

}  // namespace

void AddExpeditionEnergyInfoUI::InitUIData(const Values& parameters) {
    type = parameters[0].As<Kind>();
    InitQuickUse();
    Refresh();
    if (type != Experience) CallEvery(1, &AddExpeditionEnergyInfoUI::RecoveryTime, 1);
}

void AddExpeditionEnergyInfoUI::Refresh() {
    if (IsLeaving()) return;
    type == Experience ? ShowExperience() : ShowStrength();
    if (IsLeaving()) return;
    SliderValue->SetText(fmt::format("{}/{}", CurPower, MaxPower));
    Tweener::Slide(slider, std::min(1.0, static_cast<double>(CurPower) / MaxPower), kBarTime);
    ShowOffers({.quickUseItemId = type});
}

// ---- Experience ----

void AddExpeditionEnergyInfoUI::ShowExperience() {
    const auto& player = *Model<PlayerInfoModel>()->GetPlayerInfo();
    const auto next = PlayerLevelManager::Instance()->GetDataByID(player.level + 1);
    if (!next) return CloseImmediate(false);  // there is nothing more to learn
    CurPower = player.exp;
    MaxPower = std::max(1, next->GetNeedExp());
    Tatle->SetText(LocalizationMgr::GetTextForKey("UI.Exp"));
    Desc->SetText(LocalizationMgr::GetTextForKey("UI.GetExperence"));
    Level->SetText(LocalizationMgr::GetTextForKey("UI.Level", {player.level}));
    const int before = std::exchange(shownLevel_, player.level);
    if (before == 0 || before == player.level) return;
    slider->SetFraction(0);
    if (const auto hints = LocalPopHintManager::Instance()) hints->RefreshPlayerUpgrade();
}

// ---- Strength ----

void AddExpeditionEnergyInfoUI::ShowStrength() {
    const auto& strength = *Model<PlayerInfoModel>()->GetStrengthData();
    const bool isForMarches = type == Marches;
    CurPower = isForMarches ? strength.actionPower : strength.curStrength;
    MaxPower = std::max(1, isForMarches ? ServerConfigManager::Instance()->GetPhysicalLimit() : strength.maxStrength);
    Tatle->SetText(LocalizationMgr::GetTextForKey(isForMarches ? "Title.ActionForce" : "Title.AddExpeditonEnergy"));
    Level->SetText("");
    RecoveryTime();
}

void AddExpeditionEnergyInfoUI::RecoveryTime() {
    const auto& strength = *Model<PlayerInfoModel>()->GetStrengthData();
    const int64_t next = type == Marches ? strength.nextActionPower : strength.nextTime;
    const int64_t left =
        int64_t{MaxPower - CurPower - 1} * SecondsForAPoint() + next - OvrenUtils::GetCurrentSeverTime();
    const bool isRested = CurPower >= MaxPower || left <= 0;
    Desc->SetText(isRested ? LocalizationMgr::GetTextForKey("UI.ActionForceFull")
                           : LocalizationMgr::GetTextForKey(
                                 "UI.ActionForceRecovery",
                                 {SecondsForAPoint() / 60, OvrenUtils::GetHoursString(static_cast<int>(left))}));
}
