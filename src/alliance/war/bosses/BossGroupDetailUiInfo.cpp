/*
 * Fills the window of one boss on the world map and starts a rally against it. ShowNode draws what
 * stays fixed from the boss's table rows and subscribes to the timer; from then on OvrenUpdate
 * redraws the health and the time left. StartBattle closes the window and hands the node to the
 * march code once its checks have passed.
 */
#include "alliance/war/bosses/BossGroupDetailUiInfo.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/MapModelConfig.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/marches/dispatch/WorldMarchContainer.h"

BIND(BossGroupDetailUiInfo, nameText, desText, distanceText, positionText, fightText, costText, hpText, timerText,
     hpSlider, DropScrollView, StartBattle)

void BossGroupDetailUiInfo::ShowNode() {
    // Reset first, because ShowBoss sets the cost only if it finds the boss's map model. Otherwise
    // the cost of a boss shown earlier would remain.
    costPhysical = 0;
    OvrenTimeManager::Instance()->AddListener(this);
    if (const auto boss = BossManager::Instance()->GetDataByID(nodeData->cid)) {
        ShowBoss(*boss);
        desText->SetText(Word(boss->GetUnitDes()));
    }
    ShowHealth(hpSlider, hpText);
}

void BossGroupDetailUiInfo::ShowBoss(const Ovren::GDS::Boss& boss) {
    static constexpr int kViewSize = 2;
    const auto look = MapModelConfigManager::Instance()->GetDataByID(boss.GetMapModel());
    if (!look) return;
    nameText->SetText(Word("Title.WhaleNameLevel", {Word(boss.GetName()), nodeData->level}));
    distanceText->SetText(Word("UI.DistanceWhale", {DistanceFromHome()}));
    positionText->SetText(OvrenUtils::GetPos(*nodeData->point));
    fightText->SetText(OvrenUtils::GetStrForNumber(boss.GetPower()));
    costPhysical = boss.GetCostPhysical();
    ShowCost(costText);
    ShowItems(*DropScrollView, boss.GetKillDownDropItemIDShow());
    UIManager::ShowWorldModel(look->GetModel(), AssetManager::Art_ShipNPC_Path, kViewSize);
    UIManager::ResetModelCamera(look->GetWorldCameraX(), look->GetWorldCameraY(), look->GetWorldCameraZ(),
                                look->GetWorldCameraPitch());
}

void BossGroupDetailUiInfo::OvrenUpdate(float) {
    ShowHealth(hpSlider, hpText);  // updated here, because other players may be attacking the boss
    // timeLeft is a point in server time, not a duration. If it is 1000 and the server time is
    // 940, 60 seconds remain; from 1000 on the text is empty.
    const auto remaining = static_cast<int>(nodeData->timeLeft - OvrenUtils::GetCurrentSeverTime());
    timerText->SetText(remaining < 1 ? "" : Word("UI.ResidualUpgradeTime", {OvrenUtils::GetHoursString(remaining)}));
}

void BossGroupDetailUiInfo::StartBattle() {
    // IsRally comes first, so the offer of stamina appears only to a player who can start a rally
    // at all.
    if (!WorldMarchContainer::IsRally(/*showTips=*/true) || OfferStaminaIfShort()) return;
    CloseOnlyInCode();
    WorldMarchContainer::OnRally(nodeData);
}
