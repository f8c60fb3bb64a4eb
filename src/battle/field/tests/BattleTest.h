/*
 * Sets up a mission's battle without a player and lets tests drive it by hand. The constructor
 * prepares clock, files and models; Begin then loads the scene and finds `battle` and `units`,
 * which the other helpers need. After that the game advances only by the frames that Pass runs,
 * directly or through Fight and AddUnit. The screen writes what it is told into a shared list,
 * which starts empty for each test.
 */
#pragma once
#include <gtest/gtest.h>

#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/UnitAttackConfigModel.h"
#include "battle/field/units/BattleBuildingController.h"
#include "battle/field/units/UnitController.h"
#include "battle/field/weapons/BaseWeapon.h"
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

inline constexpr int kFighter = 20001, kScout = 20003;

// A battle screen that records the events of the battle.
class TestScreen : public BaseBattleUI {
public:
    // Static, because the scene creates the screen and a test has no handle to it. The fixture's
    // constructor clears the list, or events of an earlier test would remain.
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

// The fixture for a mission's battle, with a screen that only records events.
class BattleTest : public testing::Test {
protected:
    BattleTest() {
        Clock::SetManual(1'767'258'000);
        // The screen's file is written before its folder is added to the assets, and both happen
        // before Begin loads a scene.
        Files::Write(Files::PrivateFolder() + "/Prefab2/battle.xml", "<object class='TestScreen'/>");
        Assets::Current().AddFolder(Files::PrivateFolder());
        TestScreen::told.clear();
        ModelManager& models = ModelManager::GetInstance();
        // Removes models that may be left from before, so each test starts with fresh ones.
        models.UnRegisterModel();
        models.RegisterModel(MakeRef<ChapterModel>());
        models.RegisterModel(MakeRef<HeroModel>());
        models.RegisterModel(MakeRef<UnitAttackConfigModel>());
        models.RegisterModel(MakeRef<EffectModel>());
        Model<UnitAttackConfigModel>()->InitData();
    }
    ~BattleTest() override { ModelManager::GetInstance().UnRegisterModel(); }

    void Begin(int mission, const std::vector<int>& heroes = {}) {
        const auto row = ExpeditionMissionManager::Instance()->GetDataByID(mission);
        // The heroes must be chosen before InitBattleData, which prepares the battle for them.
        for (const int hero : heroes) Model<ChapterModel>()->AddSelectHeroId(hero);
        Model<ChapterModel>()->InitBattleData(row);
        Scenes::Current().Load(row->GetScene());
        for (int i = 0; i < 1000 && !battle; ++i) {
            // Loading may need many frames. They last zero seconds, so the battle doesn't age
            // meanwhile; the loop ends as soon as the manager exists.
            engine.Frame(0);
            battle = SceneObject::FindComponent<OvrenRTSManager>();
        }
        Pass(0.1);
        units = battle->GetUnitManager();
    }
    void Pass(double seconds) {
        // Runs whole frames only: Pass(1) gives 30, and Pass(0.65) gives 20, or 0.67 seconds. The
        // bound of 0.001 keeps a rounding error from adding a frame.
        for (; seconds > 0.001; seconds -= 1.0 / 30) engine.Frame(1.0 / 30);
    }
    // Runs the battle until it is over, at most for this many seconds.
    void Fight(int seconds) {
        battle->SetStartCalPosition();
        // EndBattle is looked at once per second, so up to a second may pass after the end.
        for (; seconds > 0 && !battle->EndBattle; --seconds) Pass(1);
    }
    void LandAll() {
        // Heroes are left out, since they don't land as troops. Each call lands all stacks again,
        // so several calls make a crowd.
        for (const auto& stack : Model<ChapterModel>()->GetMyTroopsData())
            if (!stack->isHero) battle->LoadAttackTroopsByTeamIndex(stack->teamIndex, battle->GetLanderPosition());
    }
    // Adds one unit of troops and waits until it stands on the field.
    Handle<UnitController> AddUnit(int id, int group, Vector3 position = Vector3(30, 0, 0)) {
        const auto unit = battle->InitArmyUnit({.id = id, .count = 1}, {group, battle->mParentGo, position});
        Pass(2.5);
        return unit;
    }
    template <class Condition>
    static int FindBuff(const Condition& isMeant) {
        // Choosing a buff by what it does keeps tests free of ids. The first match in the table's
        // order is taken; 0 means that there is none.
        for (const auto& [id, row] : FightBuffManager::Instance()->GetAllDataDict())
            if (isMeant(*row)) return id;
        return 0;
    }
    static int Living(const RTSUnitManager::Units& all) {
        // The lists can hold handles of units that are gone, hence the check before IsLive.
        return static_cast<int>(std::ranges::count_if(all, [](const auto& unit) { return unit && unit->IsLive(); }));
    }

    // Adds a unit that stays in its place and survives every hit.
    Handle<UnitController> AddDummy(Vector3 position, int group = -1) {
        const auto parent = group == battle->Defender_Group ? battle->mEnemyGo : battle->mParentGo;
        const auto unit = battle->InitArmyUnit({.id = 12101, .count = 1}, {group, parent, position});
        // Both damage values are cleared, because the modifier is a value of its own. Unlike
        // AddUnit, this returns before the unit has arrived.
        unit->originSpeed = unit->weapon->attackDamage = unit->weapon->attackDamageModifier = 0;
        unit->health = unit->maxHealth = 1e5f;
        return unit;
    }

    // Declared first, so it exists when the constructor's body runs and outlives `units`.
    Engine engine;
    Handle<OvrenRTSManager> battle;
    Ref<RTSUnitManager> units;
};
