// The simulated player's heroes, titan and campaign.
#pragma once
#include "Builder.h"
#include "gds/DailyTask.h"
#include "gds/ExpeditionMission.h"
#include "gds/HeroArchaeology.h"
#include "gds/HeroColour.h"
#include "gds/HeroColourItem.h"
#include "gds/HeroCombo.h"
#include "gds/HeroNew.h"
#include "gds/HeroOfficial.h"
#include "gds/HeroStar.h"
#include "gds/MainTask.h"
#include "gds/TitanEquipment.h"
#include "rules/FightRules.h"
#include "rules/HeroValues.h"
#include "rules/ItemId.h"
#include "rules/MissionRules.h"
#include "rules/OfficeRules.h"

class Heroes : public Builder {
public:
    using Builder::Builder;
    using Team = std::vector<Ref<Msg::Hero>>;

    Team Best(size_t count) {
        Team heroes = Of<Msg::HeroInfo>().heros;
        std::ranges::stable_sort(heroes, std::greater(),
                                 [](const auto& hero) { return HeroValues::CombatValueOf(*hero); });
        if (heroes.size() > count) heroes.resize(count);
        return heroes;
    }

    Ref<Msg::Hero> Find(int id) {
        for (const auto& hero : Of<Msg::HeroInfo>().heros)
            if (hero->heroId == id) return hero;
        return nullptr;
    }
    void Raise() {
        Call();
        for (const auto& [id, row] : HeroNewManager::Instance()->GetAllDataDict()) {
            if (!row->GetIsPlayer()) continue;
            const Ref<Msg::Hero> hero = Find(id);
            for (int star = hero ? hero->star + 1 : 1; star <= 6; ++star) {
                const auto next = HeroStarManager::Instance()->GetDataByID(id * 100 + star);
                if (!next || Count(row->GetHeroFragment()) < next->GetNeedNum()) break;
                if (!(star == 1 ? Do("HeroCompose", Msg::HeroCompose{id}) : Do("HeroStarUp", Msg::HeroStarUp{id})))
                    break;
            }
        }
        SpendCommonShards();
        missing_.clear();
        collects_ = false;
        // Equips the best three, and first the one who is nearest to the next quality.
        Team heroes = Best(3);
        std::ranges::stable_sort(heroes, std::greater(), WornBy);
        for (const auto& hero : heroes)
            while (!IsGrown(hero->heroId) && Equip(hero->heroId)) continue;
        // Trains five heroes at a time, and of the best three first the one who lags behind. Others follow once one of
        // the best can't grow any more.
        int trained = 0;
        heroes = Best(24);
        const Team team = Best(3);
        const auto canUse = [&](const Ref<Msg::Hero>& hero) {  // relics are for the team
            return Find(hero->heroId)->qualityLevel <= kAtGate ||
                   std::ranges::count(team, hero->heroId, &Msg::Hero::heroId) > 0;
        };
        std::ranges::stable_sort(heroes.begin(), heroes.begin() + std::min<ptrdiff_t>(3, std::ssize(heroes)), {},
                                 &Msg::Hero::level);
        for (const auto& hero : heroes) {
            while (!IsGrown(hero->heroId) && ((canUse(hero) && Equip(hero->heroId)) || Teach(hero->heroId))) continue;
            if (!IsGrown(hero->heroId) && ++trained == 5) break;
        }
    }
    // Returns the heroes' power in missions, with that of their combo.
    static int PowerOf(const Team& team) {
        int power = 0;
        std::vector<int32_t> heroes;
        for (const auto& hero : team) {
            power += HeroValues::CombatValueOf(*hero);
            heroes.push_back(hero->heroId);
        }
        return power + FightRules::PowerOfCombo(heroes);
    }
    // Returns the strongest team for missions, where some combos are stronger than the three best heroes.
    Team BestTeam() {
        const Team best = Best(3), combo = BestCombo();
        return PowerOf(combo) > PowerOf(best) ? combo : best;
    }
    // Returns the strongest three heroes who form a combo, or nothing.
    Team BestCombo() {
        const Team all = Best(24);
        Team best;
        for (const auto& [id, combo] : HeroComboManager::Instance()->GetAllDataDict()) {
            Team friends = all;
            std::erase_if(
                friends, [&](const auto& hero) { return std::ranges::count(combo->GetHeroList(), hero->heroId) == 0; });
            if (friends.size() == 3 && PowerOf(friends) > PowerOf(best)) best = friends;
        }
        return best;
    }
    // Returns whether all heroes who could use these common shards have their last stars.
    bool HasAllStars(int commonShard) {
        return std::ranges::none_of(Of<Msg::HeroInfo>().heros, [&](const auto& hero) {
            const int quality = HeroNewManager::Instance()->GetDataByID(hero->heroId)->GetQuality();
            return ServerConfigManager::Instance()->GetCurrencyHeroFragment()[quality - 1] == commonShard &&
                   hero->star < ServerConfigManager::Instance()->GetHeroStarMax();
        });
    }
    // Gives the titan all fuel and the best pieces, and improves their effects as far as cores and scraps go.
    void RaiseTitan() {
        Msg::AddTitanExp books;
        for (int item = ItemId::TitanExp100; item <= 5006024; ++item)
            if (const int count = Count(item); count > 0) books.items.Set(item, count);
        if (!books.items.empty()) Do("AddTitanExp", books);
        std::map<int, Ref<Msg::TitanEquipData>> best;  // by part
        for (const auto& piece : Of<Msg::TitanInfo>().Equips) {
            auto& other = best[RowOf(*piece)->GetPart()];
            if (!other || PotentialOf(*piece) > PotentialOf(*other)) other = piece;
        }
        Msg::TitanEquipSplit useless;
        for (const auto& [part, piece] : best)
            if (!piece->isUse) Do("UseTitanEquip", Msg::UseTitanEquip{piece->id});
        for (const auto& piece : Of<Msg::TitanInfo>().Equips)
            if (!piece->isUse) useless.id.push_back(piece->id);
        if (!useless.id.empty()) Do("TitanEquipSplit", useless);
        for (int rolls = 0; rolls < kRollsAtATime; ++rolls) {
            const auto pieces = Of<Msg::TitanInfo>().Equips;
            const auto worst = std::ranges::find_if_not(pieces, [](const auto& piece) { return IsGood(*piece); });
            if (worst == pieces.end() || !Do("RefreshTitanEffect", Msg::RefreshTitanEffect{(*worst)->id})) break;
        }
    }

    // The best heroes to the first offices.
    void Appoint() {
        Msg::AppointHeroOneKeyC2S all;
        const Team heroes = Best(24);
        size_t next = 0;
        for (const auto& [id, office] : HeroOfficialManager::Instance()->GetAllDataDict()) {
            const auto seats = MakeRef<Msg::AppointHeroC2S>(Msg::AppointHeroC2S{.OfficialId = id});
            for (int seat = 0; seat < OfficeRules::SeatsOf(*office, Ship()) && next < heroes.size(); ++seat)
                seats->HeroId.push_back(heroes[next++]->heroId);
            if (!seats->HeroId.empty()) all.Officials.push_back(seats);
        }
        if (next > 0) Do("AppointHeroOneKeyC2S", all);
    }
    // Sends teams on expeditions, and asks for others when none of these can set out.
    void Explore() {
        enum { Waiting, Running, Done };
        const auto list = Of<Msg::ArchaeologysTaskList>();
        int waiting = 0, impossible = 0;
        for (const auto& task : list.Tasks) {
            if (task->State == Done) Do("GetArchaeologysReward", Msg::GetArchaeologysReward{task->TaskId});
            if (task->State != Waiting) continue;
            ++waiting;
            const auto row = HeroArchaeologyManager::Instance()->GetDataByID(task->TaskId);
            Team team, free = Best(24);
            for (const auto& other : Of<Msg::ArchaeologysTaskList>().Tasks)
                std::erase_if(free,
                              [&](const auto& hero) { return std::ranges::count(other->Hero, hero->heroId) > 0; });
            if (!FindTeam(*row, free, 0, team)) {
                ++impossible;
                continue;
            }
            Msg::StartArchaeologys start{.TaskId = task->TaskId};
            for (const auto& hero : team) start.Heros.push_back(hero->heroId);
            Do("StartArchaeologys", start);
        }
        if (list.FreeTimes > 0 && !list.Tasks.empty() && (impossible > 0 || waiting == 0))
            Do("ResetArchaeologys", Msg::ResetArchaeologys{});
    }

    // ---- The campaign

    int lastWon = 0;
    // The missions that the player has won, with the share of the team's power that each one advised, in per cent.
    const std::map<int, int>& Victories() const { return won_; }

    void Fight(int most) {
        for (; most > 0; --most) {
            const auto campaign = Of<Msg::ExpeditionList>();
            const auto mission = ExpeditionMissionManager::Instance()->GetDataByID(campaign.curExpeditionId);
            if (Ship() < mission->GetNeedCityLevel() || mission->GetID() == lastWon || !Win(*mission, 1)) break;
            lastWon = mission->GetID();
        }
        // Only missions with all stars can be repeated without a fight, so the player comes back for missing ones.
        for (const auto& record : Of<Msg::ExpeditionList>().expeditions) {
            const auto mission = ExpeditionMissionManager::Instance()->GetDataByID(record->id);
            const bool lacksStars = std::ranges::count(record->star, 0) > 0;
            if (most > 0 && lacksStars && mission && mission->GetType() == 1 && Win(*mission, kSwift)) --most;
        }
    }
    // Fights the enemy who is back for an event, and those of the story who aren't in the campaign.
    void FightRematches() {
        std::set<int> open;
        for (const auto& task : Of<Msg::StoryTasks>().Tasks)
            if (const auto row = MainTaskManager::Instance()->GetDataByID(task->TaskId);
                task->State == TaskState::Running && row->GetTaskTarget() == TaskKindId::WinMission &&
                IsRematch(row->GetTaskTargetParameter().at(0)))
                open.insert(row->GetTaskTargetParameter().at(0));
        for (const auto& activity : Of<Msg::ActivityCenterData>().activity)
            for (const auto& task : activity->Tasks)
                if (task->State == TaskState::Running && task->taskType == TaskKindId::WinMission &&
                    IsRematch(task->param.at(0)))
                    open.insert(task->param.at(0));
        for (const int mission : open) Win(*ExpeditionMissionManager::Instance()->GetDataByID(mission), 1);
    }
    // Fights easy battles by the rules that tasks of events ask for. The advised power includes a titan, but three
    // heroes also win without him if they have two thirds of it.
    void FightByRules(int most) {
        constexpr double kUsualShare = 0.9, kShareWithoutTitan = 0.65;
        const int first = std::max(1, Of<Msg::ExpeditionList>().curExpeditionId / 100 - 1) * 100 + 1;
        const auto mission = ExpeditionMissionManager::Instance()->GetDataByID(first);
        for (; most > 0; --most) {
            const auto task = FindTask(TaskKindId::WinWithHero, TaskKindId::WinAsCombo);
            if (!task) return;
            const auto team = TeamFor(*task);
            const bool bringsTitan = task->taskType != TaskKindId::WinWithoutTitan;
            const double share = bringsTitan ? kUsualShare : kShareWithoutTitan;
            if (team.empty() || !Win(*mission, share, team, bringsTitan)) return;
        }
    }
    // Returns the first open task of the day, of an event or of the story that has one of these kinds, or nothing.
    Ref<Msg::TaskInfo> FindTask(int firstKind, int lastKind) {
        for (const auto& task : Of<Msg::DailyTasks>().Tasks)
            if (const auto row = DailyTaskManager::Instance()->GetDataByID(task->TaskId);
                task->State == TaskState::Running && row->GetTaskType() >= firstKind && row->GetTaskType() <= lastKind)
                return MakeRef(Msg::TaskInfo{.taskType = row->GetTaskType(), .param = row->GetParameter()});
        for (const auto& task : Of<Msg::StoryTasks>().Tasks)
            if (const auto row = MainTaskManager::Instance()->GetDataByID(task->TaskId);
                row && task->State == TaskState::Running && row->GetTaskTarget() >= firstKind &&
                row->GetTaskTarget() <= lastKind)
                return MakeRef(Msg::TaskInfo{.taskType = row->GetTaskTarget(), .param = row->GetTaskTargetParameter()});
        for (const auto& activity : Of<Msg::ActivityCenterData>().activity)
            for (const auto& task : activity->Tasks)
                if (task->State == TaskState::Running && task->taskType >= firstKind && task->taskType <= lastKind)
                    return task;
        for (const auto& task : Of<Msg::StoryTasks>().Tasks)
            if (const auto row = MainTaskManager::Instance()->GetDataByID(task->TaskId);
                task->State == TaskState::Running && row->GetTaskTarget() >= firstKind &&
                row->GetTaskTarget() <= lastKind)
                return MakeRef(Msg::TaskInfo{.taskType = row->GetTaskTarget(), .param = row->GetTaskTargetParameter()});
        return nullptr;
    }

    // Repeats won missions for the equipment that the best heroes lack, then hard missions for shards.
    void Sweep() {
        std::map<int, int> sources, wanted;  // the mission that brings a piece; how many pieces a mission is to bring
        std::vector<std::pair<int, int>> hard;
        int best = 0;
        for (const auto& record : Of<Msg::ExpeditionList>().expeditions) {
            const auto mission = ExpeditionMissionManager::Instance()->GetDataByID(record->id);
            if (!mission || record->star.size() < 3 || std::ranges::count(record->star, 0) > 0) continue;
            if (mission->GetType() == 2 && !IsRematch(record->id)) hard.push_back({record->id, record->count});
            if (mission->GetType() != 1) continue;
            best = record->id;
            for (const int item : mission->GetDropShow())
                if (item / 10'000 == 630) sources[item - kPieces] = record->id;
        }
        const std::function<void(int, int)> want = [&](int piece, int count) {
            const auto row = HeroColourItemManager::Instance()->GetDataByID(piece);
            if (const auto source = sources.find(piece); source != sources.end())
                wanted[source->second] += std::max(0, count - Count(kPieces + piece));
            else if (row && count <= 100)
                for (size_t i = 0; i < row->GetNeedItemId().size(); ++i)
                    if (const int part = row->GetNeedItemId()[i]; part > 0)
                        want(part, count * row->GetNeedItemNum()[i]);
        };
        for (const auto& [piece, count] : missing_) want(piece, count);
        if (best != 0 && missing_.empty()) wanted[best] = 1;
        int sum = 0;
        for (const auto& [mission, pieces] : wanted) sum += pieces;
        const int stamina = (Stamina() - 10) * 7 / 10;
        for (const auto& [mission, pieces] : wanted)
            if (pieces > 0) Repeat(mission, std::clamp(stamina * pieces / sum / CostOf(mission), 1, 100), 10);
        std::ranges::reverse(hard);
        for (const auto& [mission, times] : hard) Repeat(mission, times, 0);
    }

private:
    // ---- The titan's equipment

    static constexpr int kRollsAtATime = 10;  // how often the player draws new effects in one visit
    static Ref<Ovren::GDS::TitanEquipment> RowOf(const Msg::TitanEquipData& piece) {
        return TitanEquipmentManager::Instance()->GetDataByID(piece.tempId);
    }
    // Compares pieces by the best effects that they can have.
    static int PotentialOf(const Msg::TitanEquipData& piece) {
        const auto row = RowOf(piece);
        return row->GetEffectNem() * row->GetEffectQualityMax() * row->GetLevel();
    }
    // Returns whether all effects but one have the best quality that they can have. Then new ones would probably be
    // worse.
    static bool IsGood(const Msg::TitanEquipData& piece) {
        return std::ranges::count(piece.effects, RowOf(piece)->GetEffectQualityMax(),
                                  &Msg::TitanEquipEffectData::quality) >=
               std::max<int64_t>(1, std::ssize(piece.effects) - 1);
    }

    // ---- Battles

    static constexpr int kPieces = 6'300'000;  // the items of equipment, by its number
    // With this share of the advised power, plain taps also win the star for speed.
    static constexpr double kSwift = 1.6;
    static constexpr int kLastWithoutTitan = 2;  // the last chapter whose advised power is that of the heroes alone

    // Fights if the best team has at least this share of the advised power. From the third chapter on, that includes
    // the titan. BalanceTest plays real battles to see whether such a team wins.
    bool Win(const Ovren::GDS::ExpeditionMission& mission, double share) { return Win(mission, share, BestTeam()); }
    bool Win(const Ovren::GDS::ExpeditionMission& mission, double share, const Team& team, bool bringsTitan = true) {
        if (Of<Msg::StrengthData>().curStrength < mission.GetCostStrength()) return false;
        Msg::StartPve start{.expeditionId = mission.GetID()};
        const auto titan = Of<Msg::TitanInfo>();
        start.titanInBattle = bringsTitan && mission.GetTitanInBattle() &&
                              (mission.GetChapter() > kLastWithoutTitan || IsRematch(mission.GetID())) &&
                              titan.energy >= ServerConfigManager::Instance()->GetTitanEnergyConsumptionPve();
        double power = start.titanInBattle ? titan.power : 0;
        for (const auto& hero : team) start.heros.push_back(hero->heroId);
        power += PowerOf(team);
        if (power < share * mission.GetNeedPower() || !Do("StartPve", start)) return false;
        Do("StartBattle", Msg::StartBattle{});
        Pass(115);
        const bool isSwift = power >= kSwift * mission.GetNeedPower();
        Msg::EndPve victory{
            .heros = start.heros,
            .result = static_cast<int32_t>(EndBattleType::Win),
            .duringTime = std::min(105, isSwift ? mission.GetMissionLessTime() : mission.GetCombatTime() / 1000)};
        for (const int hero : start.heros)
            victory.actions.push_back(MakeRef<Msg::PveBattleAction>(
                Msg::PveBattleAction{.sec = 10, .actionType = Msg::PveActionType::CallHero, .actId = hero}));
        if (!Do<Msg::EndPveResult>("EndPve", victory)) throw std::runtime_error("no victory: " + refusal);
        won_.emplace(mission.GetID(), std::lround(100 * mission.GetNeedPower() / power));
        return true;
    }

    // Returns the best heroes who follow the rule of this task, or nothing.
    Team TeamFor(const Msg::TaskInfo& task) {
        if (task.taskType == TaskKindId::WinInPairs) return Best(2);
        if (task.taskType == TaskKindId::WinAsCombo) return BestCombo();
        Team best = Best(24);
        if (task.taskType == TaskKindId::WinWithHero)
            std::ranges::stable_partition(best, [&](const auto& hero) {
                return HeroNewManager::Instance()->GetDataByID(hero->heroId)->GetHeroFragment() == task.param.at(0);
            });
        best.resize(std::min<size_t>(3, best.size()));
        return best;
    }
    void Call() {
        constexpr std::pair<int, int> kTickets[] = {{0, ItemId::Ticket}, {1, ItemId::GoldenTicket}};
        for (const auto& [type, ticket] : kTickets) {
            while (Do<Msg::UpdateItemData>("RecruitHero", Msg::RecruitHero{.type = type, .count = 1, .free = true}))
                continue;
            while (const int count = std::min(10, Count(ticket)))
                if (!Do<Msg::UpdateItemData>("RecruitHero", Msg::RecruitHero{.type = type, .count = count})) break;
        }
    }
    // Adds stars with the shards that fit every hero of a quality: first to the hero who is nearest to the last star.
    void SpendCommonShards() {
        const auto& common = ServerConfigManager::Instance()->GetCurrencyHeroFragment();
        Team heroes = Of<Msg::HeroInfo>().heros;
        std::ranges::stable_sort(heroes, std::greater(), &Msg::Hero::star);
        std::set<int> done;  // qualities whose shards are being saved
        for (const auto& hero : heroes) {
            const auto row = HeroNewManager::Instance()->GetDataByID(hero->heroId);
            const auto next = HeroStarManager::Instance()->GetDataByID(hero->heroId * 100 + hero->star + 1);
            if (!next || !done.insert(row->GetQuality()).second) continue;
            const int missing = next->GetNeedNum() - Count(row->GetHeroFragment());
            if (missing > Count(common[row->GetQuality() - 1])) continue;
            if (missing > 0) Do("ExchangeHeroDebris", Msg::ExchangeHeroDebris{hero->heroId, missing});
            Do("HeroStarUp", Msg::HeroStarUp{hero->heroId});
        }
    }
    // Returns whether the hero has the highest quality and level.
    bool IsGrown(int id) {
        const auto hero = Find(id);
        return hero->qualityLevel == ServerConfigManager::Instance()->GetHeroColourMax() &&
               hero->level >=
                   HeroColourManager::Instance()->GetDataByID(id * 100 + hero->qualityLevel)->GetHeroLevelMax();
    }
    static int64_t WornBy(const Ref<Msg::Hero>& hero) {
        return std::ranges::count_if(hero->equipments, [](int piece) { return piece > 0; });
    }
    // Puts on all pieces that the player has or can compose. Returns whether the hero has reached the next quality.
    bool Equip(int id) {
        const auto hero = Find(id);
        const auto colour = HeroColourManager::Instance()->GetDataByID(id * 100 + hero->qualityLevel);
        bool isWhole = true;
        for (int slot = 0; slot < HeroValues::kSlots; ++slot) {
            if (hero->equipments[slot] != 0) continue;
            const auto piece = HeroColourItemManager::Instance()->GetDataByID(colour->GetNextHeroColourItemId()[slot]);
            const auto has = [&] {
                return Count(piece->GetToItemID()) > 0 || Do("EquipCompose", Msg::EquipCompose{piece->GetID()});
            };
            if (hero->level >= piece->GetNeedHeroLevel() && has() && Do("HeroEquip", Msg::HeroEquip{id, slot}))
                continue;
            isWhole = false;
            const bool isNext = hero->qualityLevel > kAtGate && !std::exchange(collects_, true);
            if (hero->qualityLevel <= kAtGate || isNext) ++missing_[piece->GetID()];
        }
        return isWhole && Do("HeroUpQuality", Msg::HeroUpQuality{id});
    }
    // Gives the hero some experience books. Returns whether that was possible.
    bool Teach(int id) {
        const auto hero = Find(id);
        if (hero->level >= HeroColourManager::Instance()->GetDataByID(id * 100 + hero->qualityLevel)->GetHeroLevelMax())
            return false;
        constexpr std::pair<int, int> kBooks[] = {{ItemId::HeroExp100, 100},
                                                  {ItemId::HeroExp500, 500},
                                                  {ItemId::HeroExp2K, 2000},
                                                  {ItemId::HeroExp10K, 10000}};
        for (const auto& [book, experience] : kBooks)
            if (const int some = std::min(Count(book), 2000 / experience + 1); some > 0) {
                const auto books = MakeRef<Msg::UseItem>(Msg::UseItem{book, some});
                if (Do<Msg::DataUpdates>("HeroUseExpItems", Msg::HeroUseExpItems{id, {books}})) return true;
            }
        return false;
    }
    // The first team that meets all demands, of those from that place on.
    static bool FindTeam(const Ovren::GDS::HeroArchaeology& task, const Team& free, size_t from, Team& team) {
        if (std::ssize(team) == task.GetHeroNumTotal())
            return std::ranges::all_of(OfficeRules::DemandsOf(task), [&](const auto& demand) {
                return std::ranges::count_if(team, [&](const auto& hero) { return demand.IsMetBy(*hero); }) >=
                       demand.heroes;
            });
        for (; from < free.size(); ++from) {
            team.push_back(free[from]);
            if (FindTeam(task, free, from + 1, team)) return true;
            team.pop_back();
        }
        return false;
    }
    int Stamina() { return Of<Msg::StrengthData>().curStrength; }
    static int CostOf(int mission) {
        return std::max(1, ExpeditionMissionManager::Instance()->GetDataByID(mission)->GetCostStrength());
    }
    void Repeat(int mission, int times, int keeps) {
        times = std::min(times, (Stamina() - keeps) / CostOf(mission));
        if (times > 0) Do<Msg::SweepResult>("SweepPve", Msg::SweepPve{mission, times});
    }

    // Behind the gate, pieces take so many relics that the player collects them for one piece at a time.
    static constexpr int kAtGate = 10;  // the highest quality that heroes reach without relics
    bool collects_ = false;             // whether that piece is chosen
    std::map<int, int> won_;            // missions, also rematches
    std::map<int, int> missing_;        // number of missing pieces of the best heroes, by kind
};
