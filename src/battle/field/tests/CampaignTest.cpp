/*
 * Measures a crowded battle with five heroes and prints the average milliseconds per frame; the
 * ten measured seconds are 300 frames. It checks no result.
 */
#include <chrono>
#include "battle/field/tests/BattleTest.h"
#include "gds/Army.h"
#include "battle/field/SkillCasting.h"
namespace {
TEST_F(BattleTest, Perf) {
    Begin(509, {20001,20002,20003,20004,20005});
    battle->SetStartCalPosition();
    for (int i=0;i<4;++i) battle->LoadDefenderTroops();
    LandAll();
    Pass(200/30.0);
    auto t=std::chrono::steady_clock::now();
    Pass(10);
    printf("%f ms\n", std::chrono::duration<double,std::milli>(std::chrono::steady_clock::now()-t).count()/300);
}
}
