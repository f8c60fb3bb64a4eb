#include "battle/screen/UseSkill.h"
#include "engine/Dice.h"
#include "gds/Army.h"
#include "gds/ExpeditionMission.h"
#include "gds/FightSkill.h"
#include "gds/HeroColour.h"
#include "gds/ServerConfig.h"
#include "gds/TitanLevelUp.h"
#include "protocol/RouteName.h"
#include "rules/MissionRules.h"
#include "tests/support/BattlePlayer.h"
#include "tests/support/GameTest.h"
#include "tests/support/InACopy.h"

namespace {

using Mission = Ref<Ovren::GDS::ExpeditionMission>;

// A way to play: what the player does, and the seconds from one look at the screen to the next.
struct Habit {
    const char* name;
    double pause;
    std::function<void(const BattlePlayer&)> act;
};

bool Land(const Handle<BattleLander>& card) {
    const bool isLit = card->Candown->IsActive();
    if (isLit) card->JoinBattle();
    return isLit;
}

bool IsLit(const SkillItem& skill) {
    const auto hero = skill.CurController();  // empty after the hero has fallen for good
    return hero && skill.useSkill->IsEnoughEnergy && hero->targetController;
}

// Lands and casts whatever there is energy for, in any order and without aiming, but at most `most` things.
void TapWhatIsLit(const Battle& screen, size_t most) {
    std::vector<std::function<bool()>> taps;
    for (const auto* cards : {&screen.HeroBattleLanders(), &screen.SoliderLanders()})
        for (const auto& card : *cards) taps.push_back([card] { return Land(card); });
    for (const auto& card : screen.HeroBattleLanders())
        taps.push_back([skill = card->Skill] {
            const bool isLit = IsLit(*skill);
            if (isLit) skill->ClickUseSkill();
            return isLit;
        });
    std::ranges::shuffle(taps, Dice::Source());
    for (const auto& tap : taps)
        if (most > 0 && tap()) --most;
}

// Lands the heroes and the first two stacks of troops, again and again.
void LandTwoCards(const Battle& screen) {
    for (const auto& card : screen.HeroBattleLanders()) Land(card);
    for (size_t i = 0; i < 2; ++i) Land(screen.SoliderLanders().at(i));
}

int TypeOf(int troops) { return ArmyManager::Instance()->GetDataByID(troops)->GetUnitType(); }

// Saves energy until a skill hits several enemies, and lands the troops that most of the husks on the field fear. Once
// only the base or its boss is left, saves nothing.
void Choose(const BattlePlayer& battle, bool landsTroops) {
    const int energy = battle.screen->GetCurrentEnergyNum();
    std::vector<Vector3> enemies;
    std::map<int, int> fears;  // the number of husks that fear each type of troops
    for (const auto& unit : battle.field->GetUnitManager()->DefenderUnitList()) {
        if (!unit || !unit->IsLive()) continue;
        enemies.push_back(unit->Owner().Position());
        if (const auto husk = ArmyManager::Instance()->GetDataByID(unit->id)) ++fears[TypeOf(husk->GetSufferLosses())];
    }
    const bool hasHusks = !fears.empty();
    for (const auto& card : battle.screen->HeroBattleLanders()) {
        if (Land(card)) return;
        if (!IsLit(*card->Skill)) continue;
        const auto& skill = *card->Skill->FightSkill();
        Vector3 place;
        card->Skill->GetUseSkillPosition(skill, place, /*isRotationCtrl=*/false);
        const float radius = static_cast<float>(skill.GetSkillValue().at(1)) / 1000;
        const auto hits = std::ranges::count_if(
            enemies, [&](Vector3 at) { return std::hypot(at.x - place.x, at.z - place.z) < radius; });
        if (hits >= 3 || (hits == 2 && energy >= 6) || (hits == 1 && (energy >= 8 || !hasHusks)))
            return card->Skill->ClickUseSkill();
    }
    if (!landsTroops) return;
    auto cards = battle.screen->SoliderLanders();
    const auto value = [&](const auto& card) { return fears[TypeOf(card->BattleUnit()->id)]; };
    std::ranges::stable_sort(cards, std::greater(), value);
    for (const auto& card : cards)
        if ((value(card) > 0 || !hasHusks || energy >= 6) && Land(card)) return;
}

// Spends nearly all energy on troops: always on the best card against the husks on the field, or always on the worst.
void Lead(const BattlePlayer& battle, bool isBest) {
    std::map<int, int> values;  // of each type: the number of husks that fear it, less the number that beat it
    for (const auto& unit : battle.field->GetUnitManager()->DefenderUnitList())
        if (const auto husk = unit && unit->IsLive() ? ArmyManager::Instance()->GetDataByID(unit->id) : nullptr)
            ++values[TypeOf(husk->GetSufferLosses())], --values[TypeOf(husk->GetAdvantage())];
    const auto& cards = battle.screen->SoliderLanders();
    const auto card = std::ranges::max_element(
        cards, {}, [&](const auto& each) { return (isBest ? 1 : -1) * values[TypeOf(each->BattleUnit()->id)]; });
    for (const auto& hero : battle.screen->HeroBattleLanders())
        if (Land(hero)) return;
    if (Land(*card) || battle.screen->GetCurrentEnergyNum() < 7) return;
    for (const auto& hero : battle.screen->HeroBattleLanders())
        if (IsLit(*hero->Skill)) return hero->Skill->ClickUseSkill();
}

const Habit kIdle{"idle", 1, [](const BattlePlayer&) {}};
const Habit kPlain{"taps", 1, [](const BattlePlayer& battle) { TapWhatIsLit(*battle.screen, SIZE_MAX); }};
const Habit kSlow{"slow taps", 3, [](const BattlePlayer& battle) { TapWhatIsLit(*battle.screen, 1); }};
// Lands whatever there is energy for, and forgets that heroes have skills.
const Habit kNoSkills{
    "no skills", 2, [](const BattlePlayer& battle) {
        for (const auto* cards : {&battle.screen->HeroBattleLanders(), &battle.screen->SoliderLanders()})
            for (const auto& card : *cards)
                if (Land(card)) return;
    }};
const Habit kTwoCards{"two cards", 1, [](const BattlePlayer& battle) { LandTwoCards(*battle.screen); }};
const Habit kCareful{"chooses", 1.5, [](const BattlePlayer& battle) { Choose(battle, /*landsTroops=*/true); }};
const Habit kHeroesOnly{"heroes only", 1.5, [](const BattlePlayer& battle) { Choose(battle, /*landsTroops=*/false); }};
const Habit kBestTroops{"best troops", 1.5, [](const BattlePlayer& battle) { Lead(battle, /*isBest=*/true); }};
const Habit kWorstTroops{"worst troops", 1.5, [](const BattlePlayer& battle) { Lead(battle, /*isBest=*/false); }};

constexpr int kWarden = 110, kSecondNight = 202;
// The last of seven rematches, in each week that has so many.
constexpr int kSummits[] = {297, 597, 987, 1088};

class BalanceTest : public GameTest, public testing::WithParamInterface<int> {
protected:
    // As far grown as it takes to have that power together, and no further. Only heroes of the highest level wear
    // equipment.
    static Msg::HeroInfo TeamOf(int power) {
        constexpr int kHeroes[] = {20001, 20007, 20003};  // as many heroes as the player can choose
        for (int level = 1, quality = 1, pieces = 0;;) {
            const auto colour = HeroColourManager::Instance()->GetDataByID(kHeroes[0] * 100 + quality);
            Msg::HeroInfo team;
            int together = 0;
            for (const int id : kHeroes) {
                team.heros.push_back(MakeRef<Msg::Hero>(Msg::Hero{
                    .heroId = id, .level = level, .star = std::min(1 + level / 12, 6), .qualityLevel = quality}));
                const auto& all = colour->GetNextHeroColourItemId();
                team.heros.back()->equipments.assign(all.begin(), all.begin() + pieces);
                together += HeroData(team.heros.back()).GetCombateValue();
            }
            if (together >= power) return team;
            if (level < colour->GetHeroLevelMax())
                ++level;
            else if (quality < ServerConfigManager::Instance()->GetHeroColourMax())
                ++quality;
            else
                ++pieces;
        }
    }

    // The titan that players usually have by the time of a mission that advises this power. The table counts its power
    // in the same way.
    static Msg::TitanInfo TitanFor(const Mission& mission) {
        constexpr int kLastChapterWithoutTitan = 2;
        const bool isEarly = mission->GetChapter() <= kLastChapterWithoutTitan && mission->GetID() != kWarden;
        if ((isEarly && !IsRematch(mission->GetID())) || !mission->GetTitanInBattle()) return {};
        const double level = std::min(mission->GetNeedPower() / 4400.0, 16.7 + mission->GetNeedPower() / 7000.0);
        const auto power = static_cast<int32_t>(400 * std::pow(level, 1.4));
        const auto isReached = [power](const auto& row) { return row.second->GetPower() <= power; };
        const auto reached = std::ranges::count_if(TitanLevelUpManager::Instance()->GetAllDataDict(), isReached);
        return {.level = std::max(static_cast<int>(reached), 1), .power = power};
    }

    struct Outcome {
        int stars;  // 0 after a defeat
        int seconds;
        int health;  // what the heroes have left together, in per cent
        int stands;  // share of the fight in which a hero stands on the field, in per cent
        int lives;   // seconds for which a hero stands before falling, on average
    };

    int HealthOf(const std::vector<int>& heroes) const {
        float sum = 0;
        for (const int id : heroes)
            if (const auto hero = battle.field->GetHeroControllerForId(id)) sum += hero->GetHealthRatio();
        return static_cast<int>(100 * sum / static_cast<float>(heroes.size()));
    }

    // Plays the mission from the city on. `power` is a share of what the mission advises.
    Outcome Fight(const Mission& mission, const Habit& habit, double power = 1) {
        const Msg::TitanInfo titan = TitanFor(mission);
        Msg::HeroInfo team = TeamOf(static_cast<int>((mission->GetNeedPower() - titan.power) * power));
        for (size_t place = 0; place < others.size(); ++place) team.heros.at(place)->heroId = others[place];
        Push(team);
        if (titan.level > 0) Push(titan);
        Model<ChapterModel>()->titanInBattle = titan.level > 0;
        Settle();
        std::vector<int> heroes;
        for (const auto& hero : team.heros) heroes.push_back(hero->heroId);
        frameTime = 0.1f;  // the units act 50 times a second all the same
        battle.Load(mission->GetID(), heroes);
        int health = 100, looks = 0, standing = 0, falls = 0;
        std::map<int, bool> stood;
        // Skills and the titan's landing slow the battle down, so it can last longer than its time limit.
        const double latest = 2 * mission->GetCombatTime() / 1000.0;
        for (double second = 0; second < latest && CountSent(RouteName::EndPve) == 0; second += habit.pause) {
            health = HealthOf(heroes);
            for (const int id : heroes) {
                const auto hero = battle.field->GetHeroControllerForId(id);
                const bool stands = hero && hero->IsLive();
                falls += stood[id] && !stands;
                stood[id] = stands;
                standing += stands, ++looks;
            }
            habit.act(battle);
            if (titan.level > 0 && &habit != &kIdle)
                Land(battle.screen->Owner().FindInside("titanParent")->GetComponentInChildren<BattleLander>());
            Wait(habit.pause);
        }
        const auto report = Sent<Msg::EndPve>(RouteName::EndPve).at(0);
        const auto fallen = std::ssize(heroes) - std::ssize(report->heros);
        const int stars =
            1 + (fallen <= mission->GetMissionHeroDead()) + (report->duringTime <= mission->GetMissionLessTime());
        return {report->result == 1 ? stars : 0, report->duringTime, health, 100 * standing / std::max(looks, 1),
                static_cast<int>(standing * habit.pause / std::max(falls, 1))};
    }

    static Mission RowOf(int id) { return ExpeditionMissionManager::Instance()->GetDataByID(id); }

    std::vector<int> others;  // who take the places of the usual heroes, as far grown as these would be
    BattlePlayer battle{*this};
};

TEST_P(BalanceTest, ATeamOfTheRecommendedPowerWinsByPlainTaps) {
    Start();
    EXPECT_GT(Fight(RowOf(GetParam()), kPlain).stars, 0);
}

class IdleTest : public BalanceTest {};

TEST_P(IdleTest, HeroesAloneLose) {
    Start();
    EXPECT_EQ(Fight(RowOf(GetParam()), kIdle).stars, 0);
}

// At four fifths of the advised power, most teams win.
TEST_F(BalanceTest, ATeamThatComesTooEarlyLoses) {
    Start();
    EXPECT_EQ(Fight(RowOf(410), kPlain, 0.5).stars, 0);
}

class HardTest : public BalanceTest {};

TEST_P(HardTest, OnlyAChoiceBringsThreeStars) {
    Start();
    const auto fight = [&](const Habit& habit) {
        return InACopy(*this, [&] { return fmt::format("{} stars", Fight(RowOf(GetParam()), habit).stars); });
    };
    EXPECT_NE(fight(kTwoCards), "3 stars");
    EXPECT_EQ(fight(kCareful), "3 stars");
}

class TroopsTest : public BalanceTest {};

TEST_P(TroopsTest, DecideAFightThatHeroesAloneLose) {
    Start();
    const auto wins = [&](const Habit& habit) {
        return InACopy(*this, [&] { return Fight(RowOf(GetParam()), habit).stars > 0 ? "won" : "lost"; });
    };
    EXPECT_EQ(wins(kHeroesOnly), "lost");
    EXPECT_EQ(wins(kCareful), "won");
}

class SummitTest : public BalanceTest {};

TEST_P(SummitTest, IsOnlyWonByAChoice) {
    Start();
    const auto wins = [&](const Habit& habit) {
        return InACopy(*this, [&] { return Fight(RowOf(GetParam()), habit).stars > 0 ? "won" : "lost"; });
    };
    EXPECT_EQ(wins(kSlow), "lost");
    EXPECT_EQ(wins(kCareful), "won");
}

TEST_F(BalanceTest, TheTroopsThatTheHusksFearWinSooner) {
    Start();
    const auto seconds = [&](const Habit& habit) {
        int sum = 0;
        for (const int id : {609, 809})
            sum += std::stoi(InACopy(*this, [&] { return std::to_string(Fight(RowOf(id), habit).seconds); }));
        return sum;
    };
    EXPECT_LT(seconds(kBestTroops), seconds(kWorstTroops));
}

// The husks come to the city, and heroes alone can't keep them away until sunrise.
TEST_F(BalanceTest, TheSecondNightIsOnlyHeldWithTroops) {
    Start();
    const auto holds = [&](const Habit& habit) {
        return InACopy(*this, [&] { return Fight(RowOf(kSecondNight), habit).stars > 0 ? "held" : "lost"; });
    };
    EXPECT_EQ(holds(kIdle), "lost");
    EXPECT_EQ(holds(kSlow), "held");
}

TEST_F(BalanceTest, TheFuelLakeIsWonBySlowTapsButWithAllStarsOnlyWithSkills) {
    constexpr int kFuelLake = 109;
    Start();
    const auto fight = [&](const Habit& habit) {
        return InACopy(*this, [&] { return fmt::format("{} stars", Fight(RowOf(kFuelLake), habit).stars); });
    };
    EXPECT_NE(fight(kSlow), "0 stars");
    EXPECT_NE(fight(kNoSkills), "3 stars");
}

// The hardest missions of each chapter, and the easiest.
INSTANTIATE_TEST_SUITE_P(Hardest, BalanceTest, testing::Values(110, 190, 210, 309, 510, 909),
                         testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(Easiest, IdleTest, testing::Values(101, 103, 205, 304, 504, 810, 902),
                         testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(Middle, TroopsTest, testing::Values(409, 508), testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(Summits, SummitTest, testing::ValuesIn(kSummits), testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(Hard, HardTest, testing::Values(108, 110, 205), testing::PrintToStringParamName());

// Prints the stars, the seconds and the heroes' health of all missions for each way to play. MISSIONS=105,110 plays
// only these, HABITS=taps,chooses only these ways, and SHARE=75 lets heroes fight that have only so many per cent of
// their part of the advised power. HEROES=1,3,23 lets these heroes fight instead of the usual ones.
TEST_F(BalanceTest, DISABLED_Table) {
    const char *const share = std::getenv("SHARE"), *const chosen = std::getenv("MISSIONS"),
                      *const habits = std::getenv("HABITS"), *const heroes = std::getenv("HEROES");
    std::istringstream numbers(heroes ? heroes : "");
    for (std::string number; std::getline(numbers, number, ',');) others.push_back(20000 + std::stoi(number));
    Start();
    for (const auto& [id, row] : ExpeditionMissionManager::Instance()->GetAllDataDict()) {
        if (row->GetNeedPower() == 0) continue;
        if (chosen && fmt::format(",{},", chosen).find(fmt::format(",{},", id)) == std::string::npos) continue;
        fmt::print("{}", id);
        for (const Habit* habit :
             {&kIdle, &kNoSkills, &kPlain, &kSlow, &kTwoCards, &kCareful, &kHeroesOnly, &kBestTroops, &kWorstTroops}) {
            if (habits && !std::strstr(habits, habit->name)) continue;
            const std::string outcome = InACopy(*this, [&, mission = row] {
                const Outcome end = Fight(mission, *habit, share ? std::atoi(share) / 100.0 : 1);
                return fmt::format("{} stars, {} s, {} %, stands {} %, lives {} s", end.stars, end.seconds, end.health,
                                   end.stands, end.lives);
            });
            fmt::print(" | {}: {}", habit->name, outcome);
            const bool isLost = outcome.starts_with("0");
            if (habit == &kIdle) EXPECT_TRUE(isLost) << id << " asks for nothing";
            const bool asksForChoice = std::ranges::count(kSummits, id) > 0;
            if ((habit == &kPlain || habit == &kSlow) && !share && !asksForChoice)
                EXPECT_FALSE(isLost) << id << " is too hard";
        }
        fmt::print("\n");
        std::fflush(stdout);
    }
}

}  // namespace
