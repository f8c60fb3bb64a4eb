#include <gtest/gtest.h>

#include "battle/field/weapons/BaseWeapon.h"
#include "battle/field/units/BattleBuildingController.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/UnitAttackConfigModel.h"
#include "battle/field/units/UnitController.h"
#include "city/screen/EffectModel.h"
#include "engine/Engine.h"
#include "engine/content/Assets.h"
#include "engine/content/Scenes.h"
#include "engine/device/Files.h"
#include "engine/render/Renderer.h"
#include "gds/ExpeditionMission.h"
#include "gds/FightBuff.h"
#include "gds/FightSkill.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"

namespace {

constexpr int kFighter = 20001, kScout = 20003;

// Remembers what a battle tells its screen.
class TestScreen : public BaseBattleUI {
public:
    static inline std::vector<std::string> told;

    void EndBattle(EndBattleType result) override { told.push_back(fmt::format("end {}", static_cast<int>(result))); }
    void HeroDie(int heroId) override { told.push_back(fmt::format("dead {}", heroId)); }
    void FreezeHero(int heroId, float time) override { told.push_back(fmt::format("fallen {} for {}", heroId, time)); }
    void ResumeHero(int heroId) override { told.push_back(fmt::format("back {}", heroId)); }
    void AddBattleAction(Msg::PveActionType action, int id) override {
        told.push_back(fmt::format("{} {}", Msg::NameOf(action), id));
    }

private:
    BOUND(TestScreen)
};
BIND(TestScreen)

// A mission's battle with a screen that only listens.
class BattleTest : public testing::Test {
protected:
    BattleTest() {
        Clock::SetManual(1'767'258'000);
        Files::Write(Files::PrivateFolder() + "/Prefab2/battle.xml", "<object class='TestScreen'/>");
        Assets::Current().AddFolder(Files::PrivateFolder());
        TestScreen::told.clear();
        ModelManager& models = ModelManager::GetInstance();
        models.UnRegisterModel();
        models.RegisterModel(MakeRef<ChapterModel>());
        models.RegisterModel(MakeRef<HeroModel>());
        models.RegisterModel(MakeRef<UnitAttackConfigModel>());
        models.RegisterModel(MakeRef<EffectModel>());
    }
    ~BattleTest() override { ModelManager::GetInstance().UnRegisterModel(); }

    void Begin(int mission, const std::vector<int>& heroes = {}) {
        const auto row = ExpeditionMissionManager::Instance()->GetDataByID(mission);
        for (const int hero : heroes) Model<ChapterModel>()->AddSelectHeroId(hero);
        Model<ChapterModel>()->InitBattleData(row);
        Scenes::Current().Load(row->GetScene());
        for (int i = 0; i < 1000 && !battle; ++i) {
            engine.Frame(0);
            battle = SceneObject::FindComponent<OvrenRTSManager>();
        }
        Pass(0.1);
        units = battle->GetUnitManager();
    }
    void Pass(double seconds) {
        for (; seconds > 0.001; seconds -= 1.0 / 30) engine.Frame(1.0 / 30);
    }
    // Until the battle is over, or so many seconds.
    void Fight(int seconds) {
        battle->SetStartCalPosition();
        for (; seconds > 0 && !battle->EndBattle; --seconds) Pass(1);
    }
    void LandAll() {
        for (const auto& stack : Model<ChapterModel>()->GetMyTroopsData())
            if (!stack->isHero) battle->LoadAttackTroopsByTeamIndex(stack->teamIndex, battle->GetLanderPosition());
    }
    // One unit of troops that stands on the field.
    Handle<UnitController> AddUnit(int id, int group, Vector3 position = Vector3(30, 0, 0)) {
        const auto unit = battle->InitArmyUnit({.id = id, .count = 1}, {group, battle->mParentGo, position});
        Pass(2.5);
        return unit;
    }
    template <class Condition>
    static int FindBuff(const Condition& isMeant) {
        for (const auto& [id, row] : FightBuffManager::Instance()->GetAllDataDict())
            if (isMeant(*row)) return id;
        return 0;
    }
    static int Living(const RTSUnitManager::Units& all) {
        return static_cast<int>(std::ranges::count_if(all, [](const auto& unit) { return unit && unit->IsLive(); }));
    }

    Engine engine;
    Handle<OvrenRTSManager> battle;
    Ref<RTSUnitManager> units;
};

TEST_F(BattleTest, StacksMeetAndTheStrongerOneGoesOn) {
    Begin(101);
    battle->LoadDefenderTroops();
    LandAll();
    EXPECT_EQ(units->AttackUnitList().size(), 12u);
    EXPECT_EQ(units->DefenderUnitList().size(), 2u);
    Pass(3);
    EXPECT_LT(units->CalFistAttackUnitPosition().x, 12) << "they go before the fight has begun";
    Fight(25);
    EXPECT_EQ(Living(units->DefenderUnitList()), 0);
    EXPECT_EQ(Living(units->AttackUnitList()), 12);
    EXPECT_GT(units->CalFistAttackUnitPosition().x, 40);
    EXPECT_NEAR(battle->GetMaxXSize(), units->CalFistAttackUnitPosition().x, 3) << "the player lands behind the front";
}

TEST_F(BattleTest, TheFirstBaseThatFallsDecides) {
    Begin(101);
    LandAll();
    Fight(170);
    EXPECT_EQ(TestScreen::told, std::vector<std::string>{"end 1"});
    battle->BattleTimeOut();
    EXPECT_EQ(TestScreen::told.size(), 1u) << "a battle ends once";
}

TEST_F(BattleTest, WithoutTroopsTheBaseFalls) {
    Begin(101);
    battle->attackBase->health = 60;
    battle->LoadDefenderTroops();
    Fight(60);
    EXPECT_EQ(TestScreen::told, std::vector<std::string>{"end 2"});
}

TEST_F(BattleTest, TimeRunsOut) {
    Begin(101);
    Fight(5);
    battle->BattleTimeOut();
    EXPECT_EQ(TestScreen::told, std::vector<std::string>{"end 3"});
}

TEST_F(BattleTest, ABossSleepsUntilSomebodyComesAndHisFallWins) {
    Begin(110);
    ASSERT_EQ(units->DefenderUnitList().size(), 1u);
    const auto boss = units->DefenderUnitList().front();
    EXPECT_TRUE(boss->isBoss);
    EXPECT_FALSE(battle->defenderBase->Owner().IsActive());
    const Vector3 place = boss->Owner().Position();
    Fight(10);
    EXPECT_EQ(boss->Owner().Position(), place);
    LandAll();
    LandAll();
    boss->health = 300;
    Fight(120);
    EXPECT_EQ(TestScreen::told, (std::vector<std::string>{"end 1", "dead 22001"}));
}

TEST_F(BattleTest, AHeroFallsOnceAndComesBack) {
    Begin(105, {kFighter, kScout});
    battle->SetStartCalPosition();
    Pass(2.5);
    const auto hero = battle->GetHeroControllerForId(kFighter);
    const auto scout = battle->GetHeroControllerForId(kScout);
    for (int shot = 0; shot < 2; ++shot) hero->Damage({.damage = 1e6f});
    EXPECT_EQ(hero->reliveCount, 1) << "the second shot was still on its way";
    hero->AttackUnit(500);
    EXPECT_FALSE(hero->IsLive());
    Pass(21);
    EXPECT_TRUE(hero->IsLive());
    EXPECT_EQ(TestScreen::told, (std::vector<std::string>{"fallen 20001 for 20", "back 20001"}));

    Msg::EndPve report;
    battle->GetEndPveData(report);
    EXPECT_EQ(report.heros, std::vector<int>{scout->id}) << "only those who have never fallen";
}

TEST_F(BattleTest, DefenceTakesItsPart) {
    Begin(101);
    const auto unit = AddUnit(11201, OvrenRTSManager::Attack_Group);
    struct Case {
        float attack, defence, left;
    };
    for (const Case& hit : {Case{100, 100, 50}, Case{100, 0, 100}, Case{50, 150, 12.5f}, Case{0, 0, 0}}) {
        unit->defenseModifyValue = hit.defence;
        EXPECT_FLOAT_EQ(unit->GetDamageVal(hit.attack), hit.left);
    }
    unit->defenseModifyValue = 0;
    unit->health = unit->maxHealth = 100;
    unit->Damage({.damage = 0});
    EXPECT_EQ(unit->health, 100);
    unit->Damage({.damage = 30});
    EXPECT_EQ(unit->health, 70);
}

TEST_F(BattleTest, ShieldsBreakBeforeTheirBearer) {
    Begin(101);
    const auto unit = AddUnit(11201, OvrenRTSManager::Attack_Group);
    const int shield = FindBuff([](const auto& row) { return row.GetShield() > 0; });
    const auto strength = static_cast<float>(FightBuffManager::Instance()->GetDataByID(shield)->GetShield());
    unit->defenseModifyValue = 0;
    unit->health = unit->maxHealth = 100;
    unit->AddBuff(shield);
    unit->Damage({.damage = strength - 10});
    EXPECT_EQ(unit->health, 100);
    EXPECT_TRUE(unit->HasBuff(shield));
    unit->Damage({.damage = 50});
    EXPECT_EQ(unit->health, 60);
    EXPECT_FALSE(unit->HasBuff(shield));
}

TEST_F(BattleTest, BuffsCountOnceAndEnd) {
    Begin(101);
    const auto unit = AddUnit(11201, OvrenRTSManager::Attack_Group);
    const int rage = FindBuff([](const auto& row) { return row.GetAttackRate() > 0; });
    const auto row = FightBuffManager::Instance()->GetDataByID(rage);
    const float usual = unit->weapon->attackDamage,
                raging = usual * (1 + static_cast<float>(row->GetAttackRate()) / 100);
    unit->AddBuff(rage);
    unit->AddBuff(rage);
    EXPECT_FLOAT_EQ(unit->weapon->attackDamageModifier, raging);
    Pass(row->GetTime() / 1000.0 - 0.5);
    EXPECT_FLOAT_EQ(unit->weapon->attackDamageModifier, raging);
    Pass(1);
    EXPECT_FLOAT_EQ(unit->weapon->attackDamageModifier, usual);
}

TEST_F(BattleTest, WhoIsStunnedStandsStill) {
    Begin(101);
    battle->SetStartCalPosition();
    const auto unit = AddUnit(11201, OvrenRTSManager::Attack_Group, {10, 0, 0});
    const int stun = FindBuff([](const auto& row) { return row.GetActionName() == "Conk"; });
    unit->AddBuff(stun);
    const Vector3 place = unit->Owner().Position();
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
    const auto near = AddUnit(13201, OvrenRTSManager::Defender_Group, {60, 0, 3});
    const auto far = AddUnit(13201, OvrenRTSManager::Defender_Group, {60, 0, 14});
    const auto place = near->Owner().Position();
    battle->UseSkill(*hero->fightSkill, *hero, place);
    EXPECT_TRUE(hero->SkillStatus);
    EXPECT_EQ(TestScreen::told,
              std::vector<std::string>{fmt::format("PveActionTypeSkill {}", hero->fightSkill->GetID())});
    Pass(2);
    EXPECT_LT(near->health, near->maxHealth);
    EXPECT_EQ(far->health, far->maxHealth);
    Pass(4);
    EXPECT_FALSE(hero->SkillStatus);
}

TEST_F(BattleTest, HeroesThrowAndVanish) {
    constexpr int kThrower = 20007, kVanisher = 20016;
    Begin(101, {kThrower, kVanisher});
    battle->SetStartCalPosition();
    Pass(2.5);
    for (const int id : {kThrower, kVanisher}) {
        const auto hero = battle->GetHeroControllerForId(id);
        const auto enemy = AddUnit(13201, OvrenRTSManager::Defender_Group, {70, 0, 3});
        battle->UseSkill(*hero->fightSkill, *hero, enemy->Owner().Position());
        Pass(1.15);
        EXPECT_EQ(hero->GetComponentInChildren<Renderer>()->IsEnabled(), id == kThrower);
        Pass(1);
        EXPECT_LT(enemy->health, enemy->maxHealth) << id;
        EXPECT_TRUE(hero->GetComponentInChildren<Renderer>()->IsEnabled());
        EXPECT_EQ(glm::distance(hero->Owner().Position(), enemy->Owner().Position()) < 8, id == kVanisher);
        enemy->FighterDie();
        Pass(1);
    }
}

TEST_F(BattleTest, HeroesAreStrongerTogether) {
    Begin(101, {kFighter});
    const auto alone = battle->GetHeroControllerForId(kFighter)->attributes;
    Model<ChapterModel>()->comboEffect = {{7201, 500}, {8001, 30}, {8004, 7}};
    const auto together =
        battle->InitHeroUnit(*Model<ChapterModel>()->GetMyTroopsData().front(),
                             {OvrenRTSManager::Attack_Group, battle->mParentGo, Vector3(20, 0, 0)}, 1);
    EXPECT_EQ(together->attributes, (std::array{alone[0] + 30, alone[1], alone[2], alone[3] + 7}));
}

}  // namespace
