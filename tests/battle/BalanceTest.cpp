#include "battle/screen/UseSkill.h"
#include "gds/ExpeditionMission.h"
#include "gds/HeroColour.h"
#include "protocol/RouteName.h"
#include "tests/support/BattlePlayer.h"
#include "tests/support/GameTest.h"

namespace {

class BalanceTest : public GameTest, public testing::WithParamInterface<int> {
protected:
    // As far grown as it takes to have that power together, and no further.
    static Msg::HeroInfo TeamOf(int power) {
        constexpr int kHeroes[] = {20001, 20007, 20003};  // as many as he can choose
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

    // He lands and casts whatever he has energy for, without aiming.
    static void Spend(const Battle& screen) {
        for (const auto* cards : {&screen.HeroBattleLanders(), &screen.SoliderLanders()})
            for (const auto& card : *cards)
                if (card->Candown->IsActive()) card->JoinBattle();
        for (const auto& card : screen.HeroBattleLanders()) {
            const auto& slot = card->Skill;
            if (slot->useSkill->IsEnoughEnergy && slot->CurController()->targetController) slot->ClickUseSkill();
        }
    }

    Ref<Msg::EndPve> Fight(int missionId, int power) {
        Start();
        const Msg::HeroInfo team = TeamOf(power);
        Push(team);
        Settle();
        std::vector<int> heroes;
        for (const auto& hero : team.heros) heroes.push_back(hero->heroId);
        BattlePlayer battle{*this};
        battle.Load(missionId, heroes);
        for (int second = 0; second < 200 && CountSent(RouteName::EndPve) == 0; ++second) {
            Spend(*battle.screen);
            Wait(1);
        }
        return Sent<Msg::EndPve>(RouteName::EndPve).at(0);
    }
};

// SHARE=75 build/play_battle … lets teams fight that have only so many per cent of it.
TEST_P(BalanceTest, ATeamOfTheRecommendedPowerWins) {
    const char* share = std::getenv("SHARE");
    const auto mission = ExpeditionMissionManager::Instance()->GetDataByID(GetParam());
    const auto report = Fight(GetParam(), mission->GetNeedPower() * (share ? std::atoi(share) : 100) / 100);
    EXPECT_EQ(report->result, 1);
    RecordProperty("seconds", report->duringTime);
}

TEST_F(BalanceTest, WhoComesTooEarlyLoses) {
    constexpr int kMission = 210;
    const int advised = ExpeditionMissionManager::Instance()->GetDataByID(kMission)->GetNeedPower();
    EXPECT_NE(Fight(kMission, advised * 6 / 10)->result, 1);  // with 70 %, one in thirty is lucky
}

std::vector<int> AllMissions() {
    std::vector<int> missions;
    for (int chapter = 1; chapter <= 5; ++chapter)
        for (int part = 1; part <= 10; ++part) missions.push_back(chapter * 100 + part);
    return missions;
}

// The hardest of each chapter. All of them take minutes: --gtest_also_run_disabled_tests plays them, too.
INSTANTIATE_TEST_SUITE_P(Hardest, BalanceTest, testing::Values(110, 210, 309, 409, 510),
                         testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(DISABLED_All, BalanceTest, testing::ValuesIn(AllMissions()),
                         testing::PrintToStringParamName());

}  // namespace
