#include "battle/screen/UseSkill.h"
#include "engine/Dice.h"
#include "gds/ExpeditionMission.h"
#include "gds/HeroColour.h"
#include "protocol/RouteName.h"
#include "tests/support/BattlePlayer.h"
#include "tests/support/GameTest.h"

namespace {

class BalanceTest : public GameTest, public testing::WithParamInterface<int> {
protected:
    using Mission = Ref<Ovren::GDS::ExpeditionMission>;

    // As far grown as it takes to have that power together, and no further.
    static Msg::HeroInfo TeamOf(int power) {
        constexpr int kHeroes[] = {20001, 20007, 20003};  // as many heroes as the player can choose
        for (int level = 1, quality = 1;; ++level) {
            while (HeroColourManager::Instance()->GetDataByID(kHeroes[0] * 100 + quality)->GetHeroLevelMax() < level)
                ++quality;
            Msg::HeroInfo team;
            int together = 0;
            for (const int id : kHeroes) {
                team.heros.push_back(MakeRef<Msg::Hero>(
                    Msg::Hero{.heroId = id, .level = level, .star = 1 + level / 12, .qualityLevel = quality}));
                together += HeroData(team.heros.back()).GetCombateValue();
            }
            if (together >= power) return team;
        }
    }

    // Lands and casts whatever there is energy for, in any order and without aiming.
    static void TapWhatIsLit(const Battle& screen) {
        std::vector<std::function<void()>> taps;
        for (const auto* cards : {&screen.HeroBattleLanders(), &screen.SoliderLanders()})
            for (const auto& card : *cards)
                taps.push_back([card] {
                    if (card->Candown->IsActive()) card->JoinBattle();
                });
        for (const auto& card : screen.HeroBattleLanders())
            taps.push_back([slot = card->Skill] {
                if (slot->useSkill->IsEnoughEnergy && slot->CurController()->targetController) slot->ClickUseSkill();
            });
        std::ranges::shuffle(taps, Dice::Source());
        for (const auto& tap : taps) tap();
    }

    // `power` is a share of what the mission advises. Without taps the heroes fight alone.
    Ref<Msg::EndPve> Fight(const Mission& mission, double power, bool taps = true) {
        Start();
        const Msg::HeroInfo team = TeamOf(static_cast<int>(mission->GetNeedPower() * power));
        Push(team);
        Settle();
        std::vector<int> heroes;
        for (const auto& hero : team.heros) heroes.push_back(hero->heroId);
        battle.Load(mission->GetID(), heroes);
        for (int second = 0; second < 200 && CountSent(RouteName::EndPve) == 0; ++second) {
            if (taps) TapWhatIsLit(*battle.screen);
            Wait(1);
        }
        return Sent<Msg::EndPve>(RouteName::EndPve).at(0);
    }

    static Mission RowOf(int id) { return ExpeditionMissionManager::Instance()->GetDataByID(id); }

    BattlePlayer battle{*this};
};

// SHARE=75 build/play_battle … lets teams fight that have only so many per cent of it.
TEST_P(BalanceTest, ATeamOfTheRecommendedPowerMeetsAllWavesAndWins) {
    const char* share = std::getenv("SHARE");
    const auto mission = RowOf(GetParam());
    const auto report = Fight(mission, share ? std::atoi(share) / 100.0 : 1);
    EXPECT_EQ(report->result, 1);
    EXPECT_EQ(battle.screen->currentEnemyCount(), std::ssize(mission->GetEnemyEnterTime()));
    RecordProperty("seconds", report->duringTime);
}

class IdleTest : public BalanceTest {};

TEST_P(IdleTest, HeroesAloneLose) { EXPECT_NE(Fight(RowOf(GetParam()), 1, /*taps=*/false)->result, 1); }

// At three quarters of the advised power, most teams win.
TEST_F(BalanceTest, ATeamThatComesTooEarlyLoses) { EXPECT_NE(Fight(RowOf(410), 0.6)->result, 1); }

std::vector<int> MissionsFrom(int first) {
    std::vector<int> missions;
    for (int chapter = 1; chapter <= 5; ++chapter)
        for (int part = 1; part <= 10; ++part)
            if (const int id = chapter * 100 + part; id >= first) missions.push_back(id);
    return missions;
}

// The hardest missions of each chapter, and the easiest. All of them take minutes: --gtest_also_run_disabled_tests
// plays them, too.
INSTANTIATE_TEST_SUITE_P(Hardest, BalanceTest, testing::Values(110, 210, 309, 409, 510),
                         testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(Easiest, IdleTest, testing::Values(103, 205, 304, 402, 504),
                         testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(DISABLED_All, BalanceTest, testing::ValuesIn(MissionsFrom(101)),
                         testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(DISABLED_All, IdleTest, testing::ValuesIn(MissionsFrom(103)),
                         testing::PrintToStringParamName());

}  // namespace
