/*
 * Times frames of one campaign battle, once with the game logic alone and once with drawing added.
 * The models are registered first, since the campaign, the mission and the scene are then reached
 * through them. The scene is loaded, both sides are put on the field by hand, and the battle runs
 * for a while untimed. Only then does the measured loop start, so that neither loading nor
 * marching up counts.
 */
#include <benchmark/benchmark.h>

#include "Drawing.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/UnitAttackConfigModel.h"
#include "battle/field/units/UnitController.h"
#include "city/screen/EffectModel.h"
#include "engine/Engine.h"
#include "engine/content/Scenes.h"
#include "engine/render/Window.h"
#include "gds/ExpeditionMission.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"

namespace {

// Measures a frame of the largest battle, with all units of both sides on the field at once.
void LargestBattle(benchmark::State& state, bool isDrawn) {
    Engine engine;
    Clock::SetManual(1'767'258'000);
    ModelManager& models = ModelManager::GetInstance();
    // Models are held by one shared manager, and both benchmarks here run in the same process.
    // They are therefore cleared before registering and again at the end.
    models.UnRegisterModel();
    models.RegisterModel(MakeRef<ChapterModel>());
    models.RegisterModel(MakeRef<HeroModel>());
    models.RegisterModel(MakeRef<UnitAttackConfigModel>());
    models.RegisterModel(MakeRef<EffectModel>());
    models.RegisterModel(MakeRef<PlayerInfoModel>());
    Model<UnitAttackConfigModel>()->InitData();
    Model<PlayerInfoModel>()->ReceivePlayerInfoMessage(MakeRef<Msg::PlayerInfo>(Msg::PlayerInfo{.fteStep = -1}));
    if (isDrawn && !Window::Current().Open("bench", 1280, 720))
        return state.SkipWithError("there is no graphics device");

    const auto campaign = Model<ChapterModel>();
    const auto mission = ExpeditionMissionManager::Instance()->GetDataByID(509);
    for (int hero = 20001; hero <= 20005; ++hero) campaign->AddSelectHeroId(hero);
    campaign->InitBattleData(mission);
    Scenes::Current().Load(mission->GetScene());
    // Frames of zero seconds let loading proceed without moving the game's time on, until the
    // scene holds the battle's manager.
    Handle<OvrenRTSManager> battle;
    while (!(battle = SceneObject::FindComponent<OvrenRTSManager>())) engine.Frame(0);
    engine.Frame(0.1);
    battle->GetBattleObject()->CancelAllCalls();  // its count-down would lead to the server
    battle->SetStartCalPosition();
    // One call for each wave of the mission, all before the first timed frame, instead of wave
    // after wave during the fight.
    for (size_t wave = 0; wave < mission->GetEnemySoldier().size(); ++wave) battle->LoadDefenderTroops();
    for (const auto& stack : campaign->GetMyTroopsData())
        if (!stack->isHero) battle->LoadAttackTroopsByTeamIndex(stack->teamIndex, battle->GetLanderPosition());
    const auto& units = *battle->GetUnitManager();
    // Counted before the fight starts, so the number tells how many units were put up, not how
    // many are left.
    state.counters["units"] = static_cast<double>(units.AttackUnitList().size() + units.DefenderUnitList().size());
    // 200 frames of 1/30 s are about 6.7 seconds of battle.
    for (int i = 0; i < 200; ++i) engine.Frame(1.0 / 30);  // until they meet
    if (isDrawn) DrawNow();                                // the first picture builds the shaders

    for (auto _ : state) {
        engine.Frame(1.0 / 30);
        if (isDrawn) DrawNow();
    }
    models.UnRegisterModel();
}
BENCHMARK_CAPTURE(LargestBattle, without_drawing, false)->Unit(benchmark::kMillisecond)->Iterations(300);
BENCHMARK_CAPTURE(LargestBattle, drawn, true)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(100)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

}  // namespace
