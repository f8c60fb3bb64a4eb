/*
 * Shows the rewards once, on creation, and the activity's texts and time whenever the panel is
 * shown. ShowActivity first displays the data at hand, then starts the ticks and asks for newer
 * data. OnDisable stops the ticks.
 */
#include "alliance/kingdom/contest/KingApplyUI.h"

#include "alliance/kingdom/CastleLooks.h"
#include "city/bag/ItemCells.h"
#include "core/OvrenUtils.h"
#include "ui/text/LocalizationMgr.h"
#include "world/map/WorldDataManager.h"

BIND(KingApplyUI, title, desTxt, timeTxt, holdReward, distributionReward, MoveToKing)

void KingApplyUI::OnCreate() {
    if (const auto city = WorldDataManager::Instance()->GetCastleDefense(CastleRules::kKingsCity))
        CastleLooks::ShowKingsRewards(*city, *holdReward, distributionReward);
}

void KingApplyUI::ShowActivity() {
    ShowAnswer();
    OvrenTimeManager::Instance()->AddListener(this);
    GetActivityInfo();
}

void KingApplyUI::ShowAnswer() {
    ShowPhase();
    if (!activityCenter) return;
    title->SetText(Word(activityCenter->GetActivityTitle()));
    desTxt->SetText(Word(activityCenter->GetActivityDesc()));
}

void KingApplyUI::OvrenUpdate(float) { ShowPhase(); }

// Needs activityInfo to be set. Example with `startTime` 1000 and `endTime` 1600: at 940 it counts
// down from 60; at 1000 `left` is 0, so it shows the activity as ongoing with 600 left; at 1700
// the remaining -100 is raised to 0.
void KingApplyUI::ShowPhase() {
    const auto left = static_cast<int>(activityInfo->startTime - OvrenUtils::GetCurrentSeverTime());
    if (left > 0) return timeTxt->SetText(Word("UI.StarRaceActivityCountDown", {left}));
    const int64_t untilEnd = activityInfo->endTime - OvrenUtils::GetCurrentSeverTime();
    const auto end = Word("UI.ActiveendTime", {std::max<int64_t>(untilEnd, 0)});
    timeTxt->SetText(Word("UI.TextAndMore", {Word("UI.StarRaceActivityOngoing"), end}));
}

void KingApplyUI::MoveToKing() {
    if (const auto city = WorldDataManager::Instance()->GetCastleDefense(CastleRules::kKingsCity))
        OvrenUtils::CheckPointOfWorldMap(CastleLooks::TileOf(*city));
}

void KingApplyUI::OnDisable() {
    if (const auto& clock = OvrenTimeManager::Instance()) clock->RemoveListener(this);
}
