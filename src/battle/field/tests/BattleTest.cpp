/*
 * Plays missions in simulated time and compares units, bases and the screen's record with what the
 * rules of battle demand. A test loads a mission with Begin, lands troops or adds units, starts
 * the fight with Fight or SetStartCalPosition, and lets frames pass before it looks. Game time
 * stands still between these calls, so a test can set a unit's values and read the result of a hit
 * at once. The record holds events in their order: "end 1" follows the fall of the enemy's base,
 * "end 2" that of the player's, and "end 3" the end of the time.
 */
#include "battle/field/tests/BattleTest.h"

#include "battle/field/looks/BreakingPart.h"
#include "battle/field/looks/HpController.h"
#include "engine/Dice.h"
#include "engine/motion/Animator.h"
#include "engine/physics/NavigationAgent.h"
#include "rules/EffectId.h"

BIND(TestScreen)

namespace {

TEST_F(BattleTest, StacksMeetAndTheStrongerOneGoesOn) {
    Begin(101);
    battle->LoadDefenderTroops();
    LandAll();
    EXPECT_EQ(units->AttackUnitList().size(), 15u);
    EXPECT_EQ(units->DefenderUnitList().size(), 3u);
    // Only Fight calls SetStartCalPosition, so these three seconds belong to the time before the
    // fight, in which the troops walk but must stay short of x = 12.
    Pass(3);
    EXPECT_LT(units->CalFistAttackUnitPosition().x, 12) << "they go before the fight has begun";
    Fight(25);
    EXPECT_EQ(Living(units->DefenderUnitList()), 0);
    EXPECT_GE(Living(units->AttackUnitList()), 13);
    EXPECT_GT(units->CalFistAttackUnitPosition().x, 40);
    EXPECT_NEAR(battle->GetMaxXSize(), units->CalFistAttackUnitPosition().x, 3) << "the player lands behind the front";
}

TEST_F(BattleTest, WithoutItsScreenNobodyComes) {
    // Replaces the screen that the fixture's constructor has written. This must come before Begin,
    // which loads the scene.
    Files::Write(Files::PrivateFolder() + "/Prefab2/battle.xml", "<object/>");
    Begin(204, {kFighter});
    EXPECT_TRUE(units->GetTowerControllers().empty() && units->AttackUnitList().empty());
}

TEST_F(BattleTest, TheFirstBaseThatFallsDecides) {
    Begin(101);
    LandAll();
    // The 170 seconds are only a limit, since Fight returns once EndBattle is set. The time-out
    // that follows then meets a battle that is already decided, and must add no second event.
    Fight(170);
    EXPECT_EQ(TestScreen::told, std::vector<std::string>{"end 1"});
    battle->BattleTimeOut();
    EXPECT_EQ(TestScreen::told.size(), 1u) << "a battle ends once";
}

TEST_F(BattleTest, NobodyStandsBesideAFallenBase) {
    Begin(101);
    const auto fighter = AddDummy({40, 0, 0}, battle->Defender_Group);
    battle->SetStartCalPosition();
    Pass(3);
    // AddDummy doesn't wait, and this one comes after the three seconds in which the first fighter
    // appeared. The base thus falls while `late` is still arriving: the first must play his death,
    // and the second must be switched off without one.
    const auto late = AddDummy({45, 0, 0}, battle->Defender_Group);
    battle->defenderBase->Damage({.damage = 1e9f});
    Pass(2);
    EXPECT_EQ(TestScreen::told, std::vector<std::string>{"end 1"});
    EXPECT_TRUE(fighter->GetComponentInChildren<Animator>()->GetBool("die_1"));
    EXPECT_FALSE(late->Owner().IsActive()) << "he had not appeared yet";
}

TEST_F(BattleTest, TheEnemysBaseShowsItsDamage) {
    Begin(101);
    const auto& base = battle->defenderBase;
    const auto part = base->GetComponentInChildren<BreakingPart>();
    const auto whole = part->Owner().Children()[0], smoke = part->Owner().Children()[1];
    base->Damage({.damage = 1});
    EXPECT_TRUE(whole->IsActive() && !smoke->IsActive());
    // Writing the health changes nothing that can be seen; the part reacts within Damage.
    // Therefore a hit of 1 follows, and no frame has to pass before the check.
    base->health = 0.6f * base->maxHealth;
    base->Damage({.damage = 1});
    EXPECT_TRUE(!whole->IsActive() && smoke->IsActive());
}

TEST_F(BattleTest, WithoutTroopsTheBaseFalls) {
    Begin(101);
    // With so little health left, the few defenders can bring the base down well within the
    // minute.
    battle->attackBase->health = 60;
    battle->LoadDefenderTroops();
    Fight(60);
    EXPECT_EQ(TestScreen::told, std::vector<std::string>{"end 2"});
}

TEST_F(BattleTest, ABossSleepsUntilSomebodyComesAndHisFallWins) {
    Begin(110);
    ASSERT_EQ(units->DefenderUnitList().size(), 1u);
    const auto boss = units->DefenderUnitList().front();
    EXPECT_TRUE(boss->isBoss);
    EXPECT_FALSE(battle->defenderBase->Owner().IsActive());
    const Vector3 place = boss->Owner().Position();
    // Nobody has landed yet, so the boss has no reason to move, and his position must stay exactly
    // the same.
    Fight(10);
    EXPECT_EQ(boss->Owner().Position(), place);
    for (int landing = 0; landing < 4; ++landing) LandAll();
    // The four landings wake him; the lowered health keeps the fight within the limit. The
    // expected record also fixes the order: the battle ends first, and the boss's death is
    // reported after that.
    boss->health = 300;
    Fight(120);
    EXPECT_EQ(TestScreen::told, (std::vector<std::string>{"end 1", "dead 22001"}));
}

TEST_F(BattleTest, ABossWhoComesBackWithTheWavesGuardsNothing) {
    Begin(309);
    const int waves = Model<ChapterModel>()->GetDefenderTeamCount();
    // Calls every wave at once, which leaves the champion as the last unit in the list of
    // defenders.
    for (int wave = 0; wave < waves; ++wave) battle->LoadDefenderTroops();
    const auto champion = units->DefenderUnitList().back();
    EXPECT_TRUE(champion->isHero && !champion->isBoss);
    const float place = champion->Owner().Position().x;
    Fight(6);
    EXPECT_LT(champion->Owner().Position().x, place - 3) << "he waits for nobody";
    // He is a hero but not a boss, so even a deadly hit on him must leave the battle open.
    champion->Damage({.damage = 1e9f});
    EXPECT_FALSE(battle->EndBattle);
}

TEST_F(BattleTest, SomeBattlesEndByTheClockAlone) {
    Begin(101);
    // Set after Begin, because Begin fills the battle's data from the mission's row. With this
    // type both bases can fall without an event, and only the time-out reports an end.
    Model<ChapterModel>()->GetBattleData()->winType = 2;
    for (const auto& base : {battle->defenderBase, battle->attackBase}) base->Damage({.damage = 1e9f});
    EXPECT_TRUE(TestScreen::told.empty());
    battle->BattleTimeOut();
    EXPECT_EQ(TestScreen::told, std::vector<std::string>{"end 3"});
}

TEST_F(BattleTest, ABossCastsNothingAfterTheTimeIsUp) {
    Begin(110, {kFighter});
    battle->SetStartCalPosition();
    Pass(2.5);
    const auto& husks = units->DefenderUnitList();
    const auto boss = std::ranges::find_if(husks, [](const auto& unit) { return unit->isBoss; });
    ASSERT_NE(boss, husks.end());
    const auto hero = battle->GetHeroControllerForId(kFighter);
    // Puts the hero right where the boss stands, so that a skill cast by the boss would hit him.
    // His health is read after the time-out, and 40 seconds give the boss time enough to cast if
    // he still could.
    hero->Owner().SetPosition((*boss)->Owner().Position());
    battle->BattleTimeOut();
    const float health = hero->health;
    Pass(40);
    EXPECT_EQ(hero->health, health);
}

TEST_F(BattleTest, AHeroFallsOnceAndComesBack) {
    Begin(105, {kFighter, kScout});
    battle->SetStartCalPosition();
    Pass(2.5);
    const auto hero = battle->GetHeroControllerForId(kFighter);
    const auto scout = battle->GetHeroControllerForId(kScout);
    // Both hits arrive in the same frame, the second on a hero who is already dead. It must
    // neither count as another fall nor start a second wait of 20 seconds.
    for (int shot = 0; shot < 2; ++shot) hero->Damage({.damage = 1e6f});
    EXPECT_EQ(hero->reliveCount, 1) << "the second shot was still on its way";
    Pass(21);
    EXPECT_TRUE(hero->IsLive());
    EXPECT_EQ(TestScreen::told, (std::vector<std::string>{"fallen 20001 for 20", "back 20001"}));

    // The fighter lives again by now, but his fall still keeps him out of the report; the scout
    // was never hit to death.
    Msg::EndPve report;
    battle->GetEndPveData(report);
    EXPECT_EQ(report.heros, std::vector<int>{scout->id}) << "only those who have never fallen";
}

TEST_F(BattleTest, DefenceTakesItsPart) {
    Begin(101);
    const auto unit = AddUnit(10101, battle->Attack_Group);
    struct Case {
        float attack, defence, left;
    };
    // The expected values fit attack * attack / (attack + defence): 100 against 100 leaves 10000 /
    // 200 = 50, and 50 against 150 leaves 2500 / 200 = 12.5. The last case would divide zero by
    // zero and must give 0.
    for (const Case& hit : {Case{100, 100, 50}, Case{100, 0, 100}, Case{50, 150, 12.5f}, Case{0, 0, 0}}) {
        unit->defenseModifyValue = hit.defence;
        EXPECT_FLOAT_EQ(unit->GetDamageVal(hit.attack), hit.left);
    }
    // Without defence a hit costs exactly its damage, so 30 takes the health from 100 to 70.
    unit->defenseModifyValue = 0;
    unit->health = unit->maxHealth = 100;
    unit->Damage({.damage = 0});
    EXPECT_EQ(unit->health, 100);
    unit->Damage({.damage = 30});
    EXPECT_EQ(unit->health, 70);
}

TEST_F(BattleTest, ShieldsBreakBeforeTheirBearer) {
    Begin(101);
    const auto unit = AddUnit(10101, battle->Attack_Group);
    const int shield = FindBuff([](const auto& row) { return row.GetShield() > 0; });
    const auto strength = static_cast<float>(FightBuffManager::Instance()->GetDataByID(shield)->GetShield());
    unit->defenseModifyValue = 0;
    unit->health = unit->maxHealth = 100;
    unit->AddBuff(shield);
    // Leaves 10 points of the shield. Of the next hit's 50 damage the shield takes these 10 and
    // breaks, and the other 40 bring the health from 100 to 60.
    unit->Damage({.damage = strength - 10});
    EXPECT_EQ(unit->health, 100);
    EXPECT_TRUE(unit->HasBuff(shield));
    unit->Damage({.damage = 50});
    EXPECT_EQ(unit->health, 60);
    EXPECT_FALSE(unit->HasBuff(shield));
}

TEST_F(BattleTest, BuffsCountOnceAndEnd) {
    Begin(101);
    const auto unit = AddUnit(10101, battle->Attack_Group);
    const int rage = FindBuff([](const auto& row) { return row.GetAttackRate() > 0; });
    const auto row = FightBuffManager::Instance()->GetDataByID(rage);
    const float usual = unit->weapon->attackDamage,
                raging = usual * (1 + static_cast<float>(row->GetAttackRate()) / 100);
    // The same buff twice must not add up: with a rate of 20 the damage becomes 1.2 times the
    // usual, not 1.4 or 1.44 times.
    unit->AddBuff(rage);
    unit->AddBuff(rage);
    EXPECT_FLOAT_EQ(unit->weapon->attackDamageModifier, raging);
    // The buff's time is in milliseconds. One of 5000 is looked at after 4.5 seconds, when it must
    // still count, and again after 5.5, when the usual damage must be back.
    Pass(row->GetTime() / 1000.0 - 0.5);
    EXPECT_FLOAT_EQ(unit->weapon->attackDamageModifier, raging);
    Pass(1);
    EXPECT_FLOAT_EQ(unit->weapon->attackDamageModifier, usual);
}

TEST_F(BattleTest, AUnitThatIsStillArrivingKeepsWhatABuffDoesToItsPace) {
    Begin(101);
    const int buff = FindBuff([](const auto& row) { return row.GetMoveRate() != 0; });
    // Calls InitArmyUnit itself, because AddUnit would wait until the unit has arrived, and the
    // buff has to come before that. The end of the arrival must not put the plain originSpeed
    // back; a rate of -30, for example, has to leave 0.7 times that speed.
    const auto unit = battle->InitArmyUnit({.id = 10101, .count = 1}, {1, battle->mParentGo, Vector3(10, 0, 0)});
    unit->AddBuff(buff);
    Pass(1.2);
    const auto rate = static_cast<float>(FightBuffManager::Instance()->GetDataByID(buff)->GetMoveRate());
    EXPECT_FLOAT_EQ(unit->GetComponent<NavigationAgent>()->speed, unit->originSpeed * (1 + rate / 100));
}

TEST_F(BattleTest, WhoWasStunnedOnTheWayStillFindsTheBase) {
    Begin(101);
    battle->SetStartCalPosition();
    const auto unit = AddUnit(10101, battle->Attack_Group, {20, 0, 0});
    // The unit is already on its way, since AddUnit lets 2.5 seconds pass. After the stun it must
    // take up its old goal again, or the base would keep its full health.
    unit->AddBuff(FindBuff([](const auto& row) { return row.GetActionName() == "Conk"; }));
    Pass(25);
    EXPECT_LT(battle->defenderBase->health, battle->defenderBase->maxHealth);
}

TEST_F(BattleTest, WhoIsStunnedStandsStill) {
    Begin(101);
    battle->SetStartCalPosition();
    const auto unit = AddUnit(10101, battle->Attack_Group, {10, 0, 0});
    const int stun = FindBuff([](const auto& row) { return row.GetActionName() == "Conk"; });
    unit->AddBuff(stun);
    const Vector3 place = unit->Owner().Position();
    // The stun has to hold for these two seconds without the slightest step, and to end early
    // enough in the next three for the unit to go more than 3 further.
    Pass(2);
    EXPECT_EQ(unit->Owner().Position(), place);
    Pass(3);
    EXPECT_GT(unit->Owner().Position().x, place.x + 3);
}

TEST_F(BattleTest, ASkillHitsAroundItsPlace) {
    Begin(101, {kFighter});
    battle->SetStartCalPosition();
    Pass(2.5);
    const auto hero = battle->GetHeroControllerForId(kFighter);
    const auto near = AddUnit(12101, battle->Defender_Group, {60, 0, 3});
    // The two start 11 apart, and the skill is aimed at the near one, so this one shows that the
    // effect has a limit.
    const auto far = AddUnit(12101, battle->Defender_Group, {60, 0, 14});
    const auto place = near->Owner().Position();
    battle->UseSkill(*hero->fightSkill, *hero, place);
    EXPECT_TRUE(hero->SkillStatus);
    // The screen is told within UseSkill, before a frame has passed. The hits need some time, and
    // SkillStatus stays set until the cast is over, at most six seconds here.
    EXPECT_EQ(TestScreen::told,
              std::vector<std::string>{fmt::format("PveActionTypeSkill {}", hero->fightSkill->GetID())});
    Pass(2);
    EXPECT_LT(near->health, near->maxHealth);
    EXPECT_EQ(far->health, far->maxHealth);
    Pass(4);
    EXPECT_FALSE(hero->SkillStatus);
}

TEST_F(BattleTest, AHeroWhoFallsStunnedFightsAgain) {
    Begin(101, {kFighter});
    Fight(3);
    const auto hero = battle->GetHeroControllerForId(kFighter);
    hero->AddBuff(FindBuff([](const auto& row) { return row.GetActionName() == "Conk"; }));
    // He dies while the stun is still on him. A hero comes back after 20 seconds, so about three
    // are left in which he must walk; a stun that outlived his death would hold him in place.
    hero->Damage({.damage = 1e6f});
    const float place = hero->Owner().Position().x;
    Pass(23);
    EXPECT_GT(hero->Owner().Position().x, place + 3);
}

TEST_F(BattleTest, OnlyTheLivingStealLife) {
    Begin(101, {kFighter});
    Pass(2.5);
    const auto hero = battle->GetHeroControllerForId(kFighter);
    hero->AddBuff(FindBuff([](const auto& row) { return row.GetLifeStealRate() > 0; }));
    hero->health = 10;
    // With this buff a strike of 40 gives the hero 40 health, from 10 to 50.
    hero->AttackUnit(40);
    EXPECT_EQ(hero->health, 50);
    hero->Damage({.damage = 1e6f});
    hero->AttackUnit(40);  // a shot that arrives after the hero's death must not heal the hero
    EXPECT_FALSE(hero->IsLive());
}

TEST_F(BattleTest, TheBarOfABaseFadesAfterTheLastHit) {
    Begin(101);
    battle->attackBase->Damage({.damage = 100});
    Pass(2);
    battle->attackBase->Damage({.damage = 100});
    // Now 4.5 seconds have passed since the first hit but only 2.5 since the second. At 4 seconds
    // after the second the bar must be gone, so each hit has to start the wait anew.
    Pass(2.5);
    EXPECT_TRUE(battle->attackBase->hpController->Owner().IsActive());
    Pass(1.5);
    EXPECT_FALSE(battle->attackBase->hpController->Owner().IsActive());
}

TEST_F(BattleTest, FiguresInACrowdStandApartWhileTheUnitsStay) {
    Begin(101);
    const Vector3 place(30, 0, 0), beside(30.6f, 0, 0);
    const auto one = AddDummy(place), other = AddDummy(beside);
    Pass(2);
    // The units stand only 0.6 apart, and their figures must move to at least twice that. The
    // positions are compared exactly, which works because a dummy's speed is 0.
    EXPECT_GT(glm::distance(one->figure->Position(), other->figure->Position()), 1.2f);
    EXPECT_EQ(one->Owner().Position(), place);
    EXPECT_EQ(other->Owner().Position(), beside);
}

TEST_F(BattleTest, HeroesStandNearerToTheCameraThanAnyCrowdOfSoldiers) {
    Begin(103, {kFighter});
    // Gives the hero an enemy who never dies or leaves, so that the fight stays in one place.
    AddDummy({40, 0, 0}, battle->Defender_Group);
    battle->SetStartCalPosition();
    Pass(6);  // the hero fights already when the soldiers come
    for (int crowd = 0; crowd < 4; ++crowd) LandAll();
    Pass(6);
    const float hero = battle->GetHeroControllerForId(kFighter)->figure->Position().z;
    int soldiers = 0;
    for (const auto& unit : units->GetAttackLiveUnit()) {
        if (unit->isHero) continue;
        ++soldiers;
        // A smaller z is nearer to the camera. The count of soldiers makes sure that this
        // comparison was made for a real crowd and not for an empty list.
        EXPECT_GT(unit->figure->Position().z, hero);
    }
    EXPECT_GT(soldiers, 10);
}

// The figures of soldiers used to stay behind the heroes, far from the enemies whom the soldiers struck.
TEST_F(BattleTest, LandedSoldiersAreSeenStrikingBesideTheHeroes) {
    constexpr int kLancer = 10101, kLanded = 10;
    constexpr float kClose = 7.5f;  // average distance from the figures of the enemies, for two ranks
    Begin(102, {kFighter, kScout});
    // Five enemies stand in a row, at z = -6, -3, 0, 3 and 6. The soldiers land later, at z from
    // -5 to 4, when the heroes already have their places at the front.
    for (float z = -6; z <= 6; z += 3) AddDummy({40, 0, z}, battle->Defender_Group);
    battle->SetStartCalPosition();
    Pass(8);
    std::vector<Handle<UnitController>> landed;
    for (int i = 0; i < kLanded; ++i)
        landed.push_back(battle->InitArmyUnit(
            {.id = kLancer, .count = 1}, {battle->Attack_Group, battle->mParentGo, Vector3(30, 0, i - kLanded / 2)}));
    Pass(8);
    float distance = 0;
    for (const auto& unit : landed) {
        ASSERT_TRUE(unit->IsInReach());
        // Each distance is divided by the number of soldiers before it is added, so the sum is
        // already the average.
        distance += glm::distance(unit->FigurePosition(), unit->targetController->FigurePosition()) / kLanded;
    }
    EXPECT_LT(distance, kClose);
}

TEST_F(BattleTest, WavesArriveNearTheFront) {
    Begin(101, {kFighter});
    Fight(5);
    // A new wave's place follows the front: it should lie about 40 ahead of GetMaxXSize, wherever
    // the fight has got to.
    EXPECT_NEAR(battle->GetCurTroopPosition().x - battle->GetMaxXSize(), 40, 3);
}

// A complete battle. A test can play several of them one after the other, and compare their courses.
struct Replay : BattleTest {
    // The base class leaves TestBody abstract, and without a body here a test couldn't create a
    // Replay itself.
    void TestBody() override {}
    std::vector<float> Play(uint32_t seed) {
        // The seed comes before Begin, so that whatever is drawn by lot during loading repeats
        // too.
        Dice::Seed(seed);
        Begin(103, {kFighter, kScout});
        LandAll();
        battle->LoadDefenderTroops();
        Fight(20);
        std::vector<float> course;
        // Each unit adds one number, its health plus its x, so a difference in either will nearly
        // always show. Units that are gone count as 0 and keep the places of the others in the
        // list.
        for (const auto* side : {&units->AttackUnitList(), &units->DefenderUnitList()})
            for (const auto& unit : *side) course.push_back(unit ? unit->health + unit->Owner().Position().x : 0);
        return course;
    }
};

TEST(BattleReplay, TheSameSeedGivesTheSameBattle) {
    // Each Replay is a temporary that ends with its statement, so two engines never run at the
    // same time.
    const auto first = Replay().Play(7);
    EXPECT_EQ(Replay().Play(7), first);
    EXPECT_NE(Replay().Play(8), first);
}

TEST_F(BattleTest, HeroesAreStrongerTogether) {
    Begin(101, {kFighter});
    const auto alone = battle->GetHeroControllerForId(kFighter)->attributes;
    // Set before the second hero is made, so that he gets the bonuses. Effect 8001 adds 30 to the
    // first attribute and 8004 adds 7 to the fourth, while AttackOfAll must leave the attributes
    // alone.
    Model<ChapterModel>()->comboEffect = {{EffectId::AttackOfAll, 500}, {8001, 30}, {8004, 7}};
    const auto together = battle->InitHeroUnit(*Model<ChapterModel>()->GetMyTroopsData().front(),
                                               {battle->Attack_Group, battle->mParentGo, Vector3(20, 0, 0)}, 1);
    EXPECT_EQ(together->attributes, (std::array{alone[0] + 30, alone[1], alone[2], alone[3] + 7}));
}

}  // namespace
