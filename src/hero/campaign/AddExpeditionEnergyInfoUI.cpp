/*
 * Runs two windows in which items raise a value of the player. In the larger one, `type` decides
 * the path: ShowStrength writes the stamina and the time until it is full, and ShowExperience
 * animates the bar through the gained levels. InitUIData sets `type` before it calls Refresh, and
 * `isFirst` tells this first drawing from later ones. The small window shows only the stamina for
 * missions.
 */
#include "hero/campaign/AddExpeditionEnergyInfoUI.h"

#include "city/bag/ItemCellEntity.h"
#include "city/screen/LocalPopHintManager.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenUtils.h"
#include "gds/PlayerLevel.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(AddExpeditionEnergyInfoUI, Tatle, Desc, Level, SliderValue, Icon)
BIND(QuickUseExpeditionItem, tip, progress)

namespace {

constexpr int kSecondsForAPoint = 360;
// Seconds of one movement of the bar: kGainTime if the player gains no new level, otherwise kLevelTime. With new
// levels, the bar fills once for each, and then moves to the final value.
constexpr float kGainTime = 1, kLevelTime = 0.5f;

int MinutesForAPoint() { return ServerConfigManager::Instance()->GetPhysicalRecovery() / 60; }

// Stays between 0 and 1 for values that aren't negative: 150 of 100 gives 1, and 0 of 0 gives 0
// instead of a division by zero.
double PartOf(int current, int most) { return std::min(1.0, static_cast<double>(current) / std::max(1, most)); }

int ExpToLeave(int level) {
    const auto levels = PlayerLevelManager::Instance();
    // The experience needed to leave a level stands in the row of the next one: for level 5, row 6
    // counts. The last level has no next row and uses its own.
    const auto next = levels->GetDataByID(level + 1);
    return std::max(1, (next ? next : levels->GetDataByID(level))->GetNeedExp());
}

}  // namespace

void AddExpeditionEnergyInfoUI::OpenForMissions() {
    UIManager::OpenMenuUI(UIName::UI_AddExpeditionEnergy_win, {ResourceType::AddOLStrength});
}

void AddExpeditionEnergyInfoUI::InitUIData(const Values& parameters) {
    type = parameters[0].As<ResourceType>();
    Tatle->SetText(Word(type == ResourceType::AddPlayerExp      ? "UI.Exp"
                        : type == ResourceType::AddPlayerAction ? "Title.ActionForce"
                                                                : "Title.AddExpeditonEnergy"));
    Icon->Owner().SetActive(type != ResourceType::AddPlayerExp);
    Icon->SetSprite(ResourceModel::GetResourceSprite(static_cast<int>(type)));
    Level->Owner().SetActive(type == ResourceType::AddPlayerExp);
    InitQuickUse();
    Refresh();
    // Stamina has a countdown in its text, which must be redrawn as time passes. Experience has
    // none.
    if (type != ResourceType::AddPlayerExp) CallEvery(1, &AddExpeditionEnergyInfoUI::ShowStrength, 1);
}

void AddExpeditionEnergyInfoUI::Refresh() {
    ShowOffers({.quickUseItemId = static_cast<int>(type)});
    type == ResourceType::AddPlayerExp ? ShowExperience() : ShowStrength();
    // ShowExperience still needs the old `isFirst`, so the flag is cleared only after it. The
    // exchange comes first in the condition, so that it also happens when there are no hints.
    if (const auto hints = LocalPopHintManager::Instance(); !std::exchange(isFirst, false) && hints)
        hints->RefreshPlayerUpgrade();
}

void AddExpeditionEnergyInfoUI::ShowValue(int current, int most) {
    SliderValue->SetText(OvrenUtils::OutOf(current, most));
    slider->SetValue(PartOf(current, most));
}

// ---- Strength ----

void AddExpeditionEnergyInfoUI::ShowStrength() {
    const auto& strength = *Model<PlayerInfoModel>()->GetStrengthData();
    const bool isForMarches = type == ResourceType::AddPlayerAction;
    const int current = isForMarches ? strength.actionPower : strength.curStrength;
    const int most = isForMarches ? ServerConfigManager::Instance()->GetPhysicalLimit() : strength.maxStrength;
    ShowValue(current, most);
    const int64_t next = isForMarches ? strength.nextActionPower : strength.nextTime;
    // `next` is the server time at which the next point arrives, which is why one point less is
    // counted in full. With 7 of 10 points and the next one due in 100 seconds, 2 * 360 + 100 =
    // 820 seconds are left.
    const int64_t left = int64_t{most - current - 1} * kSecondsForAPoint + next - OvrenUtils::GetCurrentSeverTime();
    if (current >= most || left <= 0)
        return Desc->SetText(Word(isForMarches ? "UI.ActionForceFull" : "UI.PhysicalStrengthFull"));
    Desc->SetText(Word(isForMarches ? "UI.ActionForceRecovery" : "UI.PhysicalStrengthRecovery",
                       {MinutesForAPoint(), OvrenUtils::GetHoursString(static_cast<int>(left))}));
}

// ---- Experience ----

void AddExpeditionEnergyInfoUI::ShowExperience() {
    const auto& player = *Model<PlayerInfoModel>()->GetPlayerInfo();
    Desc->SetText(Word("UI.GetExperence"));
    // The exchange stands on the left of the "or", so `shownExp_` is updated in any case. The
    // level is compared too, because a new level may come with the same number of experience
    // points.
    const bool hasGrown = std::exchange(shownExp_, player.exp) != player.exp || curLevel < player.level;
    if (!isFirst) {
        if (hasGrown) ShowEffect(curLevel < player.level ? kLevelTime : kGainTime);
        return;
    }
    // Without a row for the next level, the player has reached the highest one and there is
    // nothing left to fill.
    if (!PlayerLevelManager::Instance()->GetDataByID(player.level + 1)) return CloseImmediate(false);
    ShowLevel(player.level);
    ShowValue(player.exp, ExpToLeave(player.level));
}

void AddExpeditionEnergyInfoUI::ShowLevel(int level) {
    curLevel = level;
    Level->SetText(Word("UI.Level", {level}));
}

// Animates the bar of experience and the number in it. The bar fills up once for each gained level.
void AddExpeditionEnergyInfoUI::ShowEffect(float seconds) {
    const auto& player = *Model<PlayerInfoModel>()->GetPlayerInfo();
    // `total` belongs to the level on the bar, which may still be behind the player's. From level
    // 3 to 5, the bar fills for level 3, empties, fills for level 4, empties again, and then moves
    // to the share reached in level 5.
    const int total = ExpToLeave(curLevel), exp = player.exp;
    const bool isBehind = curLevel < player.level;
    const auto arrived = [=, this] {
        if (!isBehind) {
            if (!PlayerLevelManager::Instance()->GetDataByID(curLevel + 1)) return CloseImmediate(false);
            return ShowValue(exp, total);
        }
        ShowLevel(curLevel + 1);
        slider->SetValue(0);
        // Begins the next movement through a delayed call, so that the callback of the finished
        // one can return first.
        CallAfter(0, [this] { ShowEffect(kLevelTime); });
    };
    SlideBar(isBehind ? 1 : PartOf(exp, total), /*isGlowing=*/true, arrived, seconds).OnStep(this, [this, total] {
        // The number follows the bar while it moves: at a quarter of 200, it reads 50.
        SliderValue->SetText(OvrenUtils::OutOf(static_cast<int>(total * slider->GetValue()), total));
    });
}

// ---- The small window ----

void QuickUseExpeditionItem::InitUIData(const Values&) {
    InitQuickUse();
    Refresh();
}

void QuickUseExpeditionItem::Refresh() {
    const auto& strength = *Model<PlayerInfoModel>()->GetStrengthData();
    // Stamina above the maximum counts as nothing missing, so the time can't become negative. With
    // 4 points missing, the text shows the time for 4 * 360 = 1440 seconds.
    const int missing = std::max(0, strength.maxStrength - strength.curStrength);
    tip->SetText(
        Word("UI.PhysicalRecoveryTime", {MinutesForAPoint(), OvrenUtils::GetHoursString(missing * kSecondsForAPoint)}));
    progress->SetText(OvrenUtils::OutOf(strength.curStrength, strength.maxStrength));
    slider->SetValue(PartOf(strength.curStrength, strength.maxStrength));
    ShowOffers({.quickUseItemId = static_cast<int>(ResourceType::AddOLStrength)});
}
