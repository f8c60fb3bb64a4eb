#include "world/marches/detail/TroopDetailUiInfo.h"

#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "gds/Army.h"
#include "hero/roster/CommonHeroItem.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "social/mail/reports/ReportModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "world/features/RaderModel.h"
#include "world/marches/detail/SeenArmy.h"

BIND(TroopDetailUiInfo, soldierScroll, heroItems, titanCell, titanText, powerText, soldierCountText, emptyGo)

namespace {

constexpr const char* kHiddenNumber = "???";

bool IsOwn(const Msg::MarchDetail& march) {
    return march.userInfo && Model<PlayerInfoModel>()->IsMe(march.userInfo->userid);
}

// Returns whether the player would see the titan of this march, if it has one.
bool SeesTitanOf(const Msg::MarchDetail& march) {
    const auto alliance = Model<AllianceModel>();
    return IsOwn(march) || RaderModel::GetRadarLevel() >= SeenArmy::kRadarSeesAllTitans ||
           (march.userInfo && alliance->IsInAlliance() &&
            alliance->GetAllianceInfo()->shortName == march.userInfo->allianceShortName);
}

}  // namespace

void TroopDetailUiInfo::InitUIData(const Values& parameters) {
    if (parameters[0].Is<Ref<Msg::S2CWorldGetMarch>>())
        UpdateDataSelfSoldier(*parameters[0].As<Ref<Msg::S2CWorldGetMarch>>()->detail, parameters[1].Or(true));
    else if (parameters[0].Is<Ref<Msg::BattleReportTroop>>())
        UpdateDataSoldiers(*parameters[0].As<Ref<Msg::BattleReportTroop>>());
}

void TroopDetailUiInfo::UpdateDataSelfSoldier(const Msg::MarchDetail& march, bool showDetail) {
    if (!showDetail)
        for (const auto& stack : march.Soldiers) stack->Count = kHiddenNumber;
    FillCells(soldierScroll, march.Soldiers);
    for (size_t slot = 0; slot < heroItems.size(); ++slot)
        slot < march.Heros.size() ? heroItems[slot]->InitData2(*march.Heros[slot])
                                  : heroItems[slot]->InitDataWithEmpty();

    if (march.titan)
        titanText->SetText(LocalizationMgr::GetTextForKey("UI.TitanFightingCapacity", {march.titan->FightScore}));
    else
        titanText->SetText(
            LocalizationMgr::GetTextForKey(SeesTitanOf(march) ? "UI.TitanRadarTips01" : "UI.TitanMailTips02"));
    ShowTitan(march.titan);

    powerText->SetText(showDetail ? OvrenUtils::GetStrForNumber(march.pow) : kHiddenNumber);
    soldierCountText->SetText(showDetail ? OvrenUtils::GetStrForNumber(march.SoldierCount) : kHiddenNumber);
    emptyGo->SetActive(showDetail && IsOwn(march) && march.Soldiers.empty() &&
                       std::atoll(march.SoldierCount.c_str()) == 0);
}

void TroopDetailUiInfo::UpdateDataSoldiers(const Msg::BattleReportTroop& troop) {
    FillCells(soldierScroll, ReportModel::GetSortSoliderList(troop.soldier));
    for (size_t slot = 0; slot < heroItems.size(); ++slot) {
        heroItems[slot]->Owner().SetActive(slot < troop.heros.size());
        if (slot >= troop.heros.size()) continue;
        const Msg::BattleReportHero& hero = *troop.heros[slot];
        heroItems[slot]->InitData2(
            {.Id = hero.heroId, .Level = hero.level, .Star = hero.star, .qualityLevel = hero.qualityLevel});
    }
    const auto& titan = troop.titan;
    ShowTitan(titan ? MakeRef(Msg::SpyTitan{titan->id, titan->level, titan->FightScore}) : nullptr);
    powerText->SetText(OvrenUtils::GetStrForNumber(troop.heroFightScore + troop.totalFightScore));
    soldierCountText->SetText(OvrenUtils::GetStrForNumber(troop.soldierTotal));
}

void TroopDetailUiInfo::ShowTitan(const Ref<Msg::SpyTitan>& titan) {
    if (!titanCell) return;
    const bool isThere = titan && titan->id != 0;
    titanCell->Owner().SetActive(isThere);
    if (isThere) titanCell->SetItem(0, titan);
}
