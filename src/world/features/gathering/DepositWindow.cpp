/*
 * Turns the server's last details of a deposit into figures that move on between two answers: the
 * time since collectTime multiplied by the speed gives the amount gathered since then. ShowTitle,
 * ShowFacts and ShowItemList fill in content that stands still, whereas ShowGathered,
 * ProcessSlider and UpdateBuffTime follow the clock and have to be called repeatedly. `record` and
 * ownerBuff decide whether the march's remaining time and the buff's time are updated.
 */
#include "world/features/gathering/DepositWindow.h"

#include "alliance/members/AllianceModel.h"
#include "city/bag/BuffModel.h"
#include "city/screen/EffectModel.h"
#include "city/screen/ResourceModel.h"
#include "core/Countdown.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "gds/BuffState.h"
#include "gds/CollectPoint.h"
#include "gds/LeagueLand.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"
#include "world/model/WorldItemModel.h"

BIND(DepositWindow, ownNameText, taxText, gatherButton, itemScroll, gatherProcessSlider, nameText, positonText,
     gatherSpeed, gatherStorage, gatherCount, gatherCountText, timerText, gatherSpeedTimeText, gatherIcon,
     gatherSpeedTimeGo, timerTween, countTween)

static constexpr int kGatheringBuff = 7;
static constexpr int kSecondsOfATurn = 5;

int64_t DepositWindow::GatheredIn(double seconds, int speedPerHour) {
    // The speed is first cut down to whole units a second: 9000 an hour gives 2, and 10.5 seconds
    // then give 21.
    const int eachSecond = speedPerHour / 3600;
    return static_cast<int64_t>(seconds * eachSecond);
}

int64_t DepositWindow::LeftIn(const Msg::S2CWorldGetDetail& detail) {
    if (detail.ownerUid.empty() && detail.march.empty()) return detail.remainResource;
    const int speed = detail.march.empty() ? detail.collectSpeed : detail.totalCollectSpeed;
    // The estimate can exceed the content, so the result stops at 0: 1000 units at 7200 an hour
    // are used up after 500 seconds.
    return std::max<int64_t>(detail.remainResource - GatheredIn(SecondsSince(detail.collectTime), speed), 0);
}

double DepositWindow::CollectTime() const { return SecondsSince(Detail()->collectTime); }

void DepositWindow::ShowTitle() {
    nameText->SetText(Word("UI.LevelResources", {nodeData->level}));
    positonText->SetText(OvrenUtils::GetPos(*nodeData->point));
}

void DepositWindow::ShowFacts(const Msg::S2CWorldGetDetail& detail) {
    gatherSpeed->SetText(OvrenUtils::GetStrForNumber(detail.collectSpeed));
    gatherStorage->SetText(OvrenUtils::GetStrForNumber(detail.remainResource));
    gatherCount->SetText("0");  // the gathered amount stays 0 as long as no march gathers here
    taxText->SetText(fmt::format("{:.15g}%", detail.tax * 100.0 / EffectModel::MaxPercent));
    const auto deposit = CollectPointManager::Instance()->GetDataByID(nodeData->cid);
    if (!deposit) return OvrenDebug::Log(fmt::format("Resource  icon not exist:{}", nodeData->cid));
    gatherIcon->SetSprite(ResourceModel::GetResourceSprite(deposit->GetDropId()));
}

void DepositWindow::ShowItemList() {
    const int territory = Model<AllianceModel>()->GetAllianceInfo()->territoryCount;
    // Both limits are inclusive, and the first matching tier ends the search. If none matches, the
    // list isn't touched.
    for (const auto& [id, tier] : LeagueLandManager::Instance()->GetAllDataDict())
        if (tier->GetMinNum() <= territory && territory <= tier->GetMaxNum())
            return ShowItems(*itemScroll, tier->GetDropShow());
}

int64_t DepositWindow::ShowGathered(int64_t gathered) {
    // An estimate of 620 with 500 remaining shows 500 gathered and 0 left. Detail() must not be
    // null here.
    gathered = std::min(gathered, Detail()->remainResource);
    gatherCount->SetText(std::to_string(gathered));
    gatherStorage->SetText(OvrenUtils::GetStrForNumber(Detail()->remainResource - gathered));
    return gathered;
}

// ---- The player's own march ----

void DepositWindow::ProcessSlider(int64_t carried, int64_t load) {
    // Odd turns belong to the time: at 12 seconds the turn is 2, so the amount is due; at 17
    // seconds it is 3, so the time is.
    const bool isTurnOfTime = static_cast<int>(Clock::RealTime()) / kSecondsOfATurn % 2 == 1;
    // Without a record there is no end time to show. A load of 0 updates neither value, which also
    // avoids a division by zero below.
    const bool showsTime = load != 0 && isTurnOfTime && record;
    if (showsTime) ShowTimeLeft();
    if (load != 0 && !isTurnOfTime) {
        gatherProcessSlider->SetValue(static_cast<double>(carried) / static_cast<double>(load));
        gatherCountText->SetText(Word("UI.GatherDetailsProgress", {carried, load}));
    }
    // Stores the new state and fades only when it differs from the old one; otherwise each call
    // would restart the tweens.
    if (std::exchange(IsProcessChange, showsTime) != showsTime) ChangeTween();
}

void DepositWindow::ShowTimeLeft() {
    // originalEndTime keeps the scale fixed even if endTime differs from it. With start 100,
    // original end 400 and 75 seconds left, the slider stands at 225 / 300 = 0.75. The minimum of
    // 1 prevents a division by zero.
    const int whole = std::max(record->originalEndTime - record->startTime, 1);
    const int left = Countdown::Until(record->endTime).Left();
    gatherProcessSlider->SetValue(static_cast<double>(whole - left) / whole);
    if (left >= 1) timerText->SetText(OvrenUtils::GetHoursString(left));
}

void DepositWindow::ChangeTween() {
    if (!timerTween) return;
    (IsProcessChange ? timerTween : countTween)->PlayBackwards();
    (IsProcessChange ? countTween : timerTween)->Restart();
}

void DepositWindow::HideOwnProgress() {
    // Stops UpdateBuffTime as well, which returns early without a buff.
    ownerBuff = nullptr;
    gatherSpeedTimeGo->SetActive(false);
    gatherProcessSlider->Owner().SetActive(false);
}

// ---- The buff that speeds up gathering ----

void DepositWindow::InitOwnerBuff() {
    ownerBuff = Model<BuffModel>()->GetBuffForId(kGatheringBuff);
    if (ownerBuff) gatherSpeedTimeGo->SetActive(true);
}

void DepositWindow::UpdateBuffTime() {
    if (!ownerBuff) return;
    gatherSpeedTimeText->SetText(
        OvrenUtils::GetHoursString(Countdown::Until(ownerBuff->endTime).Left(), /*showZero=*/true));
}

void DepositWindow::OfferGatheringBuff() {
    if (const auto buff = BuffStateManager::Instance()->GetDataByID(kGatheringBuff))
        UIManager::OpenMenuUI(UIName::UI_UseBuffItem, {buff->GetID(), buff->GetItemQuickUseId()});
}
