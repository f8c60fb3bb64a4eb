/*
 * Plays short battles and checks what skills, weapons and passive effects do to the units in them.
 * A test starts a mission, puts dummies or real troops on the field, lets game time run, and then
 * compares health, buffs, looks or positions. Tests of heroes' skills go through Meet, which fills
 * the handles that Cast needs, so Meet has to come first. Tests of passive skills cast nothing but
 * bring about what sets the skill off.
 */
#include "battle/field/tests/BattleTest.h"
#include "engine/render/MeshRenderer.h"
#include "gds/Tower.h"

namespace {

constexpr int kPlayers = 1;  // the group of the player's units

// A hero with two enemies that don't fight back: one ahead, one far to the side. The hero doesn't attack.
class SkillTest : public BattleTest {
protected:
    // The far enemy stands 17 to the side of the near one. With `ahead` = 10 it is almost 20 from
    // the hero, so a skill aimed at the near enemy must not reach it.
    void Meet(int heroId, float ahead) {
        Begin(101, {heroId});
        hero = battle->GetHeroControllerForId(heroId);
        near = AddDummy(hero->Owner().Position() + Vector3(ahead, 0, 0));
        far = AddDummy(hero->Owner().Position() + Vector3(ahead, 0, 17));
        Pass(2.5);
    }
    // Aims at where the near enemy stands at this moment. It gives the hero no target, so a test
    // of a skill that needs one must call SetTarget before.
    void Cast() { battle->UseSkill(*hero->fightSkill, *hero, near->Owner().Position()); }
    static bool IsHurt(const Handle<UnitController>& unit) { return unit->health < unit->maxHealth; }

    Handle<UnitController> hero, near, far;
};

struct Kind {
    const char* name;
    int hero;
    float ahead;       // distance from the hero to the enemy ahead
    double hitsAfter;  // minimum of seconds from the cast to the first hit
    bool takesHimThere = false;
};
class SkillKindTest : public SkillTest, public testing::WithParamInterface<Kind> {};

TEST_P(SkillKindTest, HitsWhereItIsMeantToAndLetsHimGoOn) {
    const Kind& kind = GetParam();
    Meet(kind.hero, kind.ahead);
    hero->SetTarget(near);
    // Kept from before the cast, so that the last check doesn't depend on whether the hit moves
    // the enemy.
    const Vector3 place = near->Owner().Position();
    Cast();
    // Stops 0.1 seconds before the earliest hit: for "Jump", the enemy must be unhurt after 0.7
    // seconds and hurt after 5.7.
    Pass(kind.hitsAfter - 0.1);
    EXPECT_FALSE(IsHurt(near));
    Pass(5);
    EXPECT_TRUE(IsHurt(near));
    EXPECT_FALSE(IsHurt(far));
    EXPECT_FALSE(hero->SkillStatus);
    EXPECT_EQ(glm::distance(hero->Owner().Position(), place) < 1, kind.takesHimThere);
}

// The names become parts of the test names, so each must be unique and consist of letters and
// digits.
INSTANTIATE_TEST_SUITE_P(Heroes, SkillKindTest,
                         testing::Values(Kind{"Jump", 20001, 10, 0.8, true}, Kind{"Sweep", 20004, 10, 0.8},
                                         Kind{"Grenades", 20007, 10, 1.2}, Kind{"Ray", 20009, 10, 0.3},
                                         Kind{"Blades", 20011, 3, 0.7}, Kind{"Leap", 20013, 10, 1.4, true},
                                         Kind{"Strafe", 20014, 10, 0.3}, Kind{"Transfer", 20016, 10, 1.5, true},
                                         Kind{"Spring", 20018, 10, 0.3}, Kind{"Lane", 20019, 10, 0.4},
                                         Kind{"AtTarget", 20020, 10, 0.3}, Kind{"Beams", 20022, 10, 1.45}),
                         [](const auto& info) { return std::string(info.param.name); });

TEST_F(SkillTest, WhatIsMeantForHisOpponentReachesNobodyElse) {
    Meet(20010, 8);
    const int stun = hero->fightSkill->GetBuffList().front();
    // No time passes between a cast and its checks, so the stun and the damage must take effect
    // within the call.
    Cast();
    EXPECT_FALSE(near->HasBuff(stun) || far->HasBuff(stun) || IsHurt(near)) << "he fights nobody";
    hero->SetTarget(near);
    Cast();
    EXPECT_TRUE(near->HasBuff(stun) && IsHurt(near));
    EXPECT_FALSE(far->HasBuff(stun));
}

TEST_F(SkillTest, ASkillAtHisTargetEndsAlsoWithoutOne) {
    Meet(20020, 8);
    Cast();
    Pass(3);
    EXPECT_FALSE(IsHurt(near) || hero->SkillStatus);
}

TEST_F(SkillTest, TheSpringDriesUpWhenHeFalls) {
    Meet(20018, 8);
    Cast();
    Pass(0.5);
    hero->Damage({.damage = 1e6f});
    // The spring may have hurt the enemy already, since its first hit can come 0.3 seconds after
    // the cast. So the health is compared with this value and not with the maximum.
    const float left = near->health;
    Pass(3);
    EXPECT_EQ(near->health, left);
}

TEST_F(SkillTest, AVeilChangesHisLookAsLongAsItLasts) {
    Meet(20024, 8);
    const auto part = hero->GetComponentInChildren<SkinnedMeshRenderer>();
    const auto own = part->GetMaterial();
    Cast();
    EXPECT_TRUE(hero->isInvisible);
    EXPECT_NE(part->GetMaterial(), own);
    Pass(7);
    EXPECT_FALSE(hero->isInvisible);
    EXPECT_EQ(part->GetMaterial(), own);
}

class BossSkillTest : public SkillTest, public testing::WithParamInterface<int> {};

// Runs for the bosses of two missions: one shakes the ground around itself, the other lights a fire below its opponent.
TEST_P(BossSkillTest, HurtsThoseWhoComeNearAndNobodyElse) {
    Begin(GetParam());
    const auto boss = units->DefenderUnitList().front();
    boss->weapon->attackDamageModifier = 0;  // only the boss's skill shall deal damage
    for (const auto& tower : units->GetTowerControllers()) tower->weapon->attackDamageModifier = 0;
    const Vector3 place = boss->Owner().Position();
    // `other` is on the boss's side and about 4 away, so it shows that the skill spares its own
    // side. `far` is an opponent 16 away, beyond the skill's reach.
    const auto opponent = AddDummy(place - Vector3(3, 0, 0), kPlayers), other = AddDummy(place - Vector3(4, 0, 1));
    far = AddDummy(place - Vector3(16, 0, 0), kPlayers);
    Fight(25);
    EXPECT_TRUE(IsHurt(opponent));
    EXPECT_FALSE(IsHurt(other) || IsHurt(far));
}

INSTANTIATE_TEST_SUITE_P(Kinds, BossSkillTest, testing::Values(110, 210), testing::PrintToStringParamName());

// ---- Weapons ----

TEST_F(SkillTest, EveryKindOfWeaponHits) {
    Begin(101);
    std::vector<Handle<UnitController>> shooters, victims;
    for (const int troop : {10101, 10201, 10301, 10401, 10501, 12101})
        shooters.push_back(battle->InitArmyUnit({.id = troop, .count = 1}, {kPlayers, battle->mParentGo}));
    for (const int hero : {20005, 22001})
        shooters.push_back(battle->InitHeroUnit({.id = hero, .isHero = true}, {kPlayers, battle->mParentGo}, 1));
    for (size_t i = 0; i < shooters.size(); ++i) {
        // Each pair has its own lane: number 2 shoots from (20, 0, -6) at a victim at (20, 0, 4),
        // and the neighbours are 10 to the side.
        shooters[i]->Owner().SetPosition({10.f * static_cast<float>(i), 0, -6});
        victims.push_back(AddDummy({10.f * static_cast<float>(i), 0, 4}));
    }
    Pass(2.5);
    for (size_t i = 0; i < shooters.size(); ++i) shooters[i]->weapon->StarAttackUnit(*victims[i], "Attack");
    Pass(3);
    for (size_t i = 0; i < shooters.size(); ++i) EXPECT_TRUE(IsHurt(victims[i])) << shooters[i]->id;
}

TEST_F(SkillTest, AWalkersGunTurnsAloneAndSinksWithIt) {
    Begin(101);
    const auto walker = AddUnit(10401, kPlayers);
    const auto victim = AddDummy({30, 0, 9});
    Pass(2.5);
    Fight(4);
    const auto gun = walker->subUnit;
    EXPECT_TRUE(IsHurt(victim));
    // The gun points less than about 46 degrees away from the z axis, the walker's body more than
    // 60 degrees. So the gun has turned without the body.
    EXPECT_GT(walker->GetFacing().Forward().z, 0.7f);
    EXPECT_LT(walker->Owner().Forward().z, 0.5f);
    walker->Damage({.damage = 1e6f});
    Pass(8);
    EXPECT_FALSE(walker || gun);
}

// ---- Skills that troops and towers cast by themselves ----

TEST_F(SkillTest, OnlyWellDrilledTroopsDefyTheirWounds) {
    Begin(101);
    for (const int troop : {10101, 10103}) {
        const auto unit = AddUnit(troop, kPlayers);
        unit->health = unit->maxHealth * 0.31f;
        unit->Damage({.damage = unit->maxHealth * 0.1f});
        EXPECT_EQ(unit->weapon->attackDamageModifier > unit->weapon->attackDamage, troop == 10103);
    }
}

TEST_F(SkillTest, ATowerShieldsItselfAtTheStartAndShootsItsRay) {
    Begin(204);
    const auto tower = units->GetTowerControllers().front();
    EXPECT_TRUE(tower->HasBuff(5001));
    const auto victim = AddUnit(10105, kPlayers, tower->Owner().Position() - Vector3(12, 0, 0));
    Fight(3);
    EXPECT_TRUE(IsHurt(victim));
    EXPECT_TRUE(TestScreen::told.empty()) << "nobody is told of a skill that fires by itself";
}

TEST_F(SkillTest, ATowerRagesWhenItIsBadlyHurt) {
    Begin(304);
    const auto tower = units->GetTowerControllers().front();
    // Setting the health triggers nothing; the hit of 1 does. The buff must be absent just below
    // 45% and present just below 39%, so its threshold lies between.
    tower->health = tower->maxHealth * 0.45f;
    tower->Damage({.damage = 1});
    EXPECT_FALSE(tower->HasBuff(5002));
    tower->health = tower->maxHealth * 0.39f;
    tower->Damage({.damage = 1});
    EXPECT_TRUE(tower->HasBuff(5002));
}

TEST_F(SkillTest, OnePassiveSkillSetsOffTheNext) {
    Begin(504);
    const auto tower = units->GetTowerControllers().front();
    const auto victim = AddUnit(10105, kPlayers, tower->Owner().Position() - Vector3(5, 0, 0));
    // Stops at the hit that brings the buff, which need not be the first one; 200 tries bound the
    // loop if it never comes.
    for (int tries = 0; tries < 200 && !tower->HasBuff(5004); ++tries) {
        Clock::Advance(20);  // lets the skill's cooldown pass
        tower->Damage({.damage = 1});
    }
    EXPECT_TRUE(tower->HasBuff(5004)) << "by the hit";
    EXPECT_TRUE(tower->HasBuff(5006)) << "by that skill";
    engine.Frame(0);
    engine.Frame(0);
    EXPECT_TRUE(IsHurt(victim)) << "by the buff";
}

}  // namespace
