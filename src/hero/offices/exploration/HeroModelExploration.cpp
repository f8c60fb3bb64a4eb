/*
 * Keeps the explorations that the server has reported, answers questions about them and finds
 * teams for them. ReceiveArchaeologysMsg stores a new list, derives the busy heroes and the
 * displayed entries from it and then tells the windows. For teams, SetCondition writes the
 * conditions of one exploration and their state into ConditionDatas, and AutoArchaeology uses it
 * to test one team after another. ConditionDatas, MaxHeroCount and IsCanArchaeology are shared by
 * all explorations, so they describe the one that was checked last.
 */
#include "content/AssetManager.h"
#include "core/EventName.h"
#include "core/OvrenEventManager.h"
#include "gds/HeroArchaeology.h"
#include "gds/ServerConfig.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/offices/OfficeRecords.h"
#include "hero/roster/HeroData.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "rules/EffectId.h"
#include "rules/OfficeRules.h"

namespace {

using OfficeRules::Demand;

// Leaves out demands for fewer than one hero. Both SetCondition overloads rely on getting the same
// demands in the same order for the same exploration.
std::vector<Demand> RealDemandsOf(const HeroModel::Exploration& row) {
    auto demands = OfficeRules::DemandsOf(row);
    std::erase_if(demands, [](const Demand& demand) { return demand.heroes < 1; });
    return demands;
}

// Looks at one demand by itself, so one hero can serve several: a hero with the asked level and
// the asked star counts for both.
bool Meet(const HeroModel::Heroes& heroes, const Demand& demand) {
    return std::ranges::count_if(heroes, [&](const auto& hero) { return demand.IsMetBy(*hero->Hero); }) >=
           demand.heroes;
}

HeroModel::Condition ConditionFor(const Demand& demand) {
    using enum HeroArchaeologyConditionType;
    const auto line = [&](HeroArchaeologyConditionType kind, const Value& asked) {
        return MakeRef<HeroArchaeologyConditionData>(kind, Values{asked, demand.heroes}, false);
    };
    if (demand.kind == Demand::Quality) return line(HeroQuality, HeroModel::GetHeroColorName(demand.value));
    if (demand.kind == Demand::Duty) return line(HeroProfession, HeroModel::GetHeroDutyName(demand.value));
    return line(demand.kind == Demand::Level ? HeroLevel : HeroStar, demand.value);
}

std::set<int> IdsOf(const HeroModel::Heroes& team) {
    std::set<int> ids;
    for (const auto& hero : team) ids.insert(hero->heroId);
    return ids;
}

// Returns whether adding this hero to the team is useless: the hero is already in it, or the resulting team has been
// tried.
bool IsSelectHad(const HeroData& hero, const HeroModel::Heroes& team, const std::set<std::set<int>>& tried) {
    std::set<int> ids = IdsOf(team);
    return !ids.insert(hero.heroId).second || tried.contains(ids);
}

}  // namespace

HeroArchaeologyConditionData::HeroArchaeologyConditionData(HeroArchaeologyConditionType kind, Values parameters,
                                                           bool isCan)
    : IsCan(isCan), Objs(std::move(parameters)) {
    // Indexed by the enum's number, so the order must follow HeroArchaeologyConditionType, and a
    // kind must be from 0 to 5.
    static constexpr const char* kKeys[] = {
        "", "UI.NeedHeroNumber", "UI.NeedHeroStar", "UI.NeedHeroLevel", "UI.NeedHeroGrowth", "UI.NeedHeroColour"};
    Key = kKeys[static_cast<int>(kind)];
}

// ---- The list ----

void HeroModel::ReceiveArchaeologysMsg(const Ref<Msg::ArchaeologysTaskList>& list) {
    archaeology = list;
    // Rebuilt from scratch, so that heroes of vanished tasks become free again. This map and the
    // entries must be ready before the message goes out, because its receivers may read them.
    HerosInArchTaskList.clear();
    for (const auto& task : list->Tasks)
        for (const int heroId : task->Hero) HerosInArchTaskList[heroId] = task;
    ArchaeologyListDatas = GetArchaeologyList();
    OvrenEventManager::SendMessage(EventName::RefreshHeroArchaeologyUi, list);
    ShowTispOnBuild();
}

Values HeroModel::GetArchaeologyList() const {
    std::vector<Ref<HeroArchaeologyTaskItemData>> tasks;
    for (const auto& task : archaeology->Tasks)
        if (const auto row = HeroArchaeologyManager::Instance()->GetDataByID(task->TaskId))
            tasks.push_back(MakeRef(HeroArchaeologyTaskItemData{task, row}));
    // The minus signs put higher states first, then higher quality; the id settles ties in
    // ascending order.
    std::ranges::stable_sort(tasks, {}, [](const auto& entry) {
        return std::tuple(-entry->Task->State, -entry->Archaeology->GetArchaeologyQuality(),
                          entry->Archaeology->GetID());
    });
    Values entries(tasks.begin(), tasks.end());
    const auto& missions = ServerConfigManager::Instance()->GetHeroArchaeologyUnlock();
    // The last entry can be a plain mission value instead of a task. With 6 unlock missions, 4
    // slots and 4 tasks it is missions[4], the fifth of them; with 6 slots there is none.
    const size_t slots = OfficeRules::MostTasks(GetArchaeologyBuff(EffectId::HeroExploreTaskNumEffect));
    if (slots < missions.size() && archaeology->Tasks.size() < missions.size()) entries.push_back(missions[slots]);
    return entries;
}

int HeroModel::GetArchaeologyBuff(int effectId) const {
    if (archaeology)
        for (const auto& buff : archaeology->Buffs)
            if (buff->Id == effectId) return buff->Value;
    return 0;
}

Ref<Sprite> HeroModel::GetHeroArchaeologyIcon(const std::string& name) {
    return AssetManager::Instance()->LoadSpriteFromAtlas(name, AssetManager::Atlas_EventIcon);
}

int HeroModel::IsShowCanHeroArchaeology() {
    if (!archaeology || !Model<ChapterModel>()->IsOpenHeroExploreObj()) return 0;
    return static_cast<int>(std::ranges::count_if(archaeology->Tasks, [this](const auto& task) {
        const auto state = task->State;
        const auto row = HeroArchaeologyManager::Instance()->GetDataByID(task->TaskId);
        // Each task in state none is checked with all free heroes, so the same heroes can count
        // repeatedly: 3 free heroes can make two tasks for 3 heroes count. IsCanArch also
        // overwrites ConditionDatas.
        return state == ArchaeologysTaskState::canGetReward ||
               (state == ArchaeologysTaskState::none && row && IsCanArch(*row));
    }));
}

int64_t HeroModel::NextReturn() const {
    // 0 means that no running exploration has been found, so the first one replaces it, and later
    // ones do if they end earlier.
    int64_t next = 0;
    if (archaeology)
        for (const auto& task : archaeology->Tasks)
            if (task->State == ArchaeologysTaskState::progressing && (next == 0 || task->EndTime < next))
                next = task->EndTime;
    return next;
}

bool HeroModel::CanFindOthersForFree() const {
    // The sizes are compared to see whether a hero is left to send: with 5 owned and 5 in tasks
    // there is none.
    return archaeology && archaeology->FreeTimes > 0 && HerosInArchTaskList.size() < ownHeros.size() &&
           std::ranges::any_of(
               archaeology->Tasks,
               [](const auto& task) {
                   return task->State == ArchaeologysTaskState::none ||
                          task->State == ArchaeologysTaskState::hadGottenReward;
               });
}

// ---- Requests ----

void HeroModel::StartArchaeologys(int taskId, const std::vector<int>& heroIds, Agreed action) {
    AskInHall(Msg::StartArchaeologys{.TaskId = taskId, .Heros = heroIds}, action);
}

void HeroModel::CancelArchaeologys(int taskId, Agreed action) {
    AskInHall(Msg::CancelArchaeologys{.TaskId = taskId}, action);
}

void HeroModel::FinishArchaeologys(int taskId, Agreed action) {
    const auto showWhatIs = [this] {
        OvrenEventManager::SendMessage(EventName::RefreshHeroArchaeologyUi, archaeology);
    };
    AskInHall(Msg::FinishArchaeologys{.TaskId = taskId}, action, showWhatIs);
}

void HeroModel::GetArchaeologysReward(int taskId, Agreed action) {
    AskInHall(Msg::GetArchaeologysReward{.TaskId = taskId}, action);
}

void HeroModel::ResetArchaeology(Agreed action) { AskInHall(Msg::ResetArchaeologys{}, action); }

// ---- Teams ----

void HeroModel::SetCondition(const Exploration& row) {
    MaxHeroCount = row.GetHeroNumTotal();
    ConditionDatas = {
        MakeRef<HeroArchaeologyConditionData>(HeroArchaeologyConditionType::HeroNumTotal, Values{MaxHeroCount}, false)};
    for (const Demand& demand : RealDemandsOf(row)) ConditionDatas.push_back(ConditionFor(demand));
}

bool HeroModel::SetCondition(const Heroes& team, const Exploration& row, Condition* firstUnmet) {
    SetCondition(row);  // ConditionDatas may still contain the conditions of another exploration
    if (firstUnmet) *firstUnmet = nullptr;
    // An empty team fails with all lines unmet but leaves firstUnmet at null, so a caller must not
    // take null as success.
    if (team.empty()) return false;
    ConditionDatas.front()->IsCan = std::ssize(team) >= MaxHeroCount;
    for (size_t line = 1; const Demand& demand : RealDemandsOf(row)) ConditionDatas[line++]->IsCan = Meet(team, demand);
    const auto unmet = std::ranges::find_if(ConditionDatas, [](const Condition& line) { return !line->IsCan; });
    if (firstUnmet && unmet != ConditionDatas.end()) *firstUnmet = *unmet;
    return unmet == ConditionDatas.end();
}

HeroModel::Heroes HeroModel::InitArchaeologyHeroDatas(const Exploration& row) const {
    Heroes heroes;
    for (const auto& [id, hero] : ownHeros)
        if (!HerosInArchTaskList.contains(id)) heroes.push_back(hero);
    // Sorted ascending, hence the minus signs: a hero that meets 2 demands has -2 and comes before
    // one with -1, whatever their stars. AutoArchaeology takes heroes in the order of its pool.
    std::ranges::stable_sort(heroes, {}, [&](const Hero& hero) {
        return std::tuple(GetBestCanSelectHero(*hero, row), -hero->star, -hero->level, -hero->GetRarity());
    });
    return heroes;
}

int HeroModel::GetBestCanSelectHero(const HeroData& hero, const Exploration& row) {
    return -static_cast<int>(std::ranges::count_if(OfficeRules::DemandsOf(row),
                                                   [&](const Demand& demand) { return demand.IsMetBy(*hero.Hero); }));
}

bool HeroModel::GetHerodatasCondition(const Heroes& pool, const Exploration& row) {
    // A pool that passes needn't contain a fitting team: if 1 hero is asked for and must have both
    // a level and a star, two heroes with one of these each pass here.
    return !pool.empty() && std::ssize(pool) >= row.GetHeroNumTotal() &&
           std::ranges::all_of(RealDemandsOf(row), [&](const Demand& demand) { return Meet(pool, demand); });
}

// Adds heroes of `pool` to the team. As long as the team doesn't meet the exploration's conditions, its first hero is
// replaced, so that it becomes a team that hasn't been tried yet. IsCanArchaeology says whether that succeeded.
void HeroModel::AutoArchaeology(const Heroes& pool, const Exploration& row, Heroes& team) {
    IsCanArchaeology = false;
    if (!GetHerodatasCondition(pool, row)) return;
    IsCanArchaeology = SetCondition(team, row);
    std::set<std::set<int>> tried;
    // Example with heroes A, B and C, 2 places and an empty team: the first round tries A and B.
    // If that fails, A leaves and can't return, because {A, B} has been tried, so C joins B. Then
    // B leaves and A joins C.
    for (Heroes next = team; !IsCanArchaeology; next.erase(next.begin())) {
        const size_t before = next.size();
        for (const Condition& condition : ConditionDatas) {
            if (condition->IsCan) continue;
            // A hero needn't meet the condition at hand to join; the order of the pool decides.
            for (const Hero& hero : pool)
                if (std::ssize(next) < MaxHeroCount && !IsSelectHad(*hero, next, tried)) next.push_back(hero);
        }
        // A team that was full from the beginning gets no hero in the first round. The search still goes on, because
        // each round ends by removing the first hero.
        if (next.size() == before && (!tried.empty() || next.empty())) return;
        // The team receives each attempt, so after a failed search it holds the last one.
        tried.insert(IdsOf(team = next));
        IsCanArchaeology = SetCondition(team, row);
    }
}

bool HeroModel::IsCanArch(const Exploration& row) {
    Heroes team;
    // AutoArchaeology can return before it sets the conditions, so they are set for this
    // exploration first.
    SetCondition(row);
    AutoArchaeology(InitArchaeologyHeroDatas(row), row, team);
    return IsCanArchaeology;
}
