#include "gds/LibiaryTech.h"
#include "gds/ServerConfig.h"
#include "rules/BuildType.h"
#include "rules/EffectId.h"
#include "rules/Prices.h"
#include "rules/QuickUseId.h"
#include "rules/TaskKindId.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/player/Power.h"

namespace server {

namespace {

using Tech = Ref<Ovren::GDS::LibiaryTech>;

int LevelOf(Player& player, int id) { return EntryOf(player.Get<Msg::TechnologyInfo>().TechnologyLvls, id); }

Msg::TechnologyInfo& RunningStudy(Player& player) {
    auto& info = player.Get<Msg::TechnologyInfo>();
    Require(info.StudyTechId > 0, "ErrorCode_NoJob");
    return info;
}

// Clears the running research, because it is finished or cancelled. Returns its technology.
int TakeStudy(Player& player) {
    auto& info = RunningStudy(player);
    info.StudyEndSec = info.studyStartSec = info.PreEndSec = 0;
    info.helpId.clear();
    return std::exchange(info.StudyTechId, 0);
}

void Learn(Player& player, int id) {
    City(player).ChangeEffects(
        [&] { player.Get<Msg::TechnologyInfo>().TechnologyLvls.Set(id, LevelOf(player, id) + 1); });
    SumPower(player);
    RefreshTasks(player);
}

const Timer studyEnds("Research", [](Player& player, int64_t) {
    const int id = TakeStudy(player);
    if (!player.IsOnline()) player.Get<FinishedAlone>().research = id;
    Learn(player, id);
});

void FinishStudy(Player& player) {
    studyEnds.Stop(player, 0);
    Learn(player, TakeStudy(player));
}

void RequireOpen(Player& player, const Ovren::GDS::LibiaryTech& tech) {
    const int laboratory = City(player).HighestLevel(BuildType::Library), level = LevelOf(player, tech.GetID());
    const auto config = ServerConfigManager::Instance();
    const auto group = static_cast<size_t>(tech.GetType() - 1);
    Require(group < config->GetBuildingTechOpenLevel().size() && group < config->GetBuildingTechLock().size() &&
                config->GetBuildingTechLock()[group] == 0,
            "ErrorCode_NotOpen");
    Require(level < static_cast<int>(tech.GetTechLockLevel().size()), "ErrorCode_TopLevel");
    Require(laboratory >= std::max(tech.GetTechLockLevel()[level], config->GetBuildingTechOpenLevel()[group]),
            "ErrorCode_NeedsBuilding");
    Require(tech.GetPreTech() == 0 || LevelOf(player, tech.GetPreTech()) > 0, "ErrorCode_NotResearched");
}

std::vector<int64_t> CostOf(const Ovren::GDS::LibiaryTech& tech, int level) {
    return {0, tech.GetCostR1()[level], tech.GetCostR2()[level], tech.GetCostR3()[level], tech.GetCostR4()[level]};
}

template <class Count>
void ForEachLearned(Player& player, const Count& count) {
    for (const auto& [id, level] : player.Get<Msg::TechnologyInfo>().TechnologyLvls)
        if (const Tech tech = LibiaryTechManager::Instance()->GetDataByID(id); tech && level > 0)
            count(*tech, std::min<size_t>(level, tech->GetEffectValue().size()) - 1);
}

const BlockWork studying([](Player& player, int block) {
    return player.Get<Msg::TechnologyInfo>().StudyTechId > 0 && block == City(player).BlockOf(BuildType::Library);
});

}  // namespace

static const Mirror<Msg::TechnologyInfo> technologies;

static const EffectSource ofTechnologies([](Player& player, EffectSums& sums) {
    ForEachLearned(player, [&](const Ovren::GDS::LibiaryTech& tech, size_t step) {
        sums.Add(tech.GetEffectId(), tech.GetEffectValue()[step]);
    });
});

static const PowerSource ofKnowledge(&Msg::PlayerTgS2C::TechPower, [](Player& player) {
    int64_t sum = 0;
    ForEachLearned(player, [&](const Ovren::GDS::LibiaryTech& tech, size_t step) { sum += tech.GetPower()[step]; });
    return sum;
});

static const TaskKind anyResearch(TaskKindId::ResearchAny, [](Player& player, const std::vector<int32_t>&) {
    int levels = 0;
    for (const auto& [id, level] : player.Get<Msg::TechnologyInfo>().TechnologyLvls) levels += level;
    return levels;
});
static const TaskKind thisResearch(TaskKindId::Research, [](Player& player, const std::vector<int32_t>& parameters) {
    return LevelOf(player, parameters.at(0));
});

static const SpeedUp ofResearch(QuickUseId::SpeedUpResearch, [](Player& player, int, int seconds) {
    auto& study = RunningStudy(player);
    study.StudyEndSec = std::max(static_cast<int32_t>(player.Now()), study.StudyEndSec - seconds);
    studyEnds.Start(player, 0, study.StudyEndSec);
});

static const Handler onResearch([](Player& player, const Msg::Research& request) {
    const Tech tech = Known(LibiaryTechManager::Instance()->GetDataByID(request.techId));
    RequireOpen(player, *tech);
    City city(player);
    const bool isUnderWay = player.Get<Msg::TechnologyInfo>().StudyTechId == tech->GetID();
    if (!request.useMoney || isUnderWay) city.RequireIdle(city.BlockOf(BuildType::Library), studying);

    const int level = LevelOf(player, tech->GetID());
    city.Pay(CostOf(*tech, level));
    const int seconds = city.Shorten(tech->GetResearchTime()[level], EffectId::CutTechTime);
    if (request.useMoney) {
        city.PayMoney(PriceOfTime(seconds - city.FreeTime()));
        return Learn(player, tech->GetID());
    }
    auto& info = player.Get<Msg::TechnologyInfo>();
    info.StudyTechId = tech->GetID();
    info.studyStartSec = static_cast<int32_t>(player.Now());
    info.StudyEndSec = info.PreEndSec = info.studyStartSec + seconds;
    studyEnds.Start(player, 0, info.StudyEndSec);
});

static const Handler onCancelResearch([](Player& player, const Msg::CancelResearch&) {
    studyEnds.Stop(player, 0);
    const int id = TakeStudy(player);
    City(player).Refund(CostOf(*LibiaryTechManager::Instance()->GetDataByID(id), LevelOf(player, id)),
                        ServerConfigManager::Instance()->GetInitCancelRatio());
});

static const Handler onInstantFinishResearch([](Player& player, const Msg::InstantFinishResearch&) {
    const auto& study = player.Get<Msg::TechnologyInfo>();
    // If the research has ended by itself while the request was on its way, the player has what the tap was for.
    if (study.StudyTechId <= 0) return;
    City city(player);
    const auto left = static_cast<int32_t>(study.StudyEndSec - player.Now());
    city.PayMoney(PriceOfTime(left - city.FreeTime()));
    FinishStudy(player);
});

}  // namespace server
