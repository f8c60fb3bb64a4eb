#include "hero/campaign/ChapterChooseHero.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/CityEntry.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "engine/input/TapJudge.h"
#include "events/activities/ActivityModel.h"
#include "events/pass/WarPassModel.h"
#include "events/tasks/TaskModel.h"
#include "events/tutorial/GuideManager.h"
#include "gds/ActTask.h"
#include "gds/HeroCombo.h"
#include "gds/MainTask.h"
#include "gds/ServerConfig.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/campaign/Enemies.h"
#include "hero/campaign/ExpeditionChooseHeroCell.h"
#include "hero/roster/HeroGreeting.h"
#include "hero/roster/combos/HeroComboItems.h"
#include "hero/roster/combos/HeroComboTips.h"
#include "hero/roster/growth/ExpsItem.h"
#include "hero/roster/growth/GrowthStep.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "rules/EffectId.h"
#include "rules/FightRules.h"
#include "rules/HeroValues.h"
#include "rules/MissionRules.h"
#include "rules/TaskKindId.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/widgets/OvrenButton.h"
#include "ui/windows/UIManager.h"
#include "world/features/RaderModel.h"

BIND(ChapterChooseHero, chooseHeros, scrollView, troopContent, costPower, power, advice, wayToPower, wayGo, comboImage,
     comboEff, li_comboPiece, ovrenBtn, TargetTransForm, titanGo, titanCell, titanLock, titanToggle, titanImage,
     energySlider, sliderText, unopenText, OnClickCombo, CheckTitanEng, ClickDeploy, OpenHelpUI, TakeWayToPower)

namespace {

using Goals = std::vector<TaskGoal>;

// Returns the goals of open tasks, the most urgent list first: those of the story, today's tasks, those of the running
// events, and those of the season's pass.
std::array<Goals, 4> OpenGoals() {
    constexpr int kFirstShip = 8;  // level of the main ship from which players can open the other lists
    Goals ofStory, ofToday, ofEvents, ofPass;
    for (const auto& task : Model<TaskModel>()->GetStoryTaskList())
        if (const auto row = MainTaskManager::Instance()->GetDataByID(task->TaskId);
            row && task->State == TaskState::Running)
            ofStory.emplace_back(*row);
    if (!CityEntry::HasComeWith(kFirstShip)) return {ofStory};
    for (const auto& task : Model<TaskModel>()->GetDailyTaskDatas())
        if (task->state == TaskState::Running) ofToday.emplace_back(*task->dailyTask);
    for (const auto& event : Model<ActivityModel>()->GetActivityInfoList())
        for (const auto& task : event->Tasks)
            if (task->State == TaskState::Running) ofEvents.emplace_back(task->taskType, task->param);
    for (const auto& task : Model<WarPassModel>()->li_tasks)
        if (!task->Done) ofPass.emplace_back(task->TaskType, task->Args);
    return {ofStory, ofToday, ofEvents, ofPass};
}

// Returns the player's hero with whom the goal demands a victory; nothing if it demands none, or one who hasn't joined.
Ref<HeroData> HeroFor(const TaskGoal& goal) {
    if (goal.kind != TaskKindId::WinWithHero) return nullptr;
    for (const auto& [id, hero] : Model<HeroModel>()->GetOwnHeroDatas())
        if (FightRules::IsKept(goal, {id}, /*hasTitan=*/false) == true) return hero;
    return nullptr;
}

// Returns the hero with whom the most urgent of the open tasks demands a victory; nothing if there is none.
Ref<HeroData> FindDemandedHero() {
    for (const Goals& goals : OpenGoals())
        for (const TaskGoal& goal : goals)
            if (auto hero = HeroFor(goal)) return hero;
    return nullptr;
}

// Returns the hero who is of special use in this mission: the first one who has joined of those whom an open task names
// behind the mission and the number of victories. Returns nothing if there is none.
Ref<HeroData> FindGuest(int mission) {
    constexpr size_t kFirst = 2;
    const auto tasks = Model<TaskModel>();
    for (const auto* list : {&tasks->GetStoryTaskList(), &tasks->GetBranchListDatas()})
        for (const auto& task : *list) {
            const auto row = MainTaskManager::Instance()->GetDataByID(task->TaskId);
            if (!row || row->GetTaskTarget() != TaskKindId::WinMission) continue;
            const auto& parameters = row->GetTaskTargetParameter();
            if (task->State != TaskState::Running || parameters.at(0) != mission) continue;
            for (const int id : parameters | std::views::drop(kFirst))
                if (auto hero = Model<HeroModel>()->GetOwnHeroDataForId(id)) return hero;
        }
    return nullptr;
}

// Returns the goals that set a rule for a battle now: those of the most urgent list that has any.
Goals GoalsWithRule() {
    for (const Goals& goals : OpenGoals()) {
        Goals found;
        for (const TaskGoal& goal : goals)
            if (FightRules::IsKept(goal, {}, /*hasTitan=*/false) &&
                (goal.kind != TaskKindId::WinWithHero || HeroFor(goal)))
                found.push_back(goal);
        if (!found.empty()) return found;
    }
    return {};
}

// Returns whether an open task demands a victory without the titan, for which this mission would count.
bool IsTitanUnwelcomeIn(int mission) {
    constexpr size_t kToday = 1;  // the fight of the day counts, too, while a task of the story has another rule
    const auto forbidsTitan = [](const TaskGoal& goal) { return goal.kind == TaskKindId::WinWithoutTitan; };
    return FightRules::IsRecent(mission, Model<ChapterModel>()->GetCurrentExpeditionId()) &&
           (std::ranges::any_of(GoalsWithRule(), forbidsTitan) ||
            std::ranges::any_of(OpenGoals()[kToday], forbidsTitan));
}

// Returns the hero with whom a task demands a victory, or else the one whom a task proposes for this mission.
Ref<HeroData> FindWantedHero(int mission) {
    auto hero = FindDemandedHero();
    return hero ? hero : FindGuest(mission);
}

// Returns the text of the rule that one of these goals sets for a battle: a green one if the team keeps a rule. Empty
// if no goal sets one.
std::string RuleAmong(const Goals& goals, const std::vector<int32_t>& team, bool hasTitan) {
    std::string broken, aboutStars;
    for (const TaskGoal& goal : goals) {
        const bool isKept = *FightRules::IsKept(goal, team, hasTitan);
        const std::string rule = TaskModel::GetTaskDesc(goal, fmt::format("Task.{}.Rule", goal.kind));
        const bool isAboutStars = goal.kind == TaskKindId::WinAllStars;  // no team can be wrong for them
        if (isKept && !isAboutStars) return fmt::format("<color=#3FCF6A>{}</color>", rule);
        (isAboutStars ? aboutStars : broken) = rule;
    }
    const std::string& rule = broken.empty() ? aboutStars : broken;
    return rule.empty() ? "" : fmt::format("<color=#F1C15A>{}</color>", rule);
}

// Returns the rule of a rematch, which the task that asks for it has as its group's name. Empty for other missions.
std::string TraitOf(int mission) {
    if (!IsRematch(mission)) return "";
    for (const auto& event : Model<ActivityModel>()->GetActivityInfoList())
        for (const auto& task : event->Tasks)
            if (task->taskType == TaskKindId::WinMission && task->param.at(0) == mission)
                if (const auto row = ActTaskManager::Instance()->GetDataByID(task->TaskId))
                    return Word(row->GetGroupName());
    return "";
}

int PowerOf(int heroId) {
    const auto hero = Model<HeroModel>()->GetOwnHeroDataForId(heroId);
    return hero ? hero->GetCombateValue() : 0;
}

// Returns the power of these heroes together, with that of their combo.
int64_t PowerTogether(const std::vector<int>& team) {
    int64_t power = FightRules::PowerOfCombo(team);
    for (const int id : team) power += PowerOf(id);
    return power;
}

// Returns whether the team includes the hero who is of special use in this mission.
bool HasGuest(const std::vector<int>& team, int mission) {
    const auto guest = FindGuest(mission);
    return guest && std::ranges::count(team, guest->heroId) > 0;
}

// Returns the power by which that hero strengthens the team; 0 if the team doesn't include the hero.
int64_t PowerByGuestIn(int mission, const std::vector<int>& team) {
    return HasGuest(team, mission) ? std::ssize(team) * FightRules::PowerByGuest() : 0;
}

// Returns the power that these heroes have together in this mission.
int64_t PowerIn(int mission, const std::vector<int>& team) {
    return PowerTogether(team) + PowerByGuestIn(mission, team);
}

int EnergyOfTitan() { return ServerConfigManager::Instance()->GetTitanEnergyConsumptionPve(); }

constexpr int kTeam = 3;

std::vector<int> FirstOf(const HeroModel::Heroes& heroes) {
    std::vector<int> team;
    for (const auto& hero : heroes | std::views::take(kTeam)) team.push_back(hero->heroId);
    return team;
}

int64_t PowerOfTeam(const HeroModel::Heroes& heroes) { return PowerTogether(FirstOf(heroes)); }

// Returns the combos that the player's heroes can form, and that make them stronger in missions.
std::vector<Ref<Ovren::GDS::HeroCombo>> FindStrongCombos() {
    std::vector<Ref<Ovren::GDS::HeroCombo>> combos;
    for (const auto& [id, combo] : HeroComboManager::Instance()->GetAllDataDict())
        if (FightRules::PowerOfCombo(combo->GetHeroList()) > 0 && std::ranges::all_of(combo->GetHeroList(), PowerOf))
            combos.push_back(combo);
    return combos;
}

// Returns whether the titan is in the team as soon as the window for this mission opens. If a task demands a victory
// without the titan, the titan is only proposed for new missions and rematches that are too hard for the first three
// heroes.
bool IsTitanProposedFor(const Ovren::GDS::ExpeditionMission& mission, const HeroModel::Heroes& heroes) {
    const auto titan = Model<TitanModel>();
    const auto chapters = Model<ChapterModel>();
    const int id = mission.GetID();
    if (!mission.GetTitanInBattle() || !titan->TitanIsOpen() || !chapters->isTitanWanted ||
        titan->GetTitanCurEnergy() < EnergyOfTitan())
        return false;
    const bool isNew = id >= chapters->GetCurrentExpeditionId() || IsRematch(id);
    return !IsTitanUnwelcomeIn(id) || (isNew && !FightRules::IsStrongEnough(PowerOfTeam(heroes), mission));
}

// Returns the power of the first three heroes, and of the titan who is proposed with them for this mission.
int64_t PowerFor(const Ovren::GDS::ExpeditionMission& mission, const HeroModel::Heroes& heroes) {
    return PowerIn(mission.GetID(), FirstOf(heroes)) +
           (IsTitanProposedFor(mission, heroes) ? Model<TitanModel>()->GetTitanPower() : 0);
}

std::string KeyOf(int slot) { return PlayerPreferenceData::BattlHeroKey + std::to_string(slot); }

}  // namespace

void ChapterChooseHero::InitUIData(const Values& parameters) {
    Model<ChapterModel>()->ClearAllSelectedDatas();
    AddEventHandler(EventName::Expedition_UnSelectHero, &ChapterChooseHero::UnSelectHero);
    AddEventHandler(EventName::HeroComboOneKeyGo, &ChapterChooseHero::RefreshComboOneKey);
    mission = ExpeditionMissionManager::Instance()->GetDataByID(parameters[0].As<int>());
    costPower->SetText(std::to_string(mission->GetCostStrength()));
    ovrenBtn->ButtonGrayHandler.Add(this, &ChapterChooseHero::ShowGrayTips);
    scrollView->RegisterHandler({this, &ChapterChooseHero::ChooseHeroData});
    FillCells(scrollView, GetProposal());
    OvrenUtils::AddItems(Enemies::Of(*mission), troopContent, troopItems, "UnitRestrain_cell");
    for (const auto& slot : chooseHeros) slot->ShowNoHeroIcon();
    // In the tutorial, the player chooses the first hero.
    if (!GuideManager::IsInNewPlayerGuide()) FillTeam();
    InitTitan();
    Refresh();
}

bool ChapterChooseHero::OpenFor(int missionId) {
    constexpr int kLastLesson = 103;
    const auto chapters = Model<ChapterModel>();
    const auto next = ExpeditionMissionManager::Instance()->GetDataByID(missionId);
    if (!next || missionId <= kLastLesson) return false;
    const bool canFight = missionId == chapters->GetCurrentExpeditionId() &&
                          Model<BuildingInfoModel>()->GetShipLevel() >= next->GetNeedCityLevel() &&
                          Model<PlayerInfoModel>()->GetStrengthData()->curStrength >= next->GetCostStrength() &&
                          (next->GetType() != ExpeditionMissionType::Limited ||
                           chapters->GetMissionChallengeCount(missionId, next->GetChallengelimit()) > 0);
    // Fights outside the campaign have no place on the map. Their "Into battle" says what is missing.
    if (!canFight && !IsRematch(missionId)) return false;
    if (UIManager::GetCurrentUIName() != UIName::UI_Expedition) UIManager::OpenMenuUI(UIName::UI_Expedition);
    UIManager::OpenMenuUI(UIName::UI_ExpeditionChooseHero, {missionId});
    return true;
}

void ChapterChooseHero::FillTeam() {
    for (const auto& hero : GetProposal()) Choose(hero->heroId);
    Refresh();
}

void ChapterChooseHero::CloseUI() {
    if (!isStartPve) BaseUI::CloseUI();
}

std::vector<int> ChapterChooseHero::GetFormerTeam() {
    std::vector<int> team;
    for (int slot = 0; slot < maxSelectCount && !GuideManager::IsInNewPlayerGuide(); ++slot)
        team.push_back(PlayerPreferenceData::GetIntFromPref(KeyOf(slot)));
    return team;
}

bool ChapterChooseHero::IsInFormerTeam(int heroId) { return std::ranges::count(GetFormerTeam(), heroId) > 0; }

void ChapterChooseHero::Invite(int heroId, bool isNew) {
    constexpr int kLastChapter = 2;  // later, players have put together a team of their own
    auto team = GetFormerTeam();
    const auto next =
        ExpeditionMissionManager::Instance()->GetDataByID(Model<ChapterModel>()->GetCurrentExpeditionId());
    if (!next || OvrenUtils::GetExpeditionChapterId(next->GetID()) > kLastChapter) return;
    if (PowerOf(heroId) == 0 || !std::ranges::all_of(team, PowerOf) || team.empty() ||
        std::ranges::count(team, heroId) > 0)
        return;
    const auto weakest = std::ranges::min_element(team, {}, PowerOf);
    if (PowerOf(heroId) <= PowerOf(*weakest)) return;
    const bool wasCombo = bool(HeroValues::ComboOf(team));
    *weakest = heroId;
    if (!isNew || !wasCombo || HeroValues::ComboOf(team)) SaveHeroDataToLocal(team);
}

int64_t ChapterChooseHero::PowerOfBestTeam() {
    HeroModel::Heroes heroes;
    for (const auto& [id, hero] : Model<HeroModel>()->GetOwnHeroDatas()) heroes.push_back(hero);
    std::ranges::sort(heroes, std::greater(), [](const auto& hero) { return hero->GetCombateValue(); });
    int64_t best = PowerOfTeam(heroes);
    for (const auto& combo : FindStrongCombos()) best = std::max(best, PowerTogether(combo->GetHeroList()));
    return best;
}

int ChapterChooseHero::FindMissionForTeam() {
    constexpr int kOftenWon = 1;  // type of missions that can be won again without limit
    const int current = Model<ChapterModel>()->GetCurrentExpeditionId();
    auto heroes = GetHeroList();
    PutIntoTeam(heroes, FindDemandedHero());
    Ref<Ovren::GDS::ExpeditionMission> easiest;
    for (int id = current; FightRules::IsRecent(id, current); --id) {
        const auto mission = ExpeditionMissionManager::Instance()->GetDataByID(id);
        if (!mission || (id != current && mission->GetType() != kOftenWon)) continue;
        if (FightRules::IsStrongEnough(PowerFor(*mission, heroes), *mission)) return id;
        if (!easiest || mission->GetNeedPower() < easiest->GetNeedPower()) easiest = mission;
    }
    return easiest ? easiest->GetID() : current;
}

int ChapterChooseHero::FindMissionForFight(const TaskGoal& fight) {
    // Times the advised power, because the player fights on every day. With the higher one, players who choose well get
    // all stars.
    constexpr double kEasyPower = 1.25, kPowerForStars = 1.6;
    const double share = fight.kind == TaskKindId::WinAllStars ? kPowerForStars : kEasyPower;
    const auto chapters = Model<ChapterModel>();
    const int current = chapters->GetCurrentExpeditionId();
    const int chapter = std::max(OvrenUtils::GetExpeditionChapterId(current) - 1, 1);
    const int first = OvrenUtils::GetExpeditionIdForChapter(chapter, 1);
    auto heroes = GetHeroList();
    PutIntoTeam(heroes, HeroFor(fight));
    if (fight.kind == TaskKindId::WinInPairs) heroes.resize(std::min<size_t>(heroes.size(), 2));
    int64_t powerOfHeroes = PowerOfTeam(heroes);
    if (fight.kind == TaskKindId::WinAsCombo) {
        powerOfHeroes = 0;
        for (const auto& combo : FindStrongCombos())
            powerOfHeroes = std::max(powerOfHeroes, PowerTogether(combo->GetHeroList()));
    }
    const auto titan = Model<TitanModel>();
    const bool hasTitan = titan->TitanIsOpen() && titan->GetTitanCurEnergy() >= EnergyOfTitan() &&
                          fight.kind != TaskKindId::WinWithoutTitan;
    int best = first;
    std::pair<bool, int> worth;  // whether the mission lacks a star, and its advised power
    for (int id = first; id <= current; ++id) {
        const auto mission = ExpeditionMissionManager::Instance()->GetDataByID(id);
        if (!mission || IsRematch(id)) continue;
        const bool isOpen = mission->GetType() == ExpeditionMissionType::Normal ||
                            (mission->GetType() == ExpeditionMissionType::Limited &&
                             chapters->GetMissionChallengeCount(id, mission->GetChallengelimit()) > 0);
        if (!isOpen) continue;
        const int stars = chapters->CountStars(id);
        if (id == current && stars == 0) break;  // only the last mission of all is still the current one when it is won
        const int64_t power = powerOfHeroes + (hasTitan && mission->GetTitanInBattle() ? titan->GetTitanPower() : 0);
        const std::pair<bool, int> other(stars < ChapterModel::kGoals, mission->GetNeedPower());
        if (power < share * mission->GetNeedPower() || other < worth) continue;
        best = id;
        worth = other;
    }
    return best;
}

Ref<HeroData> ChapterChooseHero::FindPupil() {
    const auto pupil = FindDemandedHero();
    if (!pupil || !CanLearnNow(*pupil)) return nullptr;
    const auto team = GetHeroList();
    const bool isBehind = std::ranges::all_of(team | std::views::take(maxSelectCount),
                                              [&](const auto& hero) { return hero->level > pupil->level; });
    return isBehind && FindMissionForTeam() < Model<ChapterModel>()->GetCurrentExpeditionId() ? pupil : nullptr;
}

// Moves the hero to the third place, if that isn't one of the first three already. The weakest of these comes next.
void ChapterChooseHero::PutIntoTeam(HeroModel::Heroes& heroes, const Ref<HeroData>& hero) {
    const auto found = std::ranges::find(heroes, hero);
    if (found == heroes.end() || found - heroes.begin() < maxSelectCount) return;
    const auto last = heroes.begin() + maxSelectCount - 1;
    const auto weakest = std::min_element(heroes.begin(), last + 1, [](const auto& one, const auto& other) {
        return one->GetCombateValue() < other->GetCombateValue();
    });
    std::rotate(weakest, weakest + 1, last + 1);
    std::rotate(last, found, found + 1);
}

// Returns the heroes in the order in which they are proposed for this mission. If a task wants one of them there, the
// hero is in the team, unless that makes it too weak for the mission.
HeroModel::Heroes ChapterChooseHero::GetProposal() {
    const auto usual = GetHeroList();
    const int id = mission->GetID();
    if (!FightRules::IsRecent(id, Model<ChapterModel>()->GetCurrentExpeditionId())) return usual;
    auto heroes = usual;
    PutIntoTeam(heroes, FindWantedHero(id));
    const bool isStrongEnough = FightRules::IsStrongEnough(PowerFor(*mission, heroes), *mission);
    return isStrongEnough || id == FindMissionForTeam() ? heroes : usual;
}

// Returns the player's heroes: first those of the previous team, then the others, the highest level first. Heroes of
// the same level keep the order in which the server lists them.
HeroModel::Heroes ChapterChooseHero::GetHeroList() {
    const auto team = GetFormerTeam();
    HeroModel::Heroes heroes;
    for (const auto& [id, hero] : Model<HeroModel>()->GetOwnHeroDatas()) heroes.push_back(hero);
    std::ranges::stable_sort(heroes, {}, [&](const auto& hero) {
        return std::pair(std::ranges::find(team, hero->heroId) - team.begin(), -hero->level);
    });
    return heroes;
}

// ---- The team ----

Handle<ExpeditionChooseHeroItem> ChapterChooseHero::FindSlot(int heroId) const {
    const auto found = std::ranges::find(chooseHeros, heroId, [](const auto& slot) { return slot->GetHeroId(); });
    return found == chooseHeros.end() ? nullptr : *found;
}

Handle<ExpeditionChooseHeroItem> ChapterChooseHero::Choose(int heroId) {
    const auto hero = Model<HeroModel>()->GetOwnHeroDataForId(heroId);
    const auto slot = FindSlot(0);
    if (!hero || !slot || FindSlot(heroId)) return nullptr;
    Model<ChapterModel>()->AddSelectHeroId(heroId);
    OvrenEventManager::SendMessage(EventName::Expedition_ChooseHero, heroId);
    slot->InitData(hero);
    return slot;
}

void ChapterChooseHero::ChooseHeroData(Handle<BaseItemData> cell) {
    const auto hero = Cast<ExpeditionChooseHeroCell>(cell)->GetHeroData();
    if (isStartPve || !hero) return;
    const auto taken = FindSlot(hero->heroId), slot = taken ? taken : Choose(hero->heroId);
    if (!slot) return;
    if (taken && GuideManager::IsInNewPlayerGuide()) return PlayGreetingOf(*hero);
    if (taken)
        taken->ClickSelectHero();
    else
        PlayGreetingOf(*hero);
    UIManager::HeroCardFlightEffect(cell->Owner(), slot->Owner(), TargetTransForm, !taken, hero);
    Refresh();
}

void ChapterChooseHero::UnSelectHero(const Value& heroId) {
    Model<ChapterModel>()->UnSelectByHeroId(heroId.As<int>());
    Refresh();
}

void ChapterChooseHero::RefreshComboOneKey(const Value& heroId) {
    if (!isStartPve && Choose(heroId.As<int>())) Refresh();
}

void ChapterChooseHero::Refresh() {
    RefreshCombo();
    ovrenBtn->SetButtonGray(Model<ChapterModel>()->GetSelectHeroCount() == 0, AssetManager::Instance()->LoadGrayMat());
    const int needPower = mission->GetNeedPower();
    const char* color = GetPower() >= needPower                            ? "#3FCF6A"
                        : FightRules::IsStrongEnough(GetPower(), *mission) ? "#F1C15A"
                                                                           : "#FF7A6B";
    const int64_t byGuest = PowerByGuestIn(mission->GetID(), Model<ChapterModel>()->GetSelectHeroList());
    std::string own = OvrenUtils::GetStrForNumber(GetPower() - byGuest);
    if (byGuest > 0) own += " + " + OvrenUtils::GetStrForNumber(byGuest);
    power->SetText(Word("UI.HeroPowerRecommend", {fmt::format("<color={}>{}</color>", color, own), needPower}));
    ShowRule();
    ShowWayToPower();
}

void ChapterChooseHero::ShowWayToPower() {
    const auto& team = Model<ChapterModel>()->GetSelectHeroList();
    way = {};
    constexpr int kLastChapter = 2;  // later, some tasks ask for a smaller team, also in missions of these chapters
    const int reached = Model<ChapterModel>()->GetCurrentExpeditionId();
    const bool hasRoom = OvrenUtils::GetExpeditionChapterId(reached) <= kLastChapter && FindSlot(0) &&
                         Model<HeroModel>()->GetOwnHeroDatas().size() > team.size();
    const bool canImprove = hasRoom || GetPower() < mission->GetNeedPower();
    wayGo->SetActive(canImprove && !team.empty() && !GuideManager::IsInNewPlayerGuide());
    if (!wayGo->IsActive()) return;

    const auto step = GrowthStep::FindBest(team);
    int64_t gain = step.power;
    std::string text = step.text;
    if (step.hero) way.growing = step.hero->heroId;
    const auto propose = [&](int64_t power, const WayToPower& other, std::string_view key, const Values& names) {
        if (power <= gain) return;
        gain = power;
        way = other;
        text = Word(key, names);
    };
    const auto nameOf = [](int id) { return Model<HeroModel>()->GetOwnHeroDataForId(id)->GetHeroName(); };
    // A hero whom a task wants in this mission stays in the team.
    const auto wanted = FindWantedHero(mission->GetID());
    const int weakest = std::ranges::min(team, {}, [&](int id) {
        return wanted && wanted->heroId == id ? std::numeric_limits<int>::max() : PowerOf(id);
    });
    for (const auto& [id, hero] : Model<HeroModel>()->GetOwnHeroDatas()) {
        if (std::ranges::count(team, id) > 0) continue;
        auto changed = team;
        if (!FindSlot(0)) std::erase(changed, weakest);
        changed.push_back(id);
        const int64_t more = PowerIn(mission->GetID(), changed) - PowerIn(mission->GetID(), team);
        if (FindSlot(0))
            propose(more, {.joining = id}, "UI.Growth.Join", {nameOf(id)});
        else
            propose(more, {.joining = id, .leaving = weakest}, "UI.Growth.Replace", {nameOf(id), nameOf(weakest)});
    }
    for (const auto& combo : FindStrongCombos())
        propose(PowerIn(mission->GetID(), combo->GetHeroList()) - PowerIn(mission->GetID(), team),
                {.combo = combo->GetHeroList()}, "UI.Growth.Combo", {Word(combo->GetComboName())});
    const auto titan = Model<TitanModel>();
    if (titanCell->IsActiveInScene() && !titanToggle->IsOn() && titan->GetTitanCurEnergy() >= EnergyOfTitan() &&
        !IsTitanUnwelcomeIn(mission->GetID()))
        propose(titan->GetTitanPower(), {.withTitan = true}, "UI.Growth.Titan", {});
    wayToPower->SetText(gain > 0 ? Word("UI.Growth.Power", {text, gain}) : Word("UI.Growth.Missions"));
    if (gain <= 0 && FightRules::IsStrongEnough(GetPower(), *mission)) wayGo->SetActive(false);
}

void ChapterChooseHero::TakeWayToPower() {
    if (isStartPve) return;
    const WayToPower taken = way;         // a copy, because each change of the team proposes something else
    TapJudge::Current().NoteGap(*wayGo);  // so that a double tap takes only the step that the player has read
    if (taken.growing > 0) {
        Model<HeroModel>()->GetViewListHeroDatasByDuty(0);  // the heroes to whom the page's arrows lead
        UIManager::OpenPopupByName(UIName::UI_HeroInfo, {Model<HeroModel>()->GetHeroDataForId(taken.growing)});
    } else if (taken.withTitan)
        titanToggle->SetOn(true);
    else if (!taken.combo.empty()) {
        for (const auto& slot : chooseHeros)
            if (std::ranges::count(taken.combo, slot->GetHeroId()) == 0) slot->ClickSelectHero();
        for (const int hero : taken.combo) Choose(hero);
        Refresh();
    } else if (taken.joining > 0) {
        if (taken.leaving > 0) FindSlot(taken.leaving)->ClickSelectHero();
        if (Choose(taken.joining)) Refresh();
    } else
        CloseUI();
}

// Shows the heroes again: they may have grown on their pages, or a new one may have joined.
void ChapterChooseHero::OnResume() {
    BaseUI::OnResume();
    const auto heroes = Model<HeroModel>();
    Values listed = scrollView->GetCurDataList();
    for (Value& hero : listed) hero = heroes->GetOwnHeroDataForId(hero.As<Ref<HeroData>>()->heroId);
    if (listed.size() < heroes->GetOwnHeroDatas().size())
        FillCells(scrollView, GetProposal());
    else
        FillCells(scrollView, listed);
    for (const auto& slot : chooseHeros)
        if (slot->IsSelectHero()) slot->InitData(heroes->GetOwnHeroDataForId(slot->GetHeroId()));
    Refresh();
}

void ChapterChooseHero::ShowRule() {
    const auto chapters = Model<ChapterModel>();
    if (!FightRules::IsRecent(mission->GetID(), chapters->GetCurrentExpeditionId())) return;
    // The fight of the day has missions of its own, so its rule is less urgent here than the hero's words.
    if (const auto guest = FindGuest(mission->GetID()); guest && !FindDemandedHero()) {
        const bool isIn = HasGuest(chapters->GetSelectHeroList(), mission->GetID());
        const std::string key = fmt::format("{}.{}", mission->GetBattleFieldName(), guest->gdsHero->GetHeroName());
        return advice->SetText(fmt::format("<color={}>{}</color>", isIn ? "#3FCF6A" : "#F1C15A", Word(key)));
    }
    const std::string trait = TraitOf(mission->GetID());
    if (const auto rule = RuleAmong(GoalsWithRule(), chapters->GetSelectHeroList(), titanToggle->IsOn()); !rule.empty())
        return advice->SetText(trait.empty() ? rule : trait + "\n" + rule);
    advice->SetText(trait.empty() ? Word("UI.LandFearedTroops") : trait);
}

// Updates the combo's icon, which consists of pieces. If the chosen heroes form a combo, all pieces are visible. If
// other heroes could complete one, there is a piece for each chosen hero; otherwise there is none.
void ChapterChooseHero::RefreshCombo() {
    const auto& team = Model<ChapterModel>()->GetSelectHeroList();
    const bool isComplete = bool(HeroModel::GetHerosCombo(team));
    const bool isPossible = !HeroModel::GetHerosPerhapsCombo(team).empty();
    comboEff->SetActive(isComplete);
    UIManager::SetButtonInteractable(comboImage, isComplete);
    for (size_t i = 0; i < li_comboPiece.size(); ++i)
        li_comboPiece[i]->SetActive(isComplete || (isPossible && i < team.size()));
}

void ChapterChooseHero::OnClickCombo() {
    HeroComboTips::OpenFor(Model<ChapterModel>()->GetSelectHeroList(), HeroComboSource::pve, *comboImage->Rect(),
                           MaskClickEvent);
}

int64_t ChapterChooseHero::GetPower() const {
    const auto& team = Model<ChapterModel>()->GetSelectHeroList();
    return (titanToggle->IsOn() ? Model<TitanModel>()->GetTitanPower() : 0) + PowerIn(mission->GetID(), team);
}

// ---- The titan ----

void ChapterChooseHero::InitTitan() {
    const auto titan = Model<TitanModel>();
    const auto hall = BuildingInfoModel::GetBuildingTypeForId(BuildType::Assembly);
    const bool isNear = Model<BuildingInfoModel>()->GetShipLevel() >= hall->GetAppearShipLevel();
    titanGo->SetActive(isNear && mission->GetTitanInBattle());
    titanCell->SetActive(titanGo->IsActive() && titan->TitanIsOpen());
    titanLock->SetActive(!titan->TitanIsOpen());
    if (!titan->TitanIsOpen()) return unopenText->SetText(TitanModel::HowToWake());
    energySlider->SetValue(static_cast<double>(titan->GetTitanCurEnergy()) / std::max(1, titan->MaxEnergy()));
    sliderText->SetText(OvrenUtils::OutOf(titan->GetTitanCurEnergy(), titan->MaxEnergy()));
    titan->ShowOwnIcon(titanImage);
    isTitanProposed = titanCell->IsActive() && IsTitanProposedFor(*mission, GetProposal());
    if (isTitanProposed) titanToggle->SetOn(true);
}

void ChapterChooseHero::CheckTitanEng(bool isOn) {
    if (isOn && Model<TitanModel>()->GetTitanCurEnergy() < EnergyOfTitan()) {
        UIManager::OpenConfirmPopupUI({Word("TitanEditingTips2")});
        titanToggle->SetOn(false);
    }
    Refresh();
}

// ---- Into the battle ----

void ChapterChooseHero::ShowGrayTips() { UIManager::ShowNoticeByLangueKey(ovrenBtn->grayTipTxt); }

void ChapterChooseHero::ClickDeploy() {
    const int ship = mission->GetNeedCityLevel();
    if (Model<BuildingInfoModel>()->GetShipLevel() < ship)
        return UIManager::ShowNoticeByLangueKey("Balloon.LockShipLevel", {ship});
    if (FightRules::IsStrongEnough(GetPower(), *mission)) return StartBattle();
    UIManager::OpenConfirmPopupUI(
        {LocalizationMgr::GetTextForKey("Tips.ChallengeHardTips"), 0, LocalizationMgr::GetTextForKey("Btn.Confirm")},
        {this, &ChapterChooseHero::StartBattle});
}

void ChapterChooseHero::StartBattle() {
    if (isStartPve) return;
    const auto chapters = Model<ChapterModel>();
    const auto team = chapters->GetSelectHeroList();
    const auto combo = HeroModel::GetHerosCombo(team);
    chapters->titanInBattle = titanCell->IsActive() && titanToggle->IsOn();
    // If the player has only accepted a team without the titan, the titan is proposed again for other battles.
    if (titanCell->IsActive() && Model<TitanModel>()->GetTitanCurEnergy() >= EnergyOfTitan() &&
        chapters->titanInBattle != isTitanProposed)
        chapters->isTitanWanted = chapters->titanInBattle;
    chapters->comboEffect.clear();
    if (combo)
        for (const auto& effect : combo->GetEffect())
            if (effect.size() > 1) chapters->comboEffect[effect[0]] += effect[1];
    if (HasGuest(team, mission->GetID()))
        for (int attribute = 0; attribute < HeroValues::kAttributes; ++attribute)
            chapters->comboEffect[EffectId::HeroAttribute + attribute] += FightRules::kAttributesByGuest;

    const Msg::StartPve request{
        .expeditionId = mission->GetID(), .heros = team, .titanInBattle = chapters->titanInBattle};
    // The first battle isn't started here during the tutorial: a later step of the tutorial sends the stored request.
    if (GuideManager::IsInNewPlayerGuide() && mission->GetID() == kFirstMission) {
        Model<PlayerInfoModel>()->InExpeditionGuide = true;
        chapters->SetGuideData(MakeRef<Msg::StartPve>(request), mission);
        return SaveHeroDataToLocal(team);
    }
    isStartPve = true;
    SendOrder(request, {this, [this, team] { Begin(team); }}, {this, [this] { isStartPve = false; }});
}

void ChapterChooseHero::Begin(const std::vector<int32_t>& team) {
    // If the player has only accepted a hero whom a task demands, the usual team is proposed again afterwards.
    const auto isFirst = [&](const HeroModel::Heroes& heroes) {
        return std::ranges::equal(heroes | std::views::take(maxSelectCount), team, {}, &HeroData::heroId);
    };
    if (isFirst(GetHeroList()) || !isFirst(GetProposal())) SaveHeroDataToLocal(team);
    const auto chapters = Model<ChapterModel>();
    chapters->ClearAllSelectedDatas();  // the player may have emptied a slot since the request was sent
    for (const int hero : team) chapters->AddSelectHeroId(hero);
    chapters->InitBattleData(mission);
    Model<RaderModel>()->SilenceForBattle();
    const std::string scene = mission->GetScene();
    CloseImmediate(true);
    UIManager::LoadSceneForName(scene);
}

void ChapterChooseHero::SaveHeroDataToLocal(const std::vector<int32_t>& team) {
    for (int slot = 0; slot < maxSelectCount; ++slot)
        PlayerPreferenceData::SaveIntToPref(KeyOf(slot), slot < std::ssize(team) ? team[slot] : 0);
}

void ChapterChooseHero::OpenHelpUI() { UIManager::OpenMenuUI(UIName::ExpenditionHelp_win); }

Handle<BaseItemData> ChapterChooseHero::GetCellObject(const Value& heroId) {
    const auto& heroes = scrollView->GetCurDataList();
    const auto found = std::ranges::find_if(
        heroes, [&](const Value& hero) { return hero.As<Ref<HeroData>>()->heroId == heroId.As<int>(); });
    const auto cell =
        scrollView->ScrollToShowIndex(found == heroes.end() ? 0 : static_cast<int>(found - heroes.begin()));
    return cell ? cell->GetComponent<BaseItemData>() : nullptr;
}
