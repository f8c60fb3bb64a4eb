#include "battle/field/weapons/BaseWeapon.h"
#include "battle/screen/UseSkill.h"
#include "gds/FightBuff.h"
#include "gds/FightSkill.h"
#include "gds/HeroCombo.h"
#include "gds/UnactiveSkill.h"
#include "tests/support/BattlePlayer.h"
#include "tests/support/GameTest.h"

namespace {

constexpr int kPlayers = 1, kHusks = -1;  // the sides
constexpr int kLancer = 10105, kHusk = 12105;

// The promises in a skill's text: its effects, and the units around the hero that they reach. See SetTheScene.
struct Promise {
    int hero;
    const char* skill;
    const char* does;
    const char* byTap;
    const char* byDrag;  // to the husk aside
};

class HeroSkillTest : public GameTest, public testing::WithParamInterface<Promise> {
protected:
    // Places the hero as in a mission: fighting an enemy, with other units around.
    void SetTheScene(int heroId) {
        const int mate = heroId == 20001 ? 20002 : 20001;
        for (const int id : {heroId, mate}) GiveHero(id, 10);
        Start();
        battle.Load(101, {heroId, mate});
        hero = battle.field->GetHeroControllerForId(heroId);
        const auto& husks = battle.field->GetUnitManager()->DefenderUnitList();
        patience = 60;
        WaitUntil(
            [&] {
                for (const auto& husk : husks) husk->health = husk->maxHealth = 1e6f;
                return hero->targetController && hero->weapon->InRange(*hero->targetController);
            },
            "the hero's fight");
        battle.field->EndBattle = true;  // all units stand still from now on
        for (const auto* side : {&husks, &battle.field->GetUnitManager()->AttackUnitList()})
            for (const auto& unit : *side) unit->StopMove();
        const Vector3 here = hero->Owner().Position();
        Vector3 ahead = hero->targetController->Owner().Position() - here;
        ahead.y = 0;
        const float reach = glm::length(ahead);
        ahead /= reach;
        const Vector3 side = Vector3(-ahead.z, 0, ahead.x) * (here.z > 0 ? -1.f : 1.f);
        const auto add = [&](const char* name, int group, Vector3 way) {
            all[name] = battle.field->InitArmyUnit({.id = group == kHusks ? kHusk : kLancer, .count = 1},
                                                   {group, battle.field->mEnemyGo, here + way});
        };
        add("near", kHusks, ahead * 1.5f + side * 0.3f);
        add("behind", kHusks, ahead * -5.f);
        add("far", kHusks, ahead * (reach + 9));
        add("aside", kHusks, aside = side * 10.f);
        add("troops", kPlayers, side * 3.f - ahead);
        add("straggler", kPlayers, ahead * -20.f);
        aside += here;
        Wait(2.5);
        all["opponent"] = Cast<UnitController>(hero->targetController);
        all["hero"] = hero;
        all["mate"] = battle.field->GetHeroControllerForId(mate);
        all["mate"]->Owner().SetPosition(here - side * 3.f - ahead);
        for (const auto& husk : husks)
            if (std::ranges::none_of(all, [&](const auto& unit) { return unit.second == husk; }))
                husk->Owner().SetPosition({-60, 0, 0});
        for (const auto& [name, unit] : all) home[name] = unit->Owner().Position();
    }

    // ---- Changes of a unit's state

    struct State {
        float health, blow, interval;
        Vector3 place;
    };
    // The lowest damage of the unit's hits on another unit, because some hits are critical.
    float BlowOf(BaseUnitController& unit) {
        float least = 1e9f;
        const auto victim = all["far"];
        for (int blow = 0; blow < 30; ++blow) {
            const float before = victim->health = victim->maxHealth = 1e5f;
            victim->Damage({.damage = unit.weapon->attackDamageModifier, .attacker = &unit});
            least = std::min(least, before - victim->health);
        }
        return least;
    }
    State StateOf(UnitController& unit) {
        return {unit.health, BlowOf(unit), unit.weapon->attackIntervalModifier, unit.Owner().Position()};
    }
    void Look(UnitController& unit, const State& before, std::set<std::string>& seen) {
        if (unit.health < before.health) seen.insert("hurt");
        if (unit.health > before.health) seen.insert("healed");
        if (&unit != hero.Get() && glm::distance(unit.Owner().Position(), before.place) > 1) seen.insert("thrown");
        if (unit.weapon->attackIntervalModifier < before.interval) seen.insert("faster");
        if (unit.isInvisible) seen.insert("hidden");
        for (const int buff : skill->GetBuffList())
            if (unit.HasBuff(buff) && FightBuffManager::Instance()->GetDataByID(buff)->GetActionName() == "Conk")
                seen.insert("stunned");
    }

    // Casts the skill, and returns the units with the effect that its text describes. Any other effect is a failure.
    std::string Cast(const std::string& promised, const std::function<void()>& cast) {
        std::map<std::string, State> before;
        std::map<std::string, std::set<std::string>> seen;
        for (const auto& [name, unit] : all) {
            unit->maxHealth = 1e5f;
            unit->health = 5e4f;
            unit->Owner().SetPosition(home[name]);
        }
        hero->Face(home["opponent"]);
        for (const auto& [name, unit] : all) before.emplace(name, StateOf(*unit));
        all["far"]->health = before.at("far").health = 5e4f;
        cast();
        EXPECT_FALSE(slot->useSkill->IsEnoughEnergy) << "it was not cast";
        for (int look = 0; look < 45; ++look) {
            Wait(0.1);
            for (const auto& [name, unit] : all) Look(*unit, before.at(name), seen[name]);
        }
        std::string met;
        for (const auto& [name, unit] : all) {
            if (BlowOf(*unit) > before.at(name).blow * 1.05f) seen[name].insert("stronger");
            float health = unit->health;
            unit->AttackUnit(100);
            if (std::exchange(health, unit->health) < health) seen[name].insert("fed");
            unit->Damage({.mode = AttackMode::SkillAttack, .damage = 100});
            if (health - unit->health < unit->GetDamageVal(100) * 0.9f) seen[name].insert("protected");
            std::string all;
            for (const auto& what : seen[name]) all += (all.empty() ? "" : " ") + what;
            if (all == promised)
                met += (met.empty() ? "" : " ") + name;
            else
                EXPECT_EQ(all, "") << name;
        }
        return met;
    }

    BattlePlayer battle{*this};
    Handle<UnitController> hero;
    Handle<SkillItem> slot;
    Ref<Ovren::GDS::FightSkill> skill;
    std::map<std::string, Handle<UnitController>> all;
    std::map<std::string, Vector3> home;
    Vector3 aside{0};
};

TEST_P(HeroSkillTest, KeepsItsWord) {
    const Promise& promise = GetParam();
    SetTheScene(promise.hero);
    slot = battle.screen->HeroBattleLanders()[0]->Skill;
    skill = slot->FightSkill();
    ASSERT_EQ(skill->GetDesc(), std::string("Skill.") + promise.skill);
    const auto wait = [&] { WaitUntil([&] { return slot->useSkill->IsEnoughEnergy; }, "the skill"); };
    wait();
    EXPECT_EQ(Cast(promise.does, [&] { Tap(battle.SkillOf(0)); }), promise.byTap);
    wait();
    EXPECT_EQ(Cast(promise.does,
                   [&] {
                       battle.Pull(battle.SkillOf(0), aside);
                       for (int look = 0; look < 10; ++look) {
                           Wait(0.2);  // the view follows the hero
                           battle.Put(TouchPhase::Moved, battle.OnScreen(aside));
                       }
                       battle.Lift();
                   }),
              promise.byDrag);
}

INSTANTIATE_TEST_SUITE_P(
    All, HeroSkillTest,
    testing::Values(Promise{20001, "quake", "hurt thrown", "behind near opponent", "behind near opponent"},
                    Promise{20002, "rally", "stronger", "hero mate troops", "hero troops"},
                    Promise{20003, "meteor", "hurt", "opponent", "aside"},
                    Promise{20004, "sweep", "hurt", "near opponent", "near opponent"},
                    Promise{20005, "storm", "hurt", "near opponent", "aside"},
                    Promise{20006, "lance", "hurt", "near opponent", "near opponent"},
                    Promise{20007, "pots", "hurt", "near opponent", "aside"},
                    Promise{20008, "shield", "protected", "hero mate troops", "hero troops"},
                    Promise{20009, "ray", "hurt", "opponent", "aside"},
                    Promise{20010, "shatter", "hurt stunned", "opponent", "opponent"},
                    Promise{20011, "blades", "hurt", "behind near opponent", "behind near opponent"},
                    Promise{20012, "heal", "healed", "hero mate troops", "hero troops"},
                    Promise{20013, "leap", "hurt thrown", "near opponent", "aside"},
                    Promise{20014, "strafe", "hurt", "near opponent", "aside"},
                    Promise{20015, "shield", "protected", "hero mate troops", "hero troops"},
                    Promise{20016, "blink", "hurt thrown", "opponent", "aside"},
                    Promise{20017, "star", "hurt", "opponent", "aside"},
                    Promise{20018, "spring", "hurt", "near opponent", "aside"},
                    Promise{20019, "gale", "hurt", "opponent", "aside"},
                    Promise{20020, "stakes", "hurt", "opponent", "opponent"},
                    Promise{20021, "heal", "healed", "hero mate troops", "hero troops"},
                    Promise{20022, "beams", "hurt", "opponent", "aside"},
                    Promise{20023, "frenzy", "faster fed stronger", "hero", "hero"},
                    Promise{20024, "veil", "hidden protected", "hero", "hero"},
                    Promise{20025, "freeze", "hurt stunned", "opponent", "aside"}),
    [](const auto& info) { return fmt::format("{}_{}", info.param.hero, info.param.skill); });

// ---- Bonuses that a team gives its troops ----

// Which kind the text speaks of, 0: all, and of what they have more.
const std::map<std::string, std::pair<int, std::string>> kHelps = {
    {"Skill.Leader1", {1, "attack"}},     {"Skill.Leader2", {2, "attack"}},     {"Skill.Leader3", {3, "attack"}},
    {"Skill.Leader4", {4, "attack"}},     {"Skill.Leader5", {5, "attack"}},     {"Skill.March1.Des", {0, "attack"}},
    {"Skill.March3.Des", {0, "defence"}}, {"Skill.March4.Des", {0, "health"}},  {"Combo.Effect6602", {2, "attack"}},
    {"Combo.Effect6603", {3, "attack"}},  {"Combo.Effect6604", {4, "attack"}},  {"Combo.Effect6605", {5, "attack"}},
    {"Combo.Effect7201", {0, "attack"}},  {"Combo.Effect7202", {0, "defence"}}, {"Combo.Effect7203", {0, "health"}}};

class TeamHelpTest : public GameTest {
protected:
    using Values = std::map<std::string, float>;
    // Measures all kinds of troops and husks that newly enter the field.
    Values Measure() {
        Values values;
        for (const int side : {kPlayers, kHusks})
            for (int kind = 1; kind <= 5; ++kind) {
                const int id = 10001 + 100 * kind + (side == kHusks ? 2000 : 0);
                const auto unit = battle.field->InitArmyUnit({.id = id, .count = 1}, {side, battle.field->mEnemyGo});
                const std::string name = (side == kHusks ? "husk " : "") + std::to_string(kind);
                values[name + " health"] = unit->maxHealth;
                values[name + " attack"] = unit->weapon->attackDamage;
                values[name + " defence"] = unit->defenseModifyValue;
                unit->Owner().DestroyNow();
            }
        return values;
    }
    // Compares them with what they are without it.
    void ExpectHelp(const std::vector<std::string>& texts, const std::string& whose) {
        const auto campaign = Model<ChapterModel>();
        const auto skills = std::exchange(campaign->GetBattleData()->heroBuffs, {});
        const auto combo = std::exchange(campaign->comboEffect, {});
        const Values plain = Measure();
        campaign->GetBattleData()->heroBuffs = skills;
        campaign->comboEffect = combo;
        std::set<std::string> promised, given;
        for (const auto& text : texts)
            for (int kind = 1; kind <= 5; ++kind)
                if (const auto help = kHelps.find(text); help != kHelps.end())
                    if (help->second.first == 0 || help->second.first == kind)
                        promised.insert(fmt::format("{} {}", kind, help->second.second));
        for (const auto& [name, value] : Measure())
            if (value != plain.at(name)) given.insert(name);
        EXPECT_EQ(given, promised) << whose;
    }

    BattlePlayer battle{*this};
};

TEST_F(TeamHelpTest, ReachesTheTroopsThatItNamesAndNoHusk) {
    Start();
    Msg::HeroInfo everybody;
    for (int id = 20001; id <= 20025; ++id)
        everybody.heros.push_back(
            MakeRef<Msg::Hero>(Msg::Hero{.heroId = id, .level = 40, .star = 1, .qualityLevel = 8}));
    Push(everybody);
    Settle();
    battle.Load(101, {20024});
    battle.field->EndBattle = true;
    const auto campaign = Model<ChapterModel>();
    for (const auto& hero : everybody.heros) {
        campaign->ClearAllSelectedDatas();
        campaign->AddSelectHeroId(hero->heroId);
        campaign->InitBattleData(ExpeditionMissionManager::Instance()->GetDataByID(101));
        std::vector<std::string> texts;
        for (int slot = 1; slot <= 3; ++slot)
            texts.push_back(Model<HeroModel>()->GetHeroDataForId(hero->heroId)->GetUnactiveSkill(slot)->GetDesLong());
        ExpectHelp(texts, std::to_string(hero->heroId));
    }
    campaign->GetBattleData()->heroBuffs.clear();
    for (const auto& [id, combo] : HeroComboManager::Instance()->GetAllDataDict()) {
        campaign->comboEffect = {{combo->GetEffect()[0][0], combo->GetEffect()[0][1]}};
        ExpectHelp({combo->GetComboEffectDesc()}, combo->GetComboName());
    }
}

}  // namespace
